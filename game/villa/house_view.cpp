/*
 * Runs a house in which furniture is bought piece by piece with stars. A tap on the mark or on the
 * next piece opens the price, and buy() pays, lets the stars fly, reveals the piece and, after a
 * short look, continues in goOn(). That either prepares the next piece or, once the house is
 * complete, gives the gift and leaves for the next house. The purchase is booked before anything
 * moves, so every later step already counts the new piece. showBought() has to run before look(),
 * because the friend's place is chosen from the pictures then visible.
 */
#include "game/villa/house_view.h"

#include "engine/chance.h"
#include "engine/label.h"
#include "engine/meant.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/claimed_rewards.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/villa/house_list.h"
#include "game/villa/stars_that_pay.h"

#include <algorithm>
#include <ranges>
#include <utility>

using namespace engine;

namespace {

constexpr char kNext[] = "villa/next_piece.csb";

// Of walls, floors and the like one sees a sample.
void showPiece(Sprite& picture, int house, int piece, Size room) {
    fit(picture, "villa/house_" + std::to_string(house) + "/" + twoDigits(piece) + ".png", room);
    const Size size = picture.size();
    // Only for pictures more than 2.5 times as wide as high. One of 800 by 200 for a space of 170
    // by 84 gets scale 0.336, is then about 269 wide, and shows 63 percent of its width.
    if (size.width > 2.5f * size.height) picture.setScale(std::min(1.0f, 0.8f * room.height / size.height));
    const float part = std::min(1.0f, room.width / (size.width * picture.scaleX()));
    picture.setShownPart(part);
    // Half of the shown share, so that what is seen is centred rather than the whole picture.
    picture.setAnchor({part / 2, 0.5f});
}

void tellOfTooFewStars(Node& over) {
    show<EventNotice>(over, "VillaNotEnoughStars", EventPage{.layout = "villa/no_stars.csb", .confirmed = [] {
                                                                 WayToMap::TakeawayLayer(ELayers::LevelStart);
                                                             }});
}

}  // namespace

// The saved index is forced into the range of houses, since it picks the layout and the pictures.
HouseView::HouseView() : house_(std::clamp(GameBasketballLayer::m_petIndex, 0, houses::kHouses - 1)) {
    setName(kName);
    ComparativeFarmEulerianCount::canPay = [] { return houses::affordable(GameBasketballLayer::m_petIndex) > 0; };
    content_ = zoom_->make<Node>();
    room_ = content_->make<HouseRoom>(house_);
    landSize_ = room_->size();
    // Puts the middle of the room at the origin of the content; look() works out its shift from
    // that.
    room_->setPosition({-landSize_.width / 2, -landSize_.height / 2});
    friend_ = room_->floor().make<HouseFriend>(house_, *room_);
    next_ = room_->add(layoutOrNothing(kNext), 0, "next_piece");
    timelineOn(*next_, kNext)->play(0, 60, true);
    setTeamworkString(part<Label>(*next_, "stars"), std::to_string(GameBasketballLayer::buildXmlStarCount()));
    // Looks up parts of the next-piece layout and the friend, so both have to be there already.
    bindButtons();
    room_->showBought();
    placeMark();
    look(0);
    mapShows = false;  // what the last map showed is over
}

void HouseView::bindButtons() {
    // In the third and the fifth house only the button buys; the board shows its price once more.
    const bool boardBuys = house_ != 2 && house_ != 4;
    const std::function<void()> buys = touch::whenMeant([this] { buy(); }), opens = [this] { openPrice(); };
    buttons_ = {{part(*next_, "buy"), buys},
                {part(*next_, "board"), boardBuys ? buys : opens},
                {part(*next_, "mark"), opens},
                {friend_, [this] { friend_->updateUserDes(); }, [this](Vec2 by) { friend_->carry(by); },
                 [this] { friend_->putDown(); }}};
    // What lies in front is hit first. What reaches from wall to wall is the room itself.
    for (const HouseRoom::Picture& each : room_->pictures() | std::views::reverse)
        if (each.node->size().width < landSize_.width)
            buttons_.push_back({each.node, [this, &each] { tapFurniture(each); }});
}

