/*
 * Plays a roll of the puzzle die step by step, from the throw through the prize to a finished
 * painting. The rules have stored the whole result before the first step, so the screen works on
 * its own copies, roll_ and view_, which lag behind the record on purpose. Timed steps are chained
 * with then(), and a tap on the veil calls the next one early through hurry(). So a step cannot
 * count on the animation before it having ended. A turn starts with shows() and comes to rest in
 * ends(), which may offer the shop.
 */
#include "game/dice_events/puzzle_screen.h"

#include "engine/meant.h"
#include "engine/shader.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/puzzle_popups.h"
#include "game/economy/claimed_rewards.h"
#include "game/economy/goods.h"
#include "game/events/event_schedule.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <utility>

using namespace engine;

namespace {

using Rules = CornerJigsawSubquery;

constexpr float kPainting = 600, kBarLength = 482, kTurns = 1.4f, kWobbles = 0.45f;

constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kRoll = lesson({.due = 1, .says = "puzzle_dice:guide_roll", .bubbleY = 560, .hand = {60, 90}});
constexpr GuideStep kDie = lesson({.due = 2, .says = "puzzle_dice:guide_die", .bubbleY = 620, .hand = {40, 110}});

// Lesson step 3 lies behind both lessons of this screen, so none covers it. The usual 7 stars stay
// below the 10 that Rules::open() would change into dice, which keeps the wanted number of dice.
std::function<void()> standing(int painting, int pieces, int dice, int stars = 7) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        Rules::kEvent.letRun(Rules::kEvent.lasts - 60);
        Rules::reset();
        Rules::ServerGuideIndex(3);
        Rules::stand(painting, pieces, dice);
        Rules::event.letHave(stars);
    };
}

// The grid is square, so the number of pieces has to be a square number: 9, 16 and 25 give cells
// of 200, 150 and 120.
float cellOf(int painting) { return kPainting / std::sqrt(static_cast<float>(Rules::s_maxPiece[painting])); }

// Large, with a golden edge and a shadow.
std::unique_ptr<Node> pieceInHand(const std::string& picture) {
    constexpr int around = 16;
    constexpr float edge = 7;
    auto hand = std::make_unique<Node>();
    const auto shape = [&](Vec2 at, Color color, int opacity) {
        auto* copy = hand->make<Sprite>(picture);
        copy->setShader(loadShader("break/silhouette.fsh"));
        copy->setPosition(at);
        copy->setColor(color);
        copy->setOpacity(opacity);
    };
    shape({12, -20}, {50, 20, 80}, 90);
    // Sixteen golden copies, each 7 off the centre in another direction, leave an even rim around
    // the real picture, which is added last to lie on top.
    for (int i = 0; i < around; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / around;
        shape({edge * std::cos(angle), edge * std::sin(angle)}, {255, 232, 120}, 255);
    }
    hand->make<Sprite>(picture);
    return hand;
}

}  // namespace

constexpr GuideStep kPuzzleIconLesson = lesson.atIcon("puzzle_dice:guide_icon");

ScreenNeeds PuzzleScreen::needs() {
    return {.screen = "puzzle_dice",
            .open = [](Node& parent) -> Node* { return ::show<PuzzleScreen>(parent, kName); },
            .states = {{"new", standing(0, 0, 2)},
                       {"almost", standing(0, 8, 1)},
                       {"harbour", standing(1, 10, 5)},
                       {"no_dice", standing(1, 5, 0)},
                       {"market", standing(2, 17, 12345)},
                       {"complete", standing(2, 25, 4)}}};
}

