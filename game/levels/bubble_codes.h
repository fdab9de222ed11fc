// The numbers that level files, the board and the bubbles share: goals, colours, kinds.
#pragma once

// Each is a scope for plain ints, as the numbers also come from files and go into them.
struct LevelMode {
    enum : int {
        ClearBubbles,
        CloudPath,
        CollectGems,
        ClearBossMirrors,
        BossFight,
        CollectEggs,
        FreeCentre,
        OctopusBoss,
        Count
    };
};

struct BubbleColors {
    enum : int { None, Red, Yellow, Green, Blue, Purple, Pink, Orange, Cyan, Special, Fire, Rainbow };
    static constexpr bool onPalette(int colour) { return colour >= Red && colour <= Cyan; }  // with pictures of its own
    // In the names of pictures, layouts and skins; red for one that has none.
    static constexpr const char* name(int colour) {
        constexpr const char* names[] = {"red", "yellow", "green", "blue", "purple", "pink", "orange", "cyan"};
        return names[onPalette(colour) ? colour - Red : 0];
    }
};

struct BubbleTypes {
    enum : int {
        Empty,
        Normal,
        Block,
        BombBall,
        FireBall,
        MagicBall,
        RainbowBall,
        WaterBall,
        GreenBall,
        BirdBall,
        RewardEgg,  // 10
        Blank,
        Arrow,
        BlueBall,
        ColourBottle,
        Passable,
        Leaf,
        ColourSplash,
        Breakable,
        PlusMinus,
        Worm,  // 20
        PlusFive,
        PlusThree,
        FrostBlank,
        Spike,
        SolidBlock,
        Bouncer,
        Chameleon,
        MatchTrigger,
        Cloud,
        MeterDrain,  // 30
        BoosterBox,
        BlackCloud,
        Cannon,
        Thorn,
        CountDown,
        Mimic,
        VineSpreader,
        Gear,
        CrackBlock,
        Rotator,  // 40
        Shifter,
        GlassCluster,
        Balloon,
        Fan,
        Rocket,
        Exploder,
        ExploderTail,
        BossMirror,
        Surround,
        Spinner,  // 50
        Paint,
        GlowwormBox,
        GlowwormBoxTriple,
        ChargeOrb,
        Boss,
        BossBody,
        Skull,
        Fireworks,
        Bubblifier,
        Villain,  // 60
        BlackHole,
        MonsterHead,
        FairyBunch,
        Cauldron,
        BottleElves,
        ManEater,
        IceBall,
        BlastShot,
        Bee,
        Broom,  // 70
        ColourCatcher,
        TwoHitBlock,
        DualColor,
        Wall,
        Count
    };
};

// What a level file can put on top of a bubble.
struct BubbleItems {
    enum : int {
        Fly = 0,
        Gem = 1,
        Cover = 2,
        Ice = 3,
        Net = 5,
        Glowworms = 11,
        RandomColour = 12,
        RandomSecondColour = 13,
        PandaBall = 14,
        SnowMonster = 15,
        Octopus = 16,
        Crown = 17,
        Helmet = 18,
        Beetles = 19,
        BeeCellA = 20,
        BeeCellB = 21,
        Alien = 22,
        Water = 23,
        RainbowSlime = 24,
        Count = 26
    };
};
