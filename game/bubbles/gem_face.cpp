/*
 * Shows a face made of two skeletons, a body that takes the colour and a second one above it, and
 * has both play the same random act. create colours the body and starts the first act; each act
 * then schedules the next.
 */
#include "game/bubbles/gem_face.h"

#include "engine/chance.h"
#include "engine/skeleton.h"
#include "game/levels/bubble_codes.h"

using namespace engine;

NodePandaNewspaperMenu::NodePandaNewspaperMenu() {
    body_ = add(Skeleton::create("new_work/new_referential/skeletonBubble.skel"));
    face_ = add(Skeleton::create("new_work/new_destroy/bubble_panda_1.skel"), 1, "PandaSa");
}

std::unique_ptr<NodePandaNewspaperMenu> NodePandaNewspaperMenu::create(int colour) {
    std::unique_ptr<NodePandaNewspaperMenu> face(new NodePandaNewspaperMenu);
    face->changeMap(colour);
    face->EverybodyRandAction();
    return face;
}

void NodePandaNewspaperMenu::changeMap(int colour) {
    if (body_) body_->setSkin(BubbleColors::name(colour));
}

void NodePandaNewspaperMenu::EverybodyRandAction() {
    constexpr const char* acts[] = {"setPopAni", "squeezePopAni", "cryPopAni", "kickPopAni"};
    const char* act = acts[chance::rand() % 4];
    for (Skeleton* part : {body_, face_})
        if (part) part->setAnimation(act, false);
    // The wait is the length of the face's clip. Without a face there is none to measure, and 3
    // takes its place.
    run(sequence({delay(face_ ? face_->duration(act) : 3), call([this] { EverybodyRandAction(); })}));
}
