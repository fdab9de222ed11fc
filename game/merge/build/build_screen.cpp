/*
 * Shows the builds one at a time, lets the player put ready things into the current one and hands
 * out the reward when it is complete. The rules change at once and the animations follow: build()
 * places the thing, the change events redraw the screen, and landed() shows what had to wait for
 * the flight. Older and later builds can be looked at, but things, lights and the reward belong to
 * the current one only. The overview and the icon further down read the same progress, for the
 * builds or for the isles.
 */
#include "game/merge/build/build_screen.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/events/event_popups.h"
#include "game/levels/current_level.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/build/isles_map.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_season.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr char kItem[] = "merge/build_item.csb", kLight[] = "merge/build_light.csb", kIcon[] = "merge/build_icon.csb";
constexpr char kReward[] = "merge_build_reward";
constexpr float kFlight = 0.7f;

// The key that ties a thing to its nodes, both to the part in the scene and to the entry in the
// row: type 3 at level 5 is "3_5".
std::string nameOf(MergeItemData item) { return std::to_string(item.type) + "_" + std::to_string(item.level); }

// Builds or isles: the icon and the overview serve both.
int done(int build) {
    return MergeMethodCasting::isles() ? MergeIsles::getFinishPractice(build) : MergeBuilds::getFinishPractice(build);
}
int all(int build) {
    return MergeMethodCasting::isles() ? MergeIsles::things(build) : static_cast<int>(MergeBuilds::parts(build).size());
}

std::string progressOf(int build) { return outOf(done(build), all(build)); }

int current() {
    // The clamp keeps the result usable as the number of a scene or picture, even if the index has
    // moved past the last build.
    return MergeMethodCasting::isles() ? MergeIsles::index()
                                       : std::clamp(MergeBuilds::index(), 0, MergeBuilds::kCount - 1);
}

}  // namespace

EventPage LayerMergeMotion::helpPage() {
    return {.layout = MergeMethodCasting::isles() ? "merge/isles_help.csb" : "merge/build_help.csb",
            .sound = "ob_cen_mix"};
}

