// Buttons, themes, the grey look, and where things stand.
#include "engine/files.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/shell/frame_animation.h"
#include "game/shell/game_config.h"
#include "game/shell/grey_look.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/theme.h"

#include <gmock/gmock.h>

using namespace engine;
using Theme = ThemePlatformChange;

// Buttons swing in, and some never stand still.
TEST(Press, LeavesTheMovementOfTheButtonAlone) {
    stage::replace(std::make_unique<Scene>());
    Node* button = stage::scene()->make<Node>();
    // Scaled about its middle, the button keeps its centre at 200, and its right edge alone tells
    // the scale.
    button->setAnchor({0.5f, 0.5f});
    button->setSize({100, 100});
    button->setPosition(200, 200);
    int pressed = 0;
    onPress(*button, [&] { ++pressed; });
    button->setScale(0.5f);
    // Still running when the finger comes down. The 30 steps are half a second, more than the 0.2
    // it needs, so the movement has to reach its end under the press.
    button->run(scaleTo(0.2f, 2));
    touch::dispatch(TouchKind::Began, 0, {200, 200});
    for (int i = 0; i < 30; ++i) stage::step();
    // At twice its size the right edge would stand at 300. Pressed, it stands at 295: the press
    // shrinks the button to 0.95 on top of the scale that the movement gives it.
    EXPECT_NEAR(button->toWorld({100, 50}).x, 200 + 95, 0.01);
    EXPECT_EQ(button->color(), (Color{180, 180, 180}));
    // The point 299 lies outside the pressed button, which ends at 295, and inside the one at
    // rest, which ends at 300. It must count, or a press near the edge would be lost by the
    // shrinking.
    touch::dispatch(TouchKind::Ended, 0, {299, 200});  // where it stands when nobody presses it
    EXPECT_EQ(pressed, 1);
    EXPECT_NEAR(button->toWorld({100, 50}).x, 200 + 100, 0.01);
    EXPECT_EQ(button->color(), Color{});
    stage::clear();
}

TEST(Themes, StyleTheFaceOrTheButton) {
    files::setRoot(CONTENT_FOLDER);
    const std::string folder = "east/optimizer/";
    // Without faces the button gets the picture itself. With faces they get it and the button
    // stays empty, except for the pair left and right, where all three are styled. An empty name
    // stands for no picture.
    const struct {
        void (*style)(Button*);
        std::vector<const char*> faces;
        std::string button;
        std::vector<std::string> shown;  // on each face
    } cases[] = {
        {Theme::updateButtonCloseTheme, {}, "cake_breathe", {}},
        {Theme::updateButtonCloseTheme, {"face"}, "", {"cake_breathe"}},
        {Theme::updateButton85Thanksgiving, {}, "cake_champion", {}},
        {Theme::updateButton85Thanksgiving, {"face", "face_off"}, "", {"cake_champion", ""}},
        {Theme::updateButton85Thanksgiving, {"face_off"}, "", {"cake_lock"}},
        {Theme::updateButton85Thanksgiving,
         {"face_left", "face_right"},
         "cake_champion",
         {"cake_jealous", "cake_fetch"}},
        {Theme::ShoutButton69Theme, {"face_off"}, "cake_nonumber", {"cake_battery"}},
    };
    auto path = [&](const std::string& name) { return name.empty() ? "" : folder + name + ".png"; };
    for (const auto& one : cases)
        for (int theme : {4, 7}) {
            GameDoorPlan::ui_theme = theme;
            // The distance from the start of the array is the number of the row.
            SCOPED_TRACE(std::to_string(&one - cases) + " in theme " + std::to_string(theme));
            Button button;
            for (const char* face : one.faces) button.add(std::make_unique<Sprite>(), 0, face);
            one.style(&button);
            EXPECT_EQ(button.picture(), theme == 4 ? path(one.button) : "");
            for (std::size_t i = 0; i < one.faces.size(); ++i)
                EXPECT_EQ(static_cast<Sprite&>(*button.children()[i]).picture(), theme == 4 ? path(one.shown[i]) : "");
        }
    // The theme is shared by the whole program, so it is put back for the tests that follow. The
    // two calls with null expect nothing more than to return.
    GameDoorPlan::ui_theme = 4;
    Theme::updateButtonCloseTheme(nullptr);
    Theme::updateTitleTextIdentifier(nullptr);
}

