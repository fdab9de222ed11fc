// The game on a desktop.
#include "engine/files.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "game/levels/current_level.h"
#include "game/levels/show_level.h"
#include "host/desktop/bot.h"
#include "host/desktop/look.h"
#include "host/desktop/recording.h"
#include "host/desktop/script.h"
#include "host/desktop/shell.h"
#include "host/game.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace fs = std::filesystem;

namespace {

// The included file stands in the middle of a declaration, so it must itself be a string literal
// and not bare text.
constexpr const char* kHelp =
#include "host/desktop/help.txt"
    ;

// Gives back the exit code 1, so that a caller can tell the reason and leave in one statement.
int refuse(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    return 1;
}

// The asset builder writes beside the folder of the program.
fs::path contentFolder() { return fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "content"; }

// SDL allocates the path, so SDL has to free it, after the folder has taken its copy. Freeing null
// does no harm.
fs::path usersFolder() {
    char* path = SDL_GetPrefPath(nullptr, "wren");
    fs::path folder = path ? path : "/proc";  // nothing can be kept there, either; the game tells the player
    SDL_free(path);
    return folder;
}

// Two games must not write the same saved game. The lock goes with the process, however it ends.
bool isOnlyOne(const fs::path& data) {
    // Left open on purpose: closing the file would give up the lock. O_CLOEXEC keeps it from
    // passing on to programs started from here.
    const int file = ::open((data / "running").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    // Only a lock held by someone else, EWOULDBLOCK, counts as a second game. When the file cannot
    // be opened or the drive fails in another way, the game may start.
    return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;  // some drives have no locks
}

int showLevel(const fs::path& content, const char* number) {
    engine::files::setRoot(content);
    const std::string text = describeLevel(std::atoi(number));
    if (text.empty()) return refuse(std::string("There is no level ") + number + ".");
    // The comparison is the exit code: 0 when the text went out, 1 when printing failed.
    return std::printf("%s", text.c_str()) < 0;
}

// The words start with --bot itself, so the level is read like any other option with a number.
int playBot(const fs::path& content, const std::vector<std::string>& words) {
    host::BotOptions options;
    options.content = content;
    for (std::size_t i = 0; i < words.size(); ++i) {
        if (words[i] == "--wild") {
            options.kind = host::BotKind::Wild;
            continue;
        }
        // A missing number and a word that is none both become 0, and so are refused together with
        // 0 and negative numbers.
        const int number = i + 1 < words.size() ? std::atoi(words[i + 1].c_str()) : 0;
        if (number < 1) return refuse(words[i] + " needs a number.");
        if (words[i] == "--bot")
            options.level = number;
        else if (words[i] == "--answer")
            options.answer = number;
        else if (words[i] == "--tries")
            options.tries = number;
        else if (words[i] == "--losses")
            options.past.losses = number;
        else if (words[i] == "--wins")
            options.past.wins = number;
        else if (words[i] == "--seed")
            options.seed = static_cast<std::uint32_t>(number);
        else
            return refuse(words[i] +
                          "? --bot N goes with --tries N, --losses N, --wins N, --seed N, --answer N and --wild.");
        // Steps over the number just used; the loop then goes on to the next option.
        ++i;
    }
    if (options.level > LevelXmlSyntax::LastLevel)
        return refuse("The last level is " + std::to_string(LevelXmlSyntax::LastLevel) + ".");
    return host::playBot(options);
}

// Without a display SDL would draw to nowhere, and the game would play on for nobody.
bool hasDisplay() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // SDL may fall back to the offscreen driver by itself, which does not count as a display. When
    // a driver was asked for by a hint, it is accepted, whichever it is.
    return SDL_GetHint(SDL_HINT_VIDEODRIVER) || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen";
}

int playInWindow(const host::Folders& folders, const fs::path& record) {
    if (!hasDisplay()) return refuse("There is no display to play on. ./play --help tells what can be done without.");
    // With an error code these calls do not throw. What they did is judged by looking at the
    // result: a file that is there, a folder that is not.
    std::error_code error;
    if (fs::is_regular_file(record, error))
        return refuse(record.string() + " is there already. A recording needs a new file.");
    fs::create_directories(folders.data, error);
    if (!fs::is_directory(folders.data, error))
        return refuse("The saved game cannot be kept in " + folders.data.string());
    // Comes after the folder is made, because the lock file lies in it.
    if (!isOnlyOne(folders.data)) return refuse("The game is running already.");

    host::DesktopShell shell(folders.data);
    setPhoneShell(&shell);
    host::open(folders);
    // Declared after the shell, and so destroyed before it: its destructor still takes its
    // callback out of the shell.
    std::optional<host::Recording> recording;
    if (!record.empty() && !recording.emplace(record, shell).works())
        return refuse("The game cannot be recorded in " + record.string());
    engine::pictures::loadAhead();
    recording ? recording->start() : host::start();  // its pictures are unpacked while the graphics driver loads

    const int designHeight = shell.value(1) == 1 ? 1440 : 1280;
    // Stands in when SDL cannot tell the size of the desktop. For a design of 1280 the window is
    // then 1280 * 9 / 10 = 1152 high.
    SDL_Rect desk{0, 0, 720, designHeight};
    SDL_GetDisplayUsableBounds(0, &desk);
    engine::screen::keepShape();
    // At most nine tenths of the usable height, and never more than the design. A desk of 1080
    // gives 972, and a width of 972 * 720 / 1280 = 546.
    const int height = std::min(designHeight, desk.h * 9 / 10);
    if (!engine::screen::open("Wren", height * 720 / designHeight, height))
        return refuse("The game needs a screen with OpenGL ES 2.");
    engine::screen::setIcon("app/icon.png");
    // The shell must be stepped once per step of the game. A recording does so in its own step(),
    // so the plain witness is only for play without one.
    host::run(recording ? recording->witness() : host::Witness{.step = [&] { shell.step(); }});
    host::close();
    // The shell is a local of this function, so the game has to let go of it before it ends.
    setPhoneShell(nullptr);
    return 0;
}

}  // namespace

// Reads the words from left to right. --look, --bot and --show-level act as soon as they are met,
// and the first two take all words behind them. The other options are gathered first; then a
// script goes before play in a window, and --record has no effect on it.
int main(int count, char** words) {
    host::ScriptOptions script{{}, contentFolder(), {}, {}, words[0]};
    fs::path record;
    bool tells = false;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--help" || word == "-h") return std::printf("%s", kHelp + 1) < 0;
        if (word == "--look") {
            engine::log::hush();
            return host::look(contentFolder(), std::vector<std::string>(words + i + 1, words + count));
        }
        if (word == "--bot") return playBot(contentFolder(), std::vector<std::string>(words + i, words + count));
        if (word == "--show-level" && i + 1 < count) return showLevel(script.content, words[i + 1]);
        if (word == "--tell") {
            tells = true;
            continue;
        }
        // Picks the path that the next word fills. Null means an unknown word; that and an option
        // at the very end are both refused, also --show-level without its number.
        fs::path* option = word == "--data"      ? &script.data
                           : word == "--script"  ? &script.file
                           : word == "--record"  ? &record
                           : word == "--goes-on" ? &script.goesOn
                                                 : nullptr;
        if (!option || i + 1 == count) return refuse(word + "? ./play --help tells what there is.");
        *option = words[++i];
    }
    if (!script.file.empty()) return host::playScript(script);
    if (!tells) engine::log::hush();
    return playInWindow({script.content, script.data.empty() ? usersFolder() : script.data}, record);
}
