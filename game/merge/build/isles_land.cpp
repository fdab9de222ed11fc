/*
 * Keeps the nodes of the layout in step with the rules in MergeIsles. ScheduleDisplay shows or
 * hides the things, then adds and removes hammers and planes, then binds the taps, in that order
 * because the later steps read what the earlier ones left. A tap on a hammer unfolds its plate,
 * and the plate's button builds: the rules count the thing at once, while rising_ keeps it hidden
 * until the hammering ends or a tap beside cuts it short. Moves to an isle, to a plate and by the
 * zoom buttons share glide, so a new one replaces the last. The owner hears of it all through
 * tells_.
 */
#include "game/merge/build/isles_land.h"

#include "game/lessons/guide_overlay.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr char kSea[] = "merge/isles.csb", kCover[] = "merge/isle_cover.csb", kBuilding[] = "merge/isle_building.csb";
constexpr Size kLand{3715, 3976};
// 1.43 * 1.43 * 1.1 is about 2.25, so an isle is opened a little past the second of the four zoom
// steps.
constexpr float kStep = 1.43f, kOpening = kStep * kStep * 1.1f;  // how much closer than from afar
// Tags for running actions. Stopping one kind leaves the others alone, so a flower that rises can
// go on swaying.
enum Running { Gliding = 1, Rising, Swaying };

// The smallest scale at which the land still covers the screen both ways, hence the larger of the
// two ratios. The width asks for 720 / 3715, about 0.194; a tall screen asks for more and then
// decides.
float afar() {
    const float high = kLayoutHeight + 2 * extraRoom();
    return std::max(720 / kLand.width, high / kLand.height);
}

// Isle by isle in stored order, so the things of an isle come before its upgrades. showThings
// relies on that.
std::vector<IsleSpot> allSpots() {
    std::vector<IsleSpot> all;
    for (int isle = 0; isle < MergeIsles::kCount; ++isle)
        for (int place = 0; place < static_cast<int>(MergeIsles::places(isle).size()); ++place)
            all.push_back({isle, place});
    return all;
}

// Flowers, clothes and what lies on the water are never quite still.
void letSway(Node& thing, IsleSpot spot) {
    constexpr float slow = 1.6f, degrees = 1.6f;
    const int kind = MergeIsles::place(spot).thing.type;
    if (kind != MergeItemType::Flower && kind != MergeItemType::Apparel && kind != MergeItemType::SwimRing) return;
    // Neighbours get different speeds, so they do not swing in step: place 0 takes 1.6 seconds a
    // turn, place 6 takes 2.38, and place 7 begins again at 1.6.
    const float own = slow + 0.13f * static_cast<float>(spot.place % 7);
    // Starts at one end of the swing, so that the first turn is as wide as those that follow.
    thing.setRotation(-degrees);
    thing.run(forever(sequence(
                  {ease(Ease::SineInOut, rotateTo(own, degrees)), ease(Ease::SineInOut, rotateTo(own, -degrees))})),
              Swaying);
}

}  // namespace

IslesLand::IslesLand(Tells tells)
    : LandWindow(afar(), afar() * std::pow(kStep, 4.0f)), tells_(std::move(tells)), isle_(MergeIsles::index()) {
    landSize_ = kLand;
    roomAbove_ = 130;
    roomBelow_ = 170;
    content_ = zoom_->add(layoutOrNothing(kSea));
    // Both loops leave out isle 0, for which no cover is looked up. Covers of isles to come are
    // held at the first frame, where moveToSpendPhase later starts them.
    for (int next = isle_ + 1; next < MergeIsles::kCount; ++next) timelineOn(cover(next), kCover)->hold(0);
    for (int open = 1; open <= isle_; ++open) cover(open).setVisible(false);
    for (IsleSpot spot : allSpots()) letSway(thing(spot), spot);
    ScheduleDisplay();
}

