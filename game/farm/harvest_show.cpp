// The crops fly off the fields of the shown land, those of the lands before it come in from afar, and all of them
// become coins. These are the player's from the tap on.
#include "engine/chance.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/farm/farm_map.h"
#include "game/farm/map_panels.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr float kPicked = 0.8333f;  // the first crop is in the air

// A crop's number is twice its land plus its half: 5 is land 2, second half, which gives
// farm/crop/pepper.png.
std::string pictureOf(int crop) { return "farm/crop/" + std::string(farmLand(crop / 2).crops[crop % 2].crop) + ".png"; }

float drawn(int below) { return static_cast<float>(chance::rand() % below); }

}  // namespace

// isForbid stays set from here until the last step of showHarvest. The harvest is copied into the
// lambda, since the local one is gone when the glide ends. Without a field to pick there is
// nothing to glide to, and the show starts at once.
void DumplingLayerAdverb::PetFarmSwirl() {
    const auto harvested = Rules::harvest(Rules::m_index);
    if (!harvested) return;
    isForbid = true;
    auto show = [this, harvested = *harvested] { showHarvest(harvested); };
    if (harvested->fields == 0) return show();
    glide(land_->placeOf(farmLand(Rules::m_index).crops[0].item), show);
}

void DumplingLayerAdverb::showHarvest(const Harvest& harvested) {
    playSoundHit("ob_che_pen", false);
    // Gathers, over all three loops, when the last crop is gone; the coins wait for that.
    float longest = 0;
    for (int half = 0; half < harvested.fields; ++half) longest = std::max(longest, pick(half));
    constexpr int fromAfar = 40;
    // Land 0 has to skip this: nothing lies before it, and the remainder would be by zero. From
    // land 2, crops 0 to 3 are drawn.
    for (int i = 0; Rules::m_index > 0 && i < fromAfar; ++i)  // from the lands before this one
        longest = std::max(longest,
                           fly(chance::rand() % (2 * Rules::m_index), {-200 - drawn(1080), drawn(300)}, kPicked, 900));
    // The newest land counts only once its first field is built: in the vineyard that takes four
    // things, as the grape is item 3.
    const bool moreToCome = Rules::m_index < Rules::index() &&
                            Rules::getFloodElseChapterIndex(Rules::index()) > farmLand(Rules::index()).crops[0].item;
    // The +1 lets in the newest land's first crop but not its second: if that is land 3, 0 to 6
    // are drawn, and 6 is cane.
    for (int i = 0; moreToCome && i < fromAfar; ++i)  // and from those after it
        longest = std::max(longest, fly(chance::rand() % (2 * Rules::index() + 1),
                                        {1280 + drawn(1280), drawn(720) - 150}, kPicked, 1600));
    after(longest, [this, harvested] {
        const Vec2 to = ItemCoinsWrite_only::endPos;
        flyPrize(*parent(), {{GameItem::Coins, harvested.coins}, to - Vec2{0, 160}}, harvested.owed);
        if (Node* sum = showMotionEffect(parent(), "farm/harvest_coins.csb", 70, to.x + 170, to.y - 150, 0))
            setTeamworkString(part<Label>(*sum, "Text"), "+" + grouped(harvested.coins));
        isForbid = false;
    });
}

float DumplingLayerAdverb::pick(int half) {
    const int crops = farmLand(Rules::m_index).crops[half].picked;
    CropField& field = land_->field(half);
    field.offer(false);
    field.grow(CropField::Young);
    float longest = 0;
    for (int i = 0; i < crops; ++i) {
        const Vec2 from = field.mark()->worldPosition() + Vec2{drawn(320) - 160, drawn(120) - 90};
        // Crops leave 0.1 s apart, so the last of 14 waits 0.8333 + 1.3 s. Their ways differ in
        // length, hence the maximum and not simply the last one's time.
        longest = std::max(longest, fly(2 * Rules::m_index + half, from, kPicked + 0.1f * static_cast<float>(i), 1800));
    }
    return longest;
}

// At scale 0 the picture is unseen while it waits. The result must add up to the same steps as the
// sequence: 900 away at speed 1800 is a flight of 0.5 s, so after a wait of 0.8333 it is gone at
// 1.5333 s.
float DumplingLayerAdverb::fly(int crop, Vec2 from, float after, float speed) {
    constexpr float grows = 0.1f;
    const Vec2 to = ItemCoinsWrite_only::endPos;
    const float flight = (to - from).length() / speed;
    Node* picture = parent()->add(std::make_unique<Sprite>(pictureOf(crop)), 4);
    picture->setPosition(from);
    picture->setScale(0);
    picture->setRotation(drawn(180));
    picture->run(sequence({delay(after), scaleTo(grows, 0.8f),
                           together({ease(Ease::SineIn, moveTo(flight, to)), rotateTo(flight, 0)}),
                           scaleTo(grows, 0.2f), removeSelf()}));
    return after + grows + flight + grows;
}
