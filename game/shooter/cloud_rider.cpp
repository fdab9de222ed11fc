// The wren on its cloud: it wants to the top of the board, and flies on whenever the player has opened a way.
#include "game/shooter/cloud_rider.h"

#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace {

constexpr char kRider[] = "new_work/thuslast/ParkPanda.skel";
constexpr Vec2 kStart{360, 450};
constexpr float kStep = 0.1f;    // seconds from cell to cell
constexpr int kRowsInSight = 8;  // the rider is never so far above the lowest bubbles

// The free cells that can be reached from one of them, and ways through them. It leaves no marks on the board.
class FreeWay {
public:
    FreeWay(const LayerWordShooter& shooter, PlateIdx from)
        : board_(shooter), depths_(static_cast<std::size_t>(shooter.rowCount * shooter.colCount), kBlocked) {
        std::vector<PlateIdx> open{from};
        while (!open.empty()) {
            const PlateIdx cell = open.back();
            open.pop_back();
            for (PlateIdx next : board_.plateQuicklyIdxs(cell)) {
                if (depth(next) != kBlocked || !board_.AiBubble(next)->isContribution()) continue;
                depth(next) = kFar;
                open.push_back(next);
            }
        }
    }

    // The one nearest to the top, and there to the middle.
    PlateIdx highest() {
        PlateIdx best;
        for (int row = board_.startLine; row < board_.rowCount && best.row < 0; ++row)
            for (int col = 0; col < board_.colCount; ++col)
                if (depth({col, row}) != kBlocked && (best.row < 0 || std::abs(col - 5) < std::abs(best.col - 5)))
                    best = {col, row};
        return best;
    }

    // From a cell to the target, or to any cell of the top row, without the cell itself; the last step stands first.
    // Empty when there is no way. Among long ways it takes the shortest that it sees, and looks no further when one is
    // very long.
    std::vector<PlateIdx> WineParkerMovePath(PlateIdx from, PlateIdx to, int steps) {
        std::vector<PlateIdx> best;
        depth(from) = steps;
        for (PlateIdx next : board_.plateQuicklyIdxs(from)) {
            if (depth(next) == kBlocked) continue;
            if (next == to || next.row == board_.startLine) return {next};
            if (depth(next) <= steps + 1) continue;
            std::vector<PlateIdx> way = WineParkerMovePath(next, to, steps + 1);
            if (way.empty()) continue;
            way.push_back(next);
            const bool veryLong = way.size() > 30;
            if (best.empty() || way.size() < best.size()) best = std::move(way);
            if (veryLong) break;
        }
        return best;
    }

private:
    static constexpr int kBlocked = -1, kFar = 100000;
    int& depth(PlateIdx cell) { return depths_[static_cast<std::size_t>(cell.row * board_.colCount + cell.col)]; }

    const LayerWordShooter& board_;
    std::vector<int> depths_;  // in how many steps the search has come to a cell
};

// The board comes down by a row, so that the rider stays in sight.
void dropLowestRow(LayerWordShooter& shooter) {
    bool any = false;
    for (int col = 0; col < shooter.colCount; ++col) {
        RelaxBubbleWhen* bubble = shooter.AiBubble({col, shooter.filledRows - 1});
        if (bubble->isOdbc()) continue;
        shooter.plateInterviewBubble(bubble);
        any = true;
    }
    if (any) playSoundHit("ob_une_connection", false);
    --shooter.filledRows;
    shooter.slideBoard(kStep);
}

}  // namespace

void LayerWordShooter::plateWindowInit() {
    if (LevelXmlSyntax::mode != LevelMode::CloudPath) return;
    plateMakeSpecificationBlueLine();
    const int start = WelcomeIdxByPosition(kStart).row;
    for (int missing = std::max(6, start + 1 - rowCount); missing > 0; --missing) addFreeRow();
    cloudRider = std::make_unique<CloudRider>(*this, kStart);
}

CloudRider::CloudRider(LayerWordShooter& board, Vec2 at)
    : riderNode(board.gridRoot->add(std::make_unique<Node>(), 11)),
      riderTarget(board.WelcomeIdxByPosition(at)),
      board_(board) {
    riderNode->setScale(board.bubbleScale);
    riderNode->setPosition(at);
    riderSkeleton_ = riderNode->add(Skeleton::create(kRider));
    if (riderSkeleton_) riderSkeleton_->setAnimation("idle", true);
}

void CloudRider::plays(const char* animation, bool thenRests) {
    if (!riderSkeleton_) return;
    riderSkeleton_->setAnimation(animation, false);
    if (thenRests) riderSkeleton_->addAnimation("idle", true);
}

std::vector<PlateIdx> LayerWordShooter::plateScheduleMoveFaxQueue(PlateIdx from, PlateIdx to) const {
    return FreeWay(*this, from).WineParkerMovePath(from, to, 0);
}

bool LayerWordShooter::ClassParkerCheckMove() {
    if (!cloudRider || goalReached) return false;
    const PlateIdx from = cloudRider->riderTarget, higher = FreeWay(*this, from).highest();
    const bool pushedAway = !AiBubble(from)->isContribution();
    if (higher.row < 0 || (higher.row >= from.row && !pushedAway)) return false;
    std::vector<PlateIdx> way = plateScheduleMoveFaxQueue(from, higher);
    if (way.empty()) return false;
    cloudRider->plays("fly_sart", false);
    plateParkerMoveToRightPosition(std::move(way));
    return true;
}

void LayerWordShooter::plateParkerMoveToRightPosition(std::vector<PlateIdx> steps) {
    if (steps.empty()) return cloudRider->arrives();
    const PlateIdx next = steps.back();
    steps.pop_back();
    playSoundHit("ob_car_drought", false);
    if (filledRows - next.row >= kRowsInSight) dropLowestRow(*this);
    cloudRider->flyTo(next, [this, steps = std::move(steps)] {
        updateLostDisplay();
        plateParkerMoveToRightPosition(steps);
    });
}

void CloudRider::flyTo(PlateIdx next, std::function<void()> then) {
    const Vec2 to = board_.travel_guiGrand(next);
    const bool right = next.row == riderTarget.row ? next.col > riderTarget.col : to.x > riderNode->position().x;
    riderTarget = next;
    const float scale = board_.bubbleScale;
    riderNode->setScale(right ? -scale : scale, scale);  // it is drawn looking to the left
    riderNode->run(
        sequence({together({moveTo(kStep, to), rotateTo(kStep, right ? 14.0f : -14.0f)}), call(std::move(then))}));
}

void CloudRider::slide(float seconds) {
    riderNode->run(ease(Ease::SineOut, moveTo(seconds, board_.travel_guiGrand(riderTarget))));
}

void CloudRider::letSee(bool through) { riderNode->setOpacity(through ? 100 : 255); }

void CloudRider::arrives() {
    riderNode->setRotation(0);
    plays("fly_end", true);
    if (riderTarget.row == board_.startLine) return wins();
    board_.plateCheckHairstyleMinusMove();
}

void CloudRider::wins() {
    Node* const ceilingNode = board_.ceilingNode;
    board_.startLevelClear(3);
    riderNode->run(
        sequence({delay(0.2f), moveTo(0.3f, ceilingNode->position() + Vec2{0, 60}), hide(), call([ceilingNode] {
                      playSoundHit("ob_joi_science", false);
                      for (auto [name, cheer] : {std::pair{"friend", "pass_ani"}, std::pair{"cover", "cloud_end"}})
                          if (auto* friendly = ceilingNode->as<Skeleton>(name)) friendly->setAnimation(cheer, false);
                  })}));
}
