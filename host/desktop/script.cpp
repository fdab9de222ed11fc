/*
 * Plays a script against the real game: playScript sets up the state, the shell and the game, then
 * reads the file line by line and hands each line to ScriptPlayer, which finds the command by its
 * first word and runs it. Commands touch the game as fingers or the phone would, and move time on
 * through stage::step, counted as a sixtieth of a second. Whatever does not hold is thrown as
 * Broken and ends the script in playScript, which prints it. ScriptState is shared with the shell,
 * which adds messages that "expect sent" reads, and it is what `kill` hands to the next process.
 */
#include "host/desktop/script.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/label.h"
#include "engine/log.h"
#include "engine/meant.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/farm/farm_progress.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/java_bridge.h"
#include "game/shooter/shooter.h"
#include "host/desktop/bot.h"
#include "host/desktop/hands.h"
#include "host/desktop/picture_file.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/script_state.h"
#include "host/desktop/script_words.h"
#include "host/desktop/sight.h"
#include "host/desktop/walk.h"
#include "host/game.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <optional>
#include <span>

using namespace engine;

namespace host {

namespace fs = std::filesystem;

namespace {

// The node at the path: its first name may stand anywhere below, the others step by step; nodes without a name do not
// count as steps. One that can be seen wins over one that cannot; then the first in drawing order.
Node* findNode(Node& from, std::string_view path, bool anywhere = true) {
    // Nothing left of the path means that its last name has just matched, so this node is the
    // answer.
    if (path.empty()) return &from;
    const std::string_view name = path.substr(0, path.find('/'));
    // With "a/b" the rest starts at 2 and is "b"; with "b" alone std::min holds the start at 1,
    // the end of the path, and the rest is empty.
    const std::string_view rest = path.substr(std::min(name.size() + 1, path.size()));
    Node* hidden = nullptr;
    for (Node* child : from.inDrawingOrder()) {
        // Once a name has matched, the names after it may no longer stand anywhere, hence the
        // false.
        Node* found = child->name() == name ? findNode(*child, rest, false) : nullptr;
        const bool unnamed = child->name().empty() || child->name()[0] == '~';  // layouts name what moves "~0"
        // Also tried when the child had the right name but not the rest of the path: the whole
        // path may still be found further down.
        if (!found && (anywhere || unnamed)) found = findNode(*child, path, anywhere);
        if (found && whyNotThere(*found).empty()) return found;
        // The first match that cannot be seen is kept while the search goes on for one that can,
        // so callers can still say why it is not there.
        if (!hidden) hidden = found;
    }
    return hidden;
}

// What has no name, nor anything named below it, is of no use to a script.
bool isNamed(const Node& node) {
    const auto& below = node.children();
    return !node.name().empty() || std::any_of(below.begin(), below.end(), [](const auto& c) { return isNamed(*c); });
}

// Declared ahead because the two printing functions call each other, one level deeper each time.
void printTree(const Node& node, int depth);

void printBranch(const Node& node, int depth) {
    const Vec2 at = node.worldPosition();
    // An empty text padded to twice the depth makes the indent: a node at depth 3 starts after six
    // spaces.
    std::printf("%*s%s  %.0f %.0f", depth * 2, "", node.name().empty() ? "-" : node.name().c_str(), at.x, at.y);
    if (auto* label = dynamic_cast<const Label*>(&node)) std::printf("  \"%s\"", label->text().c_str());
    std::printf("\n");
    printTree(node, depth + 1);
}

// A child that is not visible is left out with all that hangs below it, and so is a branch in
// which nothing has a name.
void printTree(const Node& node, int depth) {
    for (const Node* child : node.inDrawingOrder())
        if (child->visible() && isNamed(*child)) printBranch(*child, depth);
}

// Refers to the options and the state without owning them, so both must outlive it. Its own fields
// do not pass through `kill`: the next process starts with a new player, for which no game is
// running and no walk has begun.
class ScriptPlayer {
public:
    ScriptPlayer(const ScriptOptions& options, ScriptState& state) : options_(options), state_(state) {}