TEST(GreyLook, CopiesWhatTheSpriteShows) {
    files::setRoot(CONTENT_FOLDER);
    Sprite coin("ui/coin.png");
    coin.setPosition(100, 200);
    coin.setScale(0.5f);
    auto grey = nationalHardTie::MotionAndSetGray(coin);
    EXPECT_EQ(grey->picture(), "ui/coin.png");
    // Two points far apart agree only if position, scale and anchor were all taken over; one alone
    // could agree by chance.
    EXPECT_EQ(grey->toWorld({0, 0}), coin.toWorld({0, 0}));
    EXPECT_EQ(grey->toWorld({100, 102}), coin.toWorld({100, 102}));
    EXPECT_TRUE(grey->shader());
    // The copy is not hung in anywhere: whoever asked for it has to add it to a node.
    EXPECT_FALSE(grey->parent());
}

TEST(FlickBook, TurnsItsPages) {
    files::setRoot(CONTENT_FOLDER);
    stage::replace(std::make_unique<Scene>());
    const std::string plates = "east/jumper/menu_bg13_ui_";
    // The last number counts from 0, so 2 begins with the third page and goes round: 3, 4, 1, 2.
    addAnimation(plates, 4, 0.1f, "from the third", 2);
    addReverseDirty(plates, 3, 0.1f, "backwards");
    auto pages = [&](const char* name) {
        // Begins with a picture that belongs to no book, so that the first page is noticed as a
        // change too.
        Sprite* shown = addChildByCenterPoint(stage::scene(), "ui/coin.png", {});
        shown->run(playAnimation(name));
        std::string seen;
        // Steps until the animation has ended and writes down a page only when the picture
        // changes, since each stays for several steps. The one character behind the common start
        // is kept, so the books here must have fewer than ten pages.
        for (std::string last = shown->picture(); shown->hasActions(); last = shown->picture()) {
            stage::step();
            if (shown->picture() != last) seen += shown->picture()[plates.size()];
        }
        return seen;
    };
    EXPECT_EQ(pages("from the third"), "3412");
    EXPECT_EQ(pages("backwards"), "321");
    // An unknown name gives nothing to run: the loop ends before its first step.
    EXPECT_EQ(pages("no such book"), "");
    stage::clear();
}

TEST(Places, OfRowsAndCurves) {
    // The row is centred on x = 168. Four places 82 apart span 246, so the first is at 168 - 123 =
    // 45.
    auto row = [](int count, int spacing) {
        std::vector<float> places;
        for (int i = 0; i < count; ++i)
            places.push_back(getLineSharpenerConstraintCountIndex({168, 63}, i, count, spacing).x);
        return places;
    };
    using testing::ElementsAre;
    EXPECT_THAT(row(1, 120), ElementsAre(168));
    EXPECT_THAT(row(2, 120), ElementsAre(108, 228));
    EXPECT_THAT(row(3, 100), ElementsAre(68, 168, 268));
    EXPECT_THAT(row(4, 82), ElementsAre(45, 127, 209, 291));
    // Both go to the middle of the line and then 50 away from it, half its length, one to each
    // side.
    EXPECT_EQ(KnapsackControlPoint({0, 0}, {100, 0}, 0.5f, 0.5f), (Vec2{50, -50}));
    EXPECT_EQ(evening_peTea({0, 0}, {100, 0}, 0.5f, 0.5f), (Vec2{50, 50}));
}
