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
    void setOutline(Color color, float width);  // width 0: none
    void setAlign(Align align);
    // The box that a text is fitted into, as the layout gives it ("width*height"); empty when it gives none.
    const std::string& fitBox() const { return fitBox_; }
    void setFitBox(std::string box) { fitBox_ = std::move(box); }

    Size size() const override;  // of the text
    void draw(Painter&, const Transform&, Color) const override;

private:
    struct State;
    std::unique_ptr<State> state_;
    std::string fitBox_;
};

}  // namespace engine