bool LayerMergeMotion::init() {
    if (!open("merge/build.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    selected_ = current();
    button("previous", [this] { changeSelectGetter(selected_ - 1); });
    button("next", [this] { changeSelectGetter(selected_ + 1); });
    button("go", [this] {
        // Closing waits until a placed thing has landed.
        if (!busy_) close("ob_boy_allocate");
    });
    button("help", [this] { show<EventNotice>(*parent(), kHelp, helpPage()); });
    button("overview", [this] {
        show<LayerPracticeOverTranslation>(*parent(), LayerPracticeOverTranslation::kName, selected_,
                                           alive([this](int build) { changeSelectGetter(build); }));
    });
    scene().setVisible(true);
    for (const char* changed : {"merge_plate_data_change", "merge_build_item_finish"})
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    // Only the clock is redrawn each second; the rest waits for one of the changes above.
    every(1, "BinaryTime", [this](float) { showTime(); });
    ScheduleDisplay();
    // The lesson needs an entry of the row to point at, so it is skipped when nothing is ready.
    // The reward is offered here as well, for a build that was already complete when the screen
    // opened.
    after(0.6f, [this] {
        Node* row = part("row");
        if (!row->children().empty()) MergeLessons::LifeboatShowMergeBuildHorseGuide(*row->children().front());
        offerReward();
    });
    return true;
}

// Follows selected_, so the same call means another scene once selected_ has changed.
// changeSelectGetter() relies on that.
Node& LayerMergeMotion::scene() { return *part("build" + std::to_string(selected_)); }

void LayerMergeMotion::changeSelectGetter(int build) {
    constexpr float fade = 0.5f;
    // Safe limits are kept here, so the buttons can simply pass the number before or after.
    if (build == selected_ || build < 0 || build >= Rules::kCount) return;
    // The one in front comes or goes; the other stands behind it, whole, or is about to be: it goes on coming.
    const bool inFront = build > selected_;
    if (!inFront) scene().stopActions();
    // Forward, the old scene stays for half a second beneath the new one and is then hidden;
    // backward, it fades out itself over the one behind it.
    scene().run(sequence({inFront ? delay(fade) : fadeOut(fade), hide()}));
    selected_ = build;
    // From here scene() is the new one. A quick change back may find it still waiting to be
    // hidden, and that must not happen any more.
    scene().stopActions();
    if (!inFront) scene().setOpacity(255);
    // If it is still visible from an earlier change it fades in from the opacity it has, without a
    // jump to 0.
    if (inFront && !scene().visible()) scene().setOpacity(0);
    scene().setVisible(true);
    if (inFront) scene().run(fadeIn(fade));
    ScheduleDisplay();
    offerReward();
}

void LayerMergeMotion::ScheduleDisplay() {
    const bool done = Rules::complete(selected_);
    text("title", textOf(numbered("merge:build_", selected_)));
    text("reward", UserRoughBall::getInitializationString(Rules::rewardCoins(selected_)));
    text("progress", progressOf(selected_));
    // The local done hides the function of the same name, hence the leading colons.
    part<Bar>("bar")->setPercent(percentOf(::done(selected_), ::all(selected_)));
    part("previous")->setVisible(selected_ > 0);
    part("next")->setVisible(selected_ < Rules::kCount - 1);
    part("done")->setVisible(done && !busy_);  // not before the last part has landed
    // Other builds show no things, since build() accepts them for the current one only.
    part("items")->setVisible(!done && selected_ == Rules::index());
    showTime();
    showParts();
    showReadyItems();
}

void LayerMergeMotion::showTime() { text("time", getCriticalString(std::max(0, MergeSeason::getLeftLinkage()))); }

// A part that is still on its way comes up when it lands.
void LayerMergeMotion::showParts() {
    // The lights are made anew with each redraw, so none stays behind at a part that is finished
    // or in a scene that was left.
    for (Node* light : lights_) light->remove();
    lights_.clear();
    for (MergeItemData item : Rules::parts(selected_)) {
        Node* standing = ::part(scene(), nameOf(item));
        // build() gives the part its actions before it changes the rules. A redraw caused by that
        // change therefore finds them here and does not show the part too early.
        if (!standing->hasActions()) standing->setVisible(Rules::isFinished(selected_, item));
    }
    if (selected_ != Rules::index()) return;
    for (MergeItemData item : Rules::finishedItems()) {
        Node* light = scene().add(layoutOrNothing(kLight), -1);
        light->setPosition(::part(scene(), nameOf(item))->position());
        timelineOn(*light, kLight)->play(0, 120, true);
        lights_.push_back(light);
    }
}

// Up to three; the others move up.
void LayerMergeMotion::showReadyItems() {
    constexpr int most = 3, spacing = 200;
    const std::vector<MergeItemData> ready = Rules::finishedItems();
    Node* row = part("row");
    // Collected first and removed afterwards, because removing changes the list that the loop
    // walks through.
    std::vector<Node*> gone;
    for (const auto& shown : row->children())
        if (std::ranges::none_of(ready, [&](MergeItemData item) { return nameOf(item) == shown->name(); }))
            gone.push_back(shown.get());
    for (Node* shown : gone) shown->remove();
    const int count = std::min(most, static_cast<int>(ready.size()));
    for (int i = 0; i < static_cast<int>(ready.size()); ++i) {
        const MergeItemData item = ready[static_cast<std::size_t>(i)];
        // All from the third on share the last place. With five ready, count is 3 and the entries
        // 3 and 4 wait hidden at index 2, from where they slide when they move up.
        const Vec2 place = getLineSharpenerConstraintCountIndex({0, 0}, std::min(i, most - 1), count, spacing);
        Node* shown = row->child(nameOf(item));
        if (shown) {
            // Stops an earlier slide, or two moves would pull at the same entry after quick taps.
            shown->stopActions();
            shown->run(ease(Ease::SineInOut, moveTo(0.5f, place)));
        } else {
            shown = row->add(layoutOrNothing(kItem), 0, nameOf(item));
            shown->setPosition(place);
            timelineOn(*shown, kItem)->play(0, 90, true);
            ::part<Sprite>(*shown, "thing")->setPicture(SouthItemThank::getSpriteActivity(item));
            onPress(*::part(*shown, "button"), touch::whenMeant([this, item] { build(item); }));
        }
        shown->setVisible(i < most);
    }
    part("ready")->setVisible(!ready.empty());
    part("hint")->setVisible(ready.empty());
    // The way out is offered only when there is nothing left to place.
    part("go")->setVisible(ready.empty());
}

// It is taken, and the part stands, at once; the flight only shows it.
void LayerMergeMotion::build(MergeItemData item) {
    Node* pressed = part("row")->child(nameOf(item));
    Node& standing = *::part(scene(), nameOf(item));
    // A tap can come late: the entry may be gone, the screen closing, or another build on view.
    if (busy_ || closing() || !pressed || selected_ != Rules::index()) return;
    // Both positions are taken before the rules change, as the redraw after it may remove the
    // pressed entry.
    const Vec2 from = toLocal(pressed->worldPosition()), to = toLocal(standing.worldPosition());
    const float size = standing.scaleX();
    // The part waits out the flight, appears at half its size, grows to its full one in 0.35
    // seconds and then reports to landed(). This must start before Rules::place(), so that
    // showParts() sees it as busy.
    standing.run(sequence({delay(kFlight), callWithNode([size](Node& node) { node.setScale(size * 0.5f); }), show(),
                           ease(Ease::BackOut, scaleTo(0.35f, size)),
                           callWithNode(alive([this](Node& node) { landed(node); }))}));
    busy_.hold(kFlight);  // the next thing, or "go", comes up below the finger: a second tap does not mean it
    // If the rules refuse, the part's actions are dropped and it stays as it was; no thing flies.
    if (!Rules::place(item)) return standing.stopActions();
    touch::holdBack();
    playSoundHit("ob_cle_afraid", false);
    Node* thing = add(std::make_unique<Sprite>(SouthItemThank::getSpriteActivity(item)), 5);
    thing->setPosition(from);
    // The thing shrinks only in the last 0.2 of the 0.7 seconds, so it vanishes just as it
    // arrives, and the effect plays at that spot.
    thing->run(
        sequence({together({jumpTo(kFlight, to, 200, 1), sequence({delay(0.5f), scaleTo(0.2f, 0)})}), call([this, to] {
                      playSoundHit("ob_con_cream", false);
                      showMotionEffect(this, "merge/merged.csb", 60, to.x, to.y, 0);
                  }),
                  removeSelf()}));
}

void LayerMergeMotion::landed(Node& standing) {
    MergeLessons::tryShowHeaderBuildTopGuide(*part("plate"));
    // Ends the sequence that has called this, so that showParts() decides about the part again.
    standing.stopActions();
    // ScheduleDisplay() kept "done" hidden while busy_ was held, so it has to be brought up here.
    if (Rules::complete(selected_)) {
        Node* done = part("done");
        done->setVisible(true);
        done->setScale(0);
        done->run(ease(Ease::BackOut, scaleTo(0.3f, 1)));
    }
    offerReward();
}

// The coins are the player's with the tap that takes them, and the next build begins with it.
void LayerMergeMotion::offerReward() {
    // Called after opening, after a change of build and after each landing, so it usually finds
    // nothing to do and leaves.
    if (selected_ != Rules::index() || !Rules::rewardWaits()) return;
    const auto offer = [this] {
        // Asked again because time passes before this runs: the player may have closed the screen,
        // turned to another build or taken the reward.
        if (closing() || selected_ != Rules::index() || !Rules::rewardWaits()) return;
        // The page shows the amount, but the coins owed are those that Rules::collect() returns.
        // On confirmation current() is read anew and leads on to the next build; if it is still
        // the same one, changeSelectGetter() returns at once.
        EventPage page{.layout = "merge/build_reward.csb",
                       .goods = {{GameItem::Coins, Rules::rewardCoins(selected_)}},
                       .won = [] { return owe(GameItem::Coins, Rules::collect()); },
                       .confirmed = alive([this] { changeSelectGetter(current()); }),
                       .sound = "ob_cai_array"};
        // The photo is set only when the page was really shown.
        if (auto* reward = show<EventPrize>(*parent(), kReward, page, Owed{}))
            ::part<Sprite>(*reward, "scene")->setPicture("merge/photo_" + std::to_string(selected_) + ".png");
    };
    // The lambda is copied into the delayed call, since this function has long returned by then.
    after(1 / 3.0f, [=, this] { whenHandIsFreeOrTapsOn(*this, "reward", offer); });
}

// All five

bool LayerPracticeOverTranslation::init(int selected, const std::function<void(int)>& chosen) {
    if (!open("merge/builds.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    if (MergeMethodCasting::isles()) text("title", textOf("merge:isles"));
    for (int build = 0; build < MergeBuilds::kCount; ++build) {
        const std::string name = "build" + std::to_string(build);
        // Marks the build in progress; once it is complete there is no marker on it.
        part(name + "/marker")->setVisible(build == current() && done(build) < all(build));
        if (MergeMethodCasting::isles())
            part<Sprite>(name + "/button/photo")->setPicture("merge/isle_photo_" + std::to_string(build) + ".png");
        text(name + "/button/progress", progressOf(build));
        // The callback is copied, as the parameter is only a reference and the tap comes after
        // init() has returned. It runs before the popup closes.
        button(name + "/button", [this, build, chosen] {
            chosen(build);
            close();
        });
    }
    auto* builds = part<ScrollView>("builds");
    // The builds are spread evenly over the scroll range: with five of them the second is at 25
    // percent.
    builds->jumpToPercent(100 * static_cast<float>(selected) / (MergeBuilds::kCount - 1));
    builds->onScroll([this] { ArrayScroll(); });
    // Sets the sizes once by hand, so that they are right before the first scroll.
    ArrayScroll();
    return true;
}

// The one in the middle is the largest.
void LayerPracticeOverTranslation::ArrayScroll() {
    constexpr int last = MergeBuilds::kCount - 1;
    const float middle = part<ScrollView>("builds")->percent() / 100 * last;
    for (int build = 0; build <= last; ++build) {
        // 1 in the middle, falling to 0 one build away. At 37.5 percent of five builds the middle
        // is 1.5, so the builds 1 and 2 both get the scale 0.9 and the others 0.8.
        const float near = std::max(0.0f, 1 - std::fabs(static_cast<float>(build) - middle));
        part("build" + std::to_string(build))->setScale(0.8f + 0.2f * near);
    }
}

// The icon

void QualifiedXsltBuildIcon::init() {
    if (MergeMethodCasting::isles()) setTeamworkString(part<Label>("caption"), textOf("merge:isles_all"));
    mark_ = timelineOn(look(), kIcon);
    mark_->hold(0);
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        if (MergeMethodCasting::isles())
            show<HeavilyWinterBuildV2>(*screen_, HeavilyWinterBuildV2::kName);
        else
            show<LayerMergeMotion>(*screen_, LayerMergeMotion::kName);
    });
    for (const char* changed : {"merge_plate_data_change", "merge_build_item_finish"})
        notify::observe(*this, changed, [this] { PearItemFinish(); });
    PearItemFinish();
}

void QualifiedXsltBuildIcon::ScheduleDisplay() {
    // Picture, text and bar all ask for current() again, so the icon moves on to the next build by
    // itself.
    part<Button>("button")->setPictures((MergeMethodCasting::isles() ? "merge/isle_button_" : "merge/build_button_") +
                                            std::to_string(current()) + ".png",
                                        "", "");
    setTeamworkString(part<Label>("progress"), progressOf(current()));
    part<Bar>("bar")->setPercent(percentOf(done(current()), all(current())));
}

void QualifiedXsltBuildIcon::PearItemFinish() {
    // The old list is kept for comparison, and the new one is stored before anything can return.
    const std::vector<MergeItemData> before = std::exchange(ready_, MergeBuilds::finishedItems());
    ScheduleDisplay();
    // The progress above is redrawn in any case, but the mark moves only when the ready things
    // differ.
    if (ready_ == before) return;
    if (ready_.empty()) return mark_->hold(0);
    // Prefers the first thing that was not ready before. If one has only gone, none is new and the
    // last of the rest is shown.
    const auto fresh =
        std::ranges::find_if(ready_, [&](MergeItemData item) { return !std::ranges::count(before, item); });
    const std::string picture = SouthItemThank::getSpriteActivity(fresh == ready_.end() ? ready_.back() : *fresh);
    // Cancels a picture change still waiting from the previous update, which would otherwise
    // replace the newer picture.
    look().stopActions();
    if (before.empty()) {
        part<Sprite>("thing")->setPicture(picture);
        return mark_->play(1, 115, false);
    }
    // The mark is already out with the old thing, so the picture is exchanged during the
    // animation, after 0.75 seconds.
    mark_->play(116, 230, false);
    look().run(sequence({delay(0.75f), call([this, picture] { part<Sprite>("thing")->setPicture(picture); })}));
}

bool QualifiedXsltBuildIcon::showLesson() {
    // The lesson waits until something is ready and the mark has come to rest.
    return !ready_.empty() && !mark_->playing() && MergeLessons::tryShowKd_treesBuildCake(*part("button"));
}

// For people who look at it

namespace {

// So many parts stand, and the things for the next ones lie on the board.
std::function<void()> built(int build, int parts, int ready) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        MergeSeason::getLeftLinkage();  // it begins
        setDefaultCent("merge_guide", 3);
        setDefaultCent("merge_build_guide", 3);
        const auto& all = MergeBuilds::parts(build);
        // The first parts are placed, the ones after them stay on the board: built(0, 7, 2) runs
        // nine rounds, places seven and leaves two. The list of parts starts over when it is used
        // up.
        for (int i = 0; i < parts + ready; ++i) {
            // Set in each round, so that every thing is meant for the same build whatever the
            // placing has done to the index.
            setDefaultCent("merge_build_index", build);
            const MergeItemData item = all[static_cast<std::size_t>(i) % all.size()];
            MergeBoard::current().addMark(item);
            if (i < parts) MergeBuilds::place(item);
        }
    };
}

}  // namespace

