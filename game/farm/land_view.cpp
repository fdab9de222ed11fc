/*
 * Builds the picture of one land from its layout and keeps it in step with the progress. The
 * constructor finds a node for each item, sets all of them built or unbuilt, and then refresh
 * brings in the crops and factories. After that, build, takeAway and replay change what is seen,
 * the first and last of them through appear. The index in things_ is the item's number in the
 * land's table, and an entry whose thing is null is a field, kept in fields_ by its half.
 */
#include "game/farm/land_view.h"

#include "engine/sprite.h"
#include "game/farm/factories.h"
#include "game/farm/farm_progress.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kMist[] = "farm/mist.csb", kFactoryMark[] = "farm/factory_mark.csb";
constexpr Frames kDrifts{110, 710}, kBlowsAway{0, 100};
// Frames 0 to 60 are the appearing, played once; those after them are looped by idle.
constexpr int kIdle = 60;  // from this frame on a thing does what it always does

// How things appear, and what they do from then on. Each land's layout says which thing does what.
constexpr struct Manner {
    std::string_view name, moves, sound;
} kManners[] = {
    {"thing", "farm/thing.csb", "farm_thing"},          {"machine", "farm/machine.csb", "farm_machine"},
    {"driving", "farm/driving.csb", "farm_machine"},    {"living", "farm/living.csb", "farm_living"},
    {"floating", "farm/floating.csb", "farm_floating"},
};

// Some have a voice of their own.
constexpr struct {
    // Matched against the whole item name: cow_pen moos, but cow_pen_side is not in the list and
    // keeps the sound of its manner.
    std::string_view thing, sound;
} kVoices[] = {
    {"cow_pen", "farm_cow"},
    {"goat_room", "farm_goat"},
    {"shearing", "farm_goat"},
    {"animals", "farm_hen"},
    {"egg_factory", "farm_hen"},
    {"chicken_room", "farm_hen"},
    {"frog", "farm_frog"},
    {"red_car", "farm_car"},
    {"pickup_truck", "farm_car"},
    {"pepper_track", "farm_car"},
    {"vegetables_car", "farm_car"},
    {"jeep", "farm_car"},
    {"bus", "farm_car"},
    {"car", "farm_car"},
    {"tram", "farm_bell"},
    {"ship", "farm_ship"},
    {"railway_engine", "farm_train"},
    {"church_spire", "farm_bell"},
    {"dance", "farm_dance"},
};

// The layout writes the manner into the place's value. A value that is in no row falls back to the
// first one, so "thing" has to stay on top.
const Manner& mannerOf(const Node& place) {
    const auto* row = std::ranges::find(kManners, place.value(), &Manner::name);
    return row == std::end(kManners) ? kManners[0] : *row;
}

// The item's own voice goes before its manner's: red_car sounds like a car whatever its place
// says.
std::string_view soundOf(const FarmItem& item, const Node& place) {
    const auto* voice = std::ranges::find(kVoices, item.name, [](const auto& row) { return row.thing; });
    return voice == std::end(kVoices) ? mannerOf(place).sound : voice->sound;
}

}  // namespace

LandView::LandView(int land) : land_(land) {
    const FarmLand& about = farmLand(land);
    setSize(kSize);
    Node* look = add(layoutOrNothing("farm/" + std::string(about.name) + ".csb"));
    for (int i = 0; i < about.count(); ++i) {
        Thing one;
        one.place = part(*look, numbered("item", i));
        // A field gets no thing, moves, mist or outline. placeOf, stand and takeAway tell fields
        // by that null thing.
        if (const int half = cropHalf(i); half >= 0) {
            fields_[static_cast<std::size_t>(half)] = CropField(*one.place, about.crops[half]);
        } else {
            one.thing = part(*one.place, "thing");
            one.moves = timelineOn(*one.place, mannerOf(*one.place).moves);
            one.mist = one.place->child("mist");
            one.outline = one.place->child("outline");
            if (one.mist) one.drifts = timelineOn(*one.mist, kMist);
        }
        things_.push_back(one);
    }
    for (int half = 0; half < 2; ++half) {
        // Where a half has no factory, its pointer stays null, and showFactory and takeAway check
        // for that.
        if (about.factoriesFrom[half] == 0) continue;
        Node* factory = factories_[static_cast<std::size_t>(half)] = part(*look, half == 0 ? "factoryA" : "factoryB");
        timelineOn(*part(*factory, "mark"), kFactoryMark)->play(0, 150, true);
    }
    const int built = FarmProgress::getFloodElseChapterIndex(land);
    // Ascending order matters: a thing that grows out of the one before hides it, and would be
    // undone if that one were set later. refresh follows for the same reason, as a factory may
    // hide a thing too.
    for (int i = 0; i < about.count(); ++i) stand(i, i < built);
    refresh();
}

