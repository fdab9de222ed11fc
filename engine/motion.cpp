/*
 * Moves nodes step by step. join() enters a Motion with work into a shared list, and stepAll()
 * walks it in three phases: actions with steppers, then update(), then ticks. During a step now_
 * holds its number; work stamped with that number waits for the next step, and tidy() throws
 * nothing away until now_ is 0 again. Then stepAll() frees the buried, sweeps what is over and
 * closes the gaps in the list.
 */
#include "engine/motion.h"

#include "engine/node.h"

#include <algorithm>

namespace engine {

namespace {
constexpr double kHair = 1e-6;  // intervals such as 0.1f are not whole steps to the last bit

Handle<Node>& movesAlone() {
    static auto& node = *new Handle<Node>;
    return node;
}

}  // namespace

long Motion::steps_ = 0;
long Motion::now_ = 0;
const Motion* Motion::stepping_ = nullptr;
const Motion::Running* Motion::current_ = nullptr;

// Never destroyed: nodes in other statics may outlive any order of destruction.
std::vector<Motion*>& Motion::moving() {
    static auto& list = *new std::vector<Motion*>;
    return list;
}

std::vector<std::unique_ptr<Motion>>& Motion::buried() {
    static auto& list = *new std::vector<std::unique_ptr<Motion>>;
    return list;
}

Motion& Motion::of(Node& node) { return node.motion(); }

const Motion* Motion::ifAny(const Node& node) { return node.motion_.get(); }

Motion::~Motion() { leave(); }

void Motion::run(Action action, int tag) {
    auto run = action->begin();
    // Started between steps, it is stamped 0, which no step has for a number, so the next step
    // moves it. Started during step 7, it is stamped 7 and passed over until step 8.
    actions_.push_back(std::make_unique<Running>(Running{std::move(action), std::move(run), tag, now_}));
    join();
}

void Motion::stopActions() {
    for (auto& action : actions_) action->over = true;
    tidy();
}

void Motion::stopActions(int tag) {
    for (auto& action : actions_) action->over = action->over || action->tag == tag;
    tidy();
}

bool Motion::hasActions(int tag) const {
    return std::any_of(actions_.begin(), actions_.end(),
                       [&](auto& action) { return !action->over && (tag == -1 || action->tag == tag); });
}

void Motion::every(float seconds, std::string_view key, std::function<void(float)> call) {
    // During a step the old tick is only marked, and stands beside its successor until tidy()
    // runs.
    unschedule(key);
    ticks_.push_back(std::make_unique<Tick>(Tick{std::string(key), std::move(call), seconds, 0, now_}));
    join();
}

void Motion::unschedule(std::string_view key) {
    for (auto& tick : ticks_) tick->over = tick->over || tick->key == key;
    tidy();
}

void Motion::setUpdating(bool on) {
    // Asking again for what is already so must not renew the stamp, or update() would be skipped
    // in this step.
    if (on == updating_) return;
    updating_ = on;
    updatingSince_ = now_;
    join();
}

void Motion::setPaused(bool paused) {
    // A pause leaves the list entry alone: moves() turns false at once, and the end of a step
    // drops the entry. On resuming, join() brings it back.
    paused_ = paused;
    join();
}

Stepper* Motion::attach(std::string_view key, std::unique_ptr<Stepper> stepper) {
    if (Stepper* there = find(key)) return there;
    steppers_.push_back(std::make_unique<Attached>(Attached{std::string(key), std::move(stepper), now_}));
    return steppers_.back()->stepper.get();
}

Stepper* Motion::find(std::string_view key) const {
    for (auto& attached : steppers_)
        if (attached->key == key) return attached->stepper.get();
    return nullptr;
}

void Motion::wake(Stepper& stepper) {
    for (auto& attached : steppers_) {
        if (attached->stepper.get() != &stepper) continue;
        attached->awake = true;
        attached->since = now_;
        join();
    }
}

void Motion::join() {
    if (place_ >= 0 || !moves() || !busy()) return;
    place_ = static_cast<std::ptrdiff_t>(moving().size());
    moving().push_back(this);
}

void Motion::leave() {
    // The slot is emptied, not erased, because stepAll() may be walking the list by index and the
    // others know their own places. The end of a step closes the gap.
    if (place_ >= 0) moving()[static_cast<std::size_t>(place_)] = nullptr;
    place_ = -1;
}

void Motion::end() {
    leave();
    for (auto& action : actions_) action->over = true;
    for (auto& tick : ticks_) tick->over = true;
    for (auto& attached : steppers_) attached->awake = false;
    updating_ = false;
    node_ = nullptr;
}

bool Motion::moves() const { return node_ && node_->running() && !paused_; }

bool Motion::busy() const {
    auto awake = [](auto& attached) { return attached->awake; };
    return updating_ || !actions_.empty() || !ticks_.empty() || std::any_of(steppers_.begin(), steppers_.end(), awake);
}

// Outside the actions phase current_ is null and the answer is no. A pause interrupts as well.
bool Motion::interrupted() { return current_ && (current_->over || !stepping_->moves()); }

void Motion::stepActions(float dt) {
    stepping_ = this;
    // A callback may add actions and make the vector grow, but each entry has its own allocation,
    // so the reference holds. Nothing is erased before the step ends.
    for (std::size_t i = 0, count = actions_.size(); i < count && moves(); ++i) {
        Running& action = *actions_[i];
        if (action.over || action.since == now_) continue;
        current_ = &action;
        if (action.run->step(*node_, dt) >= 0) action.over = true;
    }
    current_ = nullptr;
    for (std::size_t i = 0, count = steppers_.size(); i < count && moves(); ++i) {
        Attached& attached = *steppers_[i];
        if (!attached.awake || attached.since == now_) continue;
        bool goesOn = attached.stepper->step(*node_, dt);
        // A fresh stamp means that step() woke its own stepper: that outweighs the false it
        // returned.
        if (!goesOn && attached.since != now_) attached.awake = false;
    }
}

void Motion::update(float dt) {
    if (updating_ && updatingSince_ != now_ && moves()) node_->update(dt);
}

void Motion::tick(float dt) {
    for (std::size_t i = 0, count = ticks_.size(); i < count && moves(); ++i) {
        Tick& tick = *ticks_[i];
        if (tick.over || tick.since == now_) continue;
        if (tick.interval < kHair) {
            tick.call(dt);
            continue;
        }
        tick.waited += dt;
        // With an interval of 0.1 and steps of 0.05, waited only equals the interval after two
        // steps; the hair lets it fire there, not a step later. One step of 0.35 calls three times
        // and keeps about 0.05 for the next.
        while (!tick.over && moves() && tick.waited > tick.interval - kHair) {
            tick.waited -= tick.interval;
            tick.call(static_cast<float>(tick.interval));
        }
    }
}

void Motion::tidy() {
    if (now_) return;
    auto sweep = [](auto& list, auto& over) {
        for (auto& entry : list)
            if (entry->over) over.push_back(std::move(entry));
        if (!over.empty()) std::erase(list, nullptr);
    };
    // What these captured may call back when it dies, even end this node: so they die last.
    decltype(actions_) overActions;
    decltype(ticks_) overTicks;
    sweep(actions_, overActions);
    sweep(ticks_, overTicks);
}

void Motion::stepAll(float dt) {
    now_ = ++steps_;
    const std::size_t count = moving().size();  // who joins during the step moves from the next one on
    const Node* alone = movesAlone().get();
    for (auto phase : {&Motion::stepActions, &Motion::update, &Motion::tick})
        for (std::size_t i = 0; i < count; ++i)
            if (Motion* motion = moving()[i]; motion && (!alone || alone->carries(motion->node_))) (motion->*phase)(dt);
    stepping_ = nullptr;
    now_ = 0;

    auto dead = std::move(buried());
    buried().clear();
    dead.clear();

    auto& list = moving();
    // By index, since what dies in tidy() may start something elsewhere, and join() then appends
    // to this very list.
    for (std::size_t i = 0; i < list.size(); ++i)
        if (list[i]) list[i]->tidy();
    std::size_t kept = 0;
    for (Motion* motion : list) {
        if (!motion) continue;
        // A Motion that is paused, or whose steppers sleep, leaves the list but lives on. With its
        // old place join() would take it for listed and never bring it back.
        motion->place_ = -1;
        if (motion->moves() && motion->busy()) {
            motion->place_ = static_cast<std::ptrdiff_t>(kept);
            list[kept++] = motion;
        } else if (motion->steppers_.empty() && !motion->busy() && !motion->paused_) {
            motion->node_->motion_.reset();
        }
    }
    list.resize(kept);
}

void Motion::bury(std::unique_ptr<Motion> motion) {
    motion->end();
    if (now_) buried().push_back(std::move(motion));
}

}  // namespace engine

namespace engine::motion {

Stepper* attach(Node& node, std::string_view key, std::unique_ptr<Stepper> stepper) {
    return Motion::of(node).attach(key, std::move(stepper));
}

Stepper* find(const Node& node, std::string_view key) {
    const Motion* motion = Motion::ifAny(node);
    return motion ? motion->find(key) : nullptr;
}

void wake(Node& node, Stepper& stepper) { Motion::of(node).wake(stepper); }

void holdAllBut(Node& shown) { movesAlone() = &shown; }

}  // namespace engine::motion
