// What lies on a bubble: it comes once, follows its bubble, and goes with it.
#include "game/bubbles/kinds.h"
#include "game/bubbles/normal.h"

#include "engine/files.h"
#include "engine/label.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/levels/current_level.h"
#include "host/desktop/picture_file.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <tuple>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// One look of a bubble: put sets the fields that call for it, and take sets them back. Neither
// draws; the tests call ScheduleDisplay afterwards. They are plain function pointers, so the
// lambdas in the table cannot capture anything.
struct Form {
    const char* name;
    void (*put)(B&);
    void (*take)(B&) = nullptr;  // null: it stays until the bubble goes
};

// The item is a template argument because a lambda that captured it could not become a function
// pointer.
template <int Item>
constexpr Form item(const char* name) {
    return {name, [](B& b) { b.items[Item] = true; }, [](B& b) { b.items[Item] = false; }};
}

// Both the test for leftovers and the big picture go through this table, so a new row is covered
// by both. A row without take skips the check that the look can be removed from a living bubble.
// Order matters for the picture alone, where it decides the place.
const Form kForms[] = {
    {"plain", [](B&) {}, [](B&) {}},
    {"two colours", [](B& b) { b.secondColour = 3; }, [](B& b) { b.secondColour = 0; }},
    item<I::Gem>("gem"),
    item<I::Glowworms>("glow-worm"),
    {"3 glow-worms", [](B& b) { b.items[I::Glowworms] = true, b.glowwormCount = 3; },
     [](B& b) { b.items[I::Glowworms] = false; }},
    {"crown", [](B& b) { b.items[I::Crown] = true; }},
    {"special", [](B& b) { b.colour = BubbleColors::Special, b.items[I::Crown] = true; }},
    {"lantern", [](B& b) { b.lantern = true; }},
    {"ghost", [](B& b) { b.ghostState = 1; }, [](B& b) { b.ghostState = -1; }},
    {"faded ghost", [](B& b) { b.ghostState = 2; }, [](B& b) { b.ghostState = -1; }},
    item<I::Cover>("cover"),
    item<I::Ice>("ice"),
    item<I::Net>("net"),
    {"dirt", [](B& b) { b.dirt = true; }, [](B& b) { b.dirt = false; }},
    {"chain", [](B& b) { b.chained = true; }, [](B& b) { b.chained = false; }},
    {"1 layer", [](B& b) { b.chainLayers = 1; }, [](B& b) { b.chainLayers = 0; }},
    {"2 layers", [](B& b) { b.chainLayers = 2; }, [](B& b) { b.chainLayers = 0; }},
    item<I::Water>("water"),
    item<I::RainbowSlime>("slime"),
    {"rope", [](B& b) { b.ropeState = 1; }, [](B& b) { b.ropeState = 0; }},
    {"locked", [](B& b) { b.ropeState = 2; }, [](B& b) { b.ropeState = 0; }},
    item<I::BeeCellA>("bee cell"),
    item<I::BeeCellB>("dark cell"),
    {"pointer", [](B& b) { b.pointerDir = 3; }, [](B& b) { b.pointerDir = -1; }},
    {"shield", [](B& b) { b.shieldAngle = 60; }, [](B& b) { b.shieldAngle = -1; }},
    {"panda", [](B& b) { b.items[I::PandaBall] = true, b.pandaBallState = 2; },
     [](B& b) { b.items[I::PandaBall] = false; }},
    {"open panda", [](B& b) { b.items[I::PandaBall] = true, b.pandaBallState = 1; },
     [](B& b) { b.items[I::PandaBall] = false; }},
    item<I::Helmet>("helmet"),
    {"minus 2", [](B& b) { b.minus2 = true; }},
    {"plus 2", [](B& b) { b.plus2 = true; }},
    {"+3", [](B& b) { b.plusMinusValue = 3; }},
    {"-2", [](B& b) { b.plusMinusValue = -2; }},
    {"fill", [](B& b) { b.fillBooster = true; }},
    {"sprout", [](B& b) { b.topVineState = 1; }, [](B& b) { b.topVineState = -1; }},
    {"grown", [](B& b) { b.topVineState = 2; }, [](B& b) { b.topVineState = -1; }},
    {"blossom", [](B& b) { b.vineCode = 210; }, [](B& b) { b.vineCode = -1; }},
    {"link", [](B& b) { b.vineCode = 211; }, [](B& b) { b.vineCode = -1; }},
    {"turned link", [](B& b) { b.vineCode = 218; }, [](B& b) { b.vineCode = -1; }},
    {"iron link", [](B& b) { b.subKind = 16; }, [](B& b) { b.subKind = -1; }},
    {"gold link", [](B& b) { b.subKind = 36; }, [](B& b) { b.subKind = -1; }},
    {"trigger", [](B& b) { b.subKind = 19; }, [](B& b) { b.subKind = -1; }},
    {"left trigger", [](B& b) { b.subKind = 49; }, [](B& b) { b.subKind = -1; }},
    item<I::Fly>("wings"),
    item<I::SnowMonster>("snow monster"),
    item<I::Octopus>("octopus"),
    item<I::Beetles>("beetles"),
    {"alien", [](B& b) { b.items[I::Alien] = true, b.alienVariant = 1; }, [](B& b) { b.items[I::Alien] = false; }},
    {"tired alien", [](B& b) { b.items[I::Alien] = true; }, [](B& b) { b.items[I::Alien] = false; }},
    {"marked", [](B& b) { b.markDelay = 0; }, [](B& b) { b.markDelay = -1; }},
};

