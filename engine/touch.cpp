#include "engine/touch.h"

#include "engine/meant.h"
#include "engine/node.h"
#include "engine/stage.h"
#include "engine/widgets.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr float kDrag = 12;      // a press becomes a drag after this way, in design points; less is a tremble
constexpr float kGliding = 200;  // a list that moves faster is caught by a touch, not pressed through
constexpr float kSameSpot = 60;
constexpr float kRim = 72;                        // as far from the left or right edge a thumb rests
constexpr long kResting = 120, kForgotten = 600;  // steps that a finger lies still

// Tells a finger that means what lies there from one that comes too soon. The faster a hand taps, the longer must
// something have been there.
class Intent {
public:
    // Something has come or gone.
    void changed() {
        changed_ = now();
        place_ = last_;
        isNew_ = true;
    }
    // Whoever has rested since has seen it fade in; but not what has come up on it just now.
    void sceneCame() {
        isNew_ = true;
        if (now() - changed_ < kNoticed) return;
        changed_ = now() - kNoticed;
        place_ = kNowhere;
    }
    void showEnded() {
        if (handRests()) return;
        ended_ = now();
        isNew_ = true;
    }
    bool handRests(long steps = kRest) const { return now() - came_ >= steps; }
    // A finger that has stayed for so long has seen what lies below it.
    bool isMeant() { return answers(meant_ || handRests()); }
    bool isInRhythm() { return answers(inRhythm_ || handRests()); }
    bool hasRefused() const { return refused_; }
    void began() { refused_ = false; }

    void cameTooEarly() { came_ = now(); }

    // False when it shall feel nothing.
    bool comes(Vec2 at) {
        const long pause = now() - std::exchange(came_, now());
        const long stands = now() - changed_, still = std::min(stands, now() - ended_);
        const bool moved = (at - last_).length() >= kSameSpot;
        if (pause >= kRest && stands >= kNoticed) isNew_ = false;
        meant_ = !isNew_ || (pause >= kCalm && still >= (moved ? kNoticed : kSeen)) || still >= kSeenByAll;
        inRhythm_ = meant_ || (pause >= kBeat && stands >= kSeen);
        if (stands < kNoticed && (at - place_).length() < kSameSpot) return false;
        last_ = at;
        return true;
    }

private:
    // In steps, however much a show is hurried: between two fingers, and since something has changed.
    static constexpr long kRest = 38, kCalm = 27, kBeat = 20;
    static constexpr long kNoticed = 30, kSeen = 54, kSeenByAll = 150;
    static constexpr long kLongAgo = -3600;
    static constexpr Vec2 kNowhere{-10000, -10000};

    static long now() { return stage::steps(); }
    bool answers(bool yes) {
        refused_ = refused_ || !yes;
        return yes;
    }

    long came_ = kLongAgo, changed_ = kLongAgo, ended_ = kLongAgo;
    Vec2 last_, place_;   // of the last finger, and of the one that changed something
    bool isNew_ = false;  // no rested hand has come since
    bool meant_ = true, inRhythm_ = true, refused_ = false;
};

}  // namespace

// Knows which finger belongs to whom. Every handler may do anything, even bring further touches: so nothing here holds
// on to a reference across a call, and nodes are held by handles.
class TouchRouter {
public:
    void dispatch(TouchKind kind, int id, Vec2 at) {
        if (!enabled_) return missed(kind, at);
        if (kind == TouchKind::Began) return began(id, at);
        auto finger =
            std::find_if(fingers_.rbegin(), fingers_.rend(), [&](auto& each) { return each->touch.id == id; });
        if (finger == fingers_.rend()) return;
        const std::shared_ptr<Finger> held = *finger;
        held->touch.before = held->touch.at;
        held->touch.at = at;
        if (kind == TouchKind::Moved) return moved(*held);
        fingers_.erase(std::next(finger).base());  // first: a handler may tap with the same id
        lifted(*held, kind);
    }

