// One row for each thing that can lie on a bubble: when it is there, how it looks, and how it goes.
#include "game/bubbles/overlays.h"

#include "engine/chance.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "game/bubbles/gem_face.h"
#include "game/bubbles/look.h"
#include "game/events/level_tickets.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using I = BubbleItems;
using B = RelaxBubbleWhen;

// One row of the table. The form decides everything: from 0 to another number the node is made,
// between two other numbers show runs again, and back to 0 the node is taken away. A row names
// either a look to load or a make function.
struct Overlay {
    const char* name;       // of its node below the body
    int (*form)(const B&);  // 0: not there; the other numbers tell how it looks
    Look look = {};
    std::unique_ptr<Node> (*make)(B&) = nullptr;  // in place of a file
    int z = 0;
    void (*show)(B&, Node&) = nullptr;  // when it comes, and when its form changes
    struct {                            // what is seen and heard when it goes
        const char* layout = nullptr;
        int frames = 60;
        const char* sound = nullptr;
        bool onBoard = false;  // it stays when the bubble goes
    } broken = {};
    void (*fallOff)(B&) = nullptr;  // or this
    bool above = false;             // above all neighbours
    bool below = false;             // under all of them
    // With this set, a form that falls back to 0 is ignored: the node stays and show isn't called.
    bool stays = false;             // until the bubble goes
    // Rows with this flag must stand together at the end of the table, because reconcile stops at
    // the first one when the bubble isn't coloured.
    bool normalOnly = false;
};

// Fixing the item at compile time gives a plain function pointer, which is all that form can hold.
template <int Item>
int item(const B& b) {
    return b.items[Item];
}

void showChild(Node& node, std::string_view child, bool shown) {
    if (Node* part = node.child(child)) part->setVisible(shown);
}

void showPicture(Node& node, std::string_view child, const std::string& picture) {
    if (auto* sprite = node.as<Sprite>(child)) sprite->setPicture(picture);
}

void showDouble(Node& node, bool two) {
    showChild(node, "single", !two);
    showChild(node, "double", two);
}

void showShots(B& b, Node& coin) {
    const bool more = b.plusMinusValue > 0;
    showChild(coin, "green", more);
    showChild(coin, "red", !more);
    // to_string writes a minus but no plus, so the plus is added here: 3 shows as "+3" and -2 as
    // "-2".
    setTeamworkString(coin.as<Label>("shots"), (more ? "+" : "") + std::to_string(b.plusMinusValue));
}

// A coin with another number on each side.
void turnShots(B& b, Node& node) {
    Node* coin = node.child("coin");
    if (!coin) return;
    // An empty text means the coin has just come, so its first number appears without a flip.
    if (const auto* shots = coin->as<Label>("shots"); !shots || shots->text().empty()) return showShots(b, *coin);
    // The coin narrows to nothing, changes its number while it can't be seen, and opens again. The
    // number is read at that moment, so if the value changes again during the first 0.15 seconds,
    // the later one is shown.
    coin->run(sequence({ease(Ease::SineIn, scaleTo(0.15f, 0, 1)), call([&b, coin] { showShots(b, *coin); }),
                        ease(Ease::BackOut, scaleTo(0.25f, 1))}));
}

void showVineChain(B& b, Node& node) {
    constexpr int turns[] = {0, 180, 120, 60, 300, 240};  // for each two codes from 211 on
    bool link = b.vineCode >= 211 && b.vineCode <= 222, head = b.vineCode == 210;
    // Two neighbouring codes share an angle and differ in which side is drawn. Codes 215 and 216
    // both give index 2, so 120 degrees; 215 shows "link" and 216 "link_back". Code 210 is the
    // head at 0 degrees, and any other code hides all three parts.
    node.setRotation(static_cast<float>(link ? turns[(b.vineCode - 211) / 2] : head ? 0 : 120));
    showChild(node, "blossom", head);
    showChild(node, "link", link && b.vineCode % 2 == 1);
    showChild(node, "link_back", link && b.vineCode % 2 == 0);
}

// The form is the subKind itself, so a chain that only turns within its group, from 16 to 17 say,
// still counts as changed and is drawn again.
int ironChain(const B& b) {
    constexpr int groups[] = {16, 19, 35, 38, 44, 47};  // each lies flat, turned right, turned left
    for (int first : groups)
        if (b.subKind >= first && b.subKind < first + 3) return b.subKind;
    return 0;
}

