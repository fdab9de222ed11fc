// Everything on the screen is a tree of nodes. A parent owns its children.
//
// A node may be removed, by itself or by others, in the middle of its own action, tick, touch or notification. Removal
// ends the actions, timelines, ticks, touches and observers of the node and of all below it at once; the memory is
// freed at the end of the step. Whatever calls back later holds a Handle, never a plain pointer that may have died.
#pragma once

#include "engine/action.h"
#include "engine/geometry.h"
#include "engine/touch.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Motion;
class Node;
class Painter;
class StageAccess;

// A pointer that becomes null when its node is removed or destroyed.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(T* node) : life_(node ? node->life() : nullptr) {}
    T* get() const { return life_ && *life_ ? static_cast<T*>(*life_) : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<Node*> life_;
};

class Node {
public:
    Node();
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // --- the tree ---
    // Children draw by z, then in the order they were added; those with a z below 0 behind the node's own picture.
    // Names need be unique among siblings only; the first wins.
    template <class T>
    T* add(std::unique_ptr<T> child, int z = 0, std::string name = {}) {
        T* raw = child.get();
        if (raw) adopt(std::move(child), z, std::move(name));
        return raw;
    }
    template <class T, class... Args>
    T* make(Args&&... args) {  // adds a child made on the spot
        return add(std::make_unique<T>(std::forward<Args>(args)...));
    }
    void remove();  // for good
    void removeChildren();
    std::unique_ptr<Node> detach();              // leaves the parent alive, with its actions and position values
    void moveUnder(Node& newParent, int z = 0);  // the same, and on to another parent; it never stops running

    Node* parent() const { return parent_; }
    bool carries(const Node* node) const;  // it is this one, or stands on it
    const std::vector<std::unique_ptr<Node>>& children() const { return home().children_; }  // in the order of adding
    const std::vector<Node*>& inDrawingOrder() const { return home().drawOrder(); }  // the same as they are drawn
    Node* child(std::string_view name) const;  // direct children only; null when there is none
    // "sound/off": the first name may stand anywhere below, the others step by step. First in drawing order; nodes
    // without a name do not count as steps.
    Node* find(std::string_view path) const;
    Node* at(std::string_view path) const;  // "panel/board/close", step by step
    template <class T>
    T* as(std::string_view path) const {
        return dynamic_cast<T*>(at(path));
    }

    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    int z() const { return z_; }
    void setZ(int z);                                    // among equals the order of adding stays
    const std::string& value() const { return value_; }  // free text from the layout ("start*40*end*0")
    void setValue(std::string value) { value_ = std::move(value); }

    bool running() const { return running_; }  // stands in the running scene: only then actions, timelines, ticks move
    bool removed() const { return removed_; }

    // --- the look ---
    // Positions count from the lower left corner of the parent's box, y up. Rotation is in degrees, clockwise.
    Vec2 position() const { return position_; }
    void setPosition(Vec2 p) {
        position_ = p;
        dirty_ = true;
    }
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setX(float x) { setPosition({x, position_.y}); }
    void setY(float y) { setPosition({position_.x, y}); }
    float scaleX() const { return scale_.x; }
    float scaleY() const { return scale_.y; }
    void setScale(float s) { setScale(s, s); }  // 0 is legal: not seen, not hit
    void setScale(float x, float y) {
        scale_ = {x, y};
        dirty_ = true;
    }
    float rotation() const { return rotation_; }
    void setRotation(float degrees) {
        rotation_ = degrees;
        dirty_ = true;
    }
    void setTurn(float aroundX, float aroundY) {
        turn_ = {aroundX, aroundY};
        dirty_ = true;
    }  // out of the plane
    Vec2 turn() const { return turn_; }
    void setDepth(float z) {
        depth_ = z;
        dirty_ = true;
    }
    float depth() const { return depth_; }
    Vec2 anchor() const { return anchor_; }  // 0 to 1 in the box: the point that stands at position()
    void setAnchor(Vec2 a) {
        anchor_ = a;
        dirty_ = true;
    }
    virtual Size size() const { return size_; }
    virtual void setSize(Size s) {
        size_ = s;
        dirty_ = true;
    }
    bool visible() const { return visible_; }
    virtual void setVisible(bool v) { visible_ = v; }
    int opacity() const { return color_.a; }  // opacity and colour reach the children
    void setOpacity(int o) { color_.a = static_cast<std::uint8_t>(std::clamp(o, 0, 255)); }
    Color color() const { return color_; }
    void setColor(Color c) { color_ = {c.r, c.g, c.b, color_.a}; }  // leaves the opacity alone
    // Not 0: drawn before (below 0) or after (above 0) the whole tree, at its place and in its parents' colours.
    int globalZ() const { return globalZ_; }
    void setGlobalZ(int z) { globalZ_ = z; }

