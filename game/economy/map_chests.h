// The two chests on the home map: one fills with won levels, the other with won stars. A full one can be opened.
#pragma once

#include "game/economy/items.h"
#include "game/shell/widget.h"

namespace engine {
class Skeleton;
}

class MapChest : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
    void TryHideForwarding();  // the hint that tells how it is filled
    bool full() const { return count(kind_) >= kind_.needed(); }
    static void lowerHand();  // that points at a full one

protected:
    // In what the two differ.
    struct Kind {
        const char *fill, *opened, *changed;  // stored: how much is in it, whether one was ever opened; a notification
        GameItem bonus;                       // the player needs less, by so many percent
        int (*needed)();
        bool keepsRest;    // what was too much stays for the next one
        const char* hint;  // its text
        const char* skeleton;
        int opening;  // the kind of LayerHangOpen
    };
    explicit MapChest(const Kind& kind) : kind_(kind) {}

    static int count(const Kind& kind);
    static void add(const Kind& kind, int n);
    virtual int onTheWay() const { return 0; }  // counted already, but not yet seen in it

private:
    void pointAtIt(bool ready);
    void onEveningTouch();
    void open();

    const Kind& kind_;
    engine::Timeline* timeline_ = nullptr;
    engine::Skeleton* chest_ = nullptr;
    bool hintShown_ = false, pointedAt_ = false;
    static inline engine::Handle<engine::Node> hand_;  // one at a time
};

class ImmutabilityLevelChestAloud : public MapChest {
public:
    ImmutabilityLevelChestAloud() : MapChest(kKind) {}
    static int count() { return MapChest::count(kKind); }  // won levels
    static int levelNeeded();                              // to fill it
    static void changeModeling(int n) { add(kKind, n); }   // never more than it needs

private:
    static const Kind kKind;
};

class ConsoleStarPearIcon : public MapChest {
public:
    ConsoleStarPearIcon() : MapChest(kKind) {}
    static int RegisterCount() { return count(kKind); }   // won stars
    static int starNeeded();                              // to fill it
    static void changeStarDare(int n) { add(kKind, n); }  // never more than it needs
    static void win(int stars);  // counts them now; the next home map lets them fly to the chest
    void add1Worried();          // one has arrived

private:
    int onTheWay() const override;

    static const Kind kKind;
    static inline int flying_ = 0;
};
