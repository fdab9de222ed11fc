#include "host/desktop/script.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/label.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/shell/java_bridge.h"
#include "game/shell/layout_names.h"
#include "host/desktop/script_state.h"
#include "host/game.h"

#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>

using namespace engine;

namespace host {

namespace fs = std::filesystem;

namespace {

// Why a line did not hold.
struct Broken {
    std::string expected, found;
};

struct Word {
    std::string text;
    bool quoted = false;
};
using Words = std::vector<Word>;

// A "#" starts a comment, but "#28" is a node's name.
bool startsComment(const std::string& line, std::size_t at, bool first) {
    return line[at] == '#' &&
           (first || at + 1 == line.size() || !std::isdigit(static_cast<unsigned char>(line[at + 1])));
}

Words split(const std::string& line) {
    Words words;
    for (std::size_t at = 0;;) {
        at = line.find_first_not_of(" \t\r", at);
        if (at == std::string::npos || startsComment(line, at, words.empty())) return words;
        const bool quoted = line[at] == '"';
        if (quoted) ++at;
        std::size_t end = quoted ? line.find('"', at) : line.find_first_of(" \t\r", at);
        if (end == std::string::npos) {
            if (quoted) throw Broken{"a closing \"", line.substr(at - 1)};
            end = line.size();
        }
        words.push_back({line.substr(at, end - at), quoted});
        at = end + quoted;
    }
}

template <class T>
bool parse(const Word& word, T& number) {
    const char* end = word.text.data() + word.text.size();
    auto [stopped, error] = std::from_chars(word.text.data(), end, number);
    return !word.quoted && error == std::errc() && stopped == end;
}

template <class T>
T number(const Word& word) {
    T value{};
    if (!parse(word, value)) throw Broken{"a number", word.text};
    return value;
}

std::string quote(const std::string& text) { return '"' + text + '"'; }

std::string shown(double number) {
    std::ostringstream out;
    out.precision(12);
    out << number;
    return out.str();
}

std::vector<const Node*> drawingOrder(const Node& node) {
    std::vector<const Node*> order;
    for (const auto& child : node.children()) order.push_back(child.get());
    std::stable_sort(order.begin(), order.end(), [](const Node* a, const Node* b) { return a->z() < b->z(); });
    return order;
}

// The node at the path: its first name may stand anywhere below, the others step by step; nodes without a name do not
// count as steps. One that can be seen wins over one that is hidden; then the first in drawing order.
const Node* findNode(const Node& from, std::string_view path, bool anywhere = true) {
    if (path.empty()) return &from;
    const std::string_view name = path.substr(0, path.find('/'));
    const std::string_view rest = path.substr(std::min(name.size() + 1, path.size()));
    const Node* hidden = nullptr;
    for (const Node* child : drawingOrder(from)) {
        const Node* found = child->name() == name ? findNode(*child, rest, false) : nullptr;
        if (!found && (anywhere || child->name().empty())) found = findNode(*child, path, anywhere);
        if (found && found->visibleInTree()) return found;
        if (!hidden) hidden = found;
    }
    return hidden;
}

// What has no name, nor anything named below it, is of no use to a script.
bool isNamed(const Node& node) {
    const auto& below = node.children();
    return !node.name().empty() || std::any_of(below.begin(), below.end(), [](const auto& c) { return isNamed(*c); });
}

void printTree(const Node& node, int depth) {
    for (const Node* child : drawingOrder(node)) {
        if (!child->visible() || !isNamed(*child)) continue;
        const Vec2 at = child->worldPosition();
        std::printf("%*s%s  %.0f %.0f", depth * 2, "", child->name().empty() ? "-" : child->name().c_str(), at.x, at.y);
        if (auto* label = dynamic_cast<const Label*>(child)) std::printf("  \"%s\"", label->text().c_str());
        std::printf("\n");
        printTree(*child, depth + 1);
    }
}

class ScriptPlayer {
public:
    ScriptPlayer(const ScriptOptions& options, ScriptState& state) : options_(options), state_(state) {}

    void play(const std::string& line) {
        const Words words = split(line);
        if (words.empty()) return;
        std::string forms;
        for (const Command& command : kCommands) {
            const std::string form = command.form;
            if (form.substr(0, form.find_first_of(" ,")) != words[0].text) continue;
            const int count = static_cast<int>(words.size()) - 1;
            if (count >= command.least && count <= command.most)
                return (this->*command.run)(Words(words.begin() + 1, words.end()));
            forms = form;
        }
        throw Broken{forms.empty() ? "a command" : forms, words[0].text};
    }

private:
    static constexpr int kPatience = 60 * 60;  // steps that a "wait for" takes at most

    struct Command {
        const char* form;
        int least, most;  // words after the first
        void (ScriptPlayer::*run)(const Words&);
    };
    static const std::vector<Command> kCommands;