    bool isDown() const {
        return std::any_of(fingers_.begin(), fingers_.end(), [](auto& finger) { return !finger->isForgotten(); });
    }

    void holdBack() {
        cancel(&Finger::isForgotten);  // it would press, as it lifts, what cannot be seen any more
        intent.changed();
    }

    void allAct() {
        for (auto& finger : fingers_) finger->since = stage::steps();
    }

    void cancelAll() {
        cancel([](const Finger&) { return true; });
    }

    void setEnabled(bool enabled) {
        if (enabled && !enabled_) intent.sceneCame();
        enabled_ = enabled;
        if (enabled) return;
        disabled_ = stage::steps();
        missed_.reset();
        cancelAll();
    }

    void forget() {
        fingers_.clear();
        enabled_ = true;
        missed_.reset();
        intent = {};
    }

    Intent intent;
    bool wasMissed(const Node& button) const { return missed_ && button.hit(*missed_); }

private:
    using Sense = Node::Touching::Sense;

    struct Claim {
        Handle<Node> node;
        std::shared_ptr<const TouchListener> listener;  // null: the node's box is pressed
    };
    struct Finger {
        Finger(int id, Vec2 at) : touch{id, at, at, at}, lies(at) {}
        Touch touch;
        std::vector<Claim> claims;
        std::vector<Handle<ScrollView>> around;  // may take the finger when it drags; the innermost first
        Handle<ScrollView> scrolls;

        Vec2 lies;
        long since = stage::steps();  // it lies there
        bool hasMoved = false;
        void stir() {
            if ((touch.at - lies).length() <= kDrag) return;
            lies = touch.at;
            since = stage::steps();
            hasMoved = true;
        }
        // A thumb on the edge of the glass, or a palm, means nothing. Who aims and then holds still does.
        bool isAtTheRim() const { return std::min(touch.at.x, stage::designSize().width - touch.at.x) < kRim; }
        bool isForgotten() const { return stage::steps() - since >= kForgotten; }
        bool givesWay() const {
            return isForgotten() || (!hasMoved && isAtTheRim() && stage::steps() - since >= kResting);
        }
    };
    struct Calling {
        explicit Calling(int& count) : calls(count) { ++calls; }
        ~Calling() { --calls; }
        int& calls;
    };
    struct Place {
        int globalZ;
        Handle<Node> node;
    };

    // While scenes change. In the first half of a fade the old one is still seen.
    void missed(TouchKind kind, Vec2 at) {
        constexpr long half = 18;  // steps
        if (kind != TouchKind::Began) return;
        intent.cameTooEarly();
        if (stage::steps() - disabled_ >= half) missed_ = at;
    }