// Begins at 0.85 of the opening scale, already over the isle, and lets the glide do the rest, so
// the land only comes nearer and does not travel.
void IslesLand::open(int number) {
    constexpr float further = 0.85f;
    zoom_->setScale(afar() * kOpening * further);
    slideTo(middleOf(number));
    setMapXmlByTemplate(number);
}

Node& IslesLand::isle(int number) { return *part(*content_, "isle" + std::to_string(number)); }
Node& IslesLand::cover(int isle) { return *part(*content_, "cover" + std::to_string(isle)); }
Node& IslesLand::thing(IsleSpot spot) { return *part(isle(spot.isle), MergeIsles::place(spot).name()); }

// --- The window ---

bool IslesLand::holdsStill() const { return hasActions(Gliding) || ThatGuideSinger::points(); }

// Works against the zoom so that a plate stays readable: at scale 1 it has its own size, at 0.5 it
// would need 2 but gets 1.5, and at 2 it gets 0.8 instead of 0.5.
float IslesLand::plateSize(float scale) const { return std::clamp(1 / scale, 0.8f, 1.5f); }

void IslesLand::seen(const Rect&) {
    const float size = plateSize(zoom_->scaleX());
    for (const auto& [spot, hammer] : hammers_) hammer->setPlateSize(size);
    tells_.moved();
}

// The loop ends because each rise takes its own row out of rising_.
void IslesLand::tappedBeside() {
    fold();
    while (!rising_.empty()) rise(rising_.begin()->first);  // who taps need not wait
}

void IslesLand::setMapXmlByTemplate(int number) {
    constexpr float seconds = 0.5f;
    glide(middleOf(number), afar() * kOpening, seconds);
}

// Lower where a hammer would lie under the bar above.
Vec2 IslesLand::middleOf(int number) {
    constexpr float hammerHeight = 130, bar = 222;
    // How far above the isle's middle a hammer may reach, in units of the land. On a screen 1280
    // high at scale 0.8 this is (640 - 222) / 0.8 = 522.5; a hammer at 450 reaches 580, so the
    // land is laid 57.5 lower. An isle without hammers is simply centred.
    const float scale = afar() * kOpening, room = (screenSize().height / 2 - bar) / scale;
    float over = 0;
    for (const auto& [spot, hammer] : hammers_)
        if (spot.isle == number) over = std::max(over, hammer->position().y + hammerHeight - room);
    return isle(number).position() * -1 - Vec2{0, over};
}

// Counts zoom steps by the logarithm, so each step moves the value by a quarter. The opening scale
// gives about 0.57.
float IslesLand::nearness() const { return std::log(zoom_->scaleX() / afar()) / std::log(kStep) / 4; }

void IslesLand::zoom(bool closer) {
    constexpr float seconds = 0.25f;
    // During a glide the next step counts from where the glide is going, not from where it is now.
    // Two quick taps from scale 1 thus aim at 1.43 and then at about 2.04.
    const float to = (holdsStill() ? zoomsTo_ : zoom_->scaleX()) * (closer ? kStep : 1 / kStep);
    glide(content_->position(), std::clamp(to, afar(), afar() * std::pow(kStep, 4.0f)), seconds);
}

// Stopping the former glide also drops its `arrived`, so what must follow in any case cannot hang
// on it. zoomsTo_ is kept for a tap on the zoom buttons that comes in between.
void IslesLand::glide(Vec2 middle, float scale, float seconds, std::function<void()> arrived) {
    stopActions(Gliding);
    zoomsTo_ = scale;
    const Vec2 from = content_->position();
    const float was = zoom_->scaleX();
    run(sequence({ease(Ease::SineInOut, tween(seconds, 0, 1,
                                              [=, this](Node&, float part) {
                                                  // Grows by equal factors rather than equal amounts,
                                                  // so the zoom looks even: halfway from 1 to 4 it
                                                  // stands at 2.
                                                  zoom_->setScale(was * std::pow(scale / was, part));
                                                  slideTo(from + (middle - from) * part);
                                              })),
                  call([arrived = std::move(arrived)] {
                      if (arrived) arrived();
                  })}),
        Gliding);
}

