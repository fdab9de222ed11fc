// Every screen of the game, in all its states: its layout has what the class looks for; it opens at both heights, runs,
// closes at a tap and leaves nothing behind.
#include "host/desktop/screen_door.h"

#include "engine/files.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "game/shell/layout_names.h"

#include <gtest/gtest.h>

using engine::log::complaints;

namespace {

void steps(int count) {
    while (count-- > 0) engine::stage::step();
}

void openRunAndClose(const host::ScreenView& view) {
    const std::size_t before = engine::stage::scene()->children().size();
    engine::Handle<engine::Node> opened = openScreen(view);
    ASSERT_TRUE(opened);
    steps(60);
    ASSERT_TRUE(opened) << "it closed by itself";
    if (view.screen.close.empty()) return;
    engine::Node* button = nullptr;
    for (const auto& root : opened->children())
        if (!button) button = root->at(layoutPath(view.screen.close));
    ASSERT_TRUE(button) << view.screen.close;
    engine::touch::tap(button->toWorld({button->size().width / 2, button->size().height / 2}));
    steps(60);
    EXPECT_FALSE(opened) << "still there after a tap on " << view.screen.close;
    EXPECT_EQ(engine::stage::scene()->children().size(), before);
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
        for (const host::ScreenView& view : host::screenViews()) {
            SCOPED_TRACE(view.name() + " at " + std::to_string(height));
            host::newPlayer(height);
            openRunAndClose(view);
        }
    engine::stage::clear();
    EXPECT_EQ(complaints(), std::vector<std::string>{});
}
