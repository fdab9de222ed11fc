#include "game/villa/house_view.h"

#include "engine/label.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/claimed_rewards.h"
#include "game/economy/stars.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/flight.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <sstream>

using namespace engine;

namespace {

constexpr char kNext[] = "villa/next_piece.csb";
constexpr int kPale = 90;

std::string pictureOf(int house, int piece) {
    const std::string number = (piece < 10 ? "0" : "") + std::to_string(piece);
    return "villa/house_" + std::to_string(house) + "/" + number + ".png";
}

void showPiece(Sprite& picture, int house, int piece, Size room) {
    picture.setPicture(pictureOf(house, piece));
    picture.setScale(std::min({1.0f, room.width / picture.size().width, room.height / picture.size().height}));
}

// It stretches, sways, and settles.
Action pop(float scale) {
    return sequence({show(), scaleTo(0, 0.52f * scale), scaleTo(0.2f, 1.14f * scale, 1.44f * scale),
                     scaleTo(0.14f, 1.06f * scale, 1.18f * scale), scaleTo(0.17f, scale)});
}

void tellOfTooFewStars(Node& over) {
    show<EventNotice>(over, "VillaNotEnoughStars", EventPage{.layout = "villa/no_stars.csb", .confirmed = [] {
                                                                 WayToMap::TakeawayLayer(ELayers::LevelStart);
                                                             }});
}

}  // namespace

HouseView::HouseView() : house_(std::clamp(GameBasketballLayer::m_petIndex, 0, houses::kHouses - 1)) {
    setName(kName);
    ComparativeFarmEulerianCount::canPay = [] { return houses::affordable(GameBasketballLayer::m_petIndex) > 0; };
    content_ = zoom_->make<Node>();
    room_ = content_->add(layoutOrNothing("villa/house_" + std::to_string(house_) + ".csb"));
    landSize_ = part(*room_, "room")->size();
    room_->setPosition({-landSize_.width / 2, -landSize_.height / 2});
    next_ = room_->add(layoutOrNothing(kNext));
    timelineOn(*next_, kNext)->play(0, 60, true);
    setTeamworkString(part<Label>(*next_, "stars"), std::to_string(GameBasketballLayer::buildXmlStarCount()));
    readPictures();
    // In the third and the fifth house only the button buys; the board shows its price once more.
    const bool boardBuys = house_ != 2 && house_ != 4;
    buttons_ = {{part(*next_, "buy"), [this] { buy(); }},
                {part(*next_, "board"), [this, boardBuys] { boardBuys ? buy() : openPrice(); }},
                {part(*next_, "mark"), [this] { openPrice(); }}};
    showRoom();
    placeMark();
    look(0);
    mapShows = false;  // what the last map showed is over
}

void HouseView::readPictures() {
    for (const auto& each : part(*room_, "pieces")->children()) {
        Picture picture{each.get(), {}, 0, houses::pieces(house_)};
        std::istringstream words(each->value());
        words >> picture.comes >> picture.piece;
        if (int until = 0; words >> until) picture.until = until;
        pictures_.push_back(std::move(picture));
    }
}

void HouseView::showRoom() {
    const int bought = houses::bought(house_);
    for (const Picture& each : pictures_) {
        const bool old = each.comes == "old", next = !old && each.piece == bought;
        each.node->setVisible(old ? each.piece >= bought : each.piece <= bought && each.until >= bought);
        each.node->setOpacity(next ? kPale : 255);
    }
}

void HouseView::look(float seconds) {
    if (houses::complete(house_)) return slideTo(content_->position());
    const Vec2 mark = part(*room_, numbered("mark", houses::bought(house_)))->position();
    const Vec2 from = content_->position(), to = reachable(Vec2{landSize_.width / 2, landSize_.height / 2} - mark);
    if (seconds <= 0) return slideTo(to);
    run(ease(Ease::SineInOut,
             tween(seconds, 0, 1, [this, from, to](Node&, float part) { slideTo(from + (to - from) * part); })));
}

