/*
 * Plays levels by itself: it tries a fan of angles, asks the game's aim and preview what each shot
 * would take, weighs that by the goal of the level and shoots. Bot::shoot() chooses by kind
 * between a random shot, the one that takes least and the best; the Smart kind also weighs the
 * shot after it on Mind, a small copy of the board in bits. botPlays() sets clock and chance from
 * the seed, then lets the level settle and the bot shoot by turns until the level ends or no
 * longer settles. playBot() repeats this with one seed after another, on a BotGround that supplies
 * the content and a passing data folder.
 */
#include "host/desktop/bot.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/random_pool.h"
#include "game/shell/texts.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/shooter.h"
#include "host/desktop/silent_shell.h"

#include <unistd.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <set>
#include <utility>
#include <vector>

using namespace engine;

namespace host {

namespace {

// Cells of the board: one number for each row, one bit for each cell. So a whole row is looked at in one go.
using Cells = std::vector<std::uint32_t>;

// A row is 32 bits wide, so columns must lie between 0 and 31.
std::uint32_t bit(int column) { return 1u << column; }
bool has(const Cells& cells, PlateIdx at) { return cells[static_cast<std::size_t>(at.row)] & bit(at.col); }

// The cells that a row touches in the one above or below it.
std::uint32_t beside(std::uint32_t cells, std::size_t row) { return row & 1 ? cells | cells << 1 : cells | cells >> 1; }

// Grows `seed` through `ground` as far as it goes.
void flood(Cells& seed, const Cells& ground) {
    bool grew = true;
    // Brings into `row` what touches the seed in `from`, then spreads it sideways. With `row`
    // equal to `from`, it spreads the first seed within its own row, which has to be done even if
    // the first step adds nothing.
    auto fill = [&](std::size_t row, std::size_t from) {
        std::uint32_t before = seed[row], now = before | (beside(seed[from], from) & ground[row]);
        if (now == before && row != from) return;
        // Each pass goes one cell further to both sides, until a pass adds nothing. In ground
        // 01110, a seed of 00010 becomes 00110, then 01110.
        for (std::uint32_t last = 0; last != now;) {
            last = now;
            now |= (now << 1 | now >> 1) & ground[row];
        }
        grew = grew || now != before;
        seed[row] = now;
    };
    for (std::size_t row = 0; row < seed.size(); ++row)
        if (seed[row]) fill(row, row);
    // One sweep runs towards higher rows and one back. A way that winds to and fro needs several
    // rounds, so they go on until neither sweep adds a cell.
    while (grew) {
        grew = false;
        for (std::size_t row = 1; row < seed.size(); ++row) fill(row, row - 1);
        for (std::size_t row = seed.size() - 1; row-- > 0;) fill(row, row + 1);
    }
}

int count(const Cells& cells) {
    int sum = 0;
    for (std::uint32_t row : cells) sum += std::popcount(row);
    return sum;
}

// It is the standard deviation of the sideways error. For a shot straight up, 8 in 400 is a little
// more than one degree.
constexpr float kTremble = 8;  // points, where the finger is 400 away

// `queued` is 0 for the bubble that is loaded and 1 for the next, which needs a swap first. The
// bubbles in `takes` are not owned.
struct Shot {
    PlateIdx cell;
    Vec2 towards;
    int queued = 0;  // with which bubble of the queue
    float worth = 0;
    std::vector<RelaxBubbleWhen*> takes;
};

// 0 degrees points along y, and positive angles lean towards greater x: 30 degrees gives about
// (200, 346).
Vec2 direction(float degrees) {
    float angle = degrees / 180 * kPi;
    return Vec2{std::sin(angle), std::cos(angle)} * 400;
}

// What the bot keeps in mind of a board, to think of the shot after the next one. It knows colours there, no more.
class Mind {
public:
    explicit Mind(const LayerWordShooter& shooter) : grid_(shooter) {
        auto rows = static_cast<std::size_t>(shooter.rowCount);
        for (Cells* cells : {&solid_, &held_}) cells->resize(rows);
        for (Cells& cells : of_) cells.resize(rows);
        shooter.eachBubble([&](const RelaxBubbleWhen& bubble) {
            PlateIdx cell{bubble.col, bubble.row};
            if (bubble.isHotelEndPos() || !grid_.plateIdxIsBackward(cell)) return;
            auto row = static_cast<std::size_t>(cell.row);
            solid_[row] |= bit(cell.col);
            // These hang by themselves. worth() starts from them to find what still has a hold
            // after a group has gone.
            if (cell.row == grid_.startLine || bubble.items[BubbleItems::Net]) held_[row] |= bit(cell.col);
            // A bubble that answers to several colours is entered under each of them, so it can
            // join any of those groups.
            for (int colour = BubbleColors::Red; colour <= BubbleColors::Cyan; ++colour)
                if (bubble.ArmColor(colour, true, true)) cellsOf(colour)[row] |= bit(cell.col);
        });
    }

