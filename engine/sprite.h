// Pictures and plain colours.
#pragma once

#include "engine/node.h"
#include "engine/painter.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct Picture;  // one picture on an atlas page, see pictures.h

// A picture, by the name that the game gives it ("east/optimizer/board3.png"). A missing one shows a marked
// placeholder.
class Sprite : public Node {
public:
    Sprite();
    explicit Sprite(std::string_view picture);

    // Takes the picture's own size, unless a size was set before. A missing picture leaves the sprite as it was.
    bool setPicture(std::string_view name);
    const std::string& picture() const { return pictureName_; }

    void setSize(Size s) override;  // stretches; pictures with a border that must not stretch keep it
    void setFlip(bool x, bool y) {
        flipX_ = x;
        flipY_ = y;
    }
    void setBlend(Blend blend) { blend_ = blend; }
    void setShader(std::shared_ptr<Shader> shader) { shader_ = std::move(shader); }
    const std::shared_ptr<Shader>& shader() const { return shader_; }
    // Shows a part of the picture only, 0 to 1 of its width from the left: progress bars.
    void setShownPart(float part) { shownPart_ = part; }
    float shownPart() const { return shownPart_; }
    // Shows a part of the turn around its middle, 0 to 1 clockwise from the top: rings that fill.
    void setShownTurn(float part) { shownTurn_ = part; }

    void draw(Painter&, const Transform&, Color) const override;

private:
    const Picture* picture_ = nullptr;
    std::string pictureName_;
    std::shared_ptr<Shader> shader_;
    float shownPart_ = 1, shownTurn_ = 1;
    Blend blend_ = Blend::Normal;
    bool flipX_ = false, flipY_ = false, sized_ = false;
};

// A rectangle of one colour: veils.
class ColorBox : public Node {
public:
    ColorBox(Color color, Size size);
    void draw(Painter&, const Transform&, Color) const override;
};

}  // namespace engine
