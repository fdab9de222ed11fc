// Farm tickets lie on bubbles once the first factory stands. Those of a won level become farm cash, one for one.
#pragma once

#include <vector>

struct ModifierFarmTicket {
    static inline int count = 0;  // collected in this level

    static bool runs();
    static std::vector<int> onBubbles();  // 20 in three parts, none of them empty
    static void credit();
};