void showIronChain(B& b, Node& node) {
    struct Group {
        int first;
        const char* picture;
    };
    // Must run from the highest start down, because the search takes the first group that starts
    // at or below subKind. For 39 that is 38, with a turn of 60 degrees. The search can't fail,
    // since ironChain gives 0 for numbers outside the groups and show isn't called then.
    constexpr Group groups[] = {{47, "sche_allocator"}, {44, "sche_passenger"}, {38, "sche_resolve"},
                                {35, "sche_yellow"},    {19, "sche_crazy"},     {16, "sche_shine"}};
    const Group& group =
        *std::find_if(std::begin(groups), std::end(groups), [&](const Group& g) { return b.subKind >= g.first; });
    constexpr float turns[] = {0, 60, -60};
    showPicture(node, "links", std::string("parallel/june/pepper/") + group.picture + ".png");
    node.setRotation(turns[b.subKind - group.first]);
}

void showGearTrack(B& b, Node& node) {
    // The row lies below all bubbles, so node is the ApartFromBubble wrapper and the track is its
    // first child.
    Node& track = *node.children()[0];
    // Whether another gear stands within so many degrees of this place on the rim; 0 is the top.
    const auto open = [&b](int place, double within) {
        // Bit n of count stands for a neighbour at 90 + 60 * n degrees on the rim. The remainder
        // folds the difference into -180 to 180, so place 30 and side 5, which differ by -360,
        // count as the same spot.
        for (int side = 0; side < 6; ++side)
            if (b.count >> side & 1 && std::fabs(std::remainder(place - 90 - 60 * side, 360)) <= within) return true;
        return false;
    };
    // Rim pieces have their middles at 10, 30, 50 degrees and so on. With only bit 0 set, the
    // pieces from 30 to 150 degrees, rim1 to rim7, give way to the neighbour.
    for (int i = 0; i < 18; ++i) showChild(track, "rim" + std::to_string(i), !open(20 * i + 10, 60));
    for (int i = 0; i < 6; ++i) {
        const std::string arrow = "arrow" + std::to_string(i);
        showPicture(track, arrow, b.turnDir < 0 ? "level/gear_arrow_back.png" : "level/gear_arrow.png");
        // Arrows stand 60 degrees apart and the limit of 30 is inclusive, so a single neighbour at
        // 90 degrees hides both arrow1 at 60 and arrow2 at 120.
        showChild(track, arrow, !open(60 * i, 30));
    }
}

void showLantern(B& b, Node& node) {
    // A colour off the palette leaves the lamp's picture as it was.
    if (!BubbleColors::onPalette(b.colour)) return;
    showPicture(node, "lamp/lamp_picture", B::lanternPicture(b.colour));
}

void showGlowworms(B& b, Node& node) {
    // Starts from the number of worms already there, so a higher count adds the missing ones
    // without disturbing the others. The third worm, with i = 2, sits at 100 degrees.
    for (int i = static_cast<int>(node.children().size()); i < b.glowwormCount; ++i) {
        auto worm = Skeleton::create("new_work/new_delegation/elves.skel");
        if (!worm) return;
        worm->setRotation(static_cast<float>(i) * 50);
        worm->setAnimation(chance::rand() % 2 ? "idle_3" : "idle_2", true);
        ownPace(*worm);
        node.add(std::move(worm), 0, "elves" + std::to_string(i));
    }
}

// A sign on the bubble that glints now and then, or, in every other ten levels, a face that acts.
std::unique_ptr<Node> makeGem(B& b) {
    if (LevelXmlSyntax::isBusinessMode()) return NodePandaNewspaperMenu::create(b.colour);
    auto gem = std::make_unique<Node>();
    gem->make<Sprite>("parallel/june/comm_breakpoint.png")->setAnchor({0.5f, 0.5f});
    auto glint = Skeleton::create("new_work/new_cake/gemstone_light.skel");
    if (!glint) return gem;
    Skeleton* light = gem->add(std::move(glint));
    ownPace(*light);
    light->setVisible(false);
    // A remainder of 0 gives 3.1 seconds between glints and one of 29 gives 6. The pause is drawn
    // once for each gem and then kept, which lets neighbouring gems drift apart.
    float pause = 3.1f + 0.1f * static_cast<float>(chance::rand() % 30);
    // The light begins hidden and is shown just before its animation starts. That animation
    // doesn't loop, so it has to be started anew in each round.
    light->run(forever(sequence({delay(pause), show(), callWithNode([](Node& n) {
                                     static_cast<Skeleton&>(n).setAnimation("animation", false);
                                 }),
                                 delay(0.833333f), hide()})));
    return gem;
}

