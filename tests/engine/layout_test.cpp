/*
 * Writes small layouts into a folder of its own, loads them and compares the resulting nodes with
 * what the XML says. Timelines are tested twice: held at single frames, where the values can be
 * worked out by hand, and played step by step, where a step is one frame at normal speed. The last
 * test feeds in damaged files, which must lead to a complaint and not to a crash. The fixture
 * empties the complaint log and sets up a running scene first, since playing timelines advance
 * with the stage.
 */
#include "engine/layout.h"

#include "engine/label.h"
#include "engine/widgets.h"
#include "tests/engine/layout_content.h"

using engine::Node;
using engine::Vec2;
using engine::log::complaints;

class Layouts : public OwnContent {
protected:
    // The scene takes over the loaded tree; the returned pointer is only borrowed.
    Node* show(const std::string& name) { return scene_->add(engine::loadLayout(name)); }
};

TEST_F(Layouts, TellsWhereThingsAre) {
    file("badge.csb", R"(<layout><node name="dot" pos="3 4"/></layout>)");
    file("screen.csb", R"(<layout>
        <node name="board" size="200 100" pos="100 50" tag="7" rot="30" scale="2 0.5" alpha="128" value="start*40">
            <node name="late" z="-1"/>
            <layout name="badge" src="badge.csb" pos="10 20" scale="3"/>
            <text name="Text" text="Play" box="300 60"/>
        </node>
        <node name="gone" hidden="yes"/></layout>)");
    Node* root = show("screen.csb");
    ASSERT_TRUE(root);
    // Checked before the values, so that an attribute the loader did not understand shows up by
    // its message.
    EXPECT_EQ(complaints(), std::vector<std::string>{});
    Node* board = root->at("board");
    EXPECT_EQ(board->position(), Vec2(100, 50));
    // The board gives no anchor, so this is what a node in a layout gets by default.
    EXPECT_EQ(board->anchor(), Vec2(0.5f, 0.5f));
    EXPECT_EQ(board->tag(), 7);
    EXPECT_EQ(board->scaleY(), 0.5f);
    EXPECT_EQ(board->opacity(), 128);
    EXPECT_EQ(board->value(), "start*40");
    EXPECT_EQ(board->child("late")->z(), -1);
    EXPECT_EQ(root->at("board/badge")->scaleX(), 3);
    // Positions are relative to the parent: the threefold scale of the badge does not change the
    // numbers its dot reports.
    EXPECT_EQ(root->at("board/badge/dot")->position(), Vec2(3, 4));
    EXPECT_EQ(root->as<engine::Label>("board/Text")->fitBox(), "300*60");
    EXPECT_FALSE(root->at("gone")->visible());
}

TEST_F(Layouts, TimelineShowsEachFrameAsWritten) {
    // The numbers of "by" are added to the position the node had in the layout: at frame 15 it is
    // halfway from 0 to 40, so x = 100 + 20. Numbers are blended between frames, but visible is a
    // switch that flips at frame 5.
    file("moving.csb", R"(<layout>
        <node name="a" pos="100 0"><move by="10:0,0 20:40,0 30:40,10" alpha="0:0 10:250"/></node>
        <node><node name="deep"><move visible="0:no 5:yes" scale="0:1 10:2,4" rot="0:0 8:80/cubicIn"/></node></node>
        </layout>)");
    Node* root = show("moving.csb");
    auto* timeline = engine::timelineOn(*root, "moving.csb");
    EXPECT_EQ(timeline->lastFrame(), 30);
    Node* a = root->at("a");
    // Its parent has no name, so no path leads there; find() searches the whole tree.
    Node* deep = root->find("deep");
    const struct {
        int frame;
        Vec2 at;
        int opacity;
        bool visible;
        Vec2 scale;
        float rotation;
    } rows[] = {{0, {100, 0}, 0, false, {1, 1}, 0},
                {4, {100, 0}, 100, false, {1.4f, 2.2f}, 10},
                {5, {100, 0}, 125, true, {1.5f, 2.5f}, 19.53125f},
                {15, {120, 0}, 250, true, {2, 4}, 80},
                {30, {140, 10}, 250, true, {2, 4}, 80},
                {500, {140, 10}, 250, true, {2, 4}, 80}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.frame);
        timeline->hold(row.frame);
        EXPECT_EQ(a->position(), row.at);
        EXPECT_EQ(a->opacity(), row.opacity);
        EXPECT_EQ(deep->visible(), row.visible);
        EXPECT_FLOAT_EQ(deep->scaleX(), row.scale.x);
        EXPECT_FLOAT_EQ(deep->scaleY(), row.scale.y);
        EXPECT_FLOAT_EQ(deep->rotation(), row.rotation);
    }
}

