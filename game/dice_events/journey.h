// The Lantern Journey as the player sees it: the road, the houses on it, and what lies in its chests. The rules have
// decided each tap; these screens show it.
#pragma once

#include "game/dice_events/journey_screen.h"
#include "game/shell/screen_needs.h"

#include <vector>

namespace engine {
class ScrollView;
class Sprite;
}  // namespace engine

// The road: 376 stones from the hedge to the palace. The window follows the wren; when she rests, the player may look
// ahead and back.
class LayerDareJourney : public JourneyScreen {
public:
    static constexpr const char* kName = "journey";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void stands() override;
    void teach() override;
    bool mayRoll() const override { return Rules::toBuild() < 0 || Rules::toBuild() == Rules::kPalace; }

    void showStone(int point);
    void showStones();
    void turnAllMapMoistPointIntoCheckpoint();  // plain stones wear coins, one after the other
    void showHouses();
    void place(int point);  // the wren stands there
    engine::Vec2 placeOf(int point);
    void TeachScrollViewInitializationPostition(float seconds, engine::Vec2 to);
    void face(int point);

    void thrown() override;
    void fallen(std::shared_ptr<const JourneyRoll> roll) override;
    void land(std::shared_ptr<const JourneyRoll> roll);
    void takeFromChest(std::shared_ptr<const JourneyRoll> roll, engine::Vec2 from);
    void flyCoinsAhead(const Item& won, engine::Vec2 from);
    void addBorderCoins(int n);
    void showCoinsAhead();
    void MachineBalloonMove(std::shared_ptr<const JourneyRoll> roll, engine::Vec2 from);
    void landBalloon(const JourneyRoll& roll);
    void openHouse(bool landed = false);
    void arriveAtPalace();
    void showWon();
    void showBigWin();

    std::vector<engine::Sprite*> stones_;
    engine::Node* token_ = nullptr;
    engine::ScrollView* road_ = nullptr;
    int at_ = -1;         // shown
    bool coins_ = false;  // shown on plain stones
    int coinsAhead_ = 0;  // shown
    Drawer build_;
};

// A house on the way: grey at first, its colours rise with each brick.
class LayerAsiaUnhealthyCalifornian : public JourneyScreen {
public:
    static constexpr const char* kName = "journey_house";
    static ScreenNeeds needs();
    bool init(int site, std::function<void()> gone);

private:
    void ScheduleDisplay() override;
    void teach() override;
    void showBricks(int site, int bricks) override;
    void fallen(std::shared_ptr<const JourneyRoll> roll) override;
    void finish(std::shared_ptr<const JourneyRoll> roll);
    void BinaryTime();

    int site_ = 0;
    engine::Node* grey_ = nullptr;  // a window on the part that is not built yet
};

// A chest from the road bursts open. What was in it flies from there; a tap hurries it.
class ReferentialAsiaBrowserChestOpen : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(const Item& inside, std::function<void(engine::Vec2 from)> taken);

private:
    void take();

    std::function<void(engine::Vec2 from)> taken_;
};
