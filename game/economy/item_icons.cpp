// How an item looks, and how it flies to where it is counted.
#include "engine/chance.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "game/economy/item_owners.h"
#include "game/economy/owed_rewards.h"
#include "game/shell/bursts.h"
#include "game/shell/flight.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {

using enum GameItem;

std::string times(int n) { return "×" + std::to_string(n); }
std::string minutes(int n) { return withNumber(textOf("minutes"), n); }
std::string percent(int n) { return std::to_string(n) + "%"; }
// Thousands with one digit after the comma, the rest cut off: 2590 gives "+2,5k", 300 gives
// "+0,3k".
std::string stars(int n) { return "+" + std::to_string(n / 1000) + "," + std::to_string(n % 1000 / 100) + "k"; }
// What is below a full thousand is cut off: 5900 gives "+5K".
std::string thousands(int n) { return "+" + std::to_string(n / 1000) + "K"; }
// The empty text makes getNode() hide both of its labels.
std::string uncounted(int) { return {}; }

// `count` turns the number into the text below the picture. Rows that name no function get "×3"
// and the like.
struct Look {
    GameItem item;
    const char* picture;  // in items/
    std::string (*count)(int) = times;
};
// An item without a row here has no icon: getNode() gives null for it, and fly() pays it out
// without a flight. BirdBall and FarmCash are such items. The two egg rows ignore the count they
// are given and show a fixed 3 or 2.
const Look kLooks[] = {
    {RainbowBall, "rainbow"},
    {ExtraFiveMoves, "five_shots"},
    {BlueBall, "blue"},
    {Lightning, "lightning"},
    {ExtraBubble, "extra"},
    {Glowworm, "glowworm"},
    {ThreeBoosters, "three"},
    {UnlimitedLightning, "endless_lightning", minutes},
    {UnlimitedExtraBubble, "endless_extra", minutes},
    {UnlimitedGlowworm, "endless_glowworm", minutes},
    {UnlimitedThreeBoosters, "endless_three", minutes},
    {Coins, "coins", grouped},
    {LivesRefill, "lives_refill"},
    {UnlimitedLives, "endless_lives", minutes},
    {MonopolyDice, "die"},
    {DoubleCoins, "double_coins", minutes},
    {MonkeyRunTicket, "ticket_run"},
    {MagicPairTicket, "ticket_pairs"},
    {DreamDashDice, "die_dash"},
    {DreamDashGoldStars, "star", stars},
    {JackpotFreeDrop, "free_drop"},
    {CoinsPile, "coins_pile", grouped},
    {DreamDashMoneySmall, "cash", grouped},
    {DreamDashMoneyLarge, "cash", grouped},
    {DreamDashHoldGift, "gift", uncounted},
    {DreamDashTimeGift, "timed_gift"},
    {WinCoinsBonus, "bonus_coins", percent},
    {LivesRegenBonus, "bonus_lives", percent},
    {LevelChestBonus, "bonus_level_chest", percent},
    {StarChestBonus, "bonus_star_chest", percent},
    {AllBonuses, "bonus_all", percent},
    {JigsawPiece, "puzzle"},
    {JourneyDice, "die_journey"},
    {JourneyCoins, "journey_coins", thousands},
    {JourneyBalloon, "balloon", uncounted},
    {MergeWild1Lv4, "wild1"},
    {MergeWild2Lv4, "wild2"},
    {MergeWild3Lv4, "wild3"},
    {MergeCoinsBoxLv1, "coins_box_1"},
    {MergeCoinsBoxLv2, "coins_box_2"},
    {MergeCoinsBoxLv3, "coins_box_3"},
    {MergeCoinsBoxLv4, "coins_box_4"},
    {MergeMixBoxLv1, "mix_box_1"},
    {MergeMixBoxLv2, "mix_box_2"},
    {MergeMixBoxLv3, "mix_box_3"},
    {MergeChest0, "chest_wood"},
    {MergeChest1, "chest_blue"},
    {MergeChest2, "chest_purple"},
    {MergeRubies, "ruby"},
    {MergeWildBoxLv1, "wild_box_1"},
    {PandaHomeTicket, "ticket_panda"},
    {EggSmashTicket, "ticket_eggs"},
    {EggSmashThreePrizeEgg, "eggs_3", [](int) { return times(3); }},
    {EggSmashTwoPrizeEgg, "eggs_2", [](int) { return times(2); }},
    {PandaMazeTicket, "ticket_maze"},
    {PandaMazeMoves, "sandwich"},
    {PandaMazeCounter23, "pumpkin"},
    {PandaMazeCellReward, "gift_blue"},
    {PandaMazeCounter26, "planks"},
    {JollySantaTicket, "ticket_leap"},
    {DecorateHomeTicket, "ticket_home"},
    {PandaBingoTicket, "ticket_bingo"},
    {OpenBoxTicket, "ticket_boxes"},
    {OpenBoxCrown, "crown"},
    {FarmExp, "farm_exp", grouped},
};