bool PuzzleScreen::init() {
    // Before the layout opens, so that the first display already counts the dice made from waiting
    // stars.
    Rules::open();
    if (!open("dice_events/puzzle.csb", Rules::kEvent)) return false;
    die_ = part("hop")->make<PuzzleDie>();
    die_->lie(Rules::lastFace());
    whenFree("help", [this] { openPuzzleHelp(*parent()); });
    whenFree("shop", [this] { openPuzzleShop(*parent()); });
    whenFree("roll", touch::inRhythm([this] { tapRoll(); }), {});
    whenFree("play", touch::whenMeant([] { WayToMap::TakeawayLayer(ELayers::LevelStart); }));
    // One page back is two forward in a ring of three, which keeps the remainder from going
    // negative: page 0 leads to page 2.
    whenFree("back", [this] { flip(Rules::kPaintings - 1); });
    whenFree("next", [this] { flip(1); });
    whenFree("tray", [this] {
        std::vector<Item> sides;
        // The last side is left out because it pays the same piece as the one before it.
        for (int face = 0; face + 1 < Rules::kSides; ++face) sides.push_back(Rules::pays(face));
        showTip(*part("hop"), sides, "puzzle_dice:guide_roll");
    });
    // The painting is looked up at the tap, so the tip follows when another painting begins.
    for (int i = 0; i < Rules::kGifts; ++i)
        whenFree(numbered("gift", i),
                 [this, i] { showTip(*part(numbered("gift", i)), Rules::gift(view_.painting, i), ""); });
    part("veil")->onTouch([this](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) hurry();
    });
    ScheduleDisplay();
    return true;
}

// --- what is stored ---

void PuzzleScreen::ScheduleDisplay() {
    PuzzleView now = Rules::view();
    // The page is built anew only when the stored state differs; otherwise a refresh would throw
    // the player back from a painting he has turned to.
    if (page_ < 0 || now != view_) {
        view_ = std::move(now);
        showPage(view_.painting);
        showGifts();
        showBar(0);
    }
    showDice(Rules::dice());
    text("stars", outOf(Rules::stars(), Rules::kStarsForDice));
}