// The form is the colour, so this runs when the colour changes. Only the face depends on it; the
// plain sign fails the cast and stays as it is.
void showGem(B& b, Node& node) {
    if (auto* face = dynamic_cast<NodePandaNewspaperMenu*>(&node)) face->changeMap(b.colour);
}

// Beside the sign in the bubble's middle.
std::unique_ptr<Node> makeTicket(B& b) {
    auto badge = std::make_unique<Node>();
    auto* glow = badge->make<Sprite>("parallel/june/comm_modeling.png");
    glow->setPosition(20, -24);
    // b.ticket is read without a check, while the row's form looks only at the count. Whoever
    // raises tickets above 0 must have set ticket first.
    auto* ticket = badge->make<Sprite>(b.ticket->picture);
    ticket->setPosition(20, -24);
    ticket->setScale(0.68f);
    return badge;
}

std::unique_ptr<Node> makeCloudCover(B& b) {
    // Made transparent and at half size, the state of a cloud that is off, so that the first show
    // can fade and grow it from there.
    auto cover = std::make_unique<Sprite>(b.size == 3 ? "level/cloud_cover.png" : "level/cloud_cover_small.png");
    cover->setAnchor({0.5f, 0.5f});
    cover->setOpacity(0);
    cover->setScale(0.5f);
    return cover;
}

// The net tumbles off the bottom of the screen.
void dropNet(B& b) {
    // The falling net is a fresh copy on the board, because take has already removed the one on
    // the body. Being the board's child, it doesn't depend on the bubble to finish its fall, and
    // it removes itself at the end. Without a parent nothing is seen or heard.
    Node* board = b.parent();
    auto net = loadLayout("bubbles/net.csb");
    if (!board || !net) return;
    playSoundHit("ob_dri_chance", false);
    Node* falling = board->add(std::move(net), 5);
    falling->setScale(b.scaleX());
    falling->setPosition(b.position());
    falling->run(sequence({tumble(b.position(), 150, chance::rand), removeSelf()}));
}

