#include "game/farm/customers.h"

#include "engine/chance.h"
#include "game/economy/coins.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int kOrders = 174, kOrderLength = 15, kMostInOrder = 3,
              kFaces = 15;  // kOrders: the first slot of the first order
constexpr int kTries = 50;  // to draw an order that suits

constexpr const char* kCustomerNames[kFaces] = {"cook",    "flower_girl", "painter",     "captain",     "reader",
                                                "frog",    "player",      "grandmother", "skier",       "king",
                                                "builder", "magician",    "tourist",     "sweet_tooth", "farmer"};

// What an order may bring besides, and how many of its coins it costs.
constexpr struct {
    Item item;
    int coins;
} kExtras[] = {
    {{GameItem::ExtraFiveMoves, 1}, 6000},
    {{GameItem::RainbowBall, 1}, 7500},
    {{GameItem::ThreeBoosters, 1}, 7500},
    {{GameItem::Lightning, 1}, 6000},
    {{GameItem::MergeChest0, 1}, 4000},
    {{GameItem::ExtraBubble, 1}, 7500},
    {{GameItem::Glowworm, 1}, 7500},
    {{GameItem::UnlimitedExtraBubble, 10}, 7500},
    {{GameItem::UnlimitedLightning, 8}, 7500},
    {{GameItem::UnlimitedGlowworm, 8}, 7500},
    {{GameItem::UnlimitedThreeBoosters, 8}, 7500},
    {{GameItem::UnlimitedLives, 20}, 7500},
    {{GameItem::BlueBall, 5}, 7500},
    {{GameItem::MergeChest1, 1}, 15000},
};

EFarmConfig customerOf(int i) { return static_cast<EFarmConfig>(static_cast<int>(EFarmConfig::OrderNpc) + i); }
int draw(int below) { return engine::chance::rand() % below; }

template <class List>
auto anyOf(const List& list) {
    return list[static_cast<std::size_t>(draw(static_cast<int>(std::size(list))))];
}

bool isWhole(const FarmOrder& order) {
    const auto wanted = [](const FarmOrder::Wanted& w) {
        return w.product >= 0 && w.product < kProducts && w.count > 0;
    };
    const auto known = [](const Item& r) { return r.item > GameItem::None && r.item < GameItem::Count && r.count > 0; };
    return !order.wanted.empty() && !order.rewards.empty() && std::ranges::all_of(order.wanted, wanted) &&
           std::ranges::all_of(order.rewards, known);
}

// As it is stored: nothing is wanted when one has been delivered, and when its lists are too long to be an order.
FarmOrder storedOrder(int i) {
    int slot = kOrders + kOrderLength * i;
    const auto next = [&slot] { return WineDataCladsds::record().get(slot++); };
    const auto length = [&next] {
        const int n = next();
        return n <= kMostInOrder ? n : 0;
    };
    FarmOrder order{{}, {}, WineDataCladsds::get(customerOf(i))};
    for (int n = length(); n > 0; --n) {
        const FarmProductType product = next();
        order.wanted.push_back({product, next()});
    }
    for (int n = length(); n > 0; --n) {
        const auto item = static_cast<GameItem>(next());
        order.rewards.push_back({item, next()});
    }
    return order;
}

// Whether another customer wants what can be made, or is yet to come.
bool hasWorkBesides(int i) {
    for (int other = 0; other < kCustomers; ++other)
        if (const FarmOrder order = storedOrder(other); other != i && (!isWhole(order) || order.canBeMade()))
            return true;
    return false;
}

// Another order for place i, of somebody who is not there yet. One of the three can always be made.
FarmOrder nextOrder(int i) {
    const auto waits = [](int customer) {
        for (int other = 0; other < kCustomers; ++other)
            if (WineDataCladsds::get(customerOf(other)) == customer) return true;
        return false;
    };
    FarmOrder order = WineDataCladsds::PassportOrder();
    for (int tried = 0; tried < kTries && !order.canBeMade() && !hasWorkBesides(i); ++tried)
        order = WineDataCladsds::PassportOrder();
    do order.customer = draw(kFaces);
    while (waits(order.customer));
    return order;
}

}  // namespace

std::string WineDataCladsds::getNpcPicLend(int customer, bool served) {
    const char* name = kCustomerNames[customer >= 0 && customer < kFaces ? customer : 0];
    return "farm/customer/" + std::string(name) + (served ? "_served.png" : ".png");
}

// Who comes after a delivery is drawn when somebody looks: the payment may have raised the level by then. Where all
// three want what nobody can make, the first one looked at goes.
FarmOrder WineDataCladsds::FlagOrder(int i) {
    FarmOrder order = storedOrder(i);
    if (isWhole(order) && (order.canBeMade() || hasWorkBesides(i))) return order;
    order = nextOrder(i);
    saveOrder(i, order);
    return order;
}