    const Transform& local() const;  // in the parent
    Transform world() const;         // in the scene; walks up, so ask once and keep it
    Vec2 toWorld(Vec2 inBox) const { return world().apply(inBox); }
    Vec2 worldPosition() const;        // of the anchor point
    Vec2 toLocal(Vec2 inWorld) const;  // (0, 0) under a scale of 0
    bool visibleInTree() const;

    // --- over time ---
    void run(Action action, int tag = 0);
    void stopActions();  // this node's own; ticks, timelines and children go on
    void stopActions(int tag);
    bool hasActions(int tag = -1) const;
    void pause();  // actions, timelines, ticks and update() of this node hold, not its children's
    void resume();
    // An empty child that waits, calls and removes itself: a late call that dies with this node.
    Node* after(float seconds, std::function<void()> what);
    // For what others call later, when this node may be gone: then it does nothing.
    template <class F>
    auto alive(F what) {
        return [self = Handle<Node>(this), what = std::move(what)](auto&&... given) {
            if (self) what(std::forward<decltype(given)>(given)...);
        };
    }

    // First called after one whole interval; 0 calls each step. One tick per key: a second `every` of the same key
    // starts the interval anew. An interval shorter than a step calls several times.
    void every(float seconds, std::string_view key, std::function<void(float)> tick);
    void unschedule(std::string_view key);
    void setUpdating(bool on);  // whether update() is called each step. Off at first: an idle node costs nothing

    // --- touch ---
    // Makes the node's box a button: Ended comes only when the finger lifts inside, else Cancelled. While it is touch
    // enabled and visible, it keeps fingers from what lies below. Without a handler, setTouchEnabled(true) makes a box
    // that only does the latter: the veil of a pop-up.
    using TouchHandler = std::function<void(Node& sender, TouchKind)>;
    void onTouch(TouchHandler handler);
    const TouchHandler& touchHandler() const;
    void setTouchEnabled(bool enabled);
    bool touchEnabled() const;
    void setSwallowsTouches(bool swallows);
    // Smaller under a finger, whatever else moves its scale meanwhile. It goes on to feel in its whole box.
    void setSqueeze(float factor);
    void watchFingers(std::function<void()> down);  // calls for each, and leaves it to others
    void listen(TouchListener listener);            // raw touches, anywhere on the screen; replaces the one before
    virtual bool hit(Vec2 world) const;             // whether the point lies in the box

    // --- for subclasses ---
    // Called after the node entered or before it left the running scene.
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void update(float) {}
    // Draws this node alone. `tint` holds its own and its parents' colours. Drawing only reads.
    virtual void draw(Painter&, const Transform&, Color) const {}
    // Draws this node and all below it.
    virtual void visit(Painter& painter, const Transform& parent, Color parentTint) const;

    std::shared_ptr<Node*> life();

protected:
    // From now on this child holds the children: add(), child() and children() of this node mean those of `inner`.
    void setHome(Node& inner) { home_ = &inner; }
    // The look under a finger: a pressed button.
    virtual void showPressed(bool) {}
    const std::vector<Node*>& drawOrder() const;

private:
    friend class Motion;
    friend class TouchRouter;
    friend class Observers;
    friend class StageAccess;

    struct Touching {
        enum class Sense { Unset, On, Off } sense = Sense::Unset;  // Unset: the box feels once it has a handler
        bool swallows = true;
        float squeeze = 1;
        std::shared_ptr<const TouchHandler> handler;
        std::shared_ptr<const TouchListener> listener;
        bool feels() const { return sense == Sense::On || (sense == Sense::Unset && handler); }
    };

    Node& home() { return home_ ? *home_ : *this; }
    const Node& home() const { return home_ ? *home_ : *this; }
    void adopt(std::unique_ptr<Node> child, int z, std::string name);
    std::unique_ptr<Node> take(Node& child);
    Node* search(std::string_view path, bool anywhere) const;
    void enter();
    void exit();
    void end();  // the whole subtree, for good
    Motion& motion();
    Touching& touching();

    Node* parent_ = nullptr;
    Node* home_ = nullptr;
    std::vector<std::unique_ptr<Node>> children_;
    mutable std::vector<Node*> drawOrder_;
    std::shared_ptr<Node*> life_;
    std::unique_ptr<Motion> motion_;      // only while something runs
    std::unique_ptr<Touching> touching_;  // only for nodes that feel
    std::string name_, value_;
    mutable Transform local_;
    mutable Size placedSize_;
    Vec2 position_, scale_{1, 1}, anchor_, turn_;
    Size size_;
    float rotation_ = 0, depth_ = 0;
    int z_ = 0, tag_ = -1, globalZ_ = 0;
    Color color_;
    bool visible_ = true, running_ = false, leaving_ = false, removed_ = false, observes_ = false;
    mutable bool dirty_ = true, unsorted_ = false;
};

// What the stage does to whole trees.
class StageAccess {
public:
    static void enter(Node& scene) { scene.enter(); }
    static void end(std::unique_ptr<Node> tree);  // leaves the stage and is over; freed with the removed ones
    static void freeRemoved();
};

}  // namespace engine