    void began(int id, Vec2 at) {
        missed_.reset();
        auto same = [&](auto& finger) { return finger->touch.id == id; };
        if (calls_ == 0) {  // its end was lost on the way
            auto lost = std::find_if(fingers_.begin(), fingers_.end(), same);
            if (lost != fingers_.end()) dispatch(TouchKind::Cancelled, id, (*lost)->touch.at);
            if (!intent.comes(at)) return;
            cancel(&Finger::givesWay);
        }
        intent.began();
        Scene* scene = stage::scene();
        if (!scene) return;
        auto finger = std::make_shared<Finger>(id, at);
        fingers_.push_back(finger);

        std::vector<Place> places;  // in the order of drawing
        collect(*scene, at, 0, places);
        std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) { return a.globalZ < b.globalZ; });

        for (auto place = places.rbegin(); place != places.rend(); ++place) {
            Node* node = place->node.get();
            if (!node || !node->touching_ || !node->touching_->listener) continue;
            const auto listener = node->touching_->listener;
            if (listener->onlyWatches) call(listener->began, finger->touch);
        }
        for (auto place = places.rbegin(); place != places.rend(); ++place) {
            if (!holds(finger)) return;  // a handler had all touches cancelled
            if (offer(*finger, place->node)) return;
        }
    }

    void collect(Node& node, Vec2 at, int globalZ, std::vector<Place>& places) {
        if (!node.visible_ || node.scale_.x == 0 || node.scale_.y == 0) return;
        if (node.globalZ_ != 0) globalZ = node.globalZ_;
        const auto& children = node.drawOrder();
        std::size_t next = 0;
        while (next < children.size() && children[next]->z_ < 0) collect(*children[next++], at, globalZ, places);
        if (const Node::Touching* touching = node.touching_.get()) {
            const bool listens = touching->listener && touching->sense != Sense::Off;
            if (listens || (touching->feels() && under(node, at))) places.push_back({globalZ, &node});
        }
        while (next < children.size()) collect(*children[next++], at, globalZ, places);
    }

    // Whether the point lies on what can be seen of the node: a scroll view cuts off what leaves it.
    static bool under(const Node& node, Vec2 at) {
        if (!node.hit(at)) return false;
        for (const Node* each = &node; each->globalZ_ == 0 && each->parent_; each = each->parent_)
            if (dynamic_cast<const ScrollView*>(each->parent_) && !each->parent_->hit(at)) return false;
        return true;
    }

    // True when the finger is hidden from all that is drawn earlier.
    bool offer(Finger& finger, const Handle<Node>& handle) {
        Node* node = handle.get();
        if (!node || !node->touching_ || !node->visibleInTree()) return false;
        const auto listener = node->touching_->listener;
        if (listener && !listener->onlyWatches && listener->began && node->touching_->sense != Sense::Off) {
            const bool claimed = call(listener->began, finger.touch);
            if (claimed) finger.claims.push_back({handle, listener});
            if (claimed && listener->swallows) return true;
            if (!handle) return false;
        }
        if (!node->touching_->feels() || !under(*node, finger.touch.at)) return false;
        const bool swallows = node->touching_->swallows;
        const std::size_t known = finger.around.size();
        for (Node* above = node; above; above = above->parent())
            if (auto* view = dynamic_cast<ScrollView*>(above)) addAround(finger, *view);
        for (std::size_t i = known; i < finger.around.size(); ++i) {
            ScrollView* view = finger.around[i].get();
            if (view->speed() < kGliding || view->held()) continue;
            takeOver(finger, *view);
            return true;
        }
        if (finger.scrolls) return swallows;
        if (!pressedByAnother(*node)) {
            finger.claims.push_back({handle, nullptr});
            node->showPressed(true);
            press(*node, TouchKind::Began);
        }
        return swallows;
    }

    static void addAround(Finger& finger, ScrollView& view) {
        for (auto& known : finger.around)
            if (known.get() == &view) return;
        if (view.touchEnabled()) finger.around.emplace_back(&view);
    }

    // One finger for a button: two would buy twice.
    bool pressedByAnother(const Node& node) const {
        for (auto& finger : fingers_)
            for (auto& claim : finger->claims)
                if (!claim.listener && claim.node.get() == &node) return true;
        return false;
    }

    void moved(Finger& finger) {
        finger.stir();
        if (!finger.scrolls) startScrolling(finger);
        if (finger.scrolls) finger.scrolls->dragged(finger.touch.at - finger.touch.before);
        const auto claims = finger.claims;
        for (auto& claim : claims) {
            Node* node = claim.node.get();
            if (!node) continue;
            if (claim.listener) {
                if (node->touching_->listener == claim.listener) call(claim.listener->moved, finger.touch);
            } else if (feels(*node)) {
                node->showPressed(under(*node, finger.touch.at));
                press(*node, TouchKind::Moved);
            }
        }
    }

    void startScrolling(Finger& finger) {
        const Vec2 way = finger.touch.at - finger.touch.start;
        for (auto& handle : finger.around) {
            ScrollView* view = handle.get();
            if (!view || view->held() || !view->scrolls()) continue;
            const float along = std::fabs(view->horizontal() ? way.x : way.y);
            const float across = std::fabs(view->horizontal() ? way.y : way.x);
            if (along > kDrag && along >= across) return takeOver(finger, *view);
        }
    }

    // The press was meant for the list: whatever button has it is told so. Raw listeners keep their claim.
    void takeOver(Finger& finger, ScrollView& view) {
        finger.scrolls = &view;
        view.grabbed();
        std::vector<Claim> pressed;
        std::erase_if(finger.claims, [&](auto& claim) {
            if (!claim.listener) pressed.push_back(claim);
            return !claim.listener;
        });
        for (auto& claim : pressed) release(claim, TouchKind::Cancelled);
    }

    void lifted(Finger& finger, TouchKind kind) {
        if (finger.scrolls) finger.scrolls->released();
        const auto claims = std::move(finger.claims);
        finger.claims.clear();
        for (auto& claim : claims) {
            Node* node = claim.node.get();
            if (!node) continue;
            if (!claim.listener) {
                const bool inside = kind == TouchKind::Ended && feels(*node) && under(*node, finger.touch.at);
                release(claim, inside ? TouchKind::Ended : TouchKind::Cancelled);
            } else if (node->touching_->listener == claim.listener) {
                call(kind == TouchKind::Ended ? claim.listener->ended : claim.listener->cancelled, finger.touch);
            }
        }
    }

    template <class Which>
    void cancel(Which which) {
        const auto first = std::stable_partition(fingers_.begin(), fingers_.end(),
                                                 [&](auto& finger) { return !std::invoke(which, *finger); });
        const std::vector<std::shared_ptr<Finger>> gone(first, fingers_.end());
        fingers_.erase(first, fingers_.end());
        for (auto& finger : gone) lifted(*finger, TouchKind::Cancelled);
    }

    void release(const Claim& claim, TouchKind kind) {
        Node* node = claim.node.get();
        if (!node) return;
        node->showPressed(false);
        press(*node, kind);
    }

    void press(Node& node, TouchKind kind) {
        const auto handler = node.touching_->handler;  // it may put another in its place
        if (!handler) return;
        Calling inside(calls_);
        (*handler)(node, kind);
    }

    template <class Result>
    Result call(const std::function<Result(const Touch&)>& what, Touch touch) {
        Calling inside(calls_);
        return what ? what(touch) : Result();
    }

    static bool feels(const Node& node) { return node.touching_->feels() && node.visibleInTree(); }

    bool holds(const std::shared_ptr<Finger>& finger) const {
        return std::find(fingers_.begin(), fingers_.end(), finger) != fingers_.end();
    }

    std::vector<std::shared_ptr<Finger>> fingers_;  // a tap from inside a handler lies above the finger that led to it
    int calls_ = 0;
    bool enabled_ = true;
    long disabled_ = 0;  // the step in which it was
    std::optional<Vec2> missed_;
};

}  // namespace engine

namespace engine::touch {

namespace {
TouchRouter& router() {
    static auto& only = *new TouchRouter;
    return only;
}
}  // namespace

void dispatch(TouchKind kind, int id, Vec2 at) { router().dispatch(kind, id, at); }

void tap(Vec2 at, int id) {
    dispatch(TouchKind::Began, id, at);
    dispatch(TouchKind::Ended, id, at);
}

bool isDown() { return router().isDown(); }

void cancelAll() { router().cancelAll(); }

void holdBack() { router().holdBack(); }

void showEnded() { router().intent.showEnded(); }

void allAct() { router().allAct(); }

bool handRests() { return router().intent.handRests(); }
bool handRests(float seconds) { return router().intent.handRests(std::lround(seconds * 60)); }

bool wasMissed(const Node& button) { return router().wasMissed(button); }

bool isMeant() { return router().intent.isMeant(); }
bool isInRhythm() { return router().intent.isInRhythm(); }
bool hasRefused() { return router().intent.hasRefused(); }

void setEnabled(bool enabled) { router().setEnabled(enabled); }

void forgetAll() { router().forget(); }

}  // namespace engine::touch
