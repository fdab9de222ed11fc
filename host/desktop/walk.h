// A new player who needs no hands: it wins level after level, and between them does what most people do. It follows
// lessons, taps what is green, looks at what stands on the map, and goes on.
#pragma once

#include "engine/geometry.h"
#include "engine/node.h"
#include "host/desktop/bot.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace host {

class Walk {
public:
    // A line for each tap goes to the standard output, and numbered pictures into this folder, if it has a name.
    explicit Walk(std::filesystem::path pictures);
    // Until the player stands on the map before this level. False when the way ends sooner.
    bool to(int level);

private:
    void step();
    void tell(const std::string& what) const;
    void picture();
    bool playsLevel();  // a shot, when it is time for one
    bool isUnlucky();   // this one loses
    bool follows();     // a lesson
    bool taps();        // the button that a player would take now
    float wish(const engine::Node& button);
    void touch(engine::Vec2 at, const std::string& what);

    std::filesystem::path folder_;
    Bot bot_{BotKind::Smart}, luckyBot_{BotKind::Casual}, clumsyBot_{BotKind::Clumsy};
    std::map<std::string, int> tapped_;  // since the level began
    bool givesUp_ = false;               // and is asked whether he means it
    int steps_ = 0, pictures_ = 0, level_ = 0, sinceTap_ = 0, lessonTaps_ = 0, visits_ = 0, lost_ = 0;
};

}  // namespace host