// Expects that the rules have gone on already, while isle_ is still the finished isle. It looks at
// that one for 0.7 seconds, glides for 1.2, and lets the clouds blow for 54 frames, 0.9 seconds,
// before anything can be built. After the last isle only the look remains, and `arrived` is called
// all the same.
void IslesLand::moveToSpendPhase(std::function<void()> arrived) {
    constexpr float look = 0.7f, way = 1.2f, blows = 54 / 60.0f;
    const Vec2 done = isle(isle_).position();
    if (Node* light = showMotionEffect(content_, "merge/merged.csb", 60, done.x, done.y, 0)) light->setScale(4);
    if (isle_ == MergeIsles::index()) {  // there is none after the last
        after(look, std::move(arrived));
        return;
    }
    after(look, [=, this] {
        glide(middleOf(MergeIsles::index()), afar() * kOpening, way, [=, this] {
            // Not earlier: as long as isle_ lags behind the rules, showHammers takes every hammer
            // away, so none shows up on the way.
            isle_ = MergeIsles::index();
            playSoundHit("ob_dis_shine", false);
            timelineOn(cover(isle_), kCover)->play(0, 54, false);
            after(blows, [=, this] {
                ScheduleDisplay();
                arrived();
            });
        });
    });
}

// --- What is there ---

void IslesLand::ScheduleDisplay() {
    // First, because hammers and planes ask whether a thing is visible. The buttons come last,
    // since they hold addresses of nodes that showHammers may just have removed.
    showThings();
    showHammers();
    showPlanesOfThings();
    bindButtons();
}

// An upgrade takes the place of its thing.
void IslesLand::showThings() {
    for (IsleSpot spot : allSpots()) {
        // The rules say that it stands from the tap on, so what is still in rising_ has to be left
        // out here. For an upgrade this keeps the old thing in sight until the new one rises.
        const bool stands = MergeIsles::stands(spot) && !rising_.contains(spot);
        thing(spot).setVisible(stands);
        // Works only because the base was handled earlier in the same loop; the other way round it
        // would be shown again.
        if (stands && MergeIsles::place(spot).upgrades()) thing(MergeIsles::base(spot)).setVisible(false);
    }
}

void IslesLand::showHammers() {
    std::vector<IsleSpot> open;
    if (isle_ == MergeIsles::index()) open = MergeIsles::readReadyItemPassport();
    // An upgrade has to wait until its thing can be seen, which is not so while that thing is
    // still being hammered.
    std::erase_if(open, [this](IsleSpot spot) {
        return MergeIsles::place(spot).upgrades() && !thing(MergeIsles::base(spot)).visible();
    });
    // The node and its row go together, so hammers_ holds no pointer to a removed hammer.
    std::erase_if(hammers_, [&](const auto& row) {
        const bool gone = !std::ranges::count(open, row.first);
        if (gone) row.second->remove();
        return gone;
    });
    for (IsleSpot spot : open) {
        // A new spot gets a null pointer here and is filled below. A hammer that is there already
        // is only refreshed, so it does not pop up again.
        auto& hammer = hammers_[spot];
        if (hammer) {
            hammer->ScheduleDisplay();
            continue;
        }
        hammer = isle(spot.isle).add(std::make_unique<ItemCollapseOperatorHammer>(spot), 50,
                                     "hammer_" + MergeIsles::place(spot).name());
        hammer->setPosition(thing(spot).position());
        if (MergeIsles::place(spot).upgrades())  // the thing itself stays in sight
            hammer->setY(hammer->position().y + thing(spot).size().height * 0.34f);
        hammer->setPlateSize(plateSize(zoom_->scaleX()));
        hammer->setScale(0);
        hammer->run(ease(Ease::BackOut, scaleTo(0.35f, 1)));
    }
}

