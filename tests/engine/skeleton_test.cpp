/*
 * Plays two short clips on a bee with a body and a wing, and checks poses, queueing and complaints
 * after exact numbers of steps. The fixture writes the layout before loading it; the tests then
 * name clips and step the stage. Clip times are in frames, 60 to the second, and one step plays
 * one frame at time scale 1.
 */
#include "engine/skeleton.h"

#include "engine/sprite.h"
#include "tests/engine/layout_content.h"

using engine::Skeleton;
using engine::log::complaints;

class Skeletons : public OwnContent {
protected:
    Skeletons() {
        file("bee.skel", R"(<skeleton>
            <node name="body" pos="0 10"><node name="wing"/></node>
            <clip name="fly" length="30"><move node="body" by="0:0,0 10:0,10"/><move node="body/wing" rot="0:0 10:30 20:0"/></clip>
            <clip name="rest" length="20"><move node="body" alpha="0:100 20:200"/></clip></skeleton>)");
        bee_ = scene_->add(Skeleton::create("bee.skel", 0.5f));
        body_ = bee_->find("body");
        wing_ = bee_->find("wing");
    }
    Skeleton* bee_;
    engine::Node *body_, *wing_;
};

TEST_F(Skeletons, AnAnimationPutsBackWhatTheOneBeforeMoved) {
    EXPECT_FLOAT_EQ(bee_->toLocal(body_->worldPosition()).y, 5);
    bee_->setAnimation("fly", false);
    steps(10);
    // A clip's moves add to the layout's own pose: 10 + 10 = 20 at frame 10.
    EXPECT_FLOAT_EQ(body_->position().y, 20);
    EXPECT_FLOAT_EQ(wing_->rotation(), 30);
    steps(100);
    EXPECT_FLOAT_EQ(body_->position().y, 20) << "the last pose stays";
    bee_->setAnimation("rest", false);
    // Setting a clip shows its frame 0 at once, without a step, and what it does not move returns
    // to the layout's pose.
    EXPECT_FLOAT_EQ(body_->position().y, 10);
    EXPECT_FLOAT_EQ(wing_->rotation(), 0);
    EXPECT_EQ(body_->opacity(), 100);
    bee_->setAnimation("fly", true);
    EXPECT_EQ(body_->opacity(), 255);
}

TEST_F(Skeletons, OneThatHoldsItselfEnds) {
    file("itself.skel", "<skeleton><node name='body'><skeleton src='itself.skel'/></node></skeleton>");
    EXPECT_TRUE(Skeleton::create("itself.skel"));
    ASSERT_FALSE(complaints().empty());
    EXPECT_EQ(complaints()[0], "layout itself.skel holds itself");
    engine::log::forgetComplaints();
}

TEST_F(Skeletons, QueuedAnimationsCountFromNow) {
    bee_->setAnimation("fly", false);
    bee_->addAnimation("rest", true, 0.2f);
    // Both delays run from the call, not from each other: 0.2 s is step 12 and 1.0 s is step 60,
    // where chaining them would give 72.
    bee_->addAnimation("fly", true, 1.0f);
    steps(11);
    EXPECT_EQ(bee_->animation(), "fly");
    steps(2);
    EXPECT_EQ(bee_->animation(), "rest");
    steps(46);
    EXPECT_EQ(bee_->animation(), "rest");
    steps(2);
    EXPECT_EQ(bee_->animation(), "fly");

    bee_->addAnimation("rest", false);  // when this round of the endless one has ended
    // The loop began at step 60 and lasts 30, so its round ends at 90; the two checks fall on 89
    // and 91.
    steps(28);
    EXPECT_EQ(bee_->animation(), "fly");
    steps(2);
    EXPECT_EQ(bee_->animation(), "rest");
}

TEST_F(Skeletons, TimeScaleAndUnknownNames) {
    EXPECT_FLOAT_EQ(bee_->duration("fly"), 0.5f);
    bee_->setTimeScale(0);
    bee_->setAnimation("fly", true);
    steps(5);
    EXPECT_FLOAT_EQ(body_->position().y, 10);
    bee_->setTimeScale(2);
    // Twice the speed plays 10 frames in 5 steps, which reaches the top of the move.
    steps(5);
    EXPECT_FLOAT_EQ(body_->position().y, 20);
    EXPECT_TRUE(complaints().empty());
    bee_->setAnimation("swim", true);
    bee_->setSkin("blue");
    bee_->setSkin("");
    EXPECT_EQ(bee_->animation(), "fly");
    EXPECT_EQ(complaints().size(), 2u);
    engine::log::forgetComplaints();
}
