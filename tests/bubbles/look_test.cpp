// What lies on a bubble: it comes once, follows its bubble, and goes with it.
#include "game/bubbles/normal.h"

#include "engine/files.h"
#include "engine/label.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/levels/current_level.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

struct Form {
    const char* name;
    void (*put)(B&);
    void (*take)(B&) = nullptr;  // null: it stays until the bubble goes
};

template <int Item>
constexpr Form item(const char* name) {
    return {name, [](B& b) { b.items[Item] = true; }, [](B& b) { b.items[Item] = false; }};
}

const Form kForms[] = {
    {"plain", [](B&) {}, [](B&) {}},
    {"two colours", [](B& b) { b.secondColour = 3; }, [](B& b) { b.secondColour = 0; }},
    item<I::Gem>("gem"),
    item<I::Glowworms>("glow-worm"),
    {"three glow-worms", [](B& b) { b.items[I::Glowworms] = true, b.glowwormCount = 3; },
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

std::size_t nodesBelow(const Node& node) {
    std::size_t count = node.children().size();
    for (const auto& child : node.children()) count += nodesBelow(*child);
    return count;
}

void steps(int count) {
    while (count-- > 0) stage::step();
}

class Look : public testing::Test {
protected:
    Look() {
        files::setRoot(CONTENT_FOLDER);
        stage::replace(std::make_unique<Scene>());
        stage::step();
        board = stage::scene()->make<Node>();
        B::nodeTopRoot = top = board->add(std::make_unique<Node>(), 10);
    }
    ~Look() override {
        stage::clear();
        EXPECT_EQ(log::complaints(), std::vector<std::string>{});
    }
    DepartmentBubbleNormal* bubble(int colour = BubbleColors::Red) {
        return board->add(DepartmentBubbleNormal::create(colour));
    }
    Node* board = nullptr;
    Node* top = nullptr;
};

}  // namespace

TEST_F(Look, ComesOnceAndGoesWithoutATrace) {
    for (const Form& form : kForms) {
        SCOPED_TRACE(form.name);
        auto* b = bubble();
        std::size_t before = nodesBelow(*stage::scene());
        form.put(*b);
        b->ScheduleDisplay();
        std::size_t shown = nodesBelow(*stage::scene());
        b->ScheduleDisplay();
        EXPECT_EQ(nodesBelow(*stage::scene()), shown) << "a second redraw adds nothing";
        steps(30);
        if (form.take) {
            form.take(*b);
            b->ScheduleDisplay();
            steps(100);
            EXPECT_EQ(nodesBelow(*stage::scene()), before);
        }
        b->remove();
        steps(1);
        EXPECT_TRUE(top->children().empty());
    }
}

// Not a check but a picture to look at: GALLERY=file.png test_bubbles --gtest_filter=*Gallery
TEST_F(Look, Gallery) {
    const char* file = std::getenv("GALLERY");
    if (!file) GTEST_SKIP() << "GALLERY names no picture";
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ASSERT_TRUE(screen::open("gallery", 720, 1280));
    const char* frames = std::getenv("FRAMES");
    board->add(std::make_unique<ColorBox>(Color{88, 120, 200}, Size{720, 1280}), -5);
    int index = 0;
    auto place = [&](const char* name, void (*put)(B&)) {
        for (int twin = 0; twin < 2; ++twin) {
            Vec2 at{52 + 102.0f * static_cast<float>(index % 7), 1225 - 122.0f * static_cast<float>(index / 7)};
            B* b = bubble(1 + (index + 3 * twin) % 8);
            put(*b);
            b->setScale(twin ? 0.36f : 0.56f);
            b->setPosition(at + (twin ? Vec2{26, -26} : Vec2{-12, 6}));
            b->ScheduleDisplay();
            if (!twin) {
                auto* label = board->add(std::make_unique<Label>(), 20);
                label->setFontSize(17);
                label->setText(name);
                label->setAnchor({0.5f, 0.5f});
                label->setPosition(at + Vec2{0, -56});
            }
        }
        ++index;
    };
    for (const Form& form : kForms) place(form.name, form.put);
    LevelXmlSyntax::SickLevel(12);
    for (int i = 0; i < 3; ++i) place("gem face", [](B& b) { b.items[I::Gem] = true; });
    steps(frames ? std::atoi(frames) : 60);
    EXPECT_TRUE(screen::savePicture(file));
    std::printf("%d draw calls\n", screen::drawCalls());
    screen::close();
}