void IslesLand::showPlanesOfThings() {
    for (IsleSpot spot : allSpots()) {
        // An upgrade that is still being built is not visible and gets its plane with the display
        // that rise calls. One plane for each spot: those already in planes_ are passed over.
        if (!MergeIsles::place(spot).upgrades() || !thing(spot).visible() || planes_.contains(spot)) continue;
        auto* plane = isle(spot.isle).add(std::make_unique<SteerMergeLinkagePlane>(spot), 60,
                                          "plane_" + MergeIsles::place(MergeIsles::base(spot)).name());
        plane->setPosition(thing(spot).position() + Vec2{0, thing(spot).size().height / 2});
        planes_[spot] = plane;
    }
}

void IslesLand::showPlanes(bool on) {
    for (const auto& [spot, plane] : planes_) plane->show(on);
}

// What is unfolded lies above all others.
void IslesLand::bindButtons() {
    // Built anew each time, as the order depends on which hammer is unfolded. Its own buttons come
    // first, then its bare plate with nothing to do, then the planes and the folded hammers that
    // may lie beneath it.
    buttons_.clear();
    for (const auto& [spot, hammer] : hammers_) {
        if (!hammer->unfolded()) continue;
        buttons_.push_back({&hammer->button(), [this, spot] { build(spot); }});
        const auto& needs = MergeIsles::place(spot).needs;
        for (std::size_t i = 0; i < needs.size(); ++i)
            buttons_.push_back({&hammer->thing(i), [this, item = needs[i].item] { tells_.asks(item); }});
        buttons_.push_back({&hammer->hammer(), [this] { fold(); }});
        buttons_.push_back({&hammer->plate(), {}});
    }
    for (const auto& [spot, plane] : planes_) buttons_.push_back({&plane->plane(), [this, spot] { gather(spot); }});
    for (const auto& [spot, hammer] : hammers_)
        if (!hammer->unfolded()) buttons_.push_back({&hammer->hammer(), [this, hammer] { unfold(*hammer); }});
}

// --- A hammer and its plate ---

void IslesLand::fold() {
    for (const auto& [spot, hammer] : hammers_) hammer->unfold(false);
    bindButtons();
}

// Folding all first leaves at most one plate open. The land is moved before the plate opens,
// because bringIntoSight also decides which way the plate is turned.
void IslesLand::unfold(ItemCollapseOperatorHammer& hammer) {
    fold();
    bringIntoSight(hammer);
    hammer.unfold(true);
    bindButtons();
}

// Between the bars above and below. At the land's upper end there may be no room above the place.
void IslesLand::bringIntoSight(ItemCollapseOperatorHammer& hammer) {
    constexpr float beside = 14, above = 276, below = 270, seconds = 0.3f;
    // From far away it comes closer too, to at least 1.573 times the scale from afar; a closer
    // view is left as it is. All that follows is reckoned at this scale, not at the present one.
    const float scale = std::max(zoom_->scaleX(), afar() * kOpening / kStep);
    const Rect reach = hammer.reach(plateSize(scale));
    const Size screen = screenSize();
    const Vec2 place = hammer.parent()->position() + hammer.position();
    // The plate's box on the screen, counted from its middle, when the land stands at `content`.
    const auto left = [&](Vec2 content) { return (content.x + place.x + reach.x) * scale; };
    const auto low = [&](Vec2 content) { return (content.y + place.y) * scale; };
    const float wide = reach.width * scale, high = reach.height * scale;
    Vec2 content = content_->position();
    // Where the plate's left edge has to be. On a screen 720 wide, a plate of 400 whose edge lies
    // at 100 may lie at most at 346 - 400 = -54, so the land moves left by 154 / scale. std::clamp
    // needs its limits in order, so a plate may take up at most 692 of these 720, and in height
    // the screen less 546.
    const float x = std::clamp(left(content), beside - screen.width / 2, screen.width / 2 - beside - wide);
    const float y = std::clamp(low(content), below - screen.height / 2, screen.height / 2 - above - high);
    content = content + Vec2{x - left(content), y - low(content)} * (1 / scale);
    // How far the land can be pulled down before its upper end comes into the screen, with the
    // room above counted in. At scale 1 and a height of 1280 this is 1348 + 130 = 1478. If the
    // plate needs more, it is turned, and without a change of zoom the height stays as it was.
    const float end = (kLand.height - screen.height / scale) / 2 + roomAbove_ / scale;
    const bool turned = content.y < -end - 1;
    hammer.turnPlate(turned);
    if (turned && scale == zoom_->scaleX()) content.y = content_->position().y;
    if (content != content_->position() || scale != zoom_->scaleX()) glide(content, scale, seconds);
}

