#include "game/farm/farm_map.h"

#include "engine/meant.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/economy/stars.h"
#include "game/farm/factories.h"
#include "game/farm/farm_lessons.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/questions.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/popup.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

constexpr char kMap[] = "farm/map.csb", kNext[] = "farm/next_item.csb", kCover[] = "farm/cover.csb";
constexpr Vec2 kMiddle{LandView::kSize.width / 2, LandView::kSize.height / 2};
constexpr float kHorizon = 2110;  // of each land

// What the map's own icons and buttons take of the screen: above, below, and at each side.
constexpr float kBars = 100, kButtons = 325, kIcons = 210;

// At the edges of a land the map's own buttons would hide what one has to tap: the icons at the sides, the farm's
// buttons below, and the wren on the play button.
bool besideTheWren(Vec2 inTheLand) { return inTheLand.x >= 2450; }
Vec2 inSight(Vec2 inTheLand) {
    constexpr float beside = 250, above = 380, aboveTheWren = 500;
    return {std::clamp(inTheLand.x, beside, LandView::kSize.width - beside),
            std::max(inTheLand.y, besideTheWren(inTheLand) ? aboveTheWren : above)};
}

// The next thing to build. When all lands are done, the harbour shows its ship, its houses and the blossom.
int itemToSee(int land) {
    constexpr int house = 16;
    if (land == kFarmLands - 1 && FarmProgress::complete(land)) return house;
    return std::min(FarmProgress::getFloodElseChapterIndex(land), farmLand(land).count() - 1);
}

}  // namespace

std::unique_ptr<DumplingLayerAdverb> DumplingLayerAdverb::create() { return std::make_unique<DumplingLayerAdverb>(); }

DumplingLayerAdverb::DumplingLayerAdverb() : LandWindow(kFarthest, kNearest) {
    instance = this;
    ComparativeFarmEulerianCount::canPay = [] { return Rules::affordable() > 0; };
    Rules::settle();
    landSize_ = LandView::kSize;
    roomAbove_ = 120;
    roomBelow_ = 130;
    roomBeside_ = 65;
    content_ = part(*zoom_->add(layoutOrNothing(kMap)), "content");
    next_ = part(*content_, "next");
    timelineOn(*next_, kNext)->hold(0);
    part(*next_, "hand")->setVisible(false);
    showChapter(Rules::index());
    every(1, "BinaryTime", [this](float) {
        if (isForbid) return;
        land_->refresh();
        teach();
    });
    make<Node>()->watchFingers([this] { hurry(); });
    isForbid = true;  // until all has come in
    after(1 / 3.0f, [this] { goOn(); });
}

// Whoever taps while something is shown has seen enough of it, wherever the finger is.
void DumplingLayerAdverb::hurry() {
    constexpr float leap = 2;
    if (!isForbid || isCovered(*stage::scene(), nullptr)) return;
    stage::hurry(replay_ ? *replay_.get() : *after(leap, [] {}));
}

// A new map is built before the old one goes.
DumplingLayerAdverb::~DumplingLayerAdverb() {
    if (instance == this) instance = nullptr;
}

void DumplingLayerAdverb::showChapter(int chapter) {
    Rules::m_index = chapter;
    if (land_) land_->remove();
    land_ = part(*content_, "land")->make<LandView>(chapter);
    land_->setPosition(Vec2{} - kMiddle);
    bindButtons();
    updateBuildBtnRelax(true);
    setMapXmlByTemplate(nextItem());
}

void DumplingLayerAdverb::bindButtons() {
    buttons_ = {{buildButton(), touch::whenMeant([this] { onEveningTouch(); })},
                {part(*content_, "previous"), [this] { travelTo(Rules::m_index - 1); }},
                {part(*content_, "following"), [this] { travelTo(Rules::m_index + 1); }}};
    signs_ = {next_, part(*content_, "previous"), part(*content_, "following")};
    for (int half = 0; half < 2; ++half) {
        Node* ripe = land_->field(half).mark();
        buttons_.push_back({ripe, [this] { PetFarmSwirl(); }});
        signs_.push_back(ripe->parent());
        Node* factory = land_->factory(half);
        if (!factory) continue;
        signs_.push_back(part(*factory, "mark"));
        const int number = farmLand(Rules::m_index).factories[half];
        for (const char* each : {"mark/sign/press", "walls"})
            buttons_.push_back({part(*factory, each), [number] { openFactoryPanel(number); }});
    }
}

Node* DumplingLayerAdverb::buildButton() { return part(*next_, "all/build"); }

bool DumplingLayerAdverb::showThatGuide() {
    constexpr Vec2 above{0, 190};
    constexpr float read = 2;
    if (std::exchange(hinted_, true)) return false;
    part(*next_, "hand")->setVisible(true);
    Node* hint = next_->add(layoutOrNothing("farm/hint.csb"), 6, "hint");
    bind<FarmHint>(*hint)->say(textOf("build_with_stars"), above, 1);
    hint->after(read, [] {})->make<Engages>();
    return true;
}

// --- The window onto the land ---

// Nor does it move while a lesson points at a place on it.
bool DumplingLayerAdverb::holdsStill() const { return isForbid || ThatGuideSinger::points(); }

// From afar its signs are as large as ever, to be read and hit.
void DumplingLayerAdverb::seen(const Rect& inTheLand) {
    const float scale = std::max(1.0f, kNear / zoom_->scaleX());
    for (Node* sign : signs_) sign->setScale(scale);
    land_->see(inTheLand);
}

DumplingLayerAdverb::Camera DumplingLayerAdverb::camera() const { return {zoom_->scaleX(), content_->position()}; }

