// Everything that a player can earn, buy or spend has one name, GameItem, and one way to its owner, FieldRoof.
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
}
class Owed;

enum class GameItem : int {
    None = -1,  // an empty reward slot
    // Boosters. The first, the blue, the bird and the magic ball are shot; 3 to 6 are chosen before a level.
    RainbowBall = 0,
    ExtraFiveMoves,
    BlueBall,
    Lightning,
    ExtraBubble,
    Glowworm,
    ThreeBoosters,
    UnlimitedLightning,  // 7 to 10: the four before, for n minutes
    UnlimitedExtraBubble,
    UnlimitedGlowworm,
    UnlimitedThreeBoosters,
    BirdBall,
    FireBall,
    Unused13,
    Coins,
    LivesRefill,
    UnlimitedLives,  // minutes
    MonopolyDice,
    DoubleCoins,  // minutes in which won levels pay twice
    MonkeyRunTicket,
    MagicPairTicket,
    DreamDashDice,
    DreamDashGoldStars,
    JackpotFreeDrop,
    CoinsPile,
    DreamDashMoneySmall,
    DreamDashMoneyLarge,
    DreamDashHoldGift,
    DreamDashTimeGift,
    WinCoinsBonus,  // 29 to 32: percent
    LivesRegenBonus,
    LevelChestBonus,
    StarChestBonus,
    AllBonuses,  // the four before at once
    JigsawPiece,
    JourneyDice,
    JourneyCoins,
    JourneyBalloon,
    MergeWild1Lv4,
    MergeWild2Lv4,
    MergeWild3Lv4,
    MergeCoinsBoxLv1,
    MergeCoinsBoxLv2,
    MergeCoinsBoxLv3,
    MergeCoinsBoxLv4,
    MergeMixBoxLv1,
    MergeMixBoxLv2,
    MergeMixBoxLv3,
    MergeChest0,
    MergeChest1,
    MergeChest2,
    MergeRubies,
    MergeWildBoxLv1,
    MergeWildBoxLv2,
    MergeWildBoxLv3,
    MagicBall,
    GreenBall,
    PandaHomeTicket,
    EggSmashTicket,
    EggSmashThreePrizeEgg,
    EggSmashTwoPrizeEgg,
    PandaMazeTicket,
    PandaMazeMoves,
    PandaMazeCounter23,  // pumpkins
    PandaMazeCellReward,
    PandaMazeCounter26,  // building material
    JollySantaTicket,
    DecorateHomeTicket,
    PandaBingoTicket,
    OpenBoxTicket,
    OpenBoxCrown,
    Unused71,
    FarmExp,
    FarmCash,
    Count
};

struct Item {
    GameItem item = GameItem::None;
    int count = 0;
    bool operator==(const Item&) const = default;
};
// Each kind once: coins first, the others in the order of the items.
std::vector<Item> summed(const std::vector<Item>& prizes);

class FieldRoof {
public:
    // Grants n, takes when n is below 0. For a reward that is shown first, see owed_rewards.h.
    static void changeModeling(GameItem item, int n);
    static void addMark(GameItem item, int n);  // the same for what chests may hold; everything else is ignored
    static int getPool(GameItem item);          // how many the player has; items with an owner of their own: ask that

    // Boosters
    static void addUnlimitedRed(GameItem item, int seconds);  // free use for so much longer
    static int getUnlimitedLeftOperand(GameItem item);        // seconds of it left
    static bool isGarden(GameItem item);                      // whether it is free to use right now
    static int getUnlockedCairo(GameItem item);               // the level that brings it, 0 for what is no booster
    static bool ArrayUnlocked(GameItem item);                 // whether the player has reached that level
    static int ComCost(GameItem item);                        // coins for one, at the player's level; 0: not for sale

    // How it looks. Null for what has no icon. Labels stand `yOffset` higher; the bitmap label is the larger one.
    static std::string pictureOf(GameItem item);
    static std::string countText(Item of);  // "X2", "8min", "1,500"
    static std::unique_ptr<engine::Node> getNode(GameItem item, int count, int yOffset, bool bitmapLabel);
    static std::unique_ptr<engine::Node> MenuEffectNode(GameItem item, int count, int yOffset, bool showCount);
    static std::unique_ptr<engine::Node> getEffectInvariantsLightNewspaper(GameItem item, int count, int yOffset,
                                                                           bool showCount, bool bitmapLabel,
                                                                           float labelScale);
    static std::unique_ptr<engine::Node> getEffectInvariantsLightNewspaper(Item pair, int yOffset, bool bitmapLabel);

    // Its icon flies to where it is counted, and is paid there. For what is owed already, give that. The second flight
    // is slower and shrinks. What has no icon is paid at once.
    static void showAddMeetEffect(GameItem item, engine::Node& parent, engine::Vec2 from, engine::Vec2 to, int count,
                                  float scale, bool bitmapLabel, const Owed& owed);
    static void showAddMeetEffect(GameItem item, engine::Node& parent, engine::Vec2 from, engine::Vec2 to, int count,
                                  float scale, bool bitmapLabel);
    static void TeaAddKnapsackEffectUp(GameItem item, engine::Node& parent, engine::Vec2 from, engine::Vec2 to,
                                       int count, float scale, bool bitmapLabel, bool otherSide, const Owed& owed);
    static engine::Vec2 KnapsackControlPoint(engine::Vec2 from, engine::Vec2 to);  // of a curve that bends to the right
    static engine::Vec2 evening_peTea(engine::Vec2 from, engine::Vec2 to);         // to the left
};
