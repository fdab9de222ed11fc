/*
 * Draws one house from the stored styles and plays its movements. refresh() shows what is stored;
 * showStyle() changes a single thing on the screen without storing it, so a style can be tried.
 * build(), hop() and shine() don't make a thing visible, so showStyle() has to come first; seen()
 * then tells build() and shine() where the visible style stands and how large it is.
 */
#include "game/villa/built_house.h"

#include "engine/layout.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/villa/building.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kLands[] = {"villa/lake.csb", "villa/hill.csb"};
constexpr char kBuilt[] = "villa/built.csb";

void showOnly(Node& styles, int style) {
    // Styles count from 1 and their nodes from 0, so style 0 hides them all.
    for (int each = 0; each < DogBuildParse::kStyles; ++each)
        part(styles, numbered("style", each))->setVisible(each + 1 == style);
}

}  // namespace

BuiltHouse::BuiltHouse(int area) : area_(area), land_(add(layoutOrNothing(kLands[area]))) {
    timelineOn(*land_, kLands[area])->play(0, 240, true);
    refresh();
}

void BuiltHouse::refresh() {
    constexpr int pale = 90;
    for (int item = 0; item < DogBuildParse::itemCouns[area_]; ++item)
        showStyle(item, DogBuildParse::style(area_, item));
    const auto next = DogBuildParse::offers();
    // offers() speaks of the area being built; in the other house its item numbers mean other
    // things.
    if (next.empty() || DogBuildParse::currentDryIndex() != area_) return;
    showStyle(next.front(), 1);
    thing(next.front())->setOpacity(pale);
}

Node* BuiltHouse::thing(int item) { return part(*land_, numbered("thing", item)); }

void BuiltHouse::showStyle(int item, int style) {
    thing(item)->setVisible(style > 0);
    // Undoes the paleness that refresh() may have left.
    thing(item)->setOpacity(255);
    showOnly(*thing(item), style);
    Node* lights = land_->find(numbered("lights", item));
    if (!lights) return;
    lights->setVisible(style > 0);
    showOnly(*lights, style);
}

BuiltHouse::Seen BuiltHouse::seen(int item) {
    const Node& thing = *this->thing(item);
    // With a thing at x 100 in scale 0.5, a style at 20 that is 200 wide stands at 110 and is 100
    // wide. These places lie inside the land, so lift() doesn't change them.
    for (const auto& style : part(*this->thing(item), "styles")->children())
        if (style->visible())
            return {thing.position() + style->position() * thing.scaleX(),
                    {style->size().width * thing.scaleX(), style->size().height * thing.scaleX()}};
    return {thing.position(), {}};
}

void BuiltHouse::play(std::string_view effect, Vec2 at, int frames, float size) {
    constexpr float ofOwnSize = 190;
    // A size of 190 shows the effect at scale 1; 380 would give 2 and is held at 1.7.
    if (Node* shown = showMotionEffect(land_, effect, frames, at.x, at.y, 0))
        shown->setScale(std::clamp(size / ofOwnSize, 0.6f, 1.7f));
}

void BuiltHouse::build(int item) {
    timelineOn(*thing(item), kBuilt)->play(0, 44, false);
    const Seen it = seen(item);
    play("villa/smoke.csb", it.foot, 48, it.size.width);
}

void BuiltHouse::hop(int item) { timelineOn(*thing(item), kBuilt)->play(50, 76, false); }

// Trees and fences reach all across the land: the smallest of those that are hit was meant.
int BuiltHouse::at(Vec2 point) {
    int found = -1;
    float smallest = 0;
    for (int item = 0; item < DogBuildParse::itemCouns[area_]; ++item) {
        if (!thing(item)->visible()) continue;
        for (const auto& style : part(*thing(item), "styles")->children()) {
            const float area = style->size().width * style->size().height;
            // A fence of 600 by 100 gives way to a bench of 120 by 150, as 18000 is less than
            // 60000. Of equal areas, the first found stays.
            if (!style->visible() || !style->hit(point) || (found >= 0 && area >= smallest)) continue;
            found = item;
            smallest = area;
        }
    }
    return found;
}

void BuiltHouse::shine(int item) {
    hop(item);
    const Seen it = seen(item);
    play("villa/light.csb", it.foot + Vec2{0, it.size.height / 2}, 52, std::max(it.size.width, it.size.height));
}

void BuiltHouse::lift(float height) {
    // The height is absolute: a new lift replaces the running one, and lift(0) brings the land
    // back.
    land_->stopActions();
    land_->run(ease(Ease::SineInOut, moveTo(0.5f, {0, height})));
}

void BuiltHouse::fallAsleep() {
    constexpr int dark = 176;
    constexpr float dusk = 0.7f, apart = 0.07f;
    part(*land_, "night")->run(fadeTo(dusk, dark));
    Node* lights = part(*land_, "lights");
    lights->setVisible(true);
    // The first light starts at 0.35 seconds, halfway into the dusk, the fifth at 0.63.
    float wait = dusk / 2;
    for (const auto& each : lights->children()) {
        each->setOpacity(0);
        each->run(sequence({delay(wait), fadeTo(0.25f, 255)}));
        wait += apart;
    }
}