    // Looks the first word up in kCommands and passes on the words behind it. A blank line, or one
    // with just a comment, does nothing.
    void play(const std::string& line) {
        const Words words = split(line);
        if (words.empty()) return;
        std::string forms;
        for (const Command& command : kCommands) {
            const std::string form = command.form;
            // The name ends at the first space or comma, so "video, or video ready 1" is found as
            // "video"; a form with neither, such as "quiet", is the name itself.
            if (form.substr(0, form.find_first_of(" ,")) != words[0].text) continue;
            const int count = static_cast<int>(words.size()) - 1;
            if (count >= command.least && count <= command.most)
                return (this->*command.run)(Words(words.begin() + 1, words.end()));
            // The name is right but the number of words is not; the form is kept so that the
            // failure can show how the command is written.
            forms = form;
        }
        throw Broken{forms.empty() ? "a command" : forms, words[0].text};
    }

private:
    // At 60 steps a second this is one minute of the game's time; a level played by the bot gets
    // ten times as much.
    static constexpr int kPatience = 60 * 60;  // steps that a "wait for" takes at most

    struct Command {
        const char* form;
        int least, most;  // words after the first
        void (ScriptPlayer::*run)(const Words&);
    };
    static const std::vector<Command> kCommands;

    // "time_known" is dropped only while nothing has been played: no scene, no state left by
    // `kill`, and no start counted in "start_times". Later the entry stays, and the game meets the
    // new time with what it stored before.
    void setTime(const Words& words) {
        const bool played = stage::scene() || !options_.goesOn.empty() || settings::getInt("start_times") > 0;
        if (!played) settings::remove("time_known");  // it has always been like this
        setClock(words[0].text + " " + words[1].text);
    }
    void quiet(const Words&) {
        constexpr int learned = 12;
        quietEvents();
        FarmProgress::ServerGuideIndex(learned);
        settings::setInt("merge_guide", 1);  // the board neither waits for its first visit nor greets
    }
    // The seed is also kept in the state, since `kill` raises it by one and the next process fixes
    // chance with it.
    void setSeed(const Words& words) { chance::fix(state_.seed = number<std::uint32_t>(words[0])); }
    // ScriptShell reads the same map whenever the game asks, so an answer counts from the next
    // question on. The one for number 1 has to come before the window opens to change its height.
    void answer(const Words& words) { state_.values[number<int>(words[0])] = number<int>(words[1]); }

    void set(const Words& words) {
        store(words[0].text, words[1]);
        // Committed at once, because `kill` replaces the process without closing the game first.
        settings::commit();
    }

    void start(const Words&) {
        if (started_) throw Broken{"no running game", "a running game; \"kill\" ends it"};
        openWindow();
        host::start();
        started_ = true;
        // One step goes by before the next line, so that this line meets a game that has already
        // moved.
        stage::step();
    }
    // Over what is shown, or before the game starts, in an empty scene.
    void open(const Words& words) {
        const auto view = findScreen(words[0].text);
        if (!view) throw Broken{"a screen; ./play --look all shows their names", words[0].text};
        // Before "start" there is nothing to open a screen over, so a window and an empty scene
        // are made first. With a scene there, the screen opens over it.
        if (!stage::scene()) {
            openWindow();
            emptyScene(designHeight());
        }
        if (!openScreen(*view)) throw Broken{quote(words[0].text) + " to open", "it refused"};
        stage::step();
    }
    // Only the answer 1 gives the tall screen; no answer, or any other, gives 1280.
    float designHeight() { return state_.values[1] == 1 ? 1440 : 1280; }
    void openWindow() {
        // A window that is open keeps its height, whatever the script answers later.
        if (!screen::isOpen()) screen::open("wren", 720, static_cast<int>(designHeight()));
    }

    // All that the game holds in memory has to be gone, its statics too: so the process starts anew.
    void kill(const Words&) {
        ++state_.seed;  // a new process does not draw the same again
        // The log of the next process counts from nothing, so the complaints so far are added to
        // the state; the end of the script then sees those of all processes.
        state_.complaints += log::complaints().size();
        const fs::path file = state_.data / "script_state";
        state_.save(file);
        // Replacing the process throws away what still waits in the output buffers, so they are
        // written out first.
        std::fflush(nullptr);
        const char* self = options_.program.c_str();
        ::execlp(self, self, "--script", options_.file.c_str(), "--goes-on", file.c_str(), nullptr);
        // execlp comes back only when it has failed; otherwise the new process has taken over and
        // goes on behind this line.
        throw Broken{"a new process", "none"};
    }