// Counts descendants without the node itself: two children, one with a child of its own, give 3.
std::size_t nodesBelow(const Node& node) {
    std::size_t count = node.children().size();
    for (const auto& child : node.children()) count += nodesBelow(*child);
    return count;
}

void steps(int count) {
    while (count-- > 0) stage::step();
}

class Looks : public testing::Test {
protected:
    // The step makes the new scene the current one before anything is added to it. The shared
    // pointer to the top layer is set anew each time, as the layer of the last test went with its
    // scene. The layer has order 10, above the bubbles.
    Looks() {
        files::setRoot(CONTENT_FOLDER);
        stage::replace(std::make_unique<Scene>());
        stage::step();
        board = stage::scene()->make<Node>();
        B::nodeTopRoot = top = board->add(std::make_unique<Node>(), 10);
    }
    ~Looks() override {
        // The stage is cleared first, so complaints logged while nodes are torn down count as
        // well.
        stage::clear();
        EXPECT_EQ(log::complaints(), std::vector<std::string>{});
    }
    // The board owns the bubble; the pointer is good until the bubble is removed or the scene
    // goes.
    DepartmentBubbleNormal* bubble(int colour = BubbleColors::Red) {
        return board->add(DepartmentBubbleNormal::create(colour));
    }
    Node* board = nullptr;
    Node* top = nullptr;
};

}  // namespace

TEST_F(Looks, ComesOnceAndGoesWithoutATrace) {
    for (const Form& form : kForms) {
        SCOPED_TRACE(form.name);
        auto* b = bubble();
        // Counted with the plain bubble already there, so the difference is what the form alone
        // adds.
        std::size_t before = nodesBelow(*stage::scene());
        form.put(*b);
        b->ScheduleDisplay();
        std::size_t shown = nodesBelow(*stage::scene());
        b->ScheduleDisplay();
        EXPECT_EQ(nodesBelow(*stage::scene()), shown) << "a second redraw adds nothing";
        // Lets animations get going, so that take meets a look in motion and not one just made.
        steps(30);
        if (form.take) {
            form.take(*b);
            b->ScheduleDisplay();
            // Some pieces leave with an animation, hence the wait before counting.
            steps(100);
            EXPECT_EQ(nodesBelow(*stage::scene()), before);
        }
        b->remove();
        steps(1);
        // Pieces on the top layer are not children of the bubble, so they must notice its end
        // themselves. This holds for forms without take too.
        EXPECT_TRUE(top->children().empty());
    }
}

// The pieces that are seen happening, one after the other.
TEST_F(Looks, Changes) {
    auto* b = bubble();
    b->items[I::PandaBall] = true;
    b->pandaBallState = 2;
    // A change from 2 to 1 needs the closed panda to have been drawn, so this first call does
    // nothing.
    b->openFinalizationChange();
    EXPECT_EQ(b->pandaBallState, 2) << "not drawn yet";
    b->ScheduleDisplay();
    b->openFinalizationChange();
    EXPECT_EQ(b->pandaBallState, 1);
    b->chained = true;
    b->openFinalizationChange();
    EXPECT_EQ(b->pandaBallState, 1) << "the chain holds it open";
    b->ScheduleDisplay();
    // The flag falls at once, while the chain's node stays for the half second: it is there after
    // 29 steps and gone after 31, at 60 steps a second.
    b->MovingChain(0.5f);
    EXPECT_FALSE(b->chained);
    steps(29);
    EXPECT_TRUE(b->bodyNode->child("TopChain"));
    steps(2);
    EXPECT_FALSE(b->bodyNode->child("TopChain"));

    // A turn is 60 degrees and wraps: 300 + 60 gives 0, and 0 - 60 gives 300. Without a shield the
    // angle stays -1, whatever the step.
    const std::tuple<int, int, int> turns[] = {{300, 1, 0}, {0, -1, 300}, {-1, 1, -1}};
    for (auto [from, step, to] : turns) {
        auto* shielded = bubble();
        shielded->shieldAngle = from;
        shielded->shieldStep = step;
        shielded->ScheduleDisplay();
        shielded->TopicProtectRotate();
        EXPECT_EQ(shielded->shieldAngle, to);
    }

    auto* ghost = bubble();
    // Held by reference across the redraws, so the fade is checked on the same node that began it.
    const Node& picture = *ghost->bodyNode->child("picture");
    ghost->ghostWeigh();
    EXPECT_EQ(ghost->ghostState, -1) << "no ghost";
    ghost->ghostState = 1;
    ghost->ScheduleDisplay();
    ghost->ghostWeigh();
    ghost->ScheduleDisplay();
    EXPECT_EQ(ghost->ghostState, 2);
    // The state is 2 at once, but the picture starts at full opacity and reaches 128 within 25
    // steps.
    EXPECT_EQ(picture.opacity(), 255) << "a redraw does not cut the fade short";
    steps(25);
    EXPECT_EQ(picture.opacity(), 128);
}

