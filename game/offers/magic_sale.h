// The magical sale: for two days a chest waits behind four seals, which won levels break. Behind the last one it can be
// bought.
#pragma once

#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"

#include <optional>

// A seal that has just broken. It is stored as broken; the screen shows how it came.
struct SealBroken {
    int seal;   // 0 to 3
    int stars;  // that lay in the bar before
};

struct MagicSale {
    static constexpr TimedEvent kEvent{EActivitiesType::MagicalSale, 31, 2 * 86400, ""};
    static constexpr int kSeals = 4, kStars = 3, kProduct = 30;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();        // all seals are whole again
    static bool credit();       // a won level brings a star
    static int playable();      // stars that wait for the screen
    static bool LitterShow();   // the map shall open it by itself
    static void setProfiler();  // it does

    static std::optional<SealBroken> breakSeal();  // as its screen opens: even a single star is enough
    static int broken();                           // seals
    static int stars();                            // in the bar
    static bool forSale() { return broken() == kSeals; }
    static void stand(int broken, int stars, int waiting);  // for pictures and tests
};

class LayerCompeteSale : public EventScreen {
public:
    static constexpr const char* kName = "magic_sale";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override { display(MagicSale::broken(), MagicSale::stars()); }
    void stands() override;
    void display(int broken, int stars);
    void showBonus(int broken);
    void breaks();  // the bar fills, the seal breaks, the bonus rises; behind the last one the lid opens
    void sealBreaks();
    void bonusRises();
    void lidOpens();

    std::optional<SealBroken> seal_;  // that is being shown
};

EventPage magicSaleBought(const std::vector<Item>& goods);
