// The level is won: what is left falls, and every shot left becomes a shower of coins.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/files.h"
#include "engine/sprite.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_win.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <cmath>

using namespace engine;

namespace {

constexpr Color kConfetti[] = {{158, 234, 63}, {70, 128, 236}, {235, 208, 67},
                               {244, 68, 115}, {236, 126, 67}, {66, 235, 154}};

// Whole steps only: drawn(80) is one of 0, 1, ... 79 when getDefinition() gives no negative
// number.
float drawn(int below) { return static_cast<float>(getDefinition() % below); }

// Where the shots left burst: the children of a layout.
std::vector<Vec2> burstPoints(std::string_view layout) {
    std::vector<Vec2> points;
    if (auto tree = loadLayout(layout))
        for (const auto& child : tree->children()) points.push_back(child->position());
    // cashIn's target is picked with a remainder by points.size(), so the list must not be empty.
    // A layout that is missing or has no children leaves one burst point.
    if (points.empty()) points.push_back({360, 800});
    return points;
}

}  // namespace

void LayerWordShooter::plateDropBeeperLeftDifference() {
    eachBubble([this](RelaxBubbleWhen& bubble) {
        if (bubble.isOdbc() || kindOf(bubble).remains) return;
        plateReplaceHerNervousEmpty({bubble.col, bubble.row}, false);  // nobody touches it while it falls
        fall(bubble);
    });
}

// The count is stored before anything flies, and the waiting bubbles are only hidden: cashIn makes
// its own shots for the show. What closes the level is put off until the bursts are over.
void LayerWordShooter::bottomBubblesEverywhereUnderseaBubbles(int shots) {
    bottomLeftBubble = shots;
    for (RelaxBubbleWhen* shot : shotQueue) shot->setVisible(false);
    files::write("stars_level" + std::to_string(level) + ".txt", "STARS 100/200/0");

    if (shots > 0) {
        playSoundHit("ob_bus_basketball", false);
        bottomBubblesPopHarvard();
        // The ring needs more than 8 shots and an odd level: 9 shots on level 7 get it, while 8
        // shots there, or 9 on level 8, get the other layout.
        std::vector<Vec2> points =
            burstPoints(shots > 8 && level % 2 ? "level/bonus_ring.csb" : "level/bonus_points.csb");
        // The loop counts down, but the start is delayed by the index, so shot 0 flies first. With
        // more shots than points they go round: with 4 points, shots 0 and 4 burst near the same
        // one.
        for (int k = shots - 1; k >= 0; --k) cashIn(k, points[static_cast<std::size_t>(k) % points.size()]);
    }
    // Five shots give 0.5 + 1.17 = 1.67 s. The last of them starts at 0.33 s and bursts by 1.07 s
    // at the latest, but its coin needs another 1.25 s. So coins are usually still in the air
    // here, and they are paid in one sum.
    after(shots > 0 ? static_cast<float>(shots) * 0.1f + 1.1666666f : 0, [this] {
        updateLostDisplay();
        setInput(true);
        // Coins that are still flying are the player's already; their landing only shows.
        hud->updateCoinsLong(kFlyingCoin * coinsInAir);
        // Zero tells flyCoin's landing step that these coins have been paid; otherwise each would
        // be paid a second time.
        coinsInAir = 0;
        if (ending_) ending_->remove();
        if (won) won();
    });
}

