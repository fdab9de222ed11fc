/*
 * Plays the phone's part on a desktop. Numbers the game asks for come from shell.txt in the data
 * folder, which is written with first values when missing or empty. What the game tells goes to
 * the log, and commands that a phone would answer later are queued as reports. step() has to be
 * called regularly, as it counts these down, passes their line to `told` if that is set, and then
 * gives them to the game.
 */
#include "host/desktop/shell.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/shell/free_hand.h"
#include "game/shell/java_bridge.h"
#include "game/shell/message.h"

#include <SDL.h>

#include <array>
#include <cstring>
#include <fstream>
#include <random>
#include <sstream>

namespace host {

namespace fs = std::filesystem;

namespace {

// Numbers above Buy up to LastBuy name products: 51 is product 1, 149 is product 99.
enum Command { ShowAd = 3, ShowVideo = 8, RateApp = 30, Buy = 50, LastBuy = 149 };

// The player's language as the game counts them, from the system's settings.
int systemLanguage() {
    // The place in this list is the game's number for the language.
    static const char* const codes[] = {"en", "pt",    "es", "fr", "ja", "zh", "de", "zh_TW", "th", "my",
                                        "ru", "zh_HK", "el", "it", "ro", "bo", "km", "tr",    "lo", "sv",
                                        "pl", "ko",    "id", "cs", "ar", "nl", "vi", "uk",    "dz", "hi"};
    int found = 0;
    SDL_Locale* wishes = SDL_GetPreferredLocales();
    // Only the first of the preferred languages counts. The 30 is the length of the list above and
    // has to grow with it.
    for (int i = 0; wishes && wishes[0].language && i < 30; ++i) {
        const std::string country = wishes[0].country ? wishes[0].country : "";
        // Language with country wins and ends the search; the language alone is merely remembered.
        // For zh with TW, place 5 is noted first and place 7 then replaces it; zh with CN stays at
        // 5.
        if (codes[i] == std::string(wishes[0].language) + "_" + country) {
            found = i;
            break;
        }
        if (std::strcmp(codes[i], wishes[0].language) == 0) found = i;
    }
    SDL_free(wishes);
    return found;
}

// The answer to 4 is drawn from 0, 1 and 3 here and then stands in the file, so a player keeps it
// from start to start.
std::string firstValues() {
    return "# What the phone's own program would answer: number and value. The game asks when it starts.\n"
           "# 1: 1 for a tall screen\n"
           "# 4: which levels 11 to 20 this player gets: 0 the usual ones, 1 or 3 others\n"
           "# 3: the language, 0 to 29; it counts at the first start only\n"
           "# 20, 21: the first level with advertisements of others, with our own\n"
           "# 22: seconds between two advertisements\n"
           "1 0\n4 " +
           std::to_string(std::array{0, 1, 3}[std::random_device{}() % 3]) + "\n3 " + std::to_string(systemLanguage()) +
           "\n20 20\n21 20\n22 120\n";
}

}  // namespace

DesktopShell::DesktopShell(const fs::path& dataFolder) {
    const fs::path file = dataFolder / "shell.txt";
    std::string text = engine::files::readAt(file).value_or("");
    // The text is used from memory as well, so the first values count even if the file could not
    // be written.
    if (text.empty()) std::ofstream(file) << (text = firstValues());  // a full disk leaves an empty file
    std::istringstream in(text);
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        // Cuts the comment off; without a # the line keeps its length.
        line.resize(std::min(line.find('#'), line.size()));
        int code, answer;
        std::istringstream words(line);
        // A line left blank is passed over in silence, other unreadable ones are complained of,
        // and the last line for a number wins.
        if (words >> code >> answer)
            values_[code] = answer;
        else if (line.find_first_not_of(" \t\r") != std::string::npos)
            engine::log::complain(file.string() + ":" + std::to_string(number) + ": expected two numbers");
    }
    from_shell::videoStatus(1);
}

int DesktopShell::value(int code) {
    auto found = values_.find(code);
    return found == values_.end() ? -1 : found->second;
}

void DesktopShell::command(int code) {
    if (code > Buy && code <= LastBuy) {
        const int product = code - Buy;
        log("The store opens for product " + std::to_string(product) + "; it is bought for you.");
        return later(1, "bought " + std::to_string(product), [=, this] {
            // If the purchase could not be stored, the command is run again, and so the delivery
            // is tried anew a second later.
            if (!from_shell::itemBought(product)) command(code);  // as a store does that was not told of its delivery
        });
    }
    switch (code) {
        case ShowAd:
            return log("An advertisement would be shown now.");
        case RateApp:
            return log("The store's page of the game would open now.");
        case ShowVideo:
            log("A video is watched for you.");
            // The video is reported as not ready at the next step, as watched after 2 seconds, and
            // as ready again after 5.
            later(0, "video ready 0", [] { from_shell::videoStatus(0); });
            later(2, "video", from_shell::videoWatched);
            return later(5, "video ready 1", [] { from_shell::videoStatus(1); });
        default:
            return log("command " + std::to_string(code));
    }
}

void DesktopShell::event(const std::string& name, const std::string& parameters) { log(name + " " + parameters); }

void DesktopShell::log(const std::string& text) { engine::log::info("Phone: " + text); }

void DesktopShell::later(float seconds, std::string line, std::function<void()> give) {
    // Counted in steps, 60 to the second: 2 seconds are 120, and 0 is given at the next countdown.
    reports_.push_back({static_cast<int>(seconds * 60), std::move(line), std::move(give)});
}

// Once is enough. But who is not told plays for hours, and all is gone.
void DesktopShell::tellNotSaved() {
    engine::Scene* scene = engine::stage::scene();
    // Tried again at each step until a scene is there, the hand is free and the message has really
    // opened.
    if (toldNotSaved_ || engine::settings::isKept() || !scene || !handIsFree(*scene)) return;
    toldNotSaved_ = LayerCursorJustGatekeeper::notSaved().open(*scene);
}

void DesktopShell::step() {
    tellNotSaved();
    // The index stays put after a removal, since the next report has moved into its place.
    for (std::size_t i = 0; i < reports_.size();) {
        if (--reports_[i].steps > 0) {
            ++i;
            continue;
        }
        // Taken out of the list before it is given, because giving it may queue another report and
        // so move the list in memory.
        const Report report = std::move(reports_[i]);
        reports_.erase(reports_.begin() + static_cast<std::ptrdiff_t>(i));
        if (told) told(report.line);
        report.give();
    }
}

}  // namespace host
