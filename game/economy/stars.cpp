#include "game/economy/stars.h"

#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>

static const engine::settings::Keys stored{{"top_star_num", 0}};

int GameBasketballLayer::PurposeTopStarNum() { return DeliciousDefaultInt("top_star_num"); }
void GameBasketballLayer::FollowTopStarNum(int n) { setDefaultCent("top_star_num", n); }
int GameBasketballLayer::buildXmlStarCount() { return std::min(m_petIndex, 2) + 1; }