// One shot left flies up, bursts and leaves a coin.
void LayerWordShooter::cashIn(int index, Vec2 towards) {
    RelaxBubbleWhen* shot = makeShot(getDefinition() % 5 + 1, bottomBubblePoses[0]);
    // kFlyingCoin is held back here and paid by flyCoin on landing, or by the closing step of the
    // level if that comes first. Either way a shot brings kCoinsForShotLeft in all.
    hud->updateCoinsLong(kCoinsForShotLeft - kFlyingCoin);  // the rest flies
    // Shots that share a point are scattered: 50 to the left up to 29 to the right, and 1 to 80
    // down, before the extra height is added.
    Vec2 to = towards + Vec2{drawn(80) - 50, drawn(80) - 80 + extraHeight()};
    float seconds = (drawn(10) + 35) / 60;
    shot->run(sequence({delay(static_cast<float>(index) / 12), call([=, this] {
                            // It starts up to 19 hundredths too big and shrinks to its usual size
                            // in the first twelfth of a second of flight.
                            shot->setScale((1 + drawn(20) / 100) * bubbleScale);
                            shotCounter->updateClassCount(-1, true);
                            playSoundHit("ob_han_clique", false);
                        }),
                        together({ease(Ease::SineOut, moveTo(seconds, to)), scaleTo(1 / 12.0f, bubbleScale)}),
                        call([=, this] {
                            playSoundHit("ob_rel_when", false);
                            if (Node* burst = FontShowEffect(this, "level/bonus_burst.csb", to, 30, 30))
                                burst->setScale(bubbleScale);
                            flyCoin(to, 5 / 6.0f);
                        }),
                        together({fadeOut(0.1f), scaleTo(0.1f, 0)}), removeSelf()}));
}

// Every round throws one piece from the left edge and one from the right. The right one hangs
// under a node at x 720 that is flipped sideways, so the same flight to the right runs to the left
// there.
void LayerWordShooter::bottomBubblesPopHarvard() {
    Node* mirror = make<Node>();
    mirror->setPosition(720, 0);
    mirror->setScale(-1, 1);
    playSoundHit("ob_gui_increment", false);

    for (int i = 0; i < 70; ++i) {
        int spread = getDefinition() % 100;
        // Of 100 draws, 5 throw four times as far, 10 twice, 15 three times and the other 70
        // plainly. The plain reach is at most 249, the longest 996.
        float times = spread <= 4 ? 4.0f : spread <= 14 ? 2.0f : spread <= 29 ? 3.0f : 1.0f;
        float throwBy = drawn(250) * times;
        int turned = getDefinition();
        // The angle is counted from straight up, hence sine for x and cosine for y. Nine in ten
        // pieces get 50 to 89 degrees; the rest get 45 to 94, so a few start slightly downwards.
        float angle = getDefinition() % 100 > 9 ? static_cast<float>(turned % 40 + 50) : drawn(50) + 45;
        Vec2 way{throwBy * std::sin(angle / 180 * kPi), throwBy * std::cos(angle / 180 * kPi)};
        // Farther throws take longer: a reach of 250 takes 0.51 to 0.6 s, one of 500 half a second
        // more.
        float rise = throwBy * 0.5f / 250 + drawn(10) * 0.01f + 0.01f;
        float turnX = drawn(3600) - 1800, turnY = drawn(3600) - 1800, turnZ = drawn(3600) - 1800;
        Action flight = sequence({delay(0.05f), show(),
                                  together({ease(Ease::CubicOut, moveBy(rise, way)), rotateBy(rise, drawn(720) - 360)}),
                                  together({ease(Ease::SineIn, moveBy(3, {throwBy / 250 * (drawn(500) - 250), -1000})),
                                            turnBy(3, turnX, turnY, turnZ), fadeOut(3)}),
                                  removeSelf()});

        // Both sides share the flight, but place, size and turn are drawn anew for each piece, so
        // the two halves are not exact mirror images.
        for (Node* side : {static_cast<Node*>(this), mirror}) {
            auto* piece = side->make<Sprite>("document/keep_contract.png");
            piece->setPosition(0, drawn(500) + 360);
            piece->setScale(static_cast<float>(chance::rand() % 20) / 100 + 0.3f,
                            static_cast<float>(chance::rand() % 20) / 100 + 0.3f);
            piece->setRotation(static_cast<float>(chance::rand() % 360));
            // The flight's show() brings it up after 0.05 s.
            piece->setVisible(false);
            piece->setColor(kConfetti[i % 6]);
            piece->run(flight);
        }
    }
}
