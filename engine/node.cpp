/*
 * Keeps the tree of nodes, works out where each stands, draws it, and passes on what concerns
 * motion and touch. children_ owns the nodes, and drawOrder_ points to the same ones, sorted by z
 * when somebody asks. enter() and exit() carry the running state down the tree. A removed node
 * first exits, then is ended, and waits in removedNodes() until StageAccess::freeRemoved(),
 * because its own callback may still be running.
 */
#include "engine/node.h"

#include "engine/log.h"
#include "engine/motion.h"
#include "engine/notify.h"
#include "engine/painter.h"

#include <numbers>

namespace engine {

namespace {

// Removed nodes wait here for the end of the step: they may be what is running right now.
std::vector<std::unique_ptr<Node>>& removedNodes() {
    static auto& nodes = *new std::vector<std::unique_ptr<Node>>;
    return nodes;
}

}  // namespace

Node::Node() = default;

Node::~Node() {
    if (life_) *life_ = nullptr;
    if (observes_) notify::forget(*this);
    if (motion_) Motion::bury(std::move(motion_));
}

std::shared_ptr<Node*> Node::life() {
    // end() has already been through a removed node and would not clear a pointer made now, so it
    // starts out null.
    if (!life_) life_ = std::make_shared<Node*>(removed_ ? nullptr : this);
    return life_;
}

// --- the tree ---

void Node::adopt(std::unique_ptr<Node> child, int z, std::string name) {
    if (home_) return home_->adopt(std::move(child), z, std::move(name));
    Node& node = *child;
    node.parent_ = this;
    node.z_ = z;
    if (!name.empty()) node.name_ = std::move(name);
    children_.push_back(std::move(child));
    // Appending keeps a sorted list sorted unless the last one has a higher z: after 0, another 0
    // is fine, a -1 is not.
    if (!drawOrder_.empty() && drawOrder_.back()->z_ > z) unsorted_ = true;
    drawOrder_.push_back(&node);

    if (removed_) node.end();
    // Brings the child in line with its new parent. One that moves between two running parents
    // gets neither onExit() nor onEnter().
    if (node.running_ && !running_) node.exit();
    if (running_ && !node.running_) node.enter();
}

// The child must stand in children_. Its running_ stays as it was, which lets moveUnder() carry a
// running node over without a break.
std::unique_ptr<Node> Node::take(Node& child) {
    auto found = std::find_if(children_.begin(), children_.end(), [&](auto& each) { return each.get() == &child; });
    std::unique_ptr<Node> taken = std::move(*found);
    children_.erase(found);
    std::erase(drawOrder_, &child);
    child.parent_ = nullptr;
    return taken;
}

void Node::remove() {
    if (removed_) return;
    if (!parent_) {
        if (!running_) end();  // its owner frees it; a running scene goes by stage::replace() alone
        return;
    }
    removed_ = true;  // before exit(): onExit() may ask for the same
    // onExit() still finds the parent, the handles and the motion in place. As removed_ is set,
    // detach() and moveUnder() refuse meanwhile, so parent_ still holds for take().
    exit();
    end();
    removedNodes().push_back(parent_->take(*this));
}

void Node::removeChildren() {
    if (home_) return home_->removeChildren();
    std::vector<Handle<Node>> all;  // onExit() of one may remove others
    for (auto& child : children_) all.emplace_back(child.get());
    // One that an onExit() has carried off to another parent lives on.
    for (auto& child : all)
        if (child && child->parent_ == this) child->remove();
}

std::unique_ptr<Node> Node::detach() {
    if (removed_ || !parent_) return nullptr;
    exit();
    // If onExit() removed the node, it already waits in removedNodes() and cannot be given away.
    return removed_ ? nullptr : parent_->take(*this);
}

void Node::moveUnder(Node& newParent, int z) {
    if (removed_ || !parent_) return;
    // The walk starts at newParent itself, which may be this node. A loop of parents would cut the
    // branch off from the tree, and walks upwards such as world() would never end.
    for (Node* above = &newParent; above; above = above->parent_)
        if (above == this) return log::complain("node " + name_ + ": cannot move below itself");
    newParent.adopt(parent_->take(*this), z, {});
}

void Node::enter() {
    if (removed_) return;
    // Set before onEnter(), so that children added there enter through adopt(); the loop below
    // then passes them over.
    running_ = true;
    if (motion_) motion_->join();
    onEnter();
    // onEnter() of any child may add and remove others: go on until none is left out.
    for (bool again = true; again;) {
        again = false;
        for (std::size_t i = 0; running_ && !leaving_ && i < children_.size(); ++i) {
            if (children_[i]->running_ || children_[i]->removed_) continue;
            children_[i]->enter();
            again = true;
        }
    }
}

void Node::exit() {
    if (!running_ || leaving_) return;
    leaving_ = true;
    onExit();
    for (bool again = true; again;) {
        again = false;
        for (std::size_t i = 0; i < children_.size(); ++i) {
            if (!children_[i]->running_ || children_[i]->leaving_) continue;
            children_[i]->exit();
            again = true;
        }
    }
    // Until here running_ stays true, so a child that some onExit() adds still enters, and the
    // loop above takes it out again. Both flags fall only when all children have left.
    running_ = leaving_ = false;
    // Only the place in the list is given up: actions and ticks are kept, and go on after the next
    // enter().
    if (motion_) motion_->leave();
}

void Node::end() {
    removed_ = true;
    if (life_) *life_ = nullptr;
    if (motion_) motion_->end();
    if (observes_) notify::forget(*this);
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->end();
}

void StageAccess::end(std::unique_ptr<Node> tree) {
    tree->exit();
    tree->end();
    removedNodes().push_back(std::move(tree));
}

void StageAccess::freeRemoved() {
    while (!removedNodes().empty()) {  // a destructor may remove more
        auto nodes = std::move(removedNodes());
        removedNodes().clear();
    }
}

Node* Node::child(std::string_view name) const {
    // Else an empty part of a path, as in "a//b", would find the first node without a name.
    if (name.empty()) return nullptr;
    for (auto& each : children())
        if (each->name_ == name) return each.get();
    return nullptr;
}

bool Node::carries(const Node* node) const {
    while (node && node != this) node = node->parent_;
    return node;
}

Node* Node::find(std::string_view path) const { return path.empty() ? nullptr : search(path, true); }

// Goes depth first, in draw order. With anywhere, the first name may turn up at any depth; the
// rest must follow directly below it, but nodes without a name or with a "~" are looked through.
// So "panel/board" also finds a board in panel/~0. A panel without a board does not end the
// search.
Node* Node::search(std::string_view path, bool anywhere) const {
    const std::size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash), rest = path.substr(std::min(slash + 1, path.size()));
    for (Node* each : drawOrder()) {
        const bool unnamed = each->name_.empty() || each->name_[0] == '~';  // layouts name what moves "~0"
        if (each->name_ == name) {
            if (rest.empty()) return each;
            if (Node* found = each->search(rest, false)) return found;
        }
        if (anywhere || unnamed)
            if (Node* found = each->search(path, anywhere)) return found;
    }
    return nullptr;
}