int LandView::cropHalf(int item) const {
    for (int half = 0; half < 2; ++half)
        if (farmLand(land_).crops[half].item == item) return half;
    return -1;
}

// A field's node is not where one wants to look or fly to, so its point is moved by 200 and -60
// into the field.
Vec2 LandView::placeOf(int item) const {
    const Thing& one = things_[static_cast<std::size_t>(item)];
    constexpr Vec2 intoTheField{200, -60};
    return one.thing ? one.place->position() : one.place->position() + intoTheField;
}

// Puts an item into its state at once, without any show. A built field takes its stage from the
// time left, an unbuilt one is bare earth.
void LandView::stand(int item, bool built) {
    const Thing& one = things_[static_cast<std::size_t>(item)];
    if (!one.thing)
        return fields_[static_cast<std::size_t>(cropHalf(item))].stand(
            built ? CropField::stageAt(FarmProgress::MachineFarmTime()) : CropField::Earth);
    one.thing->setVisible(built);
    const int half = farmLand(land_).half();
    // True for the half that is in work. In home, with 12 things to a half, 7 built gives 0, so
    // items 0 to 11 are free of mist and 12 to 23 lie under it; from 12 built on it is the other
    // way round.
    const bool soon = FarmProgress::getFloodElseChapterIndex(land_) / half == item / half;
    if (one.mist) one.mist->setVisible(!built && !soon);
    if (one.outline) one.outline->setVisible(!built);
    // With home's water_tower (23) standing, water_tower_base (22) is hidden. The item before must
    // therefore be a thing and not a field.
    if (built && farmLand(land_).items[static_cast<std::size_t>(item)].grows)
        things_[static_cast<std::size_t>(item - 1)].thing->setVisible(false);
    idle(one);
}

// Starts the loops of what can be seen. A timeline that ends at kIdle or earlier has nothing to
// loop and is left as it is.
void LandView::idle(const Thing& one) const {
    if (one.thing && one.thing->visible() && one.moves->lastFrame() > kIdle)
        one.moves->play(kIdle, one.moves->lastFrame(), true);
    if (one.mist && one.mist->visible()) one.drifts->play(kDrifts.first, kDrifts.last, true);
}

void LandView::see(const Rect& window) {
    for (const Thing& one : things_) {
        // The place's tag is its margin: with 300, a thing whose foot is 250 outside the window
        // still counts as seen, because its picture may reach in.
        const auto reach = static_cast<float>(one.place->tag());
        const Rect near{window.x - reach, window.y - reach, window.width + 2 * reach, window.height + 2 * reach};
        const bool seen = near.contains(one.place->position());
        // Only a change goes further, so pause and resume are not repeated at every move of the
        // window.
        if (seen == one.place->visible()) continue;
        one.place->setVisible(seen);
        for (Node* moving : {one.place, one.mist})
            if (moving) seen ? moving->resume() : moving->pause();
    }
}

void LandView::refresh() {
    const int built = FarmProgress::getFloodElseChapterIndex(land_), left = FarmProgress::MachineFarmTime();
    const CropField::Stage now = CropField::stageAt(left);
    for (int half = 0; half < 2; ++half) {
        CropField& field = fields_[static_cast<std::size_t>(half)];
        // The count is compared with an item's number: item 4 is built once 5 things stand. A
        // field still at Earth is left alone, as build brings it up in its own time.
        if (built > farmLand(land_).crops[half].item && field.stage() != CropField::Earth) {
            // grow is called only on a change of stage, otherwise each refresh would start it
            // again.
            if (field.stage() != now) field.grow(now);
            field.offer(now == CropField::Ripe);
        }
        showFactory(half);
    }
}

void LandView::showFactory(int half) {
    Node* factory = factories_[static_cast<std::size_t>(half)];
    if (!factory) return;
    const FactoryState state = factoryState(farmLand(land_).factories[half]);
    factory->setVisible(state.work != FactoryWork::Locked);
    // The factory's value may start with the number, counted from 1, of the thing it replaces: 5
    // hides item 4. While the factory is locked, that thing stays.
    if (const int place = numberAtStart(factory->value()); place > 0 && factory->visible())
        things_[static_cast<std::size_t>(place - 1)].thing->setVisible(false);
    part(*factory, "mark/sign/idle")->setVisible(state.work == FactoryWork::Idle);
    part(*factory, "mark/sign/busy")->setVisible(state.work == FactoryWork::Busy);
    part(*factory, "mark/sign/ready")->setVisible(state.work == FactoryWork::Ready);
    if (state.work == FactoryWork::Busy)
        setTeamworkString(part<Label>(*factory, "mark/sign/busy/time"), getTimeEncapsulationShort(state.left));
    if (state.work == FactoryWork::Ready)
        part<Sprite>(*factory, "mark/sign/ready/product")
            ->setPicture(WineDataCladsds::getPalettePicName(state.product));
}