void PuzzleScreen::showDice(int dice) {
    // True only when dice come after there were none. Compared before dice_ is overwritten below.
    const bool arrive = dice_ == 0 && dice > 0;
    text("dice_left", std::to_string(dice));
    // Stands before the early return, because the event can end while the number of dice stays at
    // 0.
    for (const char* more : {"play", "no_dice"}) part(more)->setVisible(dice == 0 && runs<Rules>());
    if (dice_ == dice) return;
    if (dice == 0) touch::holdBack();  // "Play" comes in the place of "Roll"
    dice_ = dice;
    part("roll")->setVisible(dice > 0);
    part("hop")->setVisible(dice > 0);
    part("shadow")->setVisible(dice > 0);
    if (!arrive) return;
    playSoundHit("die_lands", false);
    Node* hop = part("hop");
    hop->stopActions();
    // The die starts off to the side and jumps to its own origin in 0.45 + 0.2 seconds, while the
    // button begins to grow after 0.3.
    hop->setPosition(-260, 160);
    hop->run(sequence({jumpTo(0.45f, {}, 120, 1), jumpTo(0.2f, {}, 30, 1)}));
    part("roll")->setScale(0);
    part("roll")->run(sequence({delay(0.3f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
}

Vec2 PuzzleScreen::placeOf(int painting, int piece) const {
    const float cell = cellOf(painting);
    // Rounded, since the cell comes from a float square root and a plain cast could lose a column.
    const int columns = static_cast<int>(std::lround(kPainting / cell));
    // Pieces run from the top left, row by row, while y grows upwards. Piece 5 of painting 1 is in
    // column 1 and row 1 with cells of 150, so its centre is (225, 375).
    return {cell * (static_cast<float>(piece % columns) + 0.5f),
            kPainting - cell * (static_cast<float>(piece / columns) + 0.5f)};
}

// Finished paintings are whole, those to come show only their hollows.
void PuzzleScreen::showPage(int painting) {
    // The old page stays 0.4 seconds, a little longer than the new one needs to fade in over it,
    // so no gap shows between them.
    if (pageNode_) pageNode_->run(sequence({delay(0.4f), removeSelf()}));
    const bool turned = pageNode_ != nullptr;
    page_ = painting;
    pageNode_ = part("painting")->make<Node>();
    if (painting < view_.painting || (painting == view_.painting && view_.complete())) {
        pageNode_->make<Sprite>(puzzlePiece(painting, -1))->setPosition(kPainting / 2, kPainting / 2);
    } else {
        // Hollows first, then the owned pieces, which so lie above their neighbours' hollows. The
        // painting is compared before view_.pieces is read: another painting can have more pieces
        // than that list.
        for (bool owned : {false, true})
            for (int i = 0; i < Rules::s_maxPiece[painting]; ++i)
                if (owned == (painting == view_.painting && view_.pieces[static_cast<std::size_t>(i)]))
                    pageNode_->make<Sprite>(puzzlePiece(painting, i, !owned))->setPosition(placeOf(painting, i));
    }
    if (!turned) return;
    pageNode_->setOpacity(0);
    pageNode_->run(fadeIn(0.35f));
}

void PuzzleScreen::flip(int pages) {
    shows();
    playSoundHit("ob_fin_to", false);
    showPage((page_ + pages) % Rules::kPaintings);
    then(0.4f, &PuzzleScreen::rests);
}

void PuzzleScreen::showBar(float seconds) {
    const int all = static_cast<int>(view_.pieces.size()), count = view_.count();
    auto* bar = part<Bar>("bar");
    bar->stopActions();
    bar->run(bar->percentTo(seconds, percentOf(count, all)));
    text("count", outOf(count, all));
}

void PuzzleScreen::showGifts() {
    for (int i = 0; i < Rules::kGifts; ++i) {
        const int at = Rules::progressRewardIndex[view_.painting][i];
        const std::string name = numbered("gift", i);
        // The box stands where the bar will be at that count: 4 of 16 pieces give 0.25 * 482 + 4 =
        // 124.5.
        part(name)->setX(static_cast<float>(at) / static_cast<float>(view_.pieces.size()) * kBarLength + 4);
        part(name + "/done")->setVisible(view_.count() >= at);
        part<Sprite>(name + "/box")
            ->setPicture((view_.count() >= at ? "puzzle/open_" : "puzzle/gift_") + std::to_string(i + 1) + ".png");
    }
}

void PuzzleScreen::showTip(Node& over, std::span<const Item> goods, std::string_view says) {
    constexpr float pitch = 112;
    // Three goods make 3 * 112 + 60 = 396; a single one would give 172 and is widened to 220.
    const float width = std::max(pitch * static_cast<float>(goods.size()) + 60, 220.0f);
    const float height = says.empty() ? 150 : 220;
    Node* tip = part("tip");
    part("tip/board")->setSize({width, height});
    part("tip/says")->setVisible(!says.empty());
    if (!says.empty()) text("tip/says", BorderLongStringToTeach(textOf(says), 1));
    Node* places = part("tip/goods");
    places->removeChildren();
    showInRows(*places, goods, {.most = goods.size(), .across = pitch / 0.74f});
    const Vec2 at = tip->parent()->toLocal(over.worldPosition());
    // Keeps the board between 10 and 710: at a width of 396 its centre stays within 208 and 512. A
    // board wider than 700 would turn the limits round, which the five sides of the tray, at 620,
    // do not reach.
    tip->setPosition(std::clamp(at.x, width / 2 + 10, 710 - width / 2), at.y + height / 2 + 90);
    popUpAndGo(*tip);
}

void PuzzleScreen::teach() {
    // Without a die the button and the die are hidden, and the lessons would have nothing to point
    // at.
    if (Rules::dice() < 1) return;
    tryShowLesson(kRoll, {part("roll"), part("hop")});
    tryShowLesson(kDie, {part("tray"), part("hop")});
}

// --- a roll ---

void PuzzleScreen::then(float seconds, void (PuzzleScreen::*next)()) {
    next_ = next;
    waits_ = after(seconds, [this] { hurry(); });
}

void PuzzleScreen::hurry() {
    if (!next_ || closing()) return;
    // The timer and a tap both end up here. Taking the timer away keeps it from firing into the
    // following step after a tap.
    if (waits_) waits_->remove();
    // Both fields are emptied before the step runs, because the step usually calls then() and
    // fills them again.
    waits_ = nullptr;
    (this->*std::exchange(next_, nullptr))();
}

void PuzzleScreen::tapRoll() {
    auto roll = Rules::roll();
    if (!roll) return;
    shows();
    roll_ = std::move(*roll);
    // The record already holds the new piece, or even the next painting; the screen goes back to
    // the state before the roll and catches up as it plays.
    view_ = roll_.before;
    // Only the number changes here. showDice() would hide the die at 0, and the last one has yet
    // to be thrown.
    text("dice_left", std::to_string(Rules::dice()));
    part("tip")->setVisible(false);
    // If the player has turned to another painting, the right one comes back first, with 0.4
    // seconds for the change.
    if (page_ == view_.painting) return throwDie();
    showPage(view_.painting);
    then(0.4f, &PuzzleScreen::throwDie);
}

void PuzzleScreen::throwDie() {
    playSoundHit("ob_com_island", false);
    die_->roll(roll_.face, kTurns);
    constexpr float high = 1, low = kTurns - high;
    part("hop")->run(sequence({jumpTo(high, {}, 300, 1), jumpTo(low, {}, 70, 1), rotateTo(2 / 15.0f, -10),
                               rotateTo(11 / 60.0f, 10), rotateTo(2 / 15.0f, 0)}));
    const auto leaves = [](float seconds, float size) {  // the shadow below it
        return sequence({ease(Ease::SineOut, scaleTo(seconds / 2, size)), ease(Ease::SineIn, scaleTo(seconds / 2, 1))});
    };
    part("shadow")->run(sequence({leaves(high, 0.4f), leaves(low, 0.8f)}));
    const auto shakes = [](const char* sound, float by) {
        return sequence({call([sound] { playSoundHit(sound, false); }), moveBy(0.04f, {0, -by}),
                         ease(Ease::BackOut, moveBy(0.12f, {0, by}))});
    };
    // The first shake falls on the landing at 1 second. It lasts 0.04 + 0.12 = 0.16, so the
    // shortened wait puts the second one at 1.4, when the low jump ends.
    part("tray")->run(sequence({delay(high), shakes("die_lands", 8), delay(low - 0.16f), shakes("die_settles", 4)}));
    then(kTurns + kWobbles, &PuzzleScreen::landed);
}

void PuzzleScreen::landed() {
    // A tap may have cut the throw short, so the die, its hop and the shadow are put into their
    // end poses by hand. lie() also brings the angles back for the next roll.
    die_->lie(roll_.face);
    for (const char* each : {"hop", "shadow"}) {
        part(each)->stopActions();
        part(each)->setScale(1);
        part(each)->setRotation(0);
    }
    part("hop")->setPosition(0, 0);
    const auto goesOn = alive([this] { roll_.piece < 0 ? ends() : pieceComes(); });
    // If no page opens there is none to call back when it goes, and the turn would hang here with
    // the screen busy.
    if (!openPuzzlePrize(*parent(), roll_, goesOn)) goesOn();
    // The prize has been handed to the page, so the screen lets go of it.
    roll_.won = {};
}

void PuzzleScreen::pieceComes() {
    auto piece = pieceInHand(puzzlePiece(view_.painting, roll_.piece));
    const Vec2 place = placeOf(view_.painting, roll_.piece);
    // Smaller cells grow more, by 1.35, 1.8 or 2.25, so that a cell measures 270 in the hand for
    // every painting.
    const float large = 300 / cellOf(view_.painting) * 0.9f;
    piece->setPosition(kPainting / 2, kPainting / 2 - 40);
    piece->setScale(0);
    piece->setRotation(10);
    piece->run(sequence({together({ease(Ease::BackOut, scaleTo(0.3f, large)), rotateTo(0.3f, 8)}), delay(0.2f),
                         together({ease(Ease::SineInOut, moveTo(0.3f, place)), rotateTo(0.3f, -6),
                                   ease(Ease::CubicIn, scaleTo(0.3f, 1.25f))}),
                         together({ease(Ease::CubicIn, scaleTo(0.14f, 1)), rotateTo(0.14f, 0)})}));
    flying_ = part("above")->add(std::move(piece));
    playSoundHit("ob_fin_to", false);
    // As long as the moves above: 0.3 + 0.2 + 0.3 + 0.14.
    then(0.94f, &PuzzleScreen::pieceLands);
}

void PuzzleScreen::pieceLands() {
    playSoundHit("ob_ele_hi", false);
    // The flying piece may still be on its way after a tap. It is dropped, and a fixed one is laid
    // on the page at the place worked out afresh.
    if (flying_) flying_->remove();
    flying_ = nullptr;
    // Set by hand rather than read from the rules, which have already cleared the pieces if this
    // one completed the painting.
    view_.pieces[static_cast<std::size_t>(roll_.piece)] = true;
    auto* piece = pageNode_->make<Sprite>(puzzlePiece(view_.painting, roll_.piece));
    piece->setPosition(placeOf(view_.painting, roll_.piece));
    glitter(toLocal(piece->worldPosition()), 1.2f);
    showBar(0.6f);
    then(0.6f, &PuzzleScreen::barHasGrown);
}

// A whole painting: a light runs over it, and its joints fade.
void PuzzleScreen::barHasGrown() {
    // Only now, when the bar has reached them, do the boxes open; view_ has counted the new piece
    // since it landed.
    showGifts();
    if (!view_.complete()) return giftComes();
    playSoundHit("painting_whole", false);
    auto* whole = pageNode_->make<Sprite>(puzzlePiece(view_.painting, -1));
    whole->setPosition(kPainting / 2, kPainting / 2);
    whole->setOpacity(0);
    whole->run(fadeIn(0.6f));
    auto* light = part("above")->make<Sprite>("level/glow_yellow.png");
    light->setBlend(Blend::Additive);
    light->setScale(5);
    light->setPosition(60, kPainting - 60);
    light->run(sequence(
        {together({ease(Ease::SineInOut, moveTo(0.9f, {kPainting - 60, 60})), sequence({delay(0.6f), fadeOut(0.3f)})}),
         removeSelf()}));
    // The glitter follows the light from the top left to the bottom right: at 0.18, 0.45 and 0.72
    // seconds, at (120, 480), (300, 300) and (480, 120).
    for (float at : {0.2f, 0.5f, 0.8f}) {
        const Vec2 there = part("above")->toWorld({kPainting * at, kPainting * (1 - at)});
        after(at * 0.9f, [this, there] { glitter(toLocal(there), 1.6f); });
    }
    then(1.5f, &PuzzleScreen::giftComes);
}

void PuzzleScreen::giftComes() {
    if (!roll_.gift) return nextPainting();
    // The gift is taken out of roll_ as it is handed over, so it cannot be given from here a
    // second time.
    LayerCarCoffee::open(*parent(), std::exchange(roll_.gift, {}), alive([this] { nextPainting(); }));
}

void PuzzleScreen::nextPainting() {
    if (!roll_.next) return ends();
    playSoundHit("ob_fin_to", false);
    // Here the screen catches up with the record, where the next painting has stood since the
    // roll.
    view_ = Rules::view();
    showPage(view_.painting);
    showGifts();
    showBar(0.4f);
    then(0.6f, &PuzzleScreen::ends);
}

void PuzzleScreen::ends() {
    // Every way through a roll ends here, with or without a piece, gift or new painting, so the
    // screen is set free in one place.
    rests();
    offers(
        0, [] { return Rules::dice() == 0 && Rules::getLeftLinkage() > 0; }, [this] { openPuzzleShop(*parent()); });
}
