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

void showPress(Node& button, bool down) {
    button.setSqueeze(down ? 0.95f : 1);
    button.setColor(down ? Color{180, 180, 180} : Color{});
}

}  // namespace

std::unique_ptr<DumplingLayerAdverb> DumplingLayerAdverb::create() { return std::make_unique<DumplingLayerAdverb>(); }

DumplingLayerAdverb::DumplingLayerAdverb() {
    instance = this;
    settle();
    zoom_ = make<Node>();
    zoom_->setPosition({360, kLayoutHeight / 2 + extraRoom()});
    zoom_->setScale(kSmallest);
    content_ = part(*zoom_->add(layoutOrNothing(kMap)), "content");
    next_ = part(*content_, "next");
    timelineOn(*next_, kNext)->hold(0);
    part(*next_, "hand")->setVisible(false);
    showChapter(index());
    listen({.began = [this](const Touch& touch) { return press(touch), true; },
            .moved = [this](const Touch& touch) { move(touch); },
            .ended = [this](const Touch& touch) { lift(touch, true); },
            .cancelled = [this](const Touch& touch) { lift(touch, false); }});
    every(1, "BinaryTime", [this](float) {
        if (isForbid) return;
        land_->refresh();
        teach();
    });
    isForbid = true;  // until all has come in
    after(1 / 3.0f, [this] { goOn(); });
}

// A new map is built before the old one goes, so the block may be the new one's already.
DumplingLayerAdverb::~DumplingLayerAdverb() {
    if (instance != this) return;
    instance = nullptr;
    isForbid = false;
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
    bind<FarmHint>(*next_->add(layoutOrNothing("farm/hint.csb"), 6))->say(says, above);
}

// --- The window onto the land ---

Size DumplingLayerAdverb::screenSize() { return {720, kLayoutHeight + 2 * extraRoom()}; }

Vec2 DumplingLayerAdverb::reachable(Vec2 place) const {
    const float scale = zoom_->scaleX();
    const float x = (LandView::kSize.width - screenSize().width / scale) / 2,
                y = (LandView::kSize.height - screenSize().height / scale) / 2;
    return {std::clamp(place.x, -x, x), std::clamp(place.y, -y, y)};
}

void DumplingLayerAdverb::slideTo(Vec2 place) {
    content_->setPosition(reachable(place));
    const float scale = zoom_->scaleX();
    const Size seen{screenSize().width / scale, screenSize().height / scale};
    const Vec2 middle = kMiddle - content_->position();
    land_->see({middle.x - seen.width / 2, middle.y - seen.height / 2, seen.width, seen.height});
}

// The lower part of the free middle, so that one sees far across the land, and its horizon where it can be reached.
Vec2 DumplingLayerAdverb::centred(Vec2 inTheLand) const {
    constexpr float lower = 170;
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

// A lesson points at a place on it.
bool DumplingLayerAdverb::holdsStill() { return isForbid || ThatGuideSinger::points(); }

// Buttons cover much of the land. A finger that moves on takes its press back, and moves the land.
void DumplingLayerAdverb::press(const Touch& touch) {
    std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch.id; });
    fingers_.push_back({touch.id, touch.at, touch.at});
    speed_ = {};
    if (pressed_) showPress(*pressed_.get(), false);
    pressed_ = fingers_.size() == 1 && !isForbid ? buttonAt(touch.at) : nullptr;
    if (pressed_) showPress(*pressed_.get(), true);
}

void DumplingLayerAdverb::move(const Touch& touch) {
    constexpr float slip = 20;
    const auto finger = std::ranges::find(fingers_, touch.id, &Finger::id);
    if (finger == fingers_.end()) return;
    const Vec2 before = std::exchange(finger->at, touch.at);
    if (holdsStill()) return;
    if (pressed_ && (touch.at - finger->start).length() > slip) {
        showPress(*pressed_.get(), false);
        pressed_ = {};
    }
    if (fingers_.size() == 1 && !pressed_) {
        speed_ = (touch.at - before) * (1 / zoom_->scaleX());
        slideTo(content_->position() + speed_);
    } else if (fingers_.size() == 2) {
        const Vec2 other = fingers_[finger == fingers_.begin() ? 1 : 0].at;
        const float was = (before - other).length();
        if (was <= 0) return;
        zoom_->setScale(std::clamp(zoom_->scaleX() * (touch.at - other).length() / was, kSmallest, kLargest));
        slideTo(content_->position());
    }
}

void DumplingLayerAdverb::lift(const Touch& touch, bool acts) {
    std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch.id; });
    Node* button = pressed_.get();
    pressed_ = {};
    if (button) showPress(*button, false);
    if (isForbid) return;
    if (!button) return setUpdating(true);
    const auto row = std::ranges::find(buttons_, button, &Pressed::node);
    if (!acts || row == buttons_.end() || !button->hit(touch.at)) return;
    playSoundHit("ob_inf_nearly", false);
    const auto act = row->act;  // it may bind others
    act();
}

Node* DumplingLayerAdverb::buttonAt(Vec2 point) {
    for (const Pressed& button : buttons_)
        if (button.node->visibleInTree() && button.node->hit(point)) return button.node;
    return nullptr;
}

// It glides on when the finger has gone.
void DumplingLayerAdverb::update(float) {
    constexpr float friction = 0.95f, slowest = 0.1f;
    if (holdsStill() || !fingers_.empty()) speed_ = {};
    speed_ = speed_ * friction;
    if (speed_.length() < slowest) return setUpdating(false);
    slideTo(content_->position() + speed_);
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
    part(*next_, "hand")->setVisible(false);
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
    Node *stars = parent()->find("header/stars"), *play = parent()->find("play_holder/play");
    if (stars && play) FarmLessons::tryShow(*stars, *play);
    const bool factoryIsNew = getFloodElseChapterIndex(m_index) == farmLand(m_index).factoriesFrom[0];
    Node* factory = factoryIsNew ? land_->factory(0) : nullptr;
    if (factory) FarmLessons::tryShowFactory(*part(*factory, "mark/sign/press"), *factory);
}