    bool isClear() const { return count(solid_) == 0; }

    // Each cell that a shot can reach.
    std::vector<PlateIdx> reachable() const {
        // Coarser than the steps of bestShot(), because all 33 angles are traced again for every
        // first shot that is followed up.
        constexpr float step = 4;  // degrees
        std::vector<PlateIdx> found;
        Cells seen(solid_.size());
        // The path is stopped by the cells kept here, not by the bubbles of the real board, so it
        // sees the board as it would be after the first shot.
        auto meets = [this](PlateIdx cell, AimWalk&) { return has(solid_, cell) ? AimMeets::Solid : AimMeets::Free; };
        for (float angle = -64; angle <= 64; angle += step) {
            AimPath path = tracePath(grid_, LayerWordShooter::bottomBubblePoses[0], direction(angle), {meets});
            if (!path.canFire() || path.aimLeavesBottom || has(seen, path.targetCell)) continue;
            seen[static_cast<std::size_t>(path.targetCell.row)] |= bit(path.targetCell.col);
            found.push_back(path.targetCell);
        }
        return found;
    }

    void put(PlateIdx cell, int colour) {
        auto row = static_cast<std::size_t>(cell.row);
        solid_[row] |= bit(cell.col);
        if (cell.row == grid_.startLine) held_[row] |= bit(cell.col);
        // A bubble without a colour of the palette just fills its cell: it can carry others but
        // joins no group.
        if (BubbleColors::onPalette(colour)) cellsOf(colour)[row] |= bit(cell.col);
    }

    void take(const std::vector<RelaxBubbleWhen*>& bubbles) {
        for (const RelaxBubbleWhen* bubble : bubbles) {
            const auto row = static_cast<std::size_t>(bubble->row);
            const std::uint32_t stays = ~bit(bubble->col);
            for (Cells* cells : {&solid_, &held_}) (*cells)[row] &= stays;
            for (Cells& cells : of_) cells[row] &= stays;
        }
        // The count starts at all rows and drops while the last one is empty: if row 7 is the last
        // with a bubble, it ends at 8. The next paths are traced on this grid.
        grid_.filledRows = grid_.rowCount;
        while (grid_.filledRows > 0 && !solid_[static_cast<std::size_t>(grid_.filledRows - 1)]) --grid_.filledRows;
    }

    // How many bubbles one of this colour in that cell would bring down. Below 0: none, and it is in the way; a pair
    // waits for its third.
    float worth(PlateIdx cell, int colour) const {
        if (!BubbleColors::onPalette(colour)) return 0;
        const auto row = static_cast<std::size_t>(cell.row);
        // The new bubble is added to the ground and is the seed, so the flood finds the group it
        // would belong to.
        Cells group(solid_.size()), ground = of_[static_cast<std::size_t>(colour)], left = solid_, above = held_;
        ground[row] |= bit(cell.col);
        group[row] = bit(cell.col);
        flood(group, ground);
        const int size = count(group);
        // Three make a match. A lone bubble costs 3, while one beside a single partner costs just
        // a half, as the next may complete it.
        if (size < 3) return size == 2 ? -0.5f : -3.0f;
        for (std::size_t i = 0; i < left.size(); ++i) {
            left[i] &= ~group[i];
            above[i] &= left[i];
        }
        // From the held bubbles that are left, the flood reaches all that still hang. What it does
        // not reach falls.
        flood(above, left);
        // The new bubble is not in solid_ and so is not counted. If it joins two others and four
        // hang from those alone, the worth is 6.
        return static_cast<float>(count(solid_) - count(above));
    }

private:
    Cells& cellsOf(int colour) { return of_[static_cast<std::size_t>(colour)]; }