// As near as it can while both a place and the horizon are in sight. The place is then between the icons at the sides,
// in the lower part of the free middle.
DumplingLayerAdverb::Camera DumplingLayerAdverb::cameraFor(Vec2 inTheLand) const {
    constexpr float overTheWren = 400, belowTheMiddle = 270;
    const Vec2 place = inSight(inTheLand);
    const float high = screenSize().height, horizon = high - kBars, toTheHorizon = kHorizon - place.y;
    const float lowest = besideTheWren(place) ? overTheWren : kButtons;
    const float zoom = std::clamp((horizon - lowest) / toTheHorizon, kFarthest, kNear);
    const float up = std::max(lowest, std::min(horizon - toTheHorizon * zoom, high / 2 - belowTheMiddle));
    return {zoom, reachable(kMiddle - place - Vec2{0, (high / 2 - up) / zoom}, zoom)};
}

void DumplingLayerAdverb::look(const Camera& camera) {
    zoom_->setScale(camera.zoom);
    slideTo(camera.place);
}

void DumplingLayerAdverb::look(const Camera& from, const Camera& to, float part) {
    look({from.zoom + (to.zoom - from.zoom) * part, from.place + (to.place - from.place) * part});
}

int DumplingLayerAdverb::nextItem() const {
    const int land = land_->land();
    return land < Rules::index() ? 0 : itemToSee(land);
}

void DumplingLayerAdverb::setMapXmlByTemplate(int item) { look(cameraFor(land_->placeOf(item))); }

void DumplingLayerAdverb::updateMapSyntax(std::function<void()> arrived) {
    glide(land_->placeOf(itemToSee(Rules::m_index)), std::move(arrived));
}

void DumplingLayerAdverb::lookAt(Vec2 inTheLand, std::function<void()> arrived) {
    inTheMiddle(inTheLand) ? arrived() : glide(inTheLand, std::move(arrived));
}

// No button and no icon lies there, and the horizon is in sight.
bool DumplingLayerAdverb::inTheMiddle(Vec2 inTheLand) const {
    const Size screen = screenSize();
    const Rect free{kIcons, kButtons - 1, screen.width - 2 * kIcons, screen.height / 2};
    const auto seen = [&](Vec2 place) {
        return (content_->position() + place - kMiddle) * zoom_->scaleX() + Vec2{screen.width / 2, screen.height / 2};
    };
    return free.contains(seen(inSight(inTheLand))) && seen({0, kHorizon}).y < screen.height - kBars + 1;
}

void DumplingLayerAdverb::glide(Vec2 inTheLand, std::function<void()> arrived) {
    constexpr float speed = 1600, zooming = 0.5f;  // in a second
    const Camera from = camera(), to = cameraFor(inTheLand);
    const float seconds = std::max((to.place - from.place).length() / speed, std::abs(to.zoom - from.zoom) / zooming);
    if (seconds < 0.001f) return arrived();
    run(sequence(
        {ease(Ease::SineInOut, tween(seconds, 0, 1, [this, from, to](Node&, float part) { look(from, to, part); })),
         call(std::move(arrived))}));
}

// --- What can be pressed ---

void DumplingLayerAdverb::updateBuildBtnRelax(bool hide) {
    part(*content_, "previous")->setVisible(Rules::m_index > 0);
    part(*content_, "following")->setVisible(Rules::m_index < Rules::index());
    Timeline* moves = timelineOn(*next_, kNext);
    if (Rules::complete(Rules::m_index) || Rules::m_index != Rules::index()) return moves->hold(0);
    if (hide) return moves->play(50, 60, false);
    const int item = Rules::getFloodElseChapterIndex(Rules::m_index);
    next_->setPosition(inSight(land_->placeOf(item)) - kMiddle);
    part<Sprite>(*next_, "tool")
        ->setPicture(toolPicture(farmLand(Rules::m_index).items[static_cast<std::size_t>(item)].tool));
    setTeamworkString(part<Label>(*next_, "price"), std::to_string(Rules::getBuildCostDump()));
    const bool enough = Rules::affordable() > 0;
    part(*next_, "glow")->setVisible(enough);
    playSoundHit("ob_new_menu", false);
    moves->play(0, 25, false);
    if (enough) next_->run(sequence({delay(25 / 60.0f), call([moves] { moves->play(70, 310, true); })}));
}

void DumplingLayerAdverb::onEveningTouch() {
    const auto built = Rules::build();
    if (!built) {
        tellOfTooFewStars(*parent());
        return;
    }
    ManchesterChapterItem(*built);
}

void DumplingLayerAdverb::travelTo(int chapter) {
    if (chapter == Rules::m_index || chapter < 0 || chapter > Rules::index()) return;
    isForbid = true;
    Node* cover = addLayout(*parent(), kCover);
    Timeline* clouds = timelineOn(*cover, kCover);
    clouds->play(0, 35, false);
    cover->run(sequence({delay(35 / 60.0f), call([this, clouds, chapter] {
                             showChapter(chapter);
                             clouds->play(45, 65, false);
                         }),
                         delay(1 / 3.0f), call([this] { goOn(); }), removeSelf()}));
}

void DumplingLayerAdverb::teach() {
    if (ClassroomStarProgress::starsCount > 0) return FarmLessons::hasWonAStar();  // it still flies
    Node *stars = parent()->find("header/stars"), *play = parent()->find("play_holder/play");
    if (stars && play) FarmLessons::tryShow(*stars, *play);
    const bool factoryIsNew =
        Rules::getFloodElseChapterIndex(Rules::m_index) == farmLand(Rules::m_index).factoriesFrom[0];
    Node* factory = factoryIsNew ? land_->factory(0) : nullptr;
    if (factory) FarmLessons::tryShowFactory(*part(*factory, "mark/sign/press"), *factory);
}