TEST_F(Layouts, TimelinePlaysRangesAndLeavesTheRestToCode) {
    // One unit of x per frame makes the position tell which frame was written last.
    file("bar.csb", R"(<layout><node name="a"><move by="0:0,0 100:100,0" visible="0:yes"/></node></layout>)");
    Node* root = show("bar.csb");
    Node* a = root->at("a");
    auto* timeline = engine::timelineOn(*root, "bar.csb");

    timeline->play(0, 20, false);
    steps(10);
    EXPECT_FLOAT_EQ(a->position().x, 10);
    timeline->play(80, 100, false);  // in the middle of the other
    // From 80 to 100 are 20 frames, so after 19 steps one is still to come.
    steps(19);
    EXPECT_TRUE(timeline->playing());
    steps(1);
    EXPECT_FALSE(timeline->playing());
    EXPECT_FLOAT_EQ(a->position().x, 100);

    a->setPosition(5, 5);
    a->setVisible(false);
    steps(5);
    EXPECT_EQ(a->position(), Vec2(5, 5)) << "a finished timeline writes nothing";

    timeline->play(10, 14, true);
    // Hidden only after play(), so that the test is about what the steps write. The single key of
    // visible changes nothing between frames 10 and 14.
    a->setVisible(false);
    // The range is 4 frames long: fifty rounds and one more step end on frame 11.
    steps(4 * 50 + 1);
    EXPECT_FLOAT_EQ(a->position().x, 11);
    EXPECT_FALSE(a->visible()) << "what a timeline does not change stays with the code";

    timeline->goOn(80, 90, false);
    steps(10);
    EXPECT_FLOAT_EQ(a->position().x, 90);
    EXPECT_FALSE(a->visible()) << "nor does it come back with another range";

    // hold() writes the frame at once and ends the playing, so the following steps change nothing.
    timeline->hold(0);
    steps(3);
    EXPECT_FALSE(timeline->playing());
    EXPECT_FLOAT_EQ(a->position().x, 0);

    timeline->setSpeed(0.5f);
    timeline->play(0, 10, false);
    // At half speed the 10 frames take 20 steps.
    steps(20);
    EXPECT_FALSE(timeline->playing());
    EXPECT_FLOAT_EQ(a->position().x, 10);
}

TEST_F(Layouts, TimelineRunsOnAnyNodeThatHasTheNames) {
    file("widget.csb", R"(<layout><node name="a"><move alpha="0:0 10:100"/></node>
                                  <node name="b"><move alpha="0:0 10:100"/></node></layout>)");
    file("home.csb", R"(<layout><layout name="one" src="widget.csb"/><layout name="two" src="widget.csb"/>
                                <node name="other"><node name="b"/></node></layout>)");
    Node* root = show("home.csb");
    engine::timelineOn(*root->at("one"), "widget.csb")->play(0, 10, false);
    // This node has a "b" but no "a". The tracks without a target are passed over silently, as the
    // empty complaint list at the end shows.
    engine::timelineOn(*root->at("other"), "widget.csb")->play(0, 10, false);
    steps(5);
    // The rest of the timeline must carry on: "b" beside it still arrives at 100.
    root->at("one/a")->remove();  // in the middle of its move
    steps(5);
    EXPECT_EQ(root->at("one/b")->opacity(), 100);
    EXPECT_EQ(root->at("other/b")->opacity(), 100);
    // The same file is loaded here too, but a timeline reaches only what lies below the node it
    // was put on, so this one keeps its full opacity.
    EXPECT_EQ(root->at("two/b")->opacity(), 255);
    EXPECT_EQ(complaints(), std::vector<std::string>{});
}

TEST_F(Layouts, DamagedFilesAreNamedAndTheGameGoesOn) {
    const struct {
        const char *name, *content, *said;
        bool loads;
    } rows[] = {
        {"none.csb", nullptr, "no such file", false},
        {"empty.csb", "", "XML_ERROR", false},
        {"torn.csb", "<layout><node name=", "XML_ERROR", false},
        {"noise.csb", "\x01\xff\x7f<<>>", "XML_ERROR", false},
        {"element.csb", "<layout><nod/><node name='ok'/></layout>", "no element <nod>", true},
        {"attribute.csb", "<layout><node name='ok' size2='1 2'/></layout>", "no attribute \"size2\"", true},
        {"value.csb", "<layout><node name='ok' pos='1 nan'/></layout>", "expected two numbers", true},
        {"huge.csb", "<layout><node name='ok' z='99999999999999'/></layout>", "expected a whole number", true},
        {"frames.csb", "<layout><node name='ok'><move alpha='9:1 3:2'/></node></layout>", "rising frames", true},
        {"lost.csb", "<layout><node name='ok'/><move node='okk' alpha='0:1'/></layout>", "no node \"okk\"", true},
        {"itself.csb", "<layout><node name='ok'/><layout src='itself.csb'/></layout>", "holds itself", true}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        engine::log::forgetComplaints();
        if (row.content) file(row.name, row.content);
        auto root = engine::loadLayout(row.name);
        EXPECT_EQ(root && root->child("ok"), row.loads);
        // Guards the accesses to complaints()[0] below.
        ASSERT_FALSE(complaints().empty());
        EXPECT_NE(complaints()[0].find(row.name), std::string::npos);
        EXPECT_NE(complaints()[0].find(row.said), std::string::npos) << complaints()[0];
        Node node;
        // timelineOn() must give something to call even for a broken or missing file, on a node
        // that has none of the names.
        engine::timelineOn(node, row.name)->play(0, 20, true);  // harmless too
    }
    engine::log::forgetComplaints();
}