void WineDataCladsds::saveOrder(int i, const FarmOrder& order) {
    int slot = kOrders + kOrderLength * i;
    const auto put = [&slot](int value) { record().set(slot++, value); };
    put(static_cast<int>(order.wanted.size()));
    for (const auto& [product, count] : order.wanted) {
        put(product);
        put(count);
    }
    put(static_cast<int>(order.rewards.size()));
    for (const auto& [item, count] : order.rewards) {
        put(static_cast<int>(item));
        put(count);
    }
    set(customerOf(i), order.customer);
}

// One in five is what some factory will make next, but cannot yet.
FarmProductType WineDataCladsds::orderRequirePixel() {
    std::vector<FarmProductType> known, next;
    for (FarmFactoryType f = 0; f < kFactories; ++f) {
        if (!factoryIsMultithreaded(f)) continue;
        int best = 0;
        for (int j = 0; j < 3; ++j)
            if (productKilo(3 * f + j)) known.push_back(3 * f + (best = j));
        if (best < 2) next.push_back(3 * f + best + 1);
    }
    if (known.empty()) return 0;
    return draw(100) > 19 || next.empty() ? anyOf(known) : anyOf(next);
}

// It grows with the experience that the level takes: up to a third of it for one order.
FarmOrder WineDataCladsds::PassportOrder() {
    FarmOrder order{};
    const int kinds = draw(100);
    for (int n = kinds < 65 ? 1 : kinds <= 92 ? 2 : 3; n > 0; --n) {
        const FarmOrder::Wanted one{orderRequirePixel(), 0};
        if (!std::ranges::count(order.wanted, one)) order.wanted.push_back(one);
    }

    const int share = draw(100) < 20 ? 20 : draw(100);
    const int target =
        static_cast<int>(static_cast<float>(share) / 100 * static_cast<float>(upgradeMotorbike(level()) / 3));
    int exp = 0, coins = 0;
    do {
        for (auto& [wanted, count] : order.wanted) {
            if (count > 0 && draw(100) >= 50) continue;
            ++count;
            exp += product(wanted).exp;
            coins += product(wanted).coins;
        }
    } while (exp < target);

    order.rewards = {{GameItem::FarmExp, exp}, {GameItem::Coins, coins}};
    if (draw(100) > 49) return order;
    const auto extra = anyOf(kExtras);
    if (extra.coins >= coins / 2) return order;
    order.rewards[1].count -= extra.coins;
    order.rewards.push_back(extra.item);
    return order;
}

bool FarmOrder::canBeDelivered() const {
    return std::ranges::all_of(
        wanted, [](const Wanted& one) { return WineDataCladsds::barnPlusCount(one.product) >= one.count; });
}

bool FarmOrder::canBeMade() const {
    return std::ranges::all_of(wanted, [](const Wanted& one) {
        return WineDataCladsds::factoryIsMultithreaded(one.product / 3) && WineDataCladsds::productKilo(one.product);
    });
}

std::optional<Owed> deliver(int i) {
    const FarmOrder order = WineDataCladsds::FlagOrder(i);
    if (!order.canBeDelivered()) return {};
    for (const auto& [product, count] : order.wanted) WineDataCladsds::PathBarnItemCount(product, -count);
    WineDataCladsds::saveOrder(i, {{}, {}, order.customer});
    return owe(order.rewards);
}

// Another one that can be made; on a new farm, which knows one product, there may be none, and it is just another one.
bool replaceOrder(int i) {
    if (!coins::pay(kOrderPrice)) return false;
    const auto before = WineDataCladsds::FlagOrder(i).wanted;
    FarmOrder order = nextOrder(i);
    for (int tried = 0; tried < kTries && (order.wanted == before || !order.canBeMade()); ++tried) order = nextOrder(i);
    const int customer = order.customer;
    for (int tried = 0; tried < 20 * kTries && order.wanted == before; ++tried)
        order = WineDataCladsds::PassportOrder();
    order.customer = customer;
    WineDataCladsds::saveOrder(i, order);
    // All three want what nobody can make now: the next one goes, too.
    if (!order.canBeMade() && !hasWorkBesides(i)) WineDataCladsds::FlagOrder((i + 1) % kCustomers);
    return true;
}

bool checkSisterComplete() {
    for (int i = 0; i < kCustomers; ++i)
        if (const FarmOrder order = storedOrder(i); isWhole(order) && order.canBeDelivered()) return true;
    return false;
}