    void setClock(const Words& words) {
        clock::LocalTime time;
        const std::string text = words[0].text + " " + words[1].text;
        int read = 0;
        std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d%n", &time.year, &time.month, &time.day, &time.hour, &time.minute,
                    &time.second, &read);
        if (read != static_cast<int>(text.size())) throw Broken{"a time as 2026-01-02 12:00:00", text};
        clock::set(time);
    }
    void setSeed(const Words& words) { chance::fix(state_.seed = number<std::uint32_t>(words[0])); }
    void answer(const Words& words) { state_.values[number<int>(words[0])] = number<int>(words[1]); }

    void set(const Words& words) {
        const std::string& key = words[0].text;
        const Word& value = words[1];
        int whole;
        double real;
        if (value.quoted)
            settings::setString(key, value.text);
        else if (value.text == "true" || value.text == "false")
            settings::setBool(key, value.text == "true");
        else if (parse(value, whole))
            settings::setInt(key, whole);
        else if (parse(value, real))
            settings::setDouble(key, real);
        else
            throw Broken{"12, 0.5, true or \"text\"", value.text};
        settings::commit();
    }

    void start(const Words&) {
        if (started_) throw Broken{"no running game", "a running game; \"kill\" ends it"};
        screen::open("wren", 720, state_.values[1] == 1 ? 1440 : 1280);
        host::start();
        started_ = true;
        stage::step();
    }
    // All that the game holds in memory has to be gone, its statics too: so the process starts anew.
    void kill(const Words&) {
        ++state_.seed;  // a new process does not draw the same again
        const fs::path file = state_.data / "script_state";
        state_.save(file);
        std::fflush(nullptr);
        const std::string self = fs::read_symlink("/proc/self/exe");
        ::execl(self.c_str(), self.c_str(), "--script", options_.file.c_str(), "--goes-on", file.c_str(), nullptr);
        throw Broken{"a new process", "none"};
    }

    void wait(const Words& words) {
        if (words.size() == 1) {
            const double seconds = number<double>(words[0]);
            for (long steps = std::lround(seconds * 60); steps > 0; --steps) stage::step();
            return;
        }
        const bool there = words[0].text == "for";
        if (!there && words[0].text != "gone") throw Broken{"wait for PATH, or wait gone PATH", words[0].text};
        for (int i = 0; i < kPatience; ++i, stage::step())
            if (visible(words[1]) == there) return;
        throw Broken{quote(words[1].text) + (there ? " to be seen" : " to be gone"), "not so after 60 seconds"};
    }

