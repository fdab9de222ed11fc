#include "host/desktop/look.h"

#include "engine/files.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/layout_file.h"
#include "engine/screen.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "host/desktop/screen_door.h"

#include <cstdio>
#include <cstdlib>
#include <optional>

namespace host {
namespace {

using namespace engine;

constexpr Color kSky{124, 190, 236};

// The class would write the texts: here they show their own names.
void fillTexts(Node& node) {
    auto* label = dynamic_cast<Label*>(&node);
    if (label && label->text().empty()) label->setText(label->name());
    for (const auto& child : node.children()) fillTexts(*child);
}

// A screen as a player gets it, by the name that its row declares.
bool showScreen(const std::string& name, int language) {
    for (const ScreenView& view : screenViews(name)) {
        if (view.name() != name && view.screen.screen != name) continue;
        newPlayer(stage::designSize().height, language);
        stage::scene()->add(std::make_unique<ColorBox>(kSky, stage::designSize()));
        openScreen(view);
        for (int i = 0; i < 60; ++i) stage::step();
        return true;
    }
    return false;
}

bool show(Scene& scene, const std::string& file, int frame, const std::string& animation) {
    auto known = layoutFile(file);
    if (!known) return false;
    Size size = scene.size();
    if (!known->clips.empty()) {
        auto* skeleton = scene.add(Skeleton::create(file));
        skeleton->setPosition(size.width / 2, size.height / 2);
        skeleton->setAnimation(animation.empty() ? known->clips[0].name : animation, true);
        while (frame-- > 0) stage::step();
        return true;
    }
    Node* root = scene.add(loadLayout(file));
    root->setY((size.height - 1280) / 2);
    fillTexts(*root);
    timelineOn(*root, file)->hold(frame);
    return true;
}

}  // namespace

int look(const std::filesystem::path& content, std::span<const std::string> what) {
    if (what.empty()) {
        std::fprintf(stderr, "--look needs a layout, as in --look bondy/enum_event.csb\n");
        return 1;
    }
    std::optional<int> number;
    if (what.size() > 1) number = std::atoi(what[1].c_str());
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    files::setRoot(content);
    if (!screen::open("look", 720, 1440)) return 1;
    for (auto [height, picture] : {std::pair{1280, "look.png"}, std::pair{1440, "look_tall.png"}}) {
        stage::setDesignSize({720, static_cast<float>(height)});
        stage::replace(std::make_unique<Scene>());
        stage::scene()->add(std::make_unique<ColorBox>(kSky, stage::designSize()));
        stage::step();
        if (!showScreen(what[0], number.value_or(0)) &&
            !show(*stage::scene(), what[0], number.value_or(20), what.size() > 2 ? what[2] : ""))
            return 1;
        if (!screen::savePicture(picture)) return 1;
    }
    std::printf("look.png and look_tall.png are there\n");
    stage::clear();
    screen::close();
    return 0;
}

}  // namespace host
