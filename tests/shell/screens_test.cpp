// Every screen of the game, in all its states: it opens at both heights, runs, closes at a tap and leaves nothing
// behind. What its class looks for and the layout lacks is a complaint.
#include "host/desktop/screen_door.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/stage.h"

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
    const engine::Node* button = opened->find(view.screen.close);
    ASSERT_TRUE(button) << view.screen.close;
    engine::touch::tap(button->toWorld({button->size().width / 2, button->size().height / 2}));
    steps(70);
    EXPECT_FALSE(opened) << "still there after a tap on " << view.screen.close;
    EXPECT_EQ(engine::stage::scene()->children().size(), before);
}

}  // namespace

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
