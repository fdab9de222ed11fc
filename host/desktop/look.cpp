/*
 * Draws what the words of a command line ask for, into picture files. The words become a wish; a
 * wish for \"all\" goes to the contact sheets, a known name to a screen, and anything else to a
 * layout or skeleton. Single views are shown and saved at two heights, each on a fresh stage. Bad
 * wishes are thrown as Broken and end in look(), which also turns any complaint in the log into a
 * failure.
 */
#include "host/desktop/look.h"

#include "engine/files.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/layout_file.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/shell/popup.h"
#include "game/shell/texts.h"
#include "host/desktop/contact_sheets.h"
#include "host/desktop/picture_file.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/script_words.h"

#include <cstdio>
#include <cstdlib>
#include <optional>

namespace host {
namespace {

using namespace engine;

constexpr Color kSky{124, 190, 236};

// The class would write the texts: here they show their own names.
void fillTexts(Node& node) {
    // Texts that are already there stay; only empty labels get their name.
    auto* label = dynamic_cast<Label*>(&node);
    if (label && label->text().empty()) label->setText(label->name());
    for (const auto& child : node.children()) fillTexts(*child);
}

// What a person asked to see.
struct Wish {
    std::vector<std::string> words;  // the first names it
    std::optional<int> number;       // a frame, or a language
    std::string clock;
    std::vector<std::pair<std::string, std::string>> set;
};

// Sorts the words by their form, not by their place: options take what follows them, a whole
// number goes to `number`, and the rest are names in their order. So \"settings 3\" and \"3
// settings\" are the same wish, and the last of several numbers counts.
Wish wishOf(std::span<const std::string> words) {
    Wish wish;
    // Hands out one word per call and null at the end. The place `i` lives in the lambda, so the
    // loop and needed() move on together.
    auto next = [&, i = std::size_t{0}]() mutable -> const std::string* {
        return i < words.size() ? &words[i++] : nullptr;
    };
    auto needed = [&](const std::string& after) {
        const std::string* word = next();
        if (!word) throw Broken{"more behind " + after, "nothing"};
        return *word;
    };
    while (const std::string* word = next()) {
        int number = 0;
        if (*word == "--clock") {
            wish.clock = needed(*word);
        } else if (*word == "--set") {
            // The key is taken in a statement of its own, as the order in which a call works out
            // its arguments is not fixed. With both in one call, key and value could change
            // places.
            const std::string key = needed(*word);
            wish.set.emplace_back(key, needed(key));
        } else if (parse({*word}, number)) {
            wish.number = number;
        } else {
            wish.words.push_back(*word);
        }
    }
    if (wish.words.empty()) throw Broken{"a screen or a layout, as in --look settings", "nothing"};
    return wish;
}

// The command line has taken the quotes from texts.
Word valueOf(const std::string& text) {
    double number = 0;
    // The flag marks a quoted text: 12 and true stay bare, while hello gets its quotes back.
    return {text, !parse({text}, number) && text != "true" && text != "false"};
}

// As a player gets it, who has only stored what was wished. Whether it is still open after so many steps.
bool showScreenFor(int steps, const ScreenView& view, float height, const Wish& wish) {
    // A new player comes first, since it resets the clock and closes the settings; wishes set
    // before it would be lost. The sky goes in before the screen, so that it lies behind.
    newPlayer(height);
    if (!wish.clock.empty()) setClock(wish.clock);
    if (wish.number) setSelectAll(*wish.number);
    for (const auto& [key, value] : wish.set) store(key, valueOf(value));
    stage::scene()->add(std::make_unique<ColorBox>(kSky, stage::designSize()));
    const Handle<Node> opened = openScreen(view);
    if (!opened) throw Broken{view.name() + " to open", "it refused"};
    for (int i = 0; i < steps; ++i) stage::step();
    const auto* popUp = dynamic_cast<const PopUp*>(opened.get());
    // The handle is asked again here, because the screen may have gone during the steps. A popup
    // that is still there but closing does not count as open.
    return opened && !(popUp && popUp->closing());
}

// Each try starts again from a new player, so a shorter one is not a continuation of the longer
// one. When even 30 steps are too many, the stage stays as that last try left it.
void showScreen(const ScreenView& view, float height, const Wish& wish) {
    // Help pages bring their cards one after the other; others have gone by themselves until then.
    for (const int steps : {120, 60, 30})
        if (showScreenFor(steps, view, height, wish)) return;
}

void showLayout(float height, const Wish& wish) {
    const std::string& file = wish.words[0];
    auto known = layoutFile(file);
    if (!known) throw Broken{"a screen or a layout", file};
    emptyScene(height);
    Scene& scene = *stage::scene();
    scene.add(std::make_unique<ColorBox>(kSky, stage::designSize()));
    // For a layout this is the frame to hold; for a skeleton, only how many steps its animation
    // runs.
    const int frame = wish.number.value_or(20);
    if (!known->clips.empty()) {
        auto* skeleton = scene.add(Skeleton::create(file));
        skeleton->setPosition(360, height / 2);
        skeleton->setAnimation(wish.words.size() > 1 ? wish.words[1] : known->clips[0].name, true);
    } else {
        Node* root = scene.add(loadLayout(file));
        // Layouts are placed as for a height of 1280: at 1440 the root moves up by 80 to stay in
        // the middle, at 1280 by 0.
        root->setY((height - 1280) / 2);
        fillTexts(*root);
        timelineOn(*root, file)->hold(frame);
    }
    for (int i = 0; i < frame; ++i) stage::step();  // also for what moves by itself in there: sparks, other layouts
}

void draw(const Wish& wish) {
    if (wish.words[0] == "all") {
        const auto views = screenViews(wish.words.size() > 1 ? wish.words[1] : "");
        if (views.empty()) throw Broken{"a folder of game/, or how a screen's name starts", wish.words[1]};
        // The answer can be dropped here: savePicture() has complained by then, and look() makes a
        // failure of any complaint.
        drawContactSheets(views, [&](const ScreenView& view, float height) { showScreen(view, height, wish); });
        return;
    }
    auto view = findScreen(wish.words[0]);
    // A state is chosen only when the wish names none and stores nothing, since a state may
    // prepare values of its own.
    if (view && view->state.name.empty() && wish.set.empty() && !view->screen.states.empty())
        view->state = view->screen.states[0];  // the plainest: with nothing stored, its event would not run
    for (auto [height, picture] : {std::pair{1280.0f, "look.png"}, std::pair{1440.0f, "look_tall.png"}}) {
        if (view)
            showScreen(*view, height, wish);
        else
            showLayout(height, wish);
        if (!savePicture(picture)) return;
    }
    std::printf("look.png and look_tall.png are there\n");
}

}  // namespace

int look(const std::filesystem::path& content, std::span<const std::string> words) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    files::setRoot(content);
    // Stays 1 when a Broken is caught, so a wish that cannot be met also fails for the shell.
    int result = 1;
    try {
        const Wish wish = wishOf(words);
        if (!screen::open("look", 480, 960)) return 1;
        draw(wish);
        result = log::complaints().empty() ? 0 : 1;
    } catch (const Broken& broken) {
        std::fprintf(stderr, "expected: %s\nfound:    %s\n", broken.expected.c_str(), broken.found.c_str());
    }
    stage::clear();
    screen::close();
    return result;
}

}  // namespace host
