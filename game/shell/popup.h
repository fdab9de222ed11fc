// What every pop-up shares: its layout with the veil that keeps fingers from what lies below, the swing in and out, its
// buttons, and its end.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/node.h"

#include <functional>
#include <string>
#include <string_view>

class PopUp : public engine::Node {
public:
    // Paths are those of the name table: "#29/#30/#35" is the close button on the board.
    static constexpr char Close[] = "#29/#30/#35";
    static constexpr char Title[] = "#29/#30/#31/Text";

    void close();
    bool closing() const { return closing_; }

protected:
    // False, after a complaint, when the layout cannot be loaded: there is nothing to show then.
    bool open(std::string_view layout, int lastOpeningFrame = 20);

    engine::Node* at(std::string_view path) const;  // null when the layout lacks it
    engine::Label* label(std::string_view path) const;
    // Once the pop-up is closing, its buttons do nothing more.
    void button(std::string_view path, std::function<void()> released);
    void text(std::string_view path, int id);  // a text of the main table, fitted

    engine::Node* root_ = nullptr;

private:
    engine::Timeline* timeline_ = nullptr;
    bool closing_ = false;
};
