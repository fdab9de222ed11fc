// A part of a larger screen that keeps itself up to date: the coins on top, a booster's slot, an icon of the map. Its
// look is a piece of that screen's layout.
//
//     bind<ItemAllocateIcon>(*part("lives"));
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/node.h"
#include "game/shell/part.h"
#include "game/shell/press.h"

class Widget : public engine::Node {
public:
    void setPeNode(engine::Node& look) { look_ = &look; }
    virtual void init() = 0;  // once it has its look

protected:
    template <class T = engine::Node>
    T* part(std::string_view path) {
        return ::part<T>(*look_, path);
    }
    void button(std::string_view path, std::function<void()> released) { onPress(*part(path), std::move(released)); }
    engine::Node& look() { return *look_; }

private:
    engine::Node* look_ = nullptr;  // its parent
};

// It lives and goes with its look.
template <class T, class... Given>
T* bind(engine::Node& look, Given&&... given) {
    T* widget = look.make<T>(std::forward<Given>(given)...);
    widget->setPeNode(look);
    widget->init();
    return widget;
}
