// What every pop-up shares: its layout with the veil that keeps fingers from what lies below, the swing in and out, its
// buttons, and its end. docs/layouts.md shows a whole one.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/node.h"
#include "game/shell/part.h"

#include <functional>
#include <string>
#include <string_view>

class PopUp : public engine::Node {
public:
    // The frames in which it comes, waits and goes stand in its layout.
    struct Manner {
        std::string_view opens = "ob_cri_hit", closes = "ob_boy_allocate";  // sounds
        float goneAfter = 0;     // seconds from the start of its closing; 0: when the closing frames have ended
        bool callsNext = false;  // when gone, the home map may open what comes next ("check_show_layer")
        std::function<void()> gone = {};  // called then, too
    };

    // At once deaf and without a name; it stays below its parent until it has swung out. With a sound of its own, when
    // another button than the usual one closes it.
    void close(std::string_view sound = {});
    bool closing() const { return closing_; }
    bool isDecided() const { return decided_; }  // what is pressed on it has no effect any more

protected:
    // False, after a complaint, when the layout cannot be loaded: there is nothing to show then.
    bool open(std::string_view layout) { return open(layout, Manner{}); }
    bool open(std::string_view layout, const Manner& manner);

    template <class T = engine::Node>
    T* part(std::string_view path) {
        return ::part<T>(*root_, path);
    }
    // Buttons with tag 0 close by themselves and need no line. The others click, and then act, until all is decided.
    void button(std::string_view path, std::function<void()> released, std::string_view sound = kClick);
    void text(std::string_view path, const std::string& text);  // one that changes; the layout has the others
    void text(std::string_view path, const std::string& text, int lines);
    // For a board that holds less than its layout: what stands below the rest has been hidden.
    void shorten(float by);
    // It closes for another screen, over which the map shall open nothing: whatever its manner says.
    void leadsOn() { manner_.callsNext = false; }
    // The player's choice has been made: no button acts any more, though the pop-up may stay to show what comes of it.
    void decided() { decided_ = true; }

    engine::Node* root_ = nullptr;
    engine::Timeline* timeline_ = nullptr;
    static constexpr std::string_view kClick = "ob_inf_nearly";

private:
    void letTagsClose(const engine::Node& below);
    void answer(engine::Node& button, std::string_view sound, std::function<void()> released);

    engine::ScreenFrames frames_;
    Manner manner_;
    bool closing_ = false, decided_ = false;
};

bool isOpen(std::string_view name);  // a pop-up of this name, anywhere in the scene
bool isOpen(std::string_view name, const engine::Node& below);
void closeOpen(std::string_view name);               // the pop-up of this name, when there is one
bool leaves(const engine::Node* node);               // its screen swings out already
const PopUp* popUpAround(const engine::Node* node);  // the one on which it stands; null: none
// Whether another pop-up lies over this node. None: over anything in the scene.
bool isCovered(const engine::Node& scene, const engine::Node* node);

// Opens a screen under its name. Null when one of that name is open already, or when it cannot be shown.
template <class Screen, class... Given>
Screen* show(engine::Node& parent, std::string_view name, Given&&... given) {
    if (isOpen(name) || isOpen(name, parent)) return nullptr;
    auto screen = std::make_unique<Screen>();
    if (!screen->init(std::forward<Given>(given)...)) return nullptr;
    return parent.add(std::move(screen), 0, std::string(name));
}

// For tables: opens a screen that needs nothing but its own name.
template <class Screen, class On>
bool showScreen(On& parent) {
    return show<Screen>(parent, Screen::kName);
}