// Null for an item without a row, which callers have to check.
const Look* lookOf(GameItem item) {
    auto found = std::ranges::find(kLooks, item, &Look::item);
    return found == std::end(kLooks) ? nullptr : found;
}

// x and y are pushed aside by chances of their own.
Vec2 drawnControlPoint(Vec2 from, Vec2 to, Vec2 (*beside)(Vec2, Vec2, float, float)) {
    // Half of 0.3 to 0.7, in steps of 0.1: a remainder of 0 gives 0.15, one of 4 gives 0.35.
    auto push = [] { return (0.3f + 0.1f * static_cast<float>(chance::rand() % 5)) / 2; };
    const float x = push(), y = push();
    return {beside(from, to, x, 0.5f).x, beside(from, to, y, 0.5f).y};
}

// The sparkle gets a node of its own, which removes itself after a second, so it does not depend
// on the icon that has just landed.
void glitter(Node& where, Vec2 at) {
    Node* spot = where.make<Node>();
    spot->setPosition(at);
    SolvingShapeNoBuscheer::setRootDoormat("economy/sparkle.csb", *spot);
    spot->run(sequence({delay(1), removeSelf()}));
}

// What has no icon is the player's at once.
void fly(std::unique_ptr<Node> icon, Node& parent, Vec2 from, Item item, float scale, Action way, Owed owed) {
    // An empty `owed` means that nobody has noted the debt yet, so it is made here, before the
    // flight. From here on there is something to pay from, with or without an icon.
    if (!owed) owed = owe({item});
    if (!icon) return owed.pay(item.item, item.count);
    playSoundHit("ob_cle_afraid", false);
    icon->setPosition(from);
    icon->setScale(scale);
    // The lambda keeps copies of the item and the debt, since this call is long over when the icon
    // lands. Paying comes first and depends on nothing; the sparkle is left out for an icon that
    // has no parent or is not fully opaque. It goes to the parent because the icon itself is
    // removed in the next step.
    icon->run(sequence({std::move(way), callWithNode([=](Node& landed) {
                            owed.pay(item.item, item.count);
                            if (landed.parent() && landed.opacity() == 255)
                                glitter(*landed.parent(), landed.position());
                        }),
                        removeSelf()}));
    icon->make<Engages>();
    hideBelowTheNext(*icon);
    // Comes last, as the move leaves `icon` empty.
    parent.add(std::move(icon), 20);
}

// An icon on a background that goes round and round. Null when the item has none.
std::unique_ptr<Node> onBackground(const char* layout, std::unique_ptr<Node> icon) {
    // Passes on the null of getNode(), so that no background is shown with nothing on it.
    if (!icon) return nullptr;
    auto background = layoutOrNothing(layout);
    part(*background, "holder")->add(std::move(icon));
    timelineOn(*background, layout)->play(0, 120, true);
    return background;
}

}  // namespace

// The owner's picture of the moment goes first; when there is no owner, no such function or an
// empty answer, the table decides. Lightning gives "items/lightning.png" there. Empty when the
// table has no row either.
std::string FieldRoof::pictureOf(GameItem item) {
    const ItemOwner* owner = ownerOf(item);
    if (std::string now = owner && owner->picture ? owner->picture() : ""; !now.empty()) return now;
    const Look* look = lookOf(item);
    return look ? "items/" + std::string(look->picture) + ".png" : "";
}

// Uses the same function as getNode(), so a text shown elsewhere reads like the one at the icon: 3
// of ExtraBubble give "×3".
std::string FieldRoof::countText(Item of) {
    const Look* look = lookOf(of.item);
    return look ? look->count(of.count) : "";
}