    void tap(const Words& words) {
        const Vec2 at = words.size() == 2 ? point(words, 0) : middle(words[0]);
        touch::dispatch(TouchKind::Began, 0, at);
        stage::step();
        touch::dispatch(TouchKind::Ended, 0, at);
        stage::step();
    }
    void drag(const Words& words) {
        const Vec2 from = point(words, 0), to = point(words, 2);
        const long steps = std::max(1L, std::lround(number<double>(words[4]) * 60));
        touch::dispatch(TouchKind::Began, 0, from);
        stage::step();
        for (long i = 1; i <= steps; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(steps);
            touch::dispatch(TouchKind::Moved, 0, {from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
            stage::step();
        }
        touch::dispatch(TouchKind::Ended, 0, to);
        stage::step();
    }

    void expect(const Words& words) {
        const std::string& what = words[0].text;
        if (words.size() == 1) {
            if (!visible(words[0])) throw Broken{quote(what) + " to be seen", find(words[0]) ? "it is hidden" : "none"};
        } else if (what == "no" && words.size() == 2) {
            if (visible(words[1])) throw Broken{"no " + quote(words[1].text), "it can be seen"};
        } else if (what == "text" && words.size() == 3) {
            expectText(words[1], words[2].text);
        } else if (what == "setting" && words.size() == 3) {
            expectSetting(words[1].text, words[2]);
        } else if (what == "sent" && words.size() == 2) {
            expectSent(words[1].text);
        } else {
            throw Broken{"expect [no] PATH, text PATH \"TEXT\", setting KEY VALUE or sent \"MESSAGE\"", what};
        }
    }
    void expectText(const Word& path, const std::string& text) {
        auto* label = dynamic_cast<const Label*>(&there(path));
        if (!label) throw Broken{quote(path.text) + " to be a text", "another kind of node"};
        if (label->text() != text) throw Broken{quote(text), quote(label->text())};
    }
    void expectSetting(const std::string& key, const Word& value) {
        double number = value.text == "true";
        const bool isText = !parse(value, number) && value.text != "true" && value.text != "false";
        const std::string expected = isText ? quote(value.text) : shown(number);
        std::string stored = "nothing";
        if (settings::has(key)) {
            const std::string text = settings::getString(key, "\n");
            stored = text == "\n" ? shown(settings::getDouble(key)) : quote(text);
        }
        if (stored != expected) throw Broken{expected, stored};
    }
    void expectSent(const std::string& message) {
        auto& sent = state_.sent;
        const auto from = sent.begin() + static_cast<std::ptrdiff_t>(state_.expected);
        const auto found = std::find(from, sent.end(), message);
        if (found != sent.end()) {
            state_.expected = static_cast<std::size_t>(found - sent.begin()) + 1;
            return;
        }
        std::string others;
        for (auto each = from; each != sent.end(); ++each) others += (others.empty() ? "" : ", ") + quote(*each);
        throw Broken{quote(message), others.empty() ? "nothing" : others};
    }

    void bought(const Words& words) { from_shell::itemBought(number<int>(words[0])); }
    void video(const Words& words) {
        if (words.empty()) return from_shell::videoWatched();
        if (words.size() != 2 || words[0].text != "ready") throw Broken{"video, or video ready 1", words[0].text};
        from_shell::videoStatus(number<int>(words[1]));
    }
    void background(const Words&) { toBackground(); }
    void foreground(const Words&) { toForeground(); }

    void picture(const Words& words) {
        const fs::path file = words[0].text;
        std::error_code ignored;
        if (file.has_parent_path()) fs::create_directories(file.parent_path(), ignored);
        if (!screen::savePicture(file)) throw Broken{"a picture in " + file.string(), "none; the reason stands above"};
    }
    void nodes(const Words&) {
        if (stage::scene()) printTree(*stage::scene(), 0);
    }

    const Node* find(const Word& path) const {
        return stage::scene() ? findNode(*stage::scene(), layoutPath(path.text)) : nullptr;
    }
    bool visible(const Word& path) const {
        const Node* node = find(path);
        return node && node->visibleInTree();
    }
    const Node& there(const Word& path) const {
        const Node* node = find(path);
        if (!node)
            throw Broken{"a node " + quote(path.text), stage::scene() ? "none" : "no scene; did the game start?"};
        return *node;
    }
    Vec2 middle(const Word& path) const {
        const Node& node = there(path);
        const Size size = node.size();
        return node.toWorld({size.width / 2, size.height / 2});
    }
    static Vec2 point(const Words& words, std::size_t at) {
        return {number<float>(words[at]), number<float>(words[at + 1])};
    }

    const ScriptOptions& options_;
    ScriptState& state_;
    bool started_ = false;
};

const std::vector<ScriptPlayer::Command> ScriptPlayer::kCommands = {
    {"clock YEAR-MONTH-DAY HOUR:MINUTE:SECOND", 2, 2, &ScriptPlayer::setClock},
    {"seed NUMBER", 1, 1, &ScriptPlayer::setSeed},
    {"shell NUMBER ANSWER", 2, 2, &ScriptPlayer::answer},
    {"set KEY VALUE", 2, 2, &ScriptPlayer::set},
    {"start", 0, 0, &ScriptPlayer::start},
    {"kill", 0, 0, &ScriptPlayer::kill},
    {"wait SECONDS, wait for PATH, or wait gone PATH", 1, 2, &ScriptPlayer::wait},
    {"tap PATH, or tap X Y", 1, 2, &ScriptPlayer::tap},
    {"drag X Y X Y SECONDS", 5, 5, &ScriptPlayer::drag},
    {"expect WHAT", 1, 3, &ScriptPlayer::expect},
    {"bought PRODUCT", 1, 1, &ScriptPlayer::bought},
    {"video, or video ready 1", 0, 2, &ScriptPlayer::video},
    {"background", 0, 0, &ScriptPlayer::background},
    {"foreground", 0, 0, &ScriptPlayer::foreground},
    {"picture FILE.png", 1, 1, &ScriptPlayer::picture},
    {"nodes", 0, 0, &ScriptPlayer::nodes},
};

ScriptState begin(const ScriptOptions& options) {
    if (!options.goesOn.empty()) return ScriptState::load(options.goesOn);
    ScriptState state;
    state.data = options.data;
    if (state.data.empty()) {
        std::string folder = (fs::temp_directory_path() / "wren_XXXXXX").string();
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
    if (!file || fs::is_directory(options.file)) {
        std::fprintf(stderr, "%s cannot be read\n", options.file.c_str());
        return 1;
    }
    std::string line;
    ScriptState state;
    int result = 0;
    try {
        state = begin(options);
        chance::fix(state.seed);
        ScriptShell shell(state);
        setPhoneShell(&shell);
        host::open({options.content, state.data});
        ScriptPlayer player(options, state);
        for (int i = 0; i < state.line; ++i) std::getline(file, line);
        while (std::getline(file, line)) {
            ++state.line;
            player.play(line);
        }
    } catch (const Broken& broken) {
        std::fflush(stdout);
        std::fprintf(stderr, "%s:%d: %s\n  expected: %s\n  found:    %s\n", options.file.c_str(), state.line,
                     line.c_str(), broken.expected.c_str(), broken.found.c_str());
        result = 1;
    }
    host::close();
    setPhoneShell(nullptr);
    std::error_code ignored;
    if (state.ownFolder) fs::remove_all(state.data, ignored);
    return result;
}

}  // namespace host