// A row's index is its identity while the game runs: it is the bit in shownRows_ and the key in
// shown_. Sharing a name, as the two bee cells do, is therefore no problem to the bookkeeping.
const Overlay kOverlays[] = {
    {.name = "cover",
     .form = item<I::Cover>,
     .look = {"bubbles/cover.csb"},
     .z = 1,
     .broken = {.layout = "bubbles/cover_breaks.csb", .frames = 35}},
    {.name = "BubbleTopBeeCell", .form = item<I::BeeCellA>, .look = {"bubbles/bee_cell.csb"}, .z = 1},
    {.name = "BubbleTopBeeCell", .form = item<I::BeeCellB>, .look = {"bubbles/bee_cell_dark.csb"}, .z = 1},
    {.name = "TopIce",
     .form = item<I::Ice>,
     .look = {"bubbles/ice.csb"},
     .z = 1,
     .broken = {.layout = "bubbles/ice_breaks.csb", .sound = "ob_hea_winter"}},
    {.name = "TopDirt",
     .form = [](const B& b) -> int { return b.dirt; },
     .look = {"bubbles/dirt.csb"},
     .z = 1,
     .broken = {.layout = "parallel/fram_blue.csb", .sound = "ob_bor_teach"}},
    {.name = "TopChain",
     .form = [](const B& b) -> int { return b.chained; },
     .look = {"bubbles/chain.csb"},
     .z = 1,
     .broken = {.layout = "bubbles/chain_breaks.csb"}},
    {.name = "TopLayerChain",
     .form = [](const B& b) { return b.chainLayers; },
     .look = {"bubbles/layers.csb"},
     .z = 1,
     .show = [](B& b, Node& n) { showDouble(n, b.chainLayers == 2); },
     .broken = {.layout = "bubbles/layers_break.csb"}},
    {.name = "TopWater",
     .form = item<I::Water>,
     .look = {"bubbles/water.csb"},
     .z = 1,
     .broken = {.layout = "bubbles/water_breaks.csb"}},
    {.name = "TopRainbowSlime",
     .form = item<I::RainbowSlime>,
     .look = {"bubbles/slime.csb"},
     .z = 1,
     .broken = {.layout = "bubbles/slime_breaks.csb"}},
    {.name = "TopRope",
     .form = [](const B& b) { return std::max(0, b.ropeState); },
     .look = {"bubbles/rope.csb"},
     .z = 3,
     .show = [](B& b, Node& n) { showDouble(n, b.ropeState == 2); },
     .broken = {.layout = "parallel/fram_happily.csb", .onBoard = true}},
    {.name = "pointer",
     .form = [](const B& b) { return b.pointerDir + 1; },
     .look = {"bubbles/pointer.csb", nullptr, 0, 120},
     .z = 3,
     .show =
         [](B& b, Node& n) {
             // Direction -1 gives form 0, so no pointer. Directions 0 to 5 index the table, 2
             // meaning 120 degrees; a higher one keeps the rotation the node has.
             constexpr float turns[] = {180, 0, 120, -60, 60, -120};
             if (b.pointerDir < 6) n.setRotation(turns[b.pointerDir]);
         }},
    {.name = "shield",
     .form = [](const B& b) { return b.shieldAngle + 1; },
     .look = {"bubbles/shield.csb"},
     .z = 3,
     .show =
         [](B& b, Node& n) {
             // The form is the angle plus 1, so each new angle calls this, but an action that is
             // already turning the shield is left to finish.
             if (!n.hasActions()) n.setRotation(static_cast<float>(b.shieldAngle));
         }},
    {.name = "panda",
     .form = item<I::PandaBall>,
     .look = {"new_work/new_bus/Spine_Ball_panda.skel"},
     .z = 3,
     .show =
         [](B& b, Node& n) {
             // The closed ball loops its animation; the open one plays its own once.
             bool open = b.pandaBallState == 1;
             static_cast<Skeleton&>(n).setAnimation(open ? "idle02" : "idle01", !open);
         }},
    {.name = "TopHelmet",
     .form = item<I::Helmet>,
     .look = {"new_work/new_classify/casque.skel"},
     .z = 3,
     .show =
         [](B& b, Node& n) {
             // This changes the bubble as well as the look: helmetOpen is reset so that the state
             // agrees with the closing animation.
             static_cast<Skeleton&>(n).setAnimation("close", false);
             b.helmetOpen = 0;
         }},
    {.name = "TopNet", .form = item<I::Net>, .look = {"bubbles/net.csb"}, .z = 3, .fallOff = dropNet},
    {.name = "TopMinus2",
     .form = [](const B& b) -> int { return b.minus2; },
     .look = {"bubbles/minus2.csb"},
     .stays = true},
    {.name = "TopPlus2",
     .form = [](const B& b) -> int { return b.plus2; },
     .look = {"bubbles/plus2.csb"},
     .stays = true},
    {.name = "TopPlusMinusChange",
     .form = [](const B& b) { return b.plusMinusValue; },
     .look = {"bubbles/plus_minus.csb"},
     .show = turnShots,
     .stays = true},
    {.name = "TopVineChain",
     .form = [](const B& b) { return b.vineCode + 1; },
     .look = {"bubbles/vine_chain.csb"},
     .z = 1,
     .show = showVineChain},
    {.name = "TopFly",
     .form = [](const B& b) { return !b.items[I::Fly]   ? 0
                                     : b.linkState == 1 ? 1
                                                        : 2; },
     .look = {"new_work/new_improve/TopFly.skel"},
     .show =
         [](B& b, Node& n) {  // they flap while nothing holds the bubble
             // The row is above its neighbours, so n is the wrapper and the skeleton is its first
             // child. Rows that sit on the body cast n itself.
             static_cast<Skeleton&>(*n.children()[0]).setAnimation(b.linkState == 1 ? "idle" : "up_go", true);
         },
     .above = true},
    {.name = "TopSnowMonster",
     .form = item<I::SnowMonster>,
     .look = {"new_work/new_initialize/SnowMonster.skel", "snow_monster"},
     .above = true},
    {.name = "TopOctopus",
     .form = item<I::Octopus>,
     .look = {"new_work/new_initialize/octopus.skel", "octopus"},
     .above = true},
    {.name = "TopCloudCover",
     .form = [](const B& b) { return b.type == BubbleTypes::BlackCloud ? 2 * b.size + b.on : 0; },
     .make = makeCloudCover,
     .show =
         [](B& b, Node& n) {
             // The form is twice the size plus on, which keeps the pairs apart: size 3 gives 6
             // when off and 7 when on. A change in either starts this fade and scaling.
             Node& cover = *n.children()[0];
             cover.run(together({fadeTo(0.4f, b.on ? 240 : 0), ease(Ease::BackOut, scaleTo(0.4f, b.on ? 1 : 0.5f))}));
         },
     .above = true},
    {.name = "TopGearTrack",
     .form = [](const B& b) { return b.type == BubbleTypes::Gear ? 1 + b.count : 0; },
     .look = {"bubbles/gear_track.csb"},
     .show = showGearTrack,
     .below = true},
    {.name = "TopBeetles", .form = item<I::Beetles>, .look = {"new_work/new_snowy/golden_beetles.skel", "idle"}},
    {.name = "TopAlien",
     .form = [](const B& b) { return !b.items[I::Alien]   ? 0
                                     : b.alienVariant > 0 ? 1
                                                          : 2; },
     .look = {"new_work/new_temporary/alien_monster.skel"},
     .show =
         [](B& b, Node& n) {
             // The form tells just two cases apart, so a change from one positive variant to
             // another doesn't restart the animation.
             static_cast<Skeleton&>(n).setAnimation(b.alienVariant > 0 ? "idle1" : "idle2", true);
             ownPace(n);
         }},
    {.name = "TopTicket", .form = [](const B& b) -> int { return b.tickets > 0; }, .make = makeTicket},

    {.name = "TopMerge",
     .form = [](const B& b) { return b.secondColour; },
     .look = {"bubbles/second.csb"},
     .show = [](B& b, Node& n) { showPicture(n, "second", B::ParameterizeBubbleSubSellPath(b.secondColour)); },
     .normalOnly = true},
    {.name = "TopLantern",
     .form = [](const B& b) { return b.lantern && !b.dirt ? b.colour : 0; },
     .look = {"bubbles/lantern.csb", nullptr, 0, 120},
     .show = showLantern,
     .stays = true,
     .normalOnly = true},
    {.name = "gem",
     .form = [](const B& b) { return b.items[I::Gem] ? b.colour : 0; },
     .make = makeGem,
     .show = showGem,
     .normalOnly = true},
    {.name = "TopGlowworms",
     .form = [](const B& b) { return b.items[I::Cover] ? 0 : b.glowwormCount; },
     .make = [](B&) { return std::make_unique<Node>(); },
     .show = showGlowworms,
     .normalOnly = true},
    {.name = "TopCrown", .form = item<I::Crown>, .look = {"bubbles/crown.csb"}, .stays = true, .normalOnly = true},
    {.name = "TopVine",
     .form = [](const B& b) { return std::max(0, b.topVineState); },
     .look = {"bubbles/vine.csb"},
     .show = [](B& b, Node& n) { timelineOn(n, "bubbles/vine.csb")->hold(b.topVineState * 20); },
     .normalOnly = true},
    {.name = "TopFillBooster",
     .form = [](const B& b) -> int { return b.fillBooster; },
     .look = {"bubbles/fill.csb"},
     .stays = true,
     .normalOnly = true},
    {.name = "TopIronChain",
     .form = ironChain,
     .look = {"bubbles/iron_chain.csb"},
     .show = showIronChain,
     .normalOnly = true},
};
// reconcile, add and take shift a 64-bit one by the row's index, and a shift of 64 or more would
// be undefined.
static_assert(std::size(kOverlays) <= 64, "a bit for each row");