std::unique_ptr<Node> FieldRoof::getNode(GameItem item, int count, int yOffset, bool bitmapLabel) {
    // None gives an empty node and not null, so it still counts as an icon: it can fly, but has no
    // picture and no labels to look for.
    if (item == None) return std::make_unique<Node>();
    const Look* look = lookOf(item);
    if (!look) return nullptr;
    auto node = layoutOrNothing("economy/item.csb");
    part<Sprite>(*node, "picture")->setPicture(pictureOf(item));
    const std::string text = look->count(count);
    // JourneyCoins keep to the small label even where the large one is asked for.
    const bool large = bitmapLabel && item != JourneyCoins;
    // Both labels are moved and get the text, but at most one is seen: "Text" in the first round,
    // "large" in the second. An empty text hides both.
    for (bool each : {false, true}) {
        auto* label = part<Label>(*node, each ? "large" : "Text");
        label->setY(label->position().y + static_cast<float>(yOffset));
        label->setVisible(each == large && !text.empty());
        setTeamworkString(label, text);
    }
    return node;
}

std::unique_ptr<Node> FieldRoof::MenuEffectNode(GameItem item, int count, int yOffset, bool showCount) {
    // The small label is asked for, so hiding "Text" is enough to hide the count.
    auto node = onBackground("economy/item_glow.csb", getNode(item, count, yOffset, false));
    if (node && !showCount) part(*node, "Text")->setVisible(false);
    return node;
}

std::unique_ptr<Node> FieldRoof::getEffectInvariantsLightNewspaper(GameItem item, int count, int yOffset,
                                                                   bool showCount, bool bitmapLabel, float labelScale) {
    auto node = onBackground("economy/item_rays.csb", getNode(item, count, yOffset, bitmapLabel));
    if (!node) return nullptr;
    // Scales both, as the choice between them was made in getNode().
    for (const char* label : {"Text", "large"}) part(*node, label)->setScale(labelScale);
    if (!showCount) part(*node, "Text")->setVisible(false);
    return node;
}

std::unique_ptr<Node> FieldRoof::getEffectInvariantsLightNewspaper(Item pair, int yOffset, bool bitmapLabel) {
    return getEffectInvariantsLightNewspaper(pair.item, pair.count, yOffset, true, bitmapLabel, 1);
}

void FieldRoof::showAddMeetEffect(GameItem item, Node& parent, Vec2 from, Vec2 to, int count, float scale,
                                  bool bitmapLabel, const Owed& owed) {
    // Two separate draws, so that icons with the same start and end take different curves.
    const Vec2 first = KnapsackControlPoint(from, to), second = KnapsackControlPoint(from, to);
    fly(getNode(item, count, 1, bitmapLabel), parent, from, {item, count}, scale, bezierTo(0.7f, first, second, to),
        owed);
}

void FieldRoof::showAddMeetEffect(GameItem item, Node& parent, Vec2 from, Vec2 to, int count, float scale,
                                  bool bitmapLabel) {
    // The empty debt makes fly() note one of its own.
    showAddMeetEffect(item, parent, from, to, count, scale, bitmapLabel, {});
}

void FieldRoof::TeaAddKnapsackEffectUp(GameItem item, Node& parent, Vec2 from, Vec2 to, int count, float scale,
                                       bool bitmapLabel, bool otherSide, const Owed& owed) {
    // Both control points are taken from the same function, so `otherSide` changes the curve as a
    // whole.
    auto* beside = otherSide ? evening_peTea : KnapsackControlPoint;
    const Vec2 first = beside(from, to), second = beside(from, to);
    auto icon = getNode(item, count, 1, bitmapLabel);
    // The node for None has no "large" to scale, and an item without a row has no node.
    if (icon && item != None) part(*icon, "large")->setScale(1.5f);
    // The icon shrinks in the last 0.3 of the second that the curve takes: 0.7 + 0.3 = 1, so both
    // end together and the prize is paid right then.
    fly(std::move(icon), parent, from, {item, count}, scale,
        together({bezierTo(1, first, second, to), sequence({delay(0.7f), scaleTo(0.3f, 0.2f)})}), owed);
}

// The leading :: picks the free function of the same name, which also takes how far to push;
// without it the name would mean this member.
Vec2 FieldRoof::KnapsackControlPoint(Vec2 from, Vec2 to) { return drawnControlPoint(from, to, ::KnapsackControlPoint); }
Vec2 FieldRoof::evening_peTea(Vec2 from, Vec2 to) { return drawnControlPoint(from, to, ::evening_peTea); }