// With a mist, the thing starts to appear 0.3 s after the mist begins to part, which itself is
// hidden after 0.9 s. For after = 1 the result is 1 + 0.3 + 0.8 = 2.1 s.
float LandView::build(int item, float after) {
    const Thing& one = things_[static_cast<std::size_t>(item)];
    if (one.outline) one.outline->run(sequence({delay(after), hide()}));
    if (!one.mist) return after + appear(item, after);
    constexpr float clears = 0.9f, parts = 0.3f;
    // In the half in work, stand has hidden the mist, so it is shown again here, at opacity 0,
    // before it fades in.
    one.mist->setVisible(true);
    one.drifts->hold(0);
    one.mist->setOpacity(0);
    one.mist->run(fadeTo(after, 255));  // it gathers where the stars fly to, and parts as they land
    one.mist->run(sequence({delay(after), call([drifts = one.drifts] {
                                playSoundHit("ob_dis_shine", false);
                                drifts->setSpeed(2);
                                drifts->play(kBlowsAway.first, kBlowsAway.last, false);
                            }),
                            delay(clears), hide()}));
    return after + parts + appear(item, after + parts);
}

// The seconds that it takes, without the wait before.
float LandView::appear(int item, float wait) {
    constexpr float breath = 1 / 6.0f;
    // A field has its own length, such as 1.2333 s for wheat, and needs none of the steps below.
    if (const int half = cropHalf(item); half >= 0) {
        after(wait + breath, [] { playSoundHit("farm_field", false); });
        fields_[static_cast<std::size_t>(half)].grow(CropField::Ripe, wait + breath);
        return farmLand(land_).crops[half].seconds;
    }
    const Thing& one = things_[static_cast<std::size_t>(item)];
    // see may have paused this place, and its timeline has to run for the thing to appear.
    one.place->resume();
    // The lambda holds a copy of the pointers, not the reference into things_.
    after(wait + breath, [this, one, item] {
        const FarmItem& about = farmLand(land_).items[static_cast<std::size_t>(item)];
        playSoundHit(soundOf(about, *one.place), false);
        one.thing->setVisible(true);
        if (about.grows) things_[static_cast<std::size_t>(item - 1)].thing->setVisible(false);
        one.moves->play(0, kIdle, false);
    });
    constexpr float appears = 0.8f;
    // Takes over from the appearing, which ends on the frame where the loop begins.
    after(wait + breath + 1, [this, one] { idle(one); });
    return appears;
}

// Empties one half, in home items 0 to 11 or 12 to 23, so that replay can build it again. The
// other half stays as it is, except that neither field offers its harvest.
void LandView::takeAway(bool firstHalf) {
    const int half = farmLand(land_).half();
    for (int i = firstHalf ? 0 : half; i < (firstHalf ? half : farmLand(land_).count()); ++i) {
        if (Node* thing = things_[static_cast<std::size_t>(i)].thing)
            thing->setVisible(false);
        else
            fields_[static_cast<std::size_t>(cropHalf(i))].stand(CropField::Earth);
    }
    for (CropField& field : fields_) field.offer(false);
    if (Node* factory = factories_[firstHalf ? 0 : 1]) factory->setVisible(false);
}

// Everything is scheduled at once, each item at the sum of those before. A thing holds the next
// one back by the pace, a field until it has grown: home's first half takes 11 * 0.8 + 1.2333 =
// 10.0333 s. The result leaves out the first wait.
float LandView::replay(bool firstHalf, float after, const std::function<void(int item)>& shows) {
    const int half = farmLand(land_).half();
    const float pace = firstHalf ? 0.8f : 1;
    float sum = 0;
    for (int i = firstHalf ? 0 : half; i < (firstHalf ? half : farmLand(land_).count()); ++i) {
        const float takes = appear(i, after + sum);
        // this-> is needed, since the parameter hides the method of the same name.
        this->after(after + sum, [shows, i] { shows(i); });
        sum += cropHalf(i) >= 0 ? takes : pace;
    }
    return sum;
}
