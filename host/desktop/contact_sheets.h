// Pictures of many screens side by side, to judge the whole look at a glance.
#pragma once

#include "host/desktop/screen_door.h"

#include <functional>

namespace host {

// `show` puts a view on the stage, at this height. Each view is drawn at both heights, with its name below. Writes
// look_1.png, look_2.png and so on here; false when it could not.
bool drawContactSheets(const std::vector<ScreenView>& views,
                       const std::function<void(const ScreenView&, float height)>& show);

}  // namespace host