    // All fields are values, so a copied Mind can be changed without touching the first or the
    // game. Cells in held_ and of_ are also in solid_; put() and take() must keep it so.
    HexGrid grid_;
    Cells solid_, held_;
    std::array<Cells, BubbleColors::Cyan + 1> of_;
};

// The bubbles that stand in a rider's shortest way to the top.
std::set<const RelaxBubbleWhen*> inTheRidersWay(const LayerWordShooter& shooter) {
    if (!shooter.cloudRider) return {};
    const PlateIdx rider = shooter.cloudRider->riderTarget;
    constexpr int far = 1000;
    const auto indexOf = [&](PlateIdx cell) {
        return static_cast<std::size_t>(cell.row * shooter.colCount + cell.col);
    };
    const auto cells = static_cast<std::size_t>(shooter.rowCount * shooter.colCount);
    std::vector<int> bubbles(cells, far);  // so many up to here
    std::vector<PlateIdx> before(cells);
    // A search with two costs: stepping into a free cell costs nothing and goes to the front, a
    // bubble costs one and goes to the back. So the front has the fewest bubbles behind it, and
    // the first cell of the top line that comes up ends a cheapest way.
    std::deque<PlateIdx> open{rider};
    bubbles[indexOf(rider)] = 0;
    PlateIdx top;
    while (!open.empty() && top.row < 0) {
        const PlateIdx cell = open.front();
        open.pop_front();
        if (cell.row == shooter.startLine) top = cell;
        for (PlateIdx next : shooter.plateQuicklyIdxs(cell)) {
            const bool free = shooter.AiBubble(next)->isContribution();
            const int there = bubbles[indexOf(cell)] + !free;
            if (there >= bubbles[indexOf(next)]) continue;
            bubbles[indexOf(next)] = there;
            before[indexOf(next)] = cell;
            if (free)
                open.push_front(next);
            else
                open.push_back(next);
        }
    }
    std::set<const RelaxBubbleWhen*> way;
    // Walks back from the top to the rider, whose own cell is left out. If no way was found, top
    // still has its negative row and the set stays empty.
    for (; top.row >= 0 && top != rider; top = before[indexOf(top)]) way.insert(shooter.AiBubble(top));
    return way;
}

// What is worth more than another bubble: the goal of the level.
float worthOf(const LayerWordShooter& shooter, const RelaxBubbleWhen& bubble,
              const std::set<const RelaxBubbleWhen*>& way) {
    // Measured in bubbles, so a direct neighbour is about 1 away and the next ring between 1.7 and
    // 2. The limits 1.1 and 2.1 leave room for rounding.
    const auto near = [&](PlateIdx place) {
        const Vec2 distance = shooter.travel_guiGrand({bubble.col, bubble.row}) - shooter.travel_guiGrand(place);
        return distance.length() / shooter.bubbleSize;
    };
    // Where there is a special goal, other bubbles count little but not nothing: at 10 against
    // 0.25, forty of them weigh as much as one on the goal. So the bot still clears its way when
    // no goal is in reach.
    switch (LevelXmlSyntax::mode) {
        case LevelMode::CloudPath:
            return way.count(&bubble) ? 10 : 0.25f;
        case LevelMode::CollectGems:
            return bubble.hasGem() ? 10 : 0.25f;
        case LevelMode::ClearBossMirrors:
            return bubble.type == BubbleTypes::BossMirror ? 20 : 0.25f;
        case LevelMode::CollectEggs:
            return bubble.type == BubbleTypes::RewardEgg ? 10 : 0.25f;
        case LevelMode::BossFight:
            return bubble.hasContinue() ? 10 : 0.5f;
        case LevelMode::FreeCentre:  // from outside to the middle
            return near(shooter.centreCell) < 1.1f ? 5 : near(shooter.centreCell) < 2.1f ? 2 : 1;
        case LevelMode::OctopusBoss:
            return near(shooter.octopus->bossCell) < 1.1f ? 4 : 0.25f;
        default:
            return 1;
    }
}

// What a landing does besides what it takes: it frees a bubble of its rider, or ends the shots.
float worthBeside(const LayerWordShooter& shooter, PlateIdx cell) {
    float worth = 0;
    for (const RelaxBubbleWhen* bubble : shooter.RvalueSurroundBubbles(cell)) {
        // Even mirrors, at 20 each, would have to number fifty to make up for this, so such a
        // landing is left for when there is hardly another choice.
        if (bubble->type == BubbleTypes::MatchTrigger) worth -= 1000;
        if (bubble->dirt || bubble->items[BubbleItems::Alien]) worth += 1;
    }
    return worth;
}

// Asks the game's own aim what each shot would take, so that the bot need not be taught what any kind of bubble does.
// `ahead`: also thinks of the shot after this one.
Shot bestShot(LayerWordShooter& shooter, bool ahead) {
    constexpr std::size_t thorough = 5;  // of the best first shots are followed by the second
    const Mind now(shooter);
    auto& queue = shooter.shotQueue;
    // At most the loaded bubble and the next, and no more than there are shots left. A negative
    // number of shots is raised to 0 first, as it would become huge without its sign.
    const std::size_t waiting =
        std::min<std::size_t>({2, queue.size(), static_cast<std::size_t>(std::max(0, shooter.shotsLeft()))});
    std::array<int, 2> colours{};
    for (std::size_t i = 0; i < waiting; ++i) colours[i] = queue[i]->color();

    const auto way = inTheRidersWay(shooter);
    std::vector<Shot> shots;
    std::set<std::pair<int, int>> seen;
    for (float angle = -64; angle <= 64; angle += 1.5f) {
        const AimPath path = shooter.aimLineFindProgress(direction(angle));
        if (!path.canFire() || path.aimLeavesBottom) continue;
        // Many angles end in the same cell; the first one stands for all of them.
        if (!seen.insert({path.targetCell.row, path.targetCell.col}).second) continue;
        // The second bubble is tried just when its colour differs, since the same colour would
        // give the same shots again.
        for (std::size_t i = 0; i < waiting && (i == 0 || colours[1] != colours[0]); ++i) {
            Shot shot{path.targetCell, direction(angle), static_cast<int>(i), 0, {}};
            // The preview works with the bubble in front, so the one to be tried is put there. It
            // must be swapped back before anything below can leave this round, or the real queue
            // would stay changed.
            std::swap(queue[0], queue[i]);
            // `path` was traced with the first bubble in front. With a ColourCatcher on the board
            // it is traced again for the other one.
            const bool otherWay = i && shooter.kindsOnBoard.test(BubbleTypes::ColourCatcher);
            shot.takes = shooter.previewRemoval(otherWay ? shooter.aimLineFindProgress(shot.towards) : path);
            std::swap(queue[0], queue[i]);
            for (const RelaxBubbleWhen* bubble : shot.takes) shot.worth += worthOf(shooter, *bubble, way);
            if (shot.takes.empty()) {
                if (!shooter.plateIdxIsBackward(shot.cell)) continue;  // a ball that flies on and hits nothing
                // The game has said that nothing comes down, so Mind may lower the worth but not
                // raise it: -3 for a lone bubble, -0.5 for a pair, and 0 where it would expect a
                // match.
                shot.worth = std::min(0.0f, now.worth(shot.cell, colours[i]));
            }
            shot.worth += worthBeside(shooter, shot.cell);
            shots.push_back(std::move(shot));
        }
    }
    if (shots.empty()) return {{}, direction(0), 0, 0, {}};

    auto better = [](const Shot& a, const Shot& b) { return a.worth > b.worth; };
    // Equal shots keep the order in which they were found, so the same board gives the same
    // choice.
    std::stable_sort(shots.begin(), shots.end(), better);
    if (waiting < 2 || !ahead) return shots[0];
    shots.resize(std::min(shots.size(), thorough));
    for (Shot& shot : shots) {
        Mind later = now;
        if (shot.takes.empty())
            later.put(shot.cell, colours[static_cast<std::size_t>(shot.queued)]);
        else
            later.take(shot.takes);
        // If the board is not clear and no second shot can land, -10 stays and speaks against this
        // first one.
        float next = later.isClear() ? 100 : -10;  // the last ones, at once: there is no better shot to wait for
        // The second shot uses the bubble that the first one left, hence 1 - queued.
        for (PlateIdx second : later.reachable())
            next = std::max(next, later.worth(second, colours[static_cast<std::size_t>(1 - shot.queued)]));
        // The second shot counts a little less, as it is a guess. Where bubbles are the goal, 3
        // now and 6 next give 3 + 5.4 = 8.4, which beats 5 now and 2 next with 6.8. In other modes
        // it is quartered, because worth() counts plain bubbles.
        shot.worth += 0.9f * next * (LevelXmlSyntax::mode == LevelMode::ClearBubbles ? 1 : 0.25f);
    }
    // better() puts the greater worth first, so the smallest element in its order is the best
    // shot.
    return *std::min_element(shots.begin(), shots.end(), better);
}

Vec2 shotThatTakesLeast(LayerWordShooter& shooter) {
    Vec2 least = direction(0);
    // Any possible shot is below this, so the first one is taken; if none is possible, the bot
    // shoots straight up. A shot that takes nothing ends the search at once.
    std::size_t fewest = SIZE_MAX;
    for (float angle = -64; angle <= 64 && fewest > 0; angle += 3) {
        const AimPath path = shooter.aimLineFindProgress(direction(angle));
        if (!path.canFire() || path.aimLeavesBottom) continue;
        const std::size_t taken = shooter.previewRemoval(path).size();
        if (taken >= fewest) continue;
        fewest = taken;
        least = direction(angle);
    }
    return least;
}

}  // namespace

void Bot::shoot(LayerWordShooter& shooter) {
    const bool special = LayerEnemydcomIncremental::isThird();  // it takes much wherever it goes
    // Whole degrees from -64 to 64. The rest is turned into a float before 64 is taken off, since
    // an unsigned number would wrap below zero.
    if (kind_ == BotKind::Wild || special) return LevelRun::shoot(direction(static_cast<float>(chance_() % 129) - 64));
    if (kind_ == BotKind::Clumsy) return LevelRun::shoot(shotThatTakesLeast(shooter));
    Shot shot = bestShot(shooter, kind_ == BotKind::Smart);
    // The chosen bubble has to be in front before the shot, as the choice was weighed with it
    // there.
    if (shot.queued == 1) LevelRun::swap();
    // The error comes after the choice: this kind picks as well as one that sees a single shot
    // ahead, but does not quite hit where it aims.
    if (kind_ == BotKind::Casual) shot.towards.x += std::normal_distribution<float>(0, kTremble)(chance_);
    LevelRun::shoot(shot.towards);
}

void beginAnew(std::uint32_t seed) {
    settings::close();
    clock::set({2026, 1, 2, 12, 0, 0, 0});
    clock::setProcessorClock(3600.0 * seed);  // the running scene draws from it
    chance::fix(seed);
    beginRandsAnew();
}

BotResult botPlays(int level, BotKind kind, std::uint32_t seed, int shots, BotPast past) {
    beginAnew(seed);
    // The past is set after beginAnew() has closed the settings and before the LevelRun is made,
    // so that the level starts with it.
    for (EGameConfig count : {EGameConfig::FailCount, EGameConfig::LevelPlayCount})
        GameDoorPlan::set(count, past.losses);
    GameDoorPlan::set(EGameConfig::WinsInARow, past.wins);
    GameDoorPlan::set(EGameConfig::DifficultyAddPercent, past.harder);
    LevelRun run(level);
    Bot bot(kind, seed);
    BotResult result;
    if (!run.shooter()) return result;
    // With 0 the level keeps its own number of shots.
    if (shots > 0) run.shooter()->shotCounter->shotsLeft = shots;
    // If the level does not settle, the loop ends with no end reached, which playBot() prints as
    // "stuck".
    while (run.settle(false) && run.end() == LevelRun::End::None) {
        bot.shoot(*run.shooter());
        ++result.shots;
    }
    result.end = run.end();
    result.coins = result.end == LevelRun::End::Won ? run.shooter()->winnings.coins : LayerHoldUI::coinsCount;
    return result;
}

BotGround::BotGround(const std::filesystem::path& content) {
    log::hush();  // the figures would drown
    files::setRoot(content);
    std::string folder = (std::filesystem::temp_directory_path() / "wren_bot_XXXXXX").string();
    // mkdtemp writes the real name over the X's. If it fails, folder_ stays empty and the
    // destructor has nothing to remove.
    if (::mkdtemp(folder.data())) folder_ = folder;
    files::setDataFolder(folder_);
    clock::set({2026, 1, 2, 12, 0, 0, 0});
    BasketLangString();
}

BotGround::~BotGround() {
    files::setDataFolder({});
    // A destructor must not throw, so a folder that cannot be removed is passed over.
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
}

int playBot(const BotOptions& options) {
    LevelAnswer phone;
    phone.answer = options.answer;
    setPhoneShell(&phone);
    const BotGround ground(options.content);
    bool won = false;
    for (int i = 0; i < options.tries; ++i) {
        // Each try has its own seed: three tries from seed 7 play 7, 8 and 9.
        const BotResult result =
            botPlays(options.level, options.kind, options.seed + static_cast<std::uint32_t>(i), 0, options.past);
        const bool wins = result.end == LevelRun::End::Won;
        won = won || wins;
        std::printf("%s with %d shots, %d coins\n",
                    wins                                ? "won"
                    : result.end == LevelRun::End::Lost ? "lost"
                                                        : "stuck",
                    result.shots, result.coins);
    }
    // One win among the tries is enough for 0, the sign of success for a program; no tries at all
    // give 1.
    return won ? 0 : 1;
}

}  // namespace host