// Stricter than find(): each part must name a direct child, and an empty path gives this node
// itself.
Node* Node::at(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        const std::size_t slash = std::min(path.find('/'), path.size());
        node = node->child(path.substr(0, slash));
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return const_cast<Node*>(node);
}

void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    if (parent_) parent_->unsorted_ = true;
}

const std::vector<Node*>& Node::drawOrder() const {
    if (unsorted_) {
        // Refilled in the order of adding before the stable sort, so that equal z keep that order:
        // 0, 2, 0 gives first, third, second. It needs both lists to be equally long, as adopt()
        // and take() keep them.
        for (std::size_t i = 0; i < children_.size(); ++i) drawOrder_[i] = children_[i].get();
        std::stable_sort(drawOrder_.begin(), drawOrder_.end(), [](Node* a, Node* b) { return a->z_ < b->z_; });
        unsorted_ = false;
    }
    return drawOrder_;
}

// --- the look ---

const Transform& Node::local() const {
    // A text finds out its size when it is asked; the anchor hangs on it.
    const Size box = anchor_ == Vec2{} ? Size{} : size();
    // With a zero anchor the size is neither asked for nor matters, and dirty_ alone decides.
    if (!dirty_ && box == placedSize_) return local_;
    dirty_ = false;
    placedSize_ = box;

    constexpr float radians = std::numbers::pi_v<float> / 180;
    float c = 1, s = 0;
    if (rotation_ != 0) {
        c = std::cos(rotation_ * radians);
        s = std::sin(rotation_ * radians);
    }
    Transform t{{c, s, 0, 0, -s, c, 0, 0, 0, 0, 1, 0}};
    if (turn_ != Vec2{}) {
        const float cx = std::cos(turn_.x * radians), sx = std::sin(turn_.x * radians);
        const float cy = std::cos(turn_.y * radians), sy = std::sin(turn_.y * radians);
        t = t * Transform{{cy, 0, sy, 0, 0, 1, 0, 0, -sy, 0, cy, 0}} *
            Transform{{1, 0, 0, 0, 0, cx, -sx, 0, 0, sx, cx, 0}};
    }
    const float squeeze = touching_ ? touching_->squeeze : 1;
    // Only the x and y columns are scaled, so the scale works along the node's own axes, before
    // the rotation.
    for (int row = 0; row < 3; ++row) {
        t.m[row * 4] *= scale_.x * squeeze;
        t.m[row * 4 + 1] *= scale_.y * squeeze;
    }
    // The anchor point must land on position_. A box of 40 by 20 with anchor 0.5, 0.5 and scale 2
    // has its pin at (20, 10), which is scaled to (40, 20); at position (100, 50) the origin goes
    // to (60, 30).
    const Vec2 pin{anchor_.x * box.width, anchor_.y * box.height};
    const Vec2 shift = t.apply(pin);
    const float deep = t.depth(pin);
    t.m[3] = position_.x - shift.x;
    t.m[7] = position_.y - shift.y;
    t.m[11] = depth_ - deep;
    return local_ = t;
}