// What must not be covered by neighbours lives on a layer above them.
TEST_F(Looks, FollowsItsBubbleAboveTheBoard) {
    auto* b = bubble();
    b->items[I::Fly] = true;
    b->setScale(0.5f);
    b->ScheduleDisplay();
    // An assertion, since the next line takes the first child.
    ASSERT_EQ(top->children().size(), 1u);
    Node& wings = *top->children()[0];
    b->run(moveTo(0.1f, {200, 300}));
    b->bodyNode->setPosition(10, 0);  // a wobble
    steps(10);
    // The body's offset of 10 shrinks with the scale of 0.5 to 5, so the wings end at 205. The
    // move takes 6 steps, and 10 leave time to arrive.
    EXPECT_EQ(wings.position(), (Vec2{205, 300}));
    b->setVisible(false);
    // The wings copy their bubble's visibility while stepping, so the change shows one step later.
    steps(1);
    EXPECT_FALSE(wings.visible());
    b->remove();
    steps(1);
    EXPECT_TRUE(top->children().empty());
}

TEST_F(Looks, GemsWearAFaceInEveryOtherTenLevels) {
    for (auto [level, face] : {std::pair{12, true}, {21, false}}) {
        LevelXmlSyntax::SickLevel(level);
        auto* b = bubble();
        b->items[I::Gem] = true;
        b->ScheduleDisplay();
        EXPECT_EQ(b->bodyNode->find("PandaSa") != nullptr, face) << level;
    }
}

// Everything that this folder can draw, in few draw calls, and as a picture to look at: build/bubbles.png.
TEST_F(Looks, AllTogether) {
    // At level 21 gems have no face. The level is changed to 12 further down for one extra gem
    // that has it.
    LevelXmlSyntax::SickLevel(21);
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ASSERT_TRUE(screen::open("bubbles", 720, 1280));
    board->add(std::make_unique<ColorBox>(Color{88, 120, 200}, Size{720, 1280}), -5);
    Node* texts = board->add(std::make_unique<Node>(), 20);
    int index = 0, kinds = 0;
    auto place = [&](const Form& form) {
        // Seven to a row, 102 apart and 122 down: index 8 lands in the second column of the second
        // row, at 154, 1103.
        Vec2 at{52 + 102.0f * static_cast<float>(index % 7), 1225 - 122.0f * static_cast<float>(index / 7)};
        // Each form is drawn large and small. The small one is three colours further, wrapping
        // within 1 to 8: index 6 gives 7 and 2.
        for (int twin : {0, 1}) {
            B* b = bubble(1 + (index + 3 * twin) % 8);
            // After the colour is chosen, because the special form replaces it.
            form.put(*b);
            b->setScale(twin ? 0.36f : 0.56f);
            b->setPosition(at + (twin ? Vec2{26, -26} : Vec2{-12, 6}));
            b->ScheduleDisplay();
        }
        auto* label = texts->make<Label>();
        label->setFontSize(15);
        label->setText(form.name);
        label->setAnchor({0.5f, 0.5f});
        label->setPosition(at + Vec2{0, -56});
        ++index;
    };
    for (const Form& form : kForms) place(form);
    LevelXmlSyntax::SickLevel(12);
    place(item<I::Gem>("gem face"));
    for (int kind = 0; kind < BubbleTypes::Count; ++kind) {
        // Kinds without a picture are left out, and as kinds counts just the drawn ones, the grid
        // has no gaps.
        if (!kindOf(kind).look.file) continue;
        B* b = board->add(bubbleOfKind(kind));
        b->secondColour = BubbleColors::Yellow;
        b->setScale(0.42f);
        b->setPosition({134 + 46.0f * static_cast<float>(kinds % 13), 396 - 48.0f * static_cast<float>(kinds / 13)});
        b->ScheduleDisplay();
        ++kinds;
    }

    Vec2 at{40, 124};  // effects: each frame beside the one before
    for (const char* effect : {"bondy/terr_begin.csb", "bubbles/ice_breaks.csb"}) {
        for (int i = 0; i < 11; ++i) {
            Node* shown = board->add(loadLayout(effect));
            shown->setScale(0.56f);
            shown->setPosition(at + Vec2{64.0f * static_cast<float>(i), 0});
            // Whole-number division gives the frames 0, 0, 2, 3, 6 and so on up to 30, closer
            // together at the start of the effect.
            timelineOn(*shown, effect)->hold(i * i / 4 + i / 2);
        }
        at.y -= 76;
    }
    steps(60);
    screen::draw();
    // Measured on the frame just drawn. A new picture on a page of its own can push the count over
    // this limit.
    EXPECT_LE(screen::drawCalls(), 54);  // the numbers of +3 and -2 are texts; many kinds are on pages of their own
    EXPECT_TRUE(host::savePicture(CONTENT_FOLDER "/../bubbles.png"));
    screen::close();
}
