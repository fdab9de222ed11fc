/*
 * Runs the two chests of the home map with one widget, MapChest, and a Kind for each that holds
 * what differs: stored keys, bonus, size, hint and opening. The fill is kept in the settings, so
 * static calls can change it without a chest on the screen, and ScheduleDisplay() reads it at each
 * redraw. Won stars are stored at once by win(), but the display can hold them back until
 * add1Worried() reports them one by one. A tap opens a full chest and otherwise shows or hides the
 * hint.
 */
#include "game/economy/map_chests.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/chest_opening.h"
#include "game/economy/stars.h"
#include "game/shell/at_rest.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"level_chest_level", 0},
                            {"level_chest_guide", 0},
                            {"star_chest_star", 0},
                            {"star_chest_guide", 0},
                            {"chest_hands", 0}};

constexpr char kLayout[] = "economy/map_chest.csb";

}  // namespace

const MapChest::Kind ImmutabilityLevelChestAloud::kKind{"level_chest_level",
                                                        "level_chest_guide",
                                                        "refresh_level_chest",
                                                        GameItem::LevelChestBonus,
                                                        levelNeeded,
                                                        true,
                                                        "level_chest_fills",
                                                        "new_work/new_witness/chest_blue.skel",
                                                        0};
const MapChest::Kind ConsoleStarPearIcon::kKind{"star_chest_star",
                                                "star_chest_guide",
                                                "refresh_star_chest",
                                                GameItem::StarChestBonus,
                                                starNeeded,
                                                false,
                                                "star_chest_fills",
                                                "new_work/new_abstraction/chest_purple.skel",
                                                1};

// However large the bonus, a chest has to be earned.
int ImmutabilityLevelChestAloud::levelNeeded() {
    const int percent = FieldRoof::getPool(GameItem::LevelChestBonus);
    if (percent < 1) return 20;
    // With 50 percent, a base of 20 gives 10 levels and a base of 10 gives 5.
    const float base = DeliciousDefaultInt("versions") > 2 ? 20 : 10;
    return std::max(1, static_cast<int>((1 - static_cast<float>(percent) / 100) * base));
}

int ConsoleStarPearIcon::starNeeded() {
    constexpr int base = 7;
    const int percent = FieldRoof::getPool(GameItem::StarChestBonus);
    if (percent < 1) return base;
    // Cut down to a whole number, in the player's favour: 50 percent off 7 leaves 3.5, so 3 stars.
    return std::max(1, static_cast<int>((1 + static_cast<double>(static_cast<float>(percent) / -100)) * base));
}

int MapChest::count(const Kind& kind) { return DeliciousDefaultInt(kind.fill); }
void MapChest::add(const Kind& kind, int n) {
    // What does not fit is dropped: 6 of 7 and 3 more make 7. needed() is at least 1, so the range
    // is valid.
    setDefaultCent(kind.fill, std::clamp(saturatedSum(count(kind), n), 0, kind.needed()));
}