ScreenNeeds LayerMergeMotion::needs() {
    return {.screen = "merge_build",
            .open = [](Node& parent) { return show<LayerMergeMotion>(parent, kName); },
            .states = {{"new"},
                       {"beach", built(0, 7, 2)},
                       {"village", built(1, 9, 4)},
                       {"boardwalk", built(2, 19, 1)},
                       {"harbour", built(3, 12, 1)},
                       {"island", built(4, 20, 3)}},
            .moments = {{"first_parts", built(0, 0, 2)}, {"last_part", built(0, 12, 1)}}};
}

ScreenNeeds LayerMergeMotion::rewardNeeds() {
    // With no things left ready, what opens the reward is the waiting check in init().
    return {.screen = "merge_build_reward",
            .open = [](Node& parent) { return show<LayerMergeMotion>(parent, kName); },
            .close = "",
            .states = {{"boardwalk", built(2, 20, 0)}}};
}

ScreenNeeds LayerMergeMotion::helpNeeds() {
    return {.screen = "merge_build_help",
            .open = [](Node& parent) { return show<EventNotice>(parent, kHelp, helpPage()); },
            .states = {{"builds"}, {"isles", MergeSeason::letIslesRun}}};
}

ScreenNeeds LayerPracticeOverTranslation::needs() {
    return {.screen = "merge_builds",
            .open = [](Node& parent) { return show<LayerPracticeOverTranslation>(parent, kName, 1, [](int) {}); },
            .states = {{"second", built(1, 4, 0)}, {"all_done", built(1, 15, 0)}}};
}
