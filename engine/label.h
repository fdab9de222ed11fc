// Texts. The size is right as soon as text and font are set.
#pragma once

#include "engine/node.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

enum class Align { Left, Center, Right };

class Label : public Node {
public:
    Label();
    ~Label() override;

    void setText(std::string_view utf8);  // "\n" breaks lines
    const std::string& text() const;
    void setFont(std::string_view file);  // "scroll/hardlyall_west.ttf"
    const std::string& font() const;
    void setFontSize(float points);
    void setTextColor(Color color);
    // In points, how far it sticks out; 0: none. It hangs a little lower than the text, as if the text were thick.
    void setOutline(Color color, float width);
    void setOutlineGrey(bool grey);  // as dark as before, without its colour: for what cannot be pressed
    void setAlign(Align align);      // of the lines among each other; centred at first
    // The box that a text is fitted into, as the layout gives it ("width*height"); empty when it gives none.
    const std::string& fitBox() const { return fitBox_; }
    void setFitBox(std::string box) { fitBox_ = std::move(box); }

    Size size() const override;  // of the text, without its outline
    void draw(Painter&, const Transform&, Color) const override;

private:
    struct State;

    std::unique_ptr<State> state_;
    std::string fitBox_;
};

}  // namespace engine