// Sits on the layer above or below all bubbles; follows its own, and goes with it.
class ApartFromBubble : public Node {
public:
    // Follows once right away, so that the look is in place before the first update.
    ApartFromBubble(B& bubble, std::unique_ptr<Node> look) : bubble_(&bubble) {
        add(std::move(look));
        setUpdating(true);
        follow(bubble);
    }
    void update(float) override {
        if (B* bubble = bubble_.get())
            follow(*bubble);
        else
            remove();
    }

private:
    void follow(const B& bubble) {
        // The body's offset is measured inside the bubble, so it has to be scaled to fit the
        // layer: an offset of 4 at scale 0.5 moves the look by 2.
        Vec2 wobble = bubble.bodyNode ? bubble.bodyNode->position() : Vec2{};
        setPosition(bubble.position() + wobble * bubble.scaleX());
        setScale(bubble.scaleX());
        // A gear's track looks the same after each sixth of a turn.
        const float turned = bubble.bodyNode ? std::remainder(bubble.bodyNode->rotation(), 60.0f) : 0;
        // The body's rotation is folded into -30 to 30 degrees, so 70 becomes 10 and 50 becomes
        // -10. This holds for everything in a wrapper, so the looks above the bubbles never lean
        // further than that with the body.
        setRotation(bubble.rotation() + turned);
        setVisible(bubble.visible());
    }
    Handle<B> bubble_;
};

}  // namespace

