// The Snow Slide: a slope with prizes on three tracks, and one run down it. It knows nothing of screens and tickets.
// Positions are points of the screen, where the sledge starts at 357, 390.
#pragma once

#include "game/economy/items.h"

#include <array>
#include <optional>

// 60 rows of three cells. In four rows each track has a booster, so whoever runs catches four of them.
struct SlideSlope {
    static constexpr int kTracks = 3, kRows = 60, kFinishRow = 55;
    static constexpr Item kNothing{GameItem::None, 0};

    SlideSlope();                     // empty
    static SlideSlope of(int round);  // from the third round on, each is drawn anew
    static bool isCoins(GameItem item) { return item == GameItem::Coins || item == GameItem::CoinsPile; }

    std::array<std::array<Item, kRows>, kTracks> cells;
    float higher = 0;  // its rows
};

struct SlideCatch {
    std::array<Item, 4> boosters;
    int taken = 0, coins = 0;
};

class SlideRun {
public:
    static constexpr float kLeadIn = 2.8f, kSeconds = 34, kLength = 19570;
    static constexpr float kStartX = 357, kStartY = 390, kGlides = 200, kLaneWide = 155;
    struct Cell {
        int track, row;
    };

    explicit SlideRun(const SlideSlope& slope) : slope_(slope) {}

    std::optional<Cell> step(float dt);  // what was caught
    bool steer(int by);                  // -1 or 1. While he changes tracks, it comes next; false: there is no track

    const SlideCatch& caught() const { return catch_; }
    bool complete() const { return catch_.taken == 4; }  // nothing more lies before him
    bool over() const { return moved() >= kLength; }
    float seconds() const { return seconds_; }
    float moved() const;  // the slope
    float x() const { return x_; }
    float y() const;
    int lean() const;  // -1, 0 or 1
    int lane() const { return lane_; }

    // The middle of a cell when the slope has moved so far.
    static float cellX(int track) { return 200 + 160 * static_cast<float>(track); }
    static float rowY(const SlideSlope& slope, int row, float moved) {
        return 360 * static_cast<float>(row + 1) + slope.higher - moved;
    }

private:
    bool touches(int track, int row) const;

    SlideSlope slope_;
    SlideCatch catch_;
    float seconds_ = 0, x_ = kStartX, completeAt_ = 0;
    int lane_ = 0, next_ = 0, lastRow_ = -1;
};
