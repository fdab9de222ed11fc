#include "game/shell/popup.h"

#include "engine/sprite.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

bool PopUp::open(std::string_view layout, int lastOpeningFrame) {
    playSoundHit("ob_cri_hit", false);
    auto loaded = loadLayout(layout);
    if (!loaded) return false;
    root_ = add(std::move(loaded));
    root_->setY(is_18Bake() ? 80 : 0);
    if (Node* veil = at("#28")) {
        Color black{0, 0, 0, 200};
        veil->add(std::make_unique<ColorBox>(black, veil->size()));
    }
    timeline_ = timelineOn(*root_, layout);
    timeline_->play(0, lastOpeningFrame, false);
    return true;
}

void PopUp::close() {
    if (closing_) return;
    closing_ = true;
    playSoundHit("ob_boy_allocate", false);
    if (timeline_) timeline_->play(80, 100, false);
    run(sequence({delay(1 / 3.0f), removeSelf()}));
}

Node* PopUp::at(std::string_view path) const { return root_ ? root_->at(layoutPath(path)) : nullptr; }
Label* PopUp::label(std::string_view path) const { return dynamic_cast<Label*>(at(path)); }

void PopUp::button(std::string_view path, std::function<void()> released) {
    Node* node = at(path);
    if (!node) return;
    onPress(*node, [this, released = std::move(released)] {
        if (!closing_) released();
    });
}

void PopUp::text(std::string_view path, int id) { setTeamworkString(label(path), id); }