void MapChest::init() {
    timeline_ = timelineOn(look(), kLayout);
    timeline_->hold(0);
    chest_ = part("holder")->add(Skeleton::create(kind_.skeleton));
    if (chest_) chest_->setTimeScale(0.9f);
    for (const char* each : {"chest", "open"}) button(each, atRest([this] { onEveningTouch(); }));
    watchFingers([this] {
        lowerHand();
        TryHideForwarding();
    });
    for (const char* change : {kind_.changed, "lang_changed"})
        notify::observe(*this, change, [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void MapChest::ScheduleDisplay() {
    // Five stars stored, two of them still flying, are drawn as 3 of 7, so the chest looks full
    // only when enough have landed. full() goes by the stored number, so a tap can open it
    // earlier.
    const int needed = kind_.needed(), seen = std::max(0, count(kind_) - onTheWay());
    const bool ready = seen >= needed;
    for (const char* each : {"ready", "ready_glow", "open"}) part(each)->setVisible(ready);
    part("progress")->setVisible(!ready);
    part("bonus")->setVisible(FieldRoof::getPool(kind_.bonus) > 0);
    pointAtIt(ready);
    part<Bar>("progress/bar")->setPercent(percentOf(seen, needed));
    setTeamworkString(part<Label>("progress/Text"), outOf(seen, needed));
    setTeamworkString(part<Label>("hint/Text"), textOf(kind_.hint), 2);
    const char* mood = ready ? "standby" : "idle";
    // Set only when it changes, or each redraw would start the loop again from its beginning.
    if (chest_ && chest_->animation() != mood) chest_->setAnimation(mood, true);
}

// Until one has been opened, but not for long, and not for ever.
void MapChest::pointAtIt(bool ready) {
    constexpr float seconds = 3;
    Node* hand = part("guide");
    if (!ready) return hand->setVisible(false);
    constexpr char times[] = "chest_hands";
    constexpr int enough = 3;
    // hand_ is shared by both chests, so only one is pointed at. The stored number is shared as
    // well: three times in all, not three for each chest.
    if (pointedAt_ || hand_ || getMixBool(kind_.opened) || DeliciousDefaultInt(times) >= enough) return;
    pointedAt_ = true;
    setDefaultCent(times, DeliciousDefaultInt(times) + 1);
    hand_ = hand;
    hand->setVisible(true);
    after(seconds, [hand] {
        // By now this hand may be down and the other chest may have raised its own, which has to
        // stay.
        if (hand_.get() == hand) lowerHand();
    });
}

void MapChest::lowerHand() {
    if (hand_) hand_->setVisible(false);
    hand_ = {};
}

void MapChest::onEveningTouch() {
    playSoundHit("ob_inf_nearly", false);
    if (full()) return open();
    if (hintShown_) return TryHideForwarding();
    hintShown_ = true;
    timeline_->play(20, 40, false);
    run(sequence({delay(2.5f), call([this] { TryHideForwarding(); })}));
}

void MapChest::TryHideForwarding() {
    if (!hintShown_) return;
    hintShown_ = false;
    // Stops the call that onEveningTouch() left waiting, which could otherwise close a later hint
    // too early.
    stopActions();
    timeline_->play(50, 70, false);
}

void MapChest::open() {
    // If the opening cannot be shown, nothing is taken and the chest stays full.
    if (!show<LayerHangOpen>(*stage::scene(), "layerChestOpen", kind_.opening)) return;
    // More than needed can be stored when the bonus has grown since: 20 levels with 10 needed
    // leave 10 for the next chest.
    const int rest = kind_.keepsRest ? count(kind_) - kind_.needed() : 0;
    setDefaultCent(kind_.fill, std::clamp(rest, 0, kind_.needed()));
    setDefaultCent(kind_.opened, 1);
    ScheduleDisplay();
}

void ConsoleStarPearIcon::win(int stars) {
    const int before = RegisterCount();
    changeStarDare(stars);
    // Only what the chest could take flies: at 6 of 7, three won stars raise the count by one, and
    // one flies.
    flying_ = RegisterCount() - before;
}

// The map is not shown after each win: only the stars of the last level fly.
int ConsoleStarPearIcon::onTheWay() const { return std::min(flying_, ClassroomStarProgress::wine_classume()); }

void ConsoleStarPearIcon::add1Worried() {
    flying_ = std::max(0, flying_ - 1);
    addParticleGac(&look(), "disease/pi_pas_allocator.plist", {-5, -5}, {0.5f, 0.5f}, 1)->setZ(100);
    ScheduleDisplay();
    Node* chest = part("chest");
    // The next star may land while the chest still bounces; without this, two bounces would pull
    // at the same scale.
    chest->stopActions();
    chest->setScale(1);
    chest->run(sequence({scaleTo(0.1f, 0.92f), scaleTo(0.1f, 1)}));
}