Transform Node::world() const {
    Transform t = local();
    for (const Node* above = parent_; above; above = above->parent_) t = above->local() * t;
    return t;
}

Vec2 Node::worldPosition() const { return parent_ ? parent_->toWorld(position_) : position_; }

Vec2 Node::toLocal(Vec2 inWorld) const {
    Vec2 point;
    return world().invert(inWorld, point) ? point : Vec2{};
}

bool Node::visibleInTree() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

void Node::visit(Painter& painter, const Transform& parent, Color parentTint) const {
    if (!visible_ || scale_.x == 0 || scale_.y == 0) return;
    const Color tint = parentTint * color_;
    if (tint.a == 0) return;
    // The parent's transform and tint go along as they came, without this node's own share.
    if (globalZ_ != 0 && painter.defer(globalZ_, *this, parent, parentTint)) return;
    const Transform own = parent * local();
    const auto& children = drawOrder();
    std::size_t next = 0;
    while (next < children.size() && children[next]->z_ < 0) children[next++]->visit(painter, own, tint);
    // Children with a z below 0 are drawn by now and lie behind this node; the rest follow and
    // cover it.
    draw(painter, own, tint);
    while (next < children.size()) children[next++]->visit(painter, own, tint);
}

// --- over time ---

Motion& Node::motion() {
    if (!motion_) motion_ = std::make_unique<Motion>(*this);
    return *motion_;
}

void Node::run(Action action, int tag) {
    if (action && !removed_) motion().run(std::move(action), tag);
}

void Node::stopActions() {
    if (motion_) motion_->stopActions();
}

void Node::stopActions(int tag) {
    if (motion_) motion_->stopActions(tag);
}

bool Node::hasActions(int tag) const { return motion_ && motion_->hasActions(tag); }

void Node::pause() {
    // The flag lives in the Motion, so one is made even for an idle node: what is started during
    // the pause then waits, too.
    if (!removed_) motion().setPaused(true);
}

void Node::resume() {
    if (motion_) motion_->setPaused(false);
}

// The timer has a Motion of its own, so pausing this node does not hold it. Removing the timer
// early calls it off; once it has fired it removes itself, and the pointer must not be used any
// more.
Node* Node::after(float seconds, std::function<void()> what) {
    Node* timer = make<Node>();
    timer->run(sequence({delay(seconds), call(std::move(what)), removeSelf()}));
    return timer;
}

void Node::every(float seconds, std::string_view key, std::function<void(float)> tick) {
    if (!removed_) motion().every(seconds, key, std::move(tick));
}

void Node::unschedule(std::string_view key) {
    if (motion_) motion_->unschedule(key);
}

void Node::setUpdating(bool on) {
    if (on ? !removed_ : motion_ != nullptr) motion().setUpdating(on);
}

// --- touch ---

Node::Touching& Node::touching() {
    if (!touching_) touching_ = std::make_unique<Touching>();
    return *touching_;
}

void Node::onTouch(TouchHandler handler) {
    touching().handler = handler ? std::make_shared<const TouchHandler>(std::move(handler)) : nullptr;
}

const Node::TouchHandler& Node::touchHandler() const {
    static const TouchHandler none;
    return touching_ && touching_->handler ? *touching_->handler : none;
}

void Node::setTouchEnabled(bool enabled) { touching().sense = enabled ? Touching::Sense::On : Touching::Sense::Off; }

bool Node::touchEnabled() const { return touching_ && touching_->feels(); }

void Node::setSwallowsTouches(bool swallows) { touching().swallows = swallows; }

void Node::setSqueeze(float factor) {
    touching().squeeze = factor;
    dirty_ = true;
}

void Node::watchFingers(std::function<void()> down) {
    listen({.began =
                [down = std::move(down)](const Touch&) {
                    down();
                    return false;
                },
            .onlyWatches = true});
}

void Node::listen(TouchListener listener) {
    // A node has one listener: a new one, also from watchFingers(), takes the place of the last.
    touching().listener = std::make_shared<const TouchListener>(std::move(listener));
}

bool Node::hit(Vec2 world) const {
    Vec2 point;
    const Size box = size();
    if (!this->world().invert(world, point)) return false;
    if (touching_) {
        const Vec2 pin{anchor_.x * box.width, anchor_.y * box.height};
        // Takes the squeeze back out, so that a pressed button feels touches over its full size.
        // At width 100, anchor 0.5 and squeeze 0.9, a finger at 98 of the full size inverts to
        // about 103.3, and this brings it back to 98.
        point = pin + (point - pin) * touching_->squeeze;
    }
    return Rect{0, 0, box.width, box.height}.contains(point);
}

}  // namespace engine
