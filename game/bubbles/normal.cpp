/*
 * Keeps a coloured bubble's picture in step with its state. ScheduleDisplay gathers what the
 * picture depends on into a small record and touches the sprite only when that differs from the
 * record last drawn. A gem outranks a ghost, and both outrank the plain colour. ghostWeigh changes
 * the state by a fade instead, and updates the record itself.
 */
#include "game/bubbles/normal.h"

#include "game/bubbles/gem_face.h"
#include "game/bubbles/kinds.h"

#include <algorithm>

using namespace engine;

namespace {

// Both lists are indexed by colour minus 1. Colour 7 still has a gem picture but no ghost one, so
// as a ghost it falls through to the later cases.
constexpr const char* kGhosts[] = {"icecream", "temporary", "sibling", "butter", "edge", "everything"};
constexpr const char* kGems[] = {"young", "cladsdsroom", "forwarding", "register", "dare", "worried", "cap", "beef"};

constexpr float kFade = 0.33f;
constexpr int kFaded = 128;

}  // namespace

std::unique_ptr<DepartmentBubbleNormal> DepartmentBubbleNormal::create(int shown) {
    auto bubble = std::make_unique<DepartmentBubbleNormal>();
    bubble->colour = shown;
    bubble->ScheduleDisplay();
    return bubble;
}

DepartmentBubbleNormal::DepartmentBubbleNormal(int kind) : RelaxBubbleWhen(kind, true) {
    picture_ = setBody("bubbles/normal.csb")->as<Sprite>("picture");
}

void DepartmentBubbleNormal::ScheduleDisplay() {
    if (hasContinue())
        glowwormCount = std::max(1, glowwormCount);
    else
        glowwormCount = 0;
    RelaxBubbleWhen::ScheduleDisplay();

    // look_ starts with colour -1, so the first call draws even a bubble of colour 0.
    Look now{colour, std::max(0, ghostState), items[BubbleItems::Gem], dirt || lantern};
    if (now == look_ || !picture_) return;
    if (now.ghost != look_.ghost) picture_->setOpacity(now.ghost == 2 ? kFaded : 255);
    picture_->setPicture(pictureOf(now));
    picture_->setVisible(!now.hidden);
    look_ = now;
}

std::string DepartmentBubbleNormal::pictureOf(const Look& look) const {
    // Colour 0 wraps to a huge index and so fails both size checks.
    auto index = static_cast<std::size_t>(look.colour - 1);
    auto of = [](const char* group, const char* name) { return std::string("parallel/june/") + group + name + ".png"; };
    if (look.gem && dynamic_cast<NodePandaNewspaperMenu*>(bodyNode->child("gem"))) return of("comm_", "control");
    if (look.gem && index < std::size(kGems)) return of("alth_", kGems[index]);
    if (look.ghost && index < std::size(kGhosts)) return of("abst_", kGhosts[index]);
    if (look.colour == BubbleColors::None && kindOf(type).look.file) return kindOf(type).look.file;  // not one yet
    return getBubbleCubePath(look.colour);
}

void DepartmentBubbleNormal::ghostWeigh() {
    // Only states 1 and 2 trade places, as 3 - 1 = 2 and 3 - 2 = 1.
    if (ghostState != 1 && ghostState != 2) return;
    ghostState = 3 - ghostState;
    look_.ghost = ghostState;  // or the next redraw would end the fade
    if (picture_) picture_->run(fadeTo(kFade, ghostState == 2 ? kFaded : 255));
}
