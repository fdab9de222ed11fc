/*
 * Keeps the number of stars in the settings, shows it in a counter that follows each purchase, and
 * sets the star marks along a level's score bar.
 */
#include "game/economy/stars.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>

using namespace engine;

static const settings::Keys stored{{"top_star_num", 0}};

int GameBasketballLayer::PurposeTopStarNum() { return DeliciousDefaultInt("top_star_num"); }
void GameBasketballLayer::FollowTopStarNum(int n) { setDefaultCent("top_star_num", n); }

// Index 0, 1 and 2 give 1, 2 and 3 stars; anything higher stays at 3.
int GameBasketballLayer::buildXmlStarCount() { return std::min(m_petIndex, 2) + 1; }

void ComparativeFarmEulerianCount::init() {
    ScheduleDisplay();
    for (const char* paid : {"farm_star_count_changed", "villa_piece_bought"})
        notify::observe(*this, paid, [this] { ScheduleDisplay(); });
}

void ComparativeFarmEulerianCount::ScheduleDisplay() {
    setTeamworkString(part<Label>("Text"), grouped(GameBasketballLayer::PurposeTopStarNum()));
    part("glow")->setVisible(canPay && canPay());
}

void ClassroomStarProgress::init() {
    resetIcecarving();
    look().setVisible(false);
    auto scores = LevelXmlSyntax::starScores;
    // Works on a copy. Scores that the level lacks are filled up with 100, so the three read below
    // exist.
    scores.resize(std::max<std::size_t>(scores.size(), 3), 100);
    const float whole = static_cast<float>(std::max(1, scores[2]));
    // The third star marks the full 198: scores of 50, 100 and 200 stand at 49, 99 and 198.
    for (std::size_t i = 0; i < 3; ++i)
        part(numbered("star", i))->setX(std::trunc(static_cast<float>(scores[i]) / whole * 198));
}

void ClassroomStarProgress::resetIcecarving() {
    score = starsCount = 0;
    part<Bar>("progress")->setPercent(0);
}