void HouseView::showPress(Node& button, bool down) {
    if (&button == friend_) return friend_->setSqueeze(down ? 0.95f : 1);
    // Null for anything that is not furniture; such buttons get the ordinary press of the window.
    const HouseRoom::Picture* furniture = room_->pictureOf(button);
    furniture ? room_->darken(*furniture, down) : LandWindow::showPress(button, down);
}

void HouseView::tapFurniture(const HouseRoom::Picture& tapped) {
    room_->bounce(tapped);
    // True for the pale picture and also for the old one it will replace, as both carry the next
    // piece's number. In a complete house nothing matches.
    const bool next = tapped.piece == houses::bought(house_);
    next ? openPrice() : closePrice();
}

void HouseView::look(float seconds) {
    // A complete house has no next piece, so the view goes to the last one.
    const int piece = std::min(houses::bought(house_), houses::pieces(house_) - 1);
    const Vec2 middle{landSize_.width / 2, landSize_.height / 2};
    // Moves the mark to the middle of the screen, as far as the room reaches. In a room of 1400 by
    // 1200, a mark at (900, 500) asks for a shift of (-200, 100).
    const Vec2 from = content_->position(), to = reachable(middle - room_->mark(piece));
    const Size screen = screenSize();
    // The lower left corner of the screen in room coordinates once the view has arrived; the
    // friend is placed for that view, not for the present one.
    const Vec2 corner = middle - to - Vec2{screen.width / 2, screen.height / 2};
    friend_->comeTo(room_->placeBeside(piece, {corner.x, corner.y, screen.width, screen.height}));
    if (seconds <= 0) return slideTo(to);
    run(ease(Ease::SineInOut,
             tween(seconds, 0, 1, [this, from, to](Node&, float part) { slideTo(from + (to - from) * part); })));
}

// At the walls and below the ceiling, what the map shows would hide it.
void HouseView::placeMark() {
    constexpr float beside = 250, below = 370, perch = 330, wren = 70;  // the wren sits on the button in the corner
    next_->setVisible(!houses::complete(house_));
    part(*next_, "price")->setVisible(false);
    part(*next_, "mark")->setVisible(true);
    const int stars = GameBasketballLayer::PurposeTopStarNum(), price = GameBasketballLayer::buildXmlStarCount();
    // Only after the guide has been shown, and with more than twice the price in hand: at a price
    // of 3 that means 7 stars, not 6.
    part(*next_, "hand")->setVisible(getMixBool("firstClearHouse") && stars > 2 * price);
    // Past the last piece there is no mark or picture to ask for.
    if (houses::complete(house_)) return;
    const int piece = houses::bought(house_);
    const Vec2 at = room_->mark(piece);
    const float right = at.y < perch ? beside + wren : beside;
    // In a room 1400 wide, a mark at x 1300 is moved to 1150, or to 1080 if it lies lower than
    // 330. The room must be at least 570 wide, or the limits for x would cross.
    next_->setPosition({std::clamp(at.x, beside, landSize_.width - right), std::min(at.y, landSize_.height - below)});
    showPiece(*part<Sprite>(*next_, "mark/thing"), house_, piece, {74, 74});
    showPiece(*part<Sprite>(*next_, "piece"), house_, piece, {170, 84});
}

void HouseView::openPrice() {
    Node* price = part(*next_, "price");
    friend_->hush();  // he would stand before it with what he says
    part(*next_, "mark")->setVisible(false);
    price->setVisible(true);
    // Set back to small each time, so the board springs open again even if it was left at full
    // size.
    price->setScale(0.6f);
    price->run(ease(Ease::BackOut, scaleTo(0.25f, 1)));
}

void HouseView::closePrice() {
    part(*next_, "price")->setVisible(false);
    part(*next_, "mark")->setVisible(true);
}

