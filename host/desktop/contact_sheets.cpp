/*
 * Shows view after view at heights 1280 and 1440, keeps a shrunken picture of each, and lays out
 * up to nine views on one sheet. The pictures wait in a list while the stage goes on to the next
 * view. When the list is full, or the views end, the stage itself becomes the sheet, is saved as a
 * file, and the list starts empty again.
 */
#include "host/desktop/contact_sheets.h"

#include "engine/label.h"
#include "engine/screen.h"
#include "engine/snapshot.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "host/desktop/picture_file.h"

#include <algorithm>
#include <cstdio>

using namespace engine;

namespace host {

namespace {

constexpr std::size_t kColumns = 3, kRows = 3;
constexpr float kScale = 1 / 3.0f;
constexpr Size kShot{720 * kScale, 1440 * kScale};
constexpr float kGap = 10, kMargin = 30, kName = 50;
// 2 * 240 + 10 + 30 = 520 wide and 480 + 50 = 530 high, so a full sheet is 3 * 520 + 30 = 1590 by
// 3 * 530 + 30 = 1620.
constexpr Size kCell{2 * kShot.width + kGap + kMargin, kShot.height + kName};

struct Shots {
    std::string name;
    std::unique_ptr<Node> low, tall;
};

std::unique_ptr<Node> shot() {
    screen::draw();  // so letters are as sharp as the window is
    Node* const scene[] = {stage::scene()};
    auto picture = snapshot(scene);
    picture->setScale(kScale);
    return picture;
}

bool drawSheet(std::vector<Shots>& shots, const std::string& file) {
    // Rounds up, so that a last row with gaps has room: 4 views give (4 + 2) / 3 = 2 rows.
    const std::size_t rows = (shots.size() + kColumns - 1) / kColumns;
    const Size sheet{kColumns * kCell.width + kMargin, static_cast<float>(rows) * kCell.height + kMargin};
    stage::clear();
    stage::setDesignSize(sheet);
    stage::replace(std::make_unique<Scene>());
    Scene& scene = *stage::scene();
    scene.add(std::make_unique<ColorBox>(Color{40, 44, 60}, sheet));
    for (std::size_t i = 0; i < shots.size(); ++i) {
        // The upper left corner of the cell, as y grows upwards. With 5 views the sheet is 1090
        // high, and the fifth, i = 4, stands in column 1 and row 1: x = 30 + 520 = 550, y = 1090 -
        // 30 - 530 = 530.
        const Vec2 corner{kMargin + static_cast<float>(i % kColumns) * kCell.width,
                          sheet.height - kMargin - static_cast<float>(i / kColumns) * kCell.height};
        auto place = [&](std::unique_ptr<Node> picture, float x) {
            // Both pictures hang from the top of the cell: the low one ends 480 - 427 = 53 above
            // the foot of the tall one.
            picture->setPosition(corner.x + x, corner.y - picture->size().height * kScale);
            scene.add(std::move(picture));
        };
        place(std::move(shots[i].low), 0);
        place(std::move(shots[i].tall), kShot.width + kGap);
        auto* name = scene.make<Label>();
        name->setFontSize(26);
        name->setText(shots[i].name);
        name->setAnchor({0.5f, 0.5f});
        name->setPosition(corner.x + kShot.width + kGap / 2, corner.y - kShot.height - kName / 3);
    }
    shots.clear();
    if (!savePicture(file)) return false;
    std::printf("%s is there\n", file.c_str());
    return true;
}

}  // namespace

bool drawContactSheets(const std::vector<ScreenView>& views,
                       const std::function<void(const ScreenView&, float height)>& show) {
    std::vector<Shots> shots;
    int sheet = 0;
    for (const ScreenView& view : views) {
        auto at = [&](float height) {
            show(view, height);
            return shot();
        };
        auto low = at(1280), tall = at(1440);
        shots.push_back({view.name(), std::move(low), std::move(tall)});
        // Ten views give a sheet of nine and a sheet of one. Without views no sheet is written,
        // and the answer is still true.
        if (shots.size() < kColumns * kRows && &view != &views.back()) continue;
        if (!drawSheet(shots, "look_" + std::to_string(++sheet) + ".png")) return false;
    }
    return true;
}

}  // namespace host
