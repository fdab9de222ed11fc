// Stands in for the phone's own program on a desktop, and answers like it: a purchase is approved after a moment, a
// video is watched to its end. Its values stand in shell.txt beside the saved game.
#pragma once

#include "game/shell/phone_shell.h"

#include <filesystem>
#include <functional>
#include <map>
#include <vector>

namespace host {

class DesktopShell : public PhoneShell {
public:
    explicit DesktopShell(const std::filesystem::path& dataFolder);

    int value(int code) override;
    void command(int code) override;
    void event(const std::string& name, const std::string& parameters) override;
    void log(const std::string& text) override;

    void step();  // 1/60 s passes

    const std::map<int, int>& values() const { return values_; }
    // Hears what the game is told, as a line of a played script.
    std::function<void(const std::string& report)> told = {};

private:
    struct Report {
        int steps;  // from now
        std::string line;
        std::function<void()> give;
    };
    void later(float seconds, std::string line, std::function<void()> give);
    void tellNotSaved();

    std::map<int, int> values_;
    std::vector<Report> reports_;
    bool toldNotSaved_ = false;
};

}  // namespace host