    // Takes seconds, steps or a condition. Seconds are rounded to whole steps, so 0.5 runs 30 of
    // them; zero or less runs none.
    void wait(const Words& words) {
        if (words.size() == 1) {
            const double seconds = number<double>(words[0]);
            for (long steps = std::lround(seconds * 60); steps > 0; --steps) stage::step();
            return;
        }
        // The beginning of the word decides, so "wait 1 step" is understood as well as "wait 30
        // steps".
        if (words[1].text.starts_with("step")) {
            for (long steps = number<long>(words[0]); steps > 0; --steps) stage::step();
            return;
        }
        const bool there = words[0].text == "for";
        if (!there && words[0].text != "gone")
            throw Broken{"wait 30 steps, wait for PATH, or wait gone PATH", words[0].text};
        // The condition is looked at before each step, so one that already holds costs no time.
        // The two are not exact opposites: "for" wants whyUnseen to find nothing, while "gone" is
        // content when no node is found or whyNotThere gives a reason.
        for (int i = 0; i < kPatience; ++i, stage::step())
            if (there ? isSeen(words[1]) : !isThere(words[1])) return;
        throw Broken{quote(words[1].text) + (there ? " to be seen" : " to be gone"), "not so after 60 seconds"};
    }

    void tap(const Words& given) {
        Words words = given;
        // The table lets at least one word through, so back() has something to return. "tap twice"
        // alone leaves no word and is refused below.
        const bool twice = words.back().text == "twice";
        if (twice) words.pop_back();
        if (words.empty() || words.size() > 2) throw Broken{"tap PATH, or tap X Y", "neither"};
        // The place is worked out once, before the first touch: the second of two taps lands on
        // the same point even if the first made the node move.
        const Vec2 at = words.size() == 2 ? point(words, 0) : inReach(words[0]);
        for (int i = 0; i < 1 + twice; ++i) {
            touch::dispatch(TouchKind::Began, 0, at);
            // A step between down and up lets the game see the finger resting before it leaves.
            stage::step();
            touch::dispatch(TouchKind::Ended, 0, at);
            stage::step();
        }
    }
    // One event of one finger, as recorded games have it.
    void finger(const Words& words) {
        static constexpr struct {
            const char* name;
            TouchKind kind;
        } kinds[] = {{"down", TouchKind::Began}, {"move", TouchKind::Moved}, {"up", TouchKind::Ended}};
        // No step runs here, so events of several fingers can fall into the same one; the script
        // moves time on with "wait". The finger's number is the last word, behind X and Y.
        for (auto [name, kind] : kinds)
            if (words[0].text == name) return touch::dispatch(kind, number<int>(words[3]), point(words, 1));
        throw Broken{"down, move or up", words[0].text};
    }
    void drag(const Words& words) {
        const Vec2 from = point(words, 0), to = point(words, 2);
        // At least one step, so a drag of 0 seconds still moves to its end before the finger
        // lifts.
        const long steps = std::max(1L, std::lround(number<double>(words[4]) * 60));
        touch::dispatch(TouchKind::Began, 0, from);
        stage::step();
        for (long i = 1; i <= steps; ++i) {
            // Counts from 1, as the finger already lies at the start, and ends at exactly 1. From
            // x 100 to 400 in 0.5 seconds there are 30 steps, and the 15th stands at 250.
            const float part = static_cast<float>(i) / static_cast<float>(steps);
            touch::dispatch(TouchKind::Moved, 0, {from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
            stage::step();
        }
        touch::dispatch(TouchKind::Ended, 0, to);
        stage::step();
    }

    void win(const Words&) {
        playLevel(BotKind::Smart, [](const LayerWordShooter& level) { return level.goalReached; });
        // playLevel returns only just after it has found the level, so the instance is still there
        // to be asked. The sum serves "+won" in "expect setting".
        state_.coinsWon += LayerWordShooter::instance->winnings.coins;
    }
    void lose(const Words&) {
        playLevel(BotKind::Clumsy, [](const LayerWordShooter& level) { return level.outOfShots; });
    }
    void walk(const Words& words) {
        if (!stage::scene()) throw Broken{"a running game", "none; \"start\" comes first"};
        // Made by the first "walk" and kept for the later ones, so FOLDER counts in the first one
        // only.
        if (!walk_) walk_.emplace(words.size() > 1 ? words[1].text : "");
        if (!walk_->to(number<int>(words[0]))) throw Broken{"the way to level " + words[0].text, "none"};
    }
    // The bot gets as many shots as it takes: scripts are about what stands around the levels.
    void playLevel(BotKind kind, bool (*over)(const LayerWordShooter&)) {
        Bot bot(kind);
        // The step stands in the loop's head, so each `continue` below still lets one pass and
        // then looks at the level afresh.
        for (int i = 0; i < 10 * kPatience; ++i, stage::step()) {
            LayerWordShooter* level = LayerWordShooter::instance;
            if (!level) throw Broken{"a level", "none"};
            // Not asked in the first round: a level that was over before the bot began falls to
            // the next check and breaks the line.
            if (i > 0 && over(*level)) return;
            // Reached when the level ended the other way, for instance won while the script wanted
            // it lost; waiting on would not change that.
            if (level->goalReached || level->outOfShots) break;
            if (level->turn != TurnState::Ready) continue;
            if (touch::hasRefused() && !touch::handRests()) continue;
            // A visible lesson is answered through its button before any shot, and the next round
            // looks whether it has gone.
            if (const Node* lesson = stage::scene()->at("lesson"); lesson && lesson->visible()) {
                touch::tap(lesson->find("button")->worldPosition());
                continue;
            }
            // On its last shot the smart bot has its counter topped up, so it does not run dry.
            // The clumsy one does not, as "lose" needs the shots to run out.
            if (kind == BotKind::Smart && level->shotsLeft() == 1) level->shotCounter->updateClassCount(1, false);
            bot.shoot(*level);
        }
        throw Broken{"the level to end so", "it did not"};
    }

    // The number of words is weighed with the first one, so a single word is a path even if it
    // reads "text" or "no". "expect no sent" thus asks for a node, and only a third word makes it
    // a message.
    void expect(const Words& words) {
        const std::string& what = words[0].text;
        if (words.size() == 1) {
            inSight(words[0]);
        } else if (what == "no" && words.size() == 2) {
            if (isThere(words[1])) throw Broken{"no " + quote(words[1].text), "it can be seen"};
        } else if (what == "text" && words.size() == 3) {
            expectText(words[1], words[2].text);
        } else if (what == "setting" && words.size() == 3) {
            expectSetting(words[1].text, words[2]);
        } else if (what == "sent" && words.size() == 2) {
            expectSent(words[1].text);
        } else if (what == "no" && words.size() == 3 && words[1].text == "sent") {
            expectNotSent(words[2].text);
        } else {
            throw Broken{"expect [no] PATH, text PATH \"TEXT\", setting KEY VALUE or [no] sent \"MESSAGE\"", what};
        }
    }
    void expectText(const Word& path, const std::string& text) {
        auto* label = dynamic_cast<const Label*>(&inSight(path));
        if (!label) throw Broken{quote(path.text) + " to be a text", "another kind of node"};
        if (label->text() != text) throw Broken{quote(text), quote(label->text())};
    }
    void expectSetting(const std::string& key, const Word& value) {
        // "120+won" with 30 coins won by the bot becomes 150 and is compared like a plain number.
        if (const std::size_t plus = value.text.find("+won"); plus != std::string::npos) {
            const int others = number<int>(Word{value.text.substr(0, plus)});
            return expectSetting(key, Word{std::to_string(others + state_.coinsWon)});
        }
        // Both sides are brought into the same spelling first, so 12 and 12.0 count as equal,
        // while "12" in quotes is a text and differs.
        const std::string expected = asStored(value), found = stored(key);
        if (found != expected) throw Broken{expected, found};
    }
    // What was sent since the last "expect sent".
    std::span<const std::string> news() const { return std::span(state_.sent).subspan(state_.expected); }
    // Looks from the mark onward and sets the mark behind what it finds, so messages must be
    // expected in the order they were sent. With A, B and C sent, expecting B moves the mark from
    // 0 to 2: C can still be expected, A no longer.
    void expectSent(const std::string& message) {
        const auto sent = news();
        const auto found = std::ranges::find(sent, message);
        if (found != sent.end()) {
            state_.expected += static_cast<std::size_t>(found - sent.begin()) + 1;
            return;
        }
        std::string others;
        for (const std::string& each : sent) others += (others.empty() ? "" : ", ") + quote(each);
        throw Broken{quote(message), others.empty() ? "nothing" : others};
    }
    // Looks at the messages behind the mark and leaves the mark where it is.
    void expectNotSent(const std::string& message) {
        if (std::ranges::count(news(), message) > 0) throw Broken{"no " + quote(message), "it was sent"};
    }

    void bought(const Words& words) {
        // itemBought says whether the purchase was stored; if not, the line fails.
        if (!from_shell::itemBought(number<int>(words[0]))) throw Broken{"a stored purchase", "a disk that refuses it"};
    }
    void video(const Words& words) {
        if (words.empty()) return from_shell::videoWatched();
        // The table also lets a single word through, which is neither of the two forms and is
        // refused here.
        if (words.size() != 2 || words[0].text != "ready") throw Broken{"video, or video ready 1", words[0].text};
        from_shell::videoStatus(number<int>(words[1]));
    }
    void background(const Words&) { toBackground(); }
    void foreground(const Words&) { toForeground(); }

    void picture(const Words& words) {
        const fs::path file = words[0].text;
        std::error_code ignored;
        // A failure here is passed over, because savePicture then fails too and breaks the line.
        if (file.has_parent_path()) fs::create_directories(file.parent_path(), ignored);
        if (!savePicture(file)) throw Broken{"a picture in " + file.string(), "none; the reason stands above"};
    }
    // A node named by its path is printed even when it is hidden; below it the rule of printTree
    // holds again.
    void nodes(const Words& words) {
        if (!words.empty())
            printBranch(there(words[0]), 0);
        else if (stage::scene())
            printTree(*stage::scene(), 0);
    }

    // Null both without a scene and without a match; there() tells the two apart for its message.
    static Node* find(const Word& path) { return stage::scene() ? findNode(*stage::scene(), path.text) : nullptr; }
    static bool isThere(const Word& path) {
        const Node* node = find(path);
        return node && whyNotThere(*node).empty();
    }
    static bool isSeen(const Word& path) {
        Node* node = find(path);
        return node && whyUnseen(*node).empty();
    }
    static Node& there(const Word& path) {
        Node* node = find(path);
        if (!node)
            throw Broken{"a node " + quote(path.text), stage::scene() ? "none" : "no scene; did the game start?"};
        return *node;
    }
    static Node& inSight(const Word& path) {
        Node& node = there(path);
        if (const std::string why = whyUnseen(node); !why.empty()) throw Broken{quote(path.text) + " to be seen", why};
        return node;
    }
    // Asks for more than a match: a node that whyOutOfReach objects to breaks the line with that
    // reason, instead of a touch that goes elsewhere.
    static Vec2 inReach(const Word& path) {
        Node& node = there(path);
        if (const std::string why = whyOutOfReach(node); !why.empty())
            throw Broken{quote(path.text) + " to be in reach of a finger", why};
        return middleOf(node);
    }
    // Reads the words at `at` and behind it, without looking whether they exist; the counts in
    // kCommands and in tap() see to that.
    static Vec2 point(const Words& words, std::size_t at) {
        return {number<float>(words[at]), number<float>(words[at + 1])};
    }

    const ScriptOptions& options_;
    ScriptState& state_;
    bool started_ = false;
    std::optional<Walk> walk_;
};

// The numbers are the least and the most words behind the name, where a quoted text is one word.
// The form is both the source of the name and what a failure shows, so it has to begin with the
// name. Commands with several forms check the rest themselves.
const std::vector<ScriptPlayer::Command> ScriptPlayer::kCommands = {
    {"clock YEAR-MONTH-DAY HOUR:MINUTE:SECOND", 2, 2, &ScriptPlayer::setTime},
    {"seed NUMBER", 1, 1, &ScriptPlayer::setSeed},
    {"shell NUMBER ANSWER", 2, 2, &ScriptPlayer::answer},
    {"set KEY VALUE", 2, 2, &ScriptPlayer::set},
    {"quiet", 0, 0, &ScriptPlayer::quiet},
    {"start", 0, 0, &ScriptPlayer::start},
    {"kill", 0, 0, &ScriptPlayer::kill},
    {"open SCREEN, or open SCREEN/STATE", 1, 1, &ScriptPlayer::open},
    {"wait SECONDS, wait 30 steps, wait for PATH, or wait gone PATH", 1, 2, &ScriptPlayer::wait},
    {"tap PATH, tap X Y, or either with twice", 1, 3, &ScriptPlayer::tap},
    {"finger down|move|up X Y NUMBER", 4, 4, &ScriptPlayer::finger},
    {"drag X Y X Y SECONDS", 5, 5, &ScriptPlayer::drag},
    {"win", 0, 0, &ScriptPlayer::win},
    {"lose", 0, 0, &ScriptPlayer::lose},
    {"walk LEVEL, or walk LEVEL FOLDER", 1, 2, &ScriptPlayer::walk},
    {"expect WHAT", 1, 3, &ScriptPlayer::expect},
    {"bought PRODUCT", 1, 1, &ScriptPlayer::bought},
    {"video, or video ready 1", 0, 2, &ScriptPlayer::video},
    {"background", 0, 0, &ScriptPlayer::background},
    {"foreground", 0, 0, &ScriptPlayer::foreground},
    {"picture FILE.png", 1, 1, &ScriptPlayer::picture},
    {"nodes, or nodes PATH", 0, 1, &ScriptPlayer::nodes},
};

// After a `kill` everything comes from the saved state, the clock included. A new run takes the
// given folder or makes one of its own, and starts at a fixed noon, so that the real date does not
// change what a script sees.
ScriptState begin(const ScriptOptions& options) {
    if (!options.goesOn.empty()) return ScriptState::load(options.goesOn);
    ScriptState state;
    state.data = options.data;
    if (state.data.empty()) {
        std::string folder = (fs::temp_directory_path() / "wren_XXXXXX").string();
        // mkdtemp writes the name it has chosen over the six X, in the string itself.
        if (!::mkdtemp(folder.data())) throw Broken{"a folder in " + fs::temp_directory_path().string(), "none"};
        state.data = folder;
        state.ownFolder = true;
    }
    clock::set({2026, 1, 2, 12, 0, 0, 0});
    return state;
}

}  // namespace

int playScript(const ScriptOptions& options) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::ifstream file(options.file);
    // Some systems let a directory be opened like a file and fail only on reading, so it is asked
    // for separately.
    if (!file || fs::is_directory(options.file)) {
        std::fprintf(stderr, "%s cannot be read\n", options.file.c_str());
        return 1;
    }
    std::string line;
    // Stands outside the try, as the message and the clearing up below need it after a failure
    // too.
    ScriptState state;
    int result = 0;
    try {
        state = begin(options);
        // Fixed before the game opens, so that what it draws while opening is repeatable too.
        chance::fix(state.seed);
        ScriptShell shell(state);
        setPhoneShell(&shell);
        host::open({options.content, state.data});
        ScriptPlayer player(options, state);
        for (int i = 0; i < state.line; ++i) std::getline(file, line);
        while (std::getline(file, line)) {
            // Counted before it is played, so that a failure names this line and a `kill` is not
            // played again.
            ++state.line;
            player.play(line);
        }
        // Asked only when all lines have held: complaints in the log fail the script as well.
        if (state.complaints + log::complaints().size() > 0)
            throw Broken{"nothing to complain of", "the lines above that begin with !"};
    } catch (const Broken& broken) {
        // The normal output is written out first, so that the failure stands behind what the
        // script has printed.
        std::fflush(stdout);
        std::fprintf(stderr, "%s:%d: %s\n  expected: %s\n  found:    %s\n", options.file.c_str(), state.line,
                     line.c_str(), broken.expected.c_str(), broken.found.c_str());
        result = 1;
    }
    host::close();
    setPhoneShell(nullptr);
    std::error_code ignored;
    // Only a folder made for this run is removed, and only after the game has closed.
    if (state.ownFolder) fs::remove_all(state.data, ignored);
    return result;
}

}  // namespace host
