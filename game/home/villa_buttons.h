// What the map shows of the villa while its switch is open: the way to it, and how far the pet's house is.
#pragma once

#include "game/shell/widget.h"

class ItemVillaPlus : public Widget {
public:
    void init() override;
};

class ItemVillaThriller : public Widget {
public:
    void init() override;
    void ScheduleDisplay(bool animated);
    int canSemanticsItemCount() const;  // pieces of furniture that the stars can buy
    void BakeVillaBarreadSpoon();       // one was bought

private:
    int pet_ = 0;
};
