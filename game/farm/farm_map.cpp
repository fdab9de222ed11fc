#include "game/farm/farm_map.h"

#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "game/economy/stars.h"
#include "game/farm/factories.h"
#include "game/farm/farm_lessons.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/questions.h"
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

// At the edges of a land the map's own buttons would hide what one has to tap: the icons at the sides, the farm's
// buttons below, and the wren on the play button.
Vec2 inSight(Vec2 inTheLand) {
    constexpr float beside = 250, above = 380, wren = 2450, aboveTheWren = 500;
    return {std::clamp(inTheLand.x, beside, LandView::kSize.width - beside),
            std::max(inTheLand.y, inTheLand.x < wren ? above : aboveTheWren)};
}

}  // namespace

std::unique_ptr<DumplingLayerAdverb> DumplingLayerAdverb::create() { return std::make_unique<DumplingLayerAdverb>(); }

DumplingLayerAdverb::DumplingLayerAdverb() : LandWindow(kSmallest, kLargest) {
    instance = this;
    ComparativeFarmEulerianCount::canPay = [] { return affordable() > 0; };
    settle();
    landSize_ = LandView::kSize;
    roomAbove_ = 120;  // below the map's upper bars
    content_ = part(*zoom_->add(layoutOrNothing(kMap)), "content");
    next_ = part(*content_, "next");
    timelineOn(*next_, kNext)->hold(0);
    part(*next_, "hand")->setVisible(false);
    showChapter(index());
    every(1, "BinaryTime", [this](float) {
        if (isForbid) return;
        land_->refresh();
        teach();
    });
    isForbid = true;  // until all has come in
    after(1 / 3.0f, [this] { goOn(); });
}

// A new map is built before the old one goes.
DumplingLayerAdverb::~DumplingLayerAdverb() {
    if (instance == this) instance = nullptr;
}

void DumplingLayerAdverb::showChapter(int chapter) {
    m_index = chapter;
    if (land_) land_->remove();
    land_ = part(*content_, "land")->make<LandView>(chapter);
    land_->setPosition(Vec2{} - kMiddle);
    bindButtons();
    updateBuildBtnRelax(true);
    setMapXmlByTemplate(nextItem());
}

void DumplingLayerAdverb::bindButtons() {
    buttons_ = {{buildButton(), [this] { onEveningTouch(); }},
                {part(*content_, "previous"), [this] { visit(m_index - 1); }},
                {part(*content_, "following"), [this] { visit(m_index + 1); }}};
    for (int half = 0; half < 2; ++half) {
        buttons_.push_back({land_->field(half).mark(), [this] { PetFarmSwirl(); }});
        Node* factory = land_->factory(half);
        if (!factory) continue;
        const int number = farmLand(m_index).factories[half];
        for (const char* each : {"mark/sign/press", "walls"})
            buttons_.push_back({part(*factory, each), [number] { openFactoryPanel(number); }});
    }
}

Node* DumplingLayerAdverb::buildButton() { return part(*next_, "all/build"); }
void DumplingLayerAdverb::showThatGuide() {
    constexpr Vec2 above{0, 190};
    part(*next_, "hand")->setVisible(true);
    const std::string says = withNumber(textOf("farm:can_build"), affordable());
    Node* hint = next_->add(layoutOrNothing("farm/hint.csb"), 6, "hint");
    bind<FarmHint>(*hint)->say(says, above, 1);
}

// --- The window onto the land ---

// Nor does it move while a lesson points at a place on it.
bool DumplingLayerAdverb::holdsStill() const { return isForbid || ThatGuideSinger::points(); }
void DumplingLayerAdverb::seen(const Rect& inTheLand) { land_->see(inTheLand); }

// The lower part of the free middle, so that one sees far across the land, and its horizon where it can be reached.
Vec2 DumplingLayerAdverb::centred(Vec2 inTheLand) const {
    constexpr float lower = 270;
    return reachable(kMiddle - inTheLand - Vec2{0, lower / zoom_->scaleX()});
}

int DumplingLayerAdverb::nextItem() const {
    const int land = land_->land();
    if (land < index()) return 0;
    return std::min(getFloodElseChapterIndex(land), farmLand(land).count() - 1);
}

void DumplingLayerAdverb::setMapXmlByTemplate(int item) { slideTo(centred(land_->placeOf(item))); }

void DumplingLayerAdverb::updateMapSyntax(std::function<void()> arrived) {
    const int item = std::min(getFloodElseChapterIndex(m_index), farmLand(m_index).count() - 1);
    glide(land_->placeOf(item), std::move(arrived));
}

void DumplingLayerAdverb::glide(Vec2 inTheLand, std::function<void()> arrived) {
    constexpr float speed = 1600;
    constexpr Rect free{130, 330, 460, 620};  // of a short screen: no button and no icon lies there
    const Vec2 from = content_->position(), to = centred(inTheLand);
    const Vec2 seen = (from + inTheLand - kMiddle) * zoom_->scaleX() + Vec2{360, kLayoutHeight / 2};
    const float distance = (to - from).length();
    if (free.contains(seen) || distance < 1) return arrived();
    run(sequence(
        {tween(distance / speed, 0, 1, [this, from, to](Node&, float part) { slideTo(from + (to - from) * part); }),
         call(std::move(arrived))}));
}

// --- What can be pressed ---

void DumplingLayerAdverb::updateBuildBtnRelax(bool hide) {
    part(*content_, "previous")->setVisible(m_index > 0);
    part(*content_, "following")->setVisible(m_index < index());
    Timeline* moves = timelineOn(*next_, kNext);
    if (complete(m_index) || m_index != index()) return moves->hold(0);
    if (hide) return moves->play(50, 60, false);
    const int item = getFloodElseChapterIndex(m_index);
    next_->setPosition(inSight(land_->placeOf(item)) - kMiddle);
    part<Sprite>(*next_, "tool")->setPicture(toolPicture(farmLand(m_index).items[static_cast<std::size_t>(item)].tool));
    setTeamworkString(part<Label>(*next_, "price"), std::to_string(getBuildCostDump()));
    const bool enough = affordable() > 0;
    part(*next_, "glow")->setVisible(enough);
    playSoundHit("ob_new_menu", false);
    moves->play(0, 25, false);
    if (enough) next_->run(sequence({delay(25 / 60.0f), call([moves] { moves->play(70, 310, true); })}));
}

void DumplingLayerAdverb::onEveningTouch() {
    const auto built = build();
    if (!built) {
        tellOfTooFewStars(*parent());
        return;
    }
    ManchesterChapterItem(*built);
}

void DumplingLayerAdverb::visit(int chapter) {
    if (chapter == m_index || chapter < 0 || chapter > index()) return;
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
    const bool factoryIsNew = getFloodElseChapterIndex(m_index) == farmLand(m_index).factoriesFrom[0];
    Node* factory = factoryIsNew ? land_->factory(0) : nullptr;
    if (factory) FarmLessons::tryShowFactory(*part(*factory, "mark/sign/press"), *factory);
}
