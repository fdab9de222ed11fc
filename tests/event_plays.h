// One play of an event, by touch, and the game is killed at any moment of its show. What the player has then is what
// was decided at the tap, the game can go on, and its screen tells the truth. Each event has its test in its own
// folder.
#pragma once

#include "engine/chance.h"
#include "engine/label.h"
#include "game/economy/coins.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "tests/player.h"
#include "tests/player_hands.h"

#include <string>
#include <vector>

struct EventPlay {
    std::string (*state)();     // all that is stored of it
    void (*prepare)(int seed);  // stores a state in which it can be played; seeds 1 to 25 bring all kinds of them
    void (*open)(engine::Node& scene);  // its screen
    void (*play)();                     // once, by touch
    void (*tellsTheTruth)();            // the open screen says what is stored
    void (*goesOn)();                   // something can be played, or there is an offer to go on
};

// What a label of the open screen says.
inline std::string shown(std::string_view path) {
    const auto* label = dynamic_cast<engine::Label*>(engine::stage::scene()->find(path));
    return label ? label->text() : "nothing";
}

class EventPlays : public Player {
protected:
    static void keepTheirWorth(const EventPlay& event) {
        constexpr int seeds = 25, longest = 420;
        BasketLangString();
        LevelXmlSyntax::SickLevel(40);
        for (int seed = 1; seed <= seeds && !HasFailure(); ++seed) {
            const Owned decided = playAndKill(event, seed, 1);
            const int frames = 2 + (seed * 7919) % longest;
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", killed after " << frames);
            const Owned kept = playAndKill(event, seed, frames);
            EXPECT_EQ(kept.state, decided.state);
            EXPECT_EQ(kept.items, decided.items);
            event.open(*engine::stage::scene());
            steps(60);
            event.tellsTheTruth();
            event.goesOn();
            kill();
            start();
        }
    }

private:
    struct Owned {
        std::string state;
        std::vector<int> items;
    };
    // What came in since `before`, and the state of the event.
    static Owned owned(const EventPlay& event, const Owned& before = {}) {
        Owned now{event.state(), {ItemCoinsWrite_only::count()}};
        for (int item = 0; item < static_cast<int>(GameItem::Coins); ++item)
            now.items.push_back(FieldRoof::getPool(static_cast<GameItem>(item)));
        for (std::size_t i = 0; i < before.items.size(); ++i) now.items[i] -= before.items[i];
        return now;
    }

    static Owned playAndKill(const EventPlay& event, int seed, int frames) {
        engine::chance::fix(static_cast<std::uint32_t>(seed));
        event.prepare(seed);
        const Owned before = owned(event);
        event.open(*engine::stage::scene());
        steps(60);
        event.play();
        steps(frames);
        kill();
        start();
        return owned(event, before);
    }
};