void HouseView::buy() {
    constexpr float apart = 0.12f, looked = 1.3f;
    const auto bought = houses::buy();
    // Nothing was bought, so the price gives way to the mark and the notice tells why.
    if (!bought) {
        closePrice();
        return tellOfTooFewStars(*parent());
    }
    mapShows = true;
    const Node* purse = parent()->find("header/stars");
    const StarFlight flight{purse, part(*next_, "piece"), bought->stars, apart, {}, "ob_poc_search"};
    // Without a purse in the header no stars fly and the piece follows without delay. The purchase
    // is copied, as the local one is gone by then.
    after(purse ? flyStars(*this, flight) : 0, [this, bought = *bought] {
        reveal(bought.piece);
        goesOn_ = [this, bought] { goOn(bought); };
        looking_ = after(looked, [this] { hurried(); });
    });
}

void HouseView::hurried() {
    // Emptied before it is called, so a tap and the timer cannot both go on; the second finds
    // nothing. It also leaves the member free for the next purchase.
    const auto goOn = std::exchange(goesOn_, nullptr);
    if (looking_) looking_->remove();
    if (goOn) goOn();
}

void HouseView::reveal(int piece) {
    constexpr float lands = 0.55f;
    next_->setVisible(false);
    // The new piece is already counted, so this is true with the last one.
    const bool whole = houses::complete(house_);
    playSoundHit(whole ? "house_is_whole" : "ob_ber_third", false);
    room_->reveal(piece);
    friend_->lookAt(room_->mark(piece));
    // By then a popping piece, which takes about 0.51 seconds, has settled.
    after(lands, [this] { friend_->rejoice(); });
}

// One after the other: the piece, the gift, the list in which the next house opens.
void HouseView::goOn(const houses::Bought& bought) {
    if (houses::complete(house_)) {
        if (!bought.gift) return leave();
        // The gift waits for a free hand, and only its closing leads on to leave().
        return whenHandIsFreeOrTapsOn(*this, "prize", [this, gift = bought.gift] {
            LayerCarCoffee::open(*parent(), gift, alive([this] { leave(); }));
        });
    }
    mapShows = false;
    // Makes the following piece visible and pale first, so that look() takes it into account when
    // it places the friend.
    room_->showBought();
    placeMark();
    look(0.5f);
    // What he says covers neither the new piece nor a price.
    constexpr float walks = 0.9f;
    const bool talks = chance::rand() % 3 == 0;
    if (talks)
        after(walks, [this] {
            // The mark is hidden while a price is open, so he keeps silent if the player has
            // opened one in the meantime.
            if (mark()->visibleInTree()) friend_->updateUserDes();
        });
}

void HouseView::leave() {
    whenHandIsFreeOrTapsOn(*this, "leave", [this] { openNextHouse(); });
}

void HouseView::openNextHouse() {
    const bool opensNext = house_ + 1 < houses::kHouses;
    // After the last house, or if the list does not open, the player goes straight on to the scene
    // instead of being left in the finished house.
    if (!opensNext || !show<GameVillaLinkage>(*parent(), GameVillaLinkage::kName, true))
        WayToMap::UniversiadeToCardLevel(EnterLevelFromType::EventScene);
}

ScreenNeeds HouseView::needs() {
    auto furnished = [](int house, int pieces) {
        return [house, pieces] {
            LevelXmlSyntax::SickLevel(5);
            setSpoonBool("villa_open", true);
            setDefaultCent("maxPetIndex", house);
            setDefaultCent("furnitureIndex_" + std::to_string(house), pieces);
            GameBasketballLayer::FollowTopStarNum(38);
        };
    };
    ScreenNeeds all{.screen = "house", .open = WayToMap::openNew, .close = ""};
    for (int house = 0; house < houses::kHouses; ++house) {
        const std::string name = numbered("house", house);
        const int pieces = houses::pieces(house);
        // Three states for each house. With 21 pieces they stand at 0, 10 and 20 bought, the last
        // with its price open.
        all.states.push_back({name + "_empty", furnished(house, 0)});
        all.states.push_back({name + "_half", furnished(house, pieces / 2)});
        all.states.push_back({name + "_one_missing", furnished(house, pieces - 1), [](Node& map) {
                                  if (auto* view = dynamic_cast<HouseView*>(map.child(kName))) view->openPrice();
                              }});
    }
    return all;
}