// At the walls the map's icons would hide it.
void HouseView::placeMark() {
    constexpr float beside = 250;
    next_->setVisible(!houses::complete(house_));
    part(*next_, "price")->setVisible(false);
    part(*next_, "mark")->setVisible(true);
    if (houses::complete(house_)) return;
    const int piece = houses::bought(house_);
    const Vec2 at = part(*room_, numbered("mark", piece))->position();
    next_->setPosition({std::clamp(at.x, beside, landSize_.width - beside), at.y});
    showPiece(*part<Sprite>(*next_, "mark/thing"), house_, piece, {74, 74});
    showPiece(*part<Sprite>(*next_, "piece"), house_, piece, {170, 84});
}

void HouseView::openPrice() {
    Node* price = part(*next_, "price");
    part(*next_, "mark")->setVisible(false);
    price->setVisible(true);
    price->setScale(0.6f);
    price->run(ease(Ease::BackOut, scaleTo(0.25f, 1)));
}

void HouseView::closePrice() {
    part(*next_, "price")->setVisible(false);
    part(*next_, "mark")->setVisible(true);
}

void HouseView::buy() {
    constexpr float flight = 0.5f, apart = 0.12f, looked = 1.3f;
    const auto bought = houses::buy();
    if (!bought) {
        closePrice();
        return tellOfTooFewStars(*parent());
    }
    mapShows = true;
    flyStars(bought->stars);
    const float arrived = flight + apart * static_cast<float>(bought->stars - 1);
    after(arrived, [this, piece = bought->piece] { reveal(piece); });
    after(arrived + looked, [this, bought = *bought] { goOn(bought); });
}

void HouseView::flyStars(int stars) {
    Node* purse = parent()->find("header/stars");
    if (!purse) return;
    for (int i = 0; i < stars; ++i) {
        Node* star = add(std::make_unique<Sprite>("ui/star.png"), 5);
        const float wait = 0.12f * static_cast<float>(i);
        star->run(sequence({flying({.from = toLocal(purse->worldPosition()),
                                    .to = toLocal(next_->worldPosition()),
                                    .wait = wait,
                                    .scale = {0.8f, 1}}),
                            call([] { playSoundHit("ob_inn_hot", false); }), removeSelf()}));
        star->run(sequence({delay(wait), rotateBy(0.5f, -720)}));
    }
}

void HouseView::reveal(int piece) {
    constexpr float fades = 1;
    next_->setVisible(false);
    playSoundHit("ob_bir_everything", false);
    for (const Picture& each : pictures_) {
        const bool goes = (each.comes == "old" && each.piece == piece) || each.until == piece;
        if (goes) each.node->run(sequence({fadeTo(fades, 0), hide()}));
        if (goes || each.comes == "old" || each.piece != piece) continue;
        if (each.comes == "pop") {
            each.node->setOpacity(255);
            each.node->run(pop(each.node->scaleX()));
        } else {
            each.node->run(fadeTo(fades, 255));
        }
    }
}

// One after the other: the piece, the gift, the next house.
void HouseView::goOn(const houses::Bought& bought) {
    if (houses::complete(house_)) {
        auto leave = [] { WayToMap::UniversiadeToCardLevel(EnterLevelFromType::EventScene); };
        if (bought.gift.empty()) return leave();
        return LayerCarCoffee::open(*parent(), bought.owed, bought.gift, alive(leave));
    }
    mapShows = false;
    showRoom();
    placeMark();
    look(0.5f);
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
    ScreenNeeds all{.screen = "house",
                    .open =
                        [](Node&) {
                            stage::replace(WayToMap::createScene());
                            return static_cast<Node*>(stage::scene());
                        },
                    .close = ""};
    for (int house = 0; house < houses::kHouses; ++house) {
        const std::string name = numbered("house", house);
        const int pieces = houses::pieces(house);
        all.states.push_back({name + "_empty", furnished(house, 0)});
        all.states.push_back({name + "_half", furnished(house, pieces / 2)});
        all.states.push_back({name + "_one_missing", furnished(house, pieces - 1), [](Node& map) {
                                  if (auto* view = dynamic_cast<HouseView*>(map.child(kName))) view->openPrice();
                              }});
    }
    return all;
}
