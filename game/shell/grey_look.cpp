/*
 * Loads the shader for the grey look, and builds a sprite with that shader in the place of another
 * one.
 */
#include "game/shell/grey_look.h"

using namespace engine;

std::shared_ptr<Shader> getInsteadGLProgramState() { return loadShader("break/ob_bre_australia.fsh"); }

std::unique_ptr<Sprite> nationalHardTie::MotionAndSetGray(const Sprite& sprite) {
    // The copy has no parent yet: the caller owns it and adds it where the first sprite stands,
    // since position and scale are taken over as they are.
    auto copy = std::make_unique<Sprite>(sprite.picture());
    copy->setSize(sprite.size());
    copy->setAnchor(sprite.anchor());
    copy->setPosition(sprite.position());
    copy->setScale(sprite.scaleX(), sprite.scaleY());
    copy->setShader(getInsteadGLProgramState());
    return copy;
}
