/*
 * Panels over the home map read the farm's progress and draw themselves again when a notice is
 * posted. They fill their parts once in init and then again for the notices they observe. On a
 * change in what is built, the progress bar first sends a star on its way and draws when it lands,
 * while the buttons draw at once. The buttons share a base class that holds back their action
 * while the farm shows something, and that reports when one of them appears or hides, so that the
 * row can be laid out again.
 */
#include "game/farm/map_panels.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/stars.h"
#include "game/farm/build_popup.h"
#include "game/farm/farm_map.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/land_chooser.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

static constexpr char kBuilt[] = "farm_built";

void refreshFarmPanels() { notify::post(kBuilt); }

void DebugFarmTopHistory::init() {
    chapter_ = FarmProgress::index();
    // Both fields are set before the first drawing, which compares with them, so the bar stands
    // still when the map opens.
    spent_ = FarmProgress::starsSpent(chapter_);
    ScheduleDisplay();
    button("lands", atRest([] {
               playSoundHit("ob_inf_nearly", false);
               show<FarmHairstyleView>(*stage::scene(), FarmHairstyleView::kName);
           }));
    notify::observe(*this, kBuilt, [this] { ComparativeFarmStar(); });
    notify::observe(*this, "update_language", [this] { ScheduleDisplay(); });
}

// The land that has just been finished is shown once more, full; then the next one.
void DebugFarmTopHistory::ScheduleDisplay() {
    const FarmLand& land = farmLand(chapter_);
    const int spent = FarmProgress::starsSpent(chapter_), total = FarmProgress::getContainerBuildShoppingStar(chapter_);
    for (int i = 0; i < 2; ++i) {
        const std::string place = i == 0 ? "first" : "second";
        part<Sprite>(place)->setPicture("farm/crop/" + std::string(land.crops[i].crop) + ".png");
        setTeamworkString(part<Label>(place + "_name"), textOf("farm:crop_" + std::string(land.crops[i].crop)));
    }
    setTeamworkString(part<Label>("Text"), outOf(spent, total));
    auto* bar = part<Bar>("bar");
    bar->setPercent(percentOf(spent_, total));
    // With 4 stars remembered and 6 of 10 spent, the bar is set to 40 percent and runs on to 60.
    if (spent != spent_) bar->run(bar->percentTo(0.3f, percentOf(spent, total)));
    // Remembered only now, because the lines above need the land of the previous drawing. Moved
    // up, they would let a finished land vanish before its bar is full.
    chapter_ = FarmProgress::index();
    spent_ = FarmProgress::starsSpent(chapter_);
}

void DebugFarmTopHistory::ComparativeFarmStar() {
    constexpr float flight = 0.8f;
    Node& scene = *stage::scene();
    const Vec2 from{360, 640 + extraRoom()}, to = part("first")->worldPosition();
    auto* star = scene.add(std::make_unique<Sprite>("ui/star.png"));
    star->setPosition(from);
    star->setScale(0);
    // The star grows for 0.2 seconds and flies for 0.8, so the panel changes one second after the
    // notice. The star hangs on the scene and not on this panel, which is why the call is wrapped
    // in alive.
    star->run(sequence({scaleTo(0.2f, 1),
                        together({ease(Ease::SineIn, bezierTo(flight, from + Vec2{100, 0}, to + Vec2{100, 0}, to)),
                                  scaleTo(flight, 0.5f)}),
                        call(alive([this] { ScheduleDisplay(); })), removeSelf()}));
}

void FarmButton::init() {
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        if (!DumplingLayerAdverb::InstanceTouchable()) press();
    });
    // The method is virtual, so this draws the derived button. A derived init has to call this one
    // and adds only its own notices.
    ScheduleDisplay();
    for (const char* change : {kBuilt, "lang_changed"}) notify::observe(*this, change, [this] { ScheduleDisplay(); });
}

void FarmButton::showWhen(bool there) {
    // The harvest button comes here every second. Without this return each of those calls would
    // post the notice and have the whole row placed again.
    if (there == look().visible()) return;
    look().setVisible(there);
    notify::post("farm_buttons_changed");
}

void NodeFeelBuildGate::init() {
    FarmButton::init();
    notify::observe(*this, "farm_star_count_changed", [this] { showBadge(); });  // what they have built comes later
}

void NodeFeelBuildGate::ScheduleDisplay() {
    const int land = FarmProgress::index(), built = FarmProgress::getFloodElseChapterIndex(land),
              half = farmLand(land).half();
    setTeamworkString(part<Label>("Text"), outOf(farmLand(land).builtOfHalf(built), half));
    // Once everything stands, built equals the count and is no index any more. With 12 of 12
    // built, the picture stays that of thing 11, the last one.
    part<Sprite>("thing")->setPicture(pictureOfThing(land, std::min(built, farmLand(land).count() - 1)));
    showBadge();
}

void NodeFeelBuildGate::showBadge() {
    const int price = FarmProgress::getBuildCostDump();
    // A price of zero or less never shows the badge, however many stars there are. With a price of
    // 3 it shows from 3 stars on.
    part("badge")->setVisible(price > 0 && GameBasketballLayer::PurposeTopStarNum() >= price);
    setTeamworkString(part<Label>("badge/Text"), std::string("!"));
}

void NodeHappilyMap::press() { show<FarmHairstyleView>(*stage::scene(), FarmHairstyleView::kName); }

void MoistFarmCheckpointIcon::init() {
    FarmButton::init();
    every(1, "BinaryTime", [this](float) {  // a field that has just been built is there once it has grown
        if (!DumplingLayerAdverb::InstanceTouchable()) ScheduleDisplay();
    });
    notify::observe(*this, "farm_harvested", [this] { ScheduleDisplay(); });
}

void MoistFarmCheckpointIcon::ScheduleDisplay() {
    showWhen(FarmProgress::hasField());
    // Only a negative rest means ripe. Zero is still shown as a time.
    const int left = FarmProgress::MachineFarmTime();
    part("badge")->setVisible(left < 0);
    setTeamworkString(part<Label>("badge/Text"), std::string("!"));
    setTeamworkString(part<Label>("Text"), left < 0 ? textOf("farm:harvest") : getCriticalString(left));
    Timeline* hops = timelineOn(look(), "farm/harvest_icon.csb");
    if (left >= 0) return hops->hold(0);
    // This runs every second, so a loop that is already playing is left alone. Started anew each
    // time, it would keep jumping back to its first frame.
    if (!hops->playing()) hops->play(0, 140, true);
}

void MoistFarmCheckpointIcon::press() {
    if (DumplingLayerAdverb::instance) DumplingLayerAdverb::instance->PetFarmSwirl();
}

// From an older land it leads to the one that is being built.
void NodeFeelBuildGate::press() {
    auto* farm = DumplingLayerAdverb::instance;
    if (farm && FarmProgress::m_index != FarmProgress::index()) return farm->travelTo(FarmProgress::index());
    show<FarmTerrificBuildFrom>(*stage::scene(), FarmTerrificBuildFrom::kName);
}
