// Ten thousand sparks that fly, turn and change colour: the scene that bench/sprites.cpp and bench/sprites_sfml.cpp
// draw.
#pragma once

#include <unistd.h>

#include <cstdint>
#include <cstdlib>
#include <vector>

struct Spark {
    float x, y, speedX, speedY, degrees, spin;
    std::uint8_t red, green, blue;
};

// Both programs draw to a display, so that they do the same work. Without one, they start anew on a display in memory.
inline void needDisplay(char** words) {
    if (!std::getenv("DISPLAY")) {
        std::vector<char*> command;
        for (const char* word : {"xvfb-run", "-a", "-s", "-screen 0 720x1280x24"})
            command.push_back(const_cast<char*>(word));
        do command.push_back(*words);
        while (*words++);
        execvp(command[0], command.data());
        return;  // not installed
    }
    unsetenv("SDL_VIDEODRIVER");
}

constexpr const char* kSparkPicture = "level/bubble_red.png";
constexpr const char* kSparkPage = "../stamps/pictures/level.png";  // the atlas page that it is on
constexpr int kSparks = 10000;
constexpr int kSmallSpark = 4, kLargeSpark = 32;  // points wide
constexpr float kWidth = 720, kHeight = 1280;

inline std::vector<Spark> makeSparks() {
    std::vector<Spark> all;
    std::uint32_t chance = 1;
    auto below = [&](float n) {
        chance = chance * 1664525 + 1013904223;
        return static_cast<float>(chance >> 8) / 16777216 * n;
    };
    for (int i = 0; i < kSparks; ++i)
        all.push_back({below(720), below(1280), below(8) - 4, below(8) - 4, below(360), below(10) - 5,
                       static_cast<std::uint8_t>(below(256)), static_cast<std::uint8_t>(below(256)),
                       static_cast<std::uint8_t>(below(256))});
    return all;
}

inline void move(Spark& s) {
    s.x += s.speedX;
    s.y += s.speedY;
    s.degrees += s.spin;
    if (s.x < 0 || s.x > kWidth) s.speedX = -s.speedX;
    if (s.y < 0 || s.y > kHeight) s.speedY = -s.speedY;
    s.red = static_cast<std::uint8_t>(s.red + 1);
}