// Compares the forms with the rows already shown and makes, changes or takes nodes to match.
// Calling it again with the same state changes nothing, apart from trying once more the rows that
// had no layer to go on.
void BubbleOverlays::reconcile(B& bubble) {
    for (std::size_t i = 0; i < std::size(kOverlays); ++i) {
        const Overlay& row = kOverlays[i];
        if (row.normalOnly && !bubble.coloured_) return;  // the rest of the table
        const std::uint64_t bit = std::uint64_t{1} << i;
        const int form = row.form(bubble);
        const bool there = bubble.shownRows_ & bit;
        // Two cases need no work: a row that is absent and stays absent, and one that is shown but
        // may not leave before its bubble.
        if (form == 0 && (!there || row.stays)) continue;
        if (!there)
            add(bubble, i, form);
        else if (form == 0)
            take(bubble, i);
        else
            change(bubble, i, form);
    }
}

// The row must be shown already, as the result of the search isn't checked. The reference points
// into a vector, so it doesn't outlast an add or a take.
B::Shown& BubbleOverlays::shown(B& bubble, std::size_t row) {
    return *std::find_if(bubble.shown_.begin(), bubble.shown_.end(), [row](const auto& s) { return s.row == row; });
}

void BubbleOverlays::add(B& bubble, std::size_t i, int form) {
    const Overlay& row = kOverlays[i];
    const bool apart = row.above || row.below;
    Node* layer = row.above ? B::nodeTopRoot.get() : row.below ? B::nodeBottomRoot.get() : bubble.bodyNode;
    // The row's bit stays clear, so a later reconcile tries again.
    if (!layer) return;  // not on a board
    std::unique_ptr<Node> look = row.make ? row.make(bubble) : makeLook(row.look);
    // An empty node stands in for a look that couldn't be made. The row then counts as shown, and
    // the file isn't loaded again at each reconcile.
    if (!look) look = std::make_unique<Node>();
    if (apart) look = std::make_unique<ApartFromBubble>(bubble, std::move(look));
    Node* node = layer->add(std::move(look), row.z, row.name);
    // Runs once the node is in the tree, and gets the wrapper rather than the look for rows above
    // or below the bubbles.
    if (row.show) row.show(bubble, *node);
    bubble.shown_.push_back({i, form, node});
    bubble.shownRows_ |= std::uint64_t{1} << i;
}

void BubbleOverlays::change(B& bubble, std::size_t i, int form) {
    B::Shown& now = shown(bubble, i);
    // An unchanged form ends here, so that redraws don't restart animations.
    if (now.form == form) return;
    now.form = form;
    // The node may have gone by other means, so the handle is checked; the new form is recorded
    // either way.
    if (Node* node = now.node.get(); node && kOverlays[i].show) kOverlays[i].show(bubble, *node);
}

void BubbleOverlays::take(B& bubble, std::size_t i) {
    const Overlay& row = kOverlays[i];
    B::Shown& gone = shown(bubble, i);
    if (Node* node = gone.node.get()) node->remove();
    // Moving the last entry into the gap avoids shifting the rest, and the order doesn't matter
    // because entries are found by row. After the pop, gone must not be used any more.
    std::swap(gone, bubble.shown_.back());
    bubble.shown_.pop_back();
    bubble.shownRows_ &= ~(std::uint64_t{1} << i);

    // The entry and the bit are cleared before anything is played, so the row already counts as
    // absent when the effects start.
    if (row.fallOff) row.fallOff(bubble);
    const auto& broken = row.broken;
    // The sound comes before the check for a layout, so a row can have a sound alone.
    if (broken.sound) playSoundHit(broken.sound, false);
    if (!broken.layout) return;
    // On the board the effect needs the bubble's position and outlives it; on the body it sits at
    // the origin and goes with the bubble.
    Node* place = broken.onBoard ? bubble.parent() : bubble.bodyNode;
    Vec2 at = broken.onBoard ? bubble.position() : Vec2{};
    showMotionEffect(place, broken.layout, broken.frames, at.x, at.y, 0);
}