// --- Building ---

// It stands with the tap; the hammering only shows it.
void IslesLand::build(IsleSpot spot) {
    constexpr float hammering = 155 / 60.0f;
    const auto& needs = MergeIsles::place(spot).needs;
    // The first need that is not met stops the building before anything is taken. With one of two
    // on hand, the player is told how to get that thing.
    const auto missing =
        std::ranges::find_if(needs, [](const auto& need) { return on_hand::count(need.item) < need.count; });
    if (missing != needs.end()) return tells_.asks(missing->item);
    // Entered before the rules are asked: a display during MergeIsles::build would otherwise find
    // that the thing stands and show it finished. If the rules refuse, the row and its timer are
    // taken back.
    Building& building = rising_[spot] = {after(hammering, [this, spot] { rise(spot); }), {}};
    if (!MergeIsles::build(spot)) {
        building.waits->remove();
        rising_.erase(spot);
        return ScheduleDisplay();
    }
    playSoundHit("ob_mil_invoke", false);
    Node& stands = thing(spot);
    const Vec2 at = stands.position();
    building.hammers = showMotionEffect(stands.parent(), kBuilding, 155, at.x, at.y, 0);
    if (building.hammers) building.hammers->setZ(40);
}

// Comes from the timer or from a tap beside, whichever is first; the other finds no row. The spot
// is passed by value, since the row it was read from is erased here.
void IslesLand::rise(IsleSpot spot) {
    const auto row = rising_.find(spot);
    if (row == rising_.end()) return;
    row->second.waits->remove();
    if (row->second.hammers) row->second.hammers->remove();
    // Before the display, which hides whatever is in rising_, and before tells_.stands, so that
    // builds() no longer counts this one when the map looks.
    rising_.erase(row);
    ScheduleDisplay();
    Node& stands = thing(spot);
    playSoundHit("ob_bug_red", false);
    stands.stopActions(Rising);
    stands.setOpacity(0);
    stands.setScale(0.4f);
    stands.run(together({fadeIn(0.25f), sequence({ease(Ease::SineOut, scaleTo(0.3f, 1.05f)), scaleTo(0.2f, 1)})}),
               Rising);
    tells_.stands(stands.worldPosition());
}

// When there is nothing to gather the plane still hops, but nothing is told to the map.
void IslesLand::gather(IsleSpot upgrade) {
    SteerMergeLinkagePlane* plane = planes_.at(upgrade);
    const int planes = MergeIsles::gather(upgrade);
    plane->hop();
    if (planes > 0) tells_.brings(plane->worldPosition(), planes);
    plane->ScheduleDisplay();
}

// Goes through the hammers by isle and place and stops at the first for which the guide is shown;
// if the guide declines, the next is tried.
void IslesLand::teach() {
    for (const auto& [spot, hammer] : hammers_)
        if (MergeIsles::place(spot).ready() && !hammer->unfolded() &&
            MergeLessons::LifeboatShowMergeBuildHorseGuide(hammer->hammer()))
            return;
}
