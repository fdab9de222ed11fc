// Every screen of the game: its layout has what the class looks for; it opens at both heights, runs, closes at a tap
// and leaves nothing behind.
#include "game/shell/screens.h"

#include "engine/files.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"

#include <gtest/gtest.h>

using engine::log::complaints;

namespace {

void steps(int count) {
    while (count-- > 0) engine::stage::step();
}

}  // namespace

TEST(Screens, LayoutsHaveWhatTheClassesNeed) {
    engine::files::setRoot(CONTENT_FOLDER);
    for (const ScreenNeeds& screen : allScreens()) {
        SCOPED_TRACE(screen.screen + ", " + screen.layout);
        auto root = engine::loadLayout(screen.layout);
        ASSERT_TRUE(root);
        for (const std::string& path : screen.nodes)
            EXPECT_TRUE(root->at(layoutPath(path))) << "no " << path << " (" << layoutPath(path) << ")";
        EXPECT_GE(engine::timelineOn(*root, screen.layout)->lastFrame(), screen.lastFrame);
        for (const auto& [file, names] : screen.animations) {
            auto skeleton = engine::Skeleton::create(file);
            ASSERT_TRUE(skeleton) << file;
            for (const std::string& name : names) EXPECT_GT(skeleton->duration(name), 0) << file << " " << name;
        }
    }
    EXPECT_EQ(complaints(), std::vector<std::string>{});
}

TEST(Screens, OpenRunCloseAndLeaveNothingBehind) {
    engine::files::setRoot(CONTENT_FOLDER);
    for (float height : {1280.0f, 1440.0f})
        for (const ScreenNeeds& screen : allScreens()) {
            if (!screen.open) continue;
            SCOPED_TRACE(screen.screen + " at " + std::to_string(height));
            engine::stage::setDesignSize({720, height});
            set_18Activate(height > 1280);
            engine::stage::replace(std::make_unique<engine::Scene>());
            steps(1);
            engine::Node& scene = *engine::stage::scene();
            std::size_t before = scene.children().size();

            engine::Handle<engine::Node> opened = screen.open(scene);
            ASSERT_TRUE(opened);
            steps(60);
            ASSERT_TRUE(opened) << "it closed by itself";
            if (!screen.close.empty()) {
                engine::Node* button = nullptr;
                for (const auto& root : opened->children())
                    if (!button) button = root->at(layoutPath(screen.close));
                ASSERT_TRUE(button) << screen.close;
                engine::Rect box{0, 0, button->size().width, button->size().height};
                engine::touch::tap(button->toWorld({box.width / 2, box.height / 2}));
                steps(60);
                EXPECT_FALSE(opened) << "still there after a tap on " << screen.close;
                EXPECT_EQ(scene.children().size(), before);
            }
            engine::stage::clear();
        }
    EXPECT_EQ(complaints(), std::vector<std::string>{});
}
