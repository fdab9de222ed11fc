/*
 * Builds the actions that change a node over time, and runs them. The functions at the end return
 * shared, constant specs; begin() makes a run that holds what changes, so one spec can serve many
 * nodes. Time goes down through nested runs by step(), which gives back a negative number while it
 * goes on or else the time left, and Sequence and Repeat pass that on to what comes next. Eased
 * bends time instead: through Part it shows its action at chosen moments, or steps it forwards
 * where showing is impossible. Runs refer to their spec, which therefore has to outlive them.
 */
#include "engine/action.h"

#include "engine/motion.h"
#include "engine/node.h"

#include <cmath>
#include <numbers>
#include <optional>

namespace engine {

namespace {

// Ten steps of 0.01f add up to about 4e-9 less than 0.1f; without this slack the action would last
// one more frame.
constexpr double kHair = 1e-6;  // a duration of 0.1f is not six steps to the last bit

// Shows the state at a part of the way.
using Show = std::function<void(Node&, float)>;

// A change from how the node is when it begins to how it should be.
class Change : public ActionSpec {
public:
    // A negative duration becomes 0, which ends in the first step.
    Change(float seconds, std::function<Show(Node&)> start)
        : seconds_(std::max(seconds, 0.0f)), start_(std::move(start)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }
    float duration() const override { return seconds_; }

private:
    class Run : public ActionRun {
    public:
        explicit Run(const Change& spec) : spec_(spec) {}
        float step(Node& node, float dt) override {
            elapsed_ += dt;
            // With 0.5 seconds, 0.48 gone and dt 0.04, left is 0.02: the end is shown and 0.02
            // goes to the next action. With no duration, left is not below 0, so the division by
            // zero is not reached.
            const double left = elapsed_ - spec_.seconds_;
            show(node, left > -kHair ? 1 : static_cast<float>(elapsed_ / spec_.seconds_));
            return left > -kHair ? static_cast<float>(std::max(left, 0.0)) : -1;
        }
        bool show(Node& node, float part) override {
            // The node is read at the first show and not in begin(), because Together and Eased
            // begin their parts before they have a node.
            if (!show_) show_ = spec_.start_(node);
            show_(node, part);
            return true;
        }

    private:
        const Change& spec_;
        Show show_;
        double elapsed_ = 0;
    };

    float seconds_;
    std::function<Show(Node&)> start_;
};

// Moves to start + way(part). What others do to the position meanwhile adds up with it.
Show moving(const Node& node, std::function<Vec2(float)> way, std::optional<Vec2> end = {}) {
    // The closure keeps its own start and last position, so every run needs a fresh one; start_
    // makes it.
    return [start = node.position(), last = node.position(), way = std::move(way), end](Node& n, float part) mutable {
        // Whatever differs from the position set last was done by others. From 0 by 10, halfway is
        // 5; if another action adds 3, start becomes 3 and the end is 13.
        const Vec2 others = n.position() - last;
        start += others;
        // Once something else has moved the node, landing on the fixed point would undo that, so
        // the sum counts from then on.
        if (others != Vec2{}) end.reset();
        last = part == 1 && end ? *end : start + way(part);  // to the very point, whatever the sums round to
        n.setPosition(last);
    };
}

std::uint8_t blended(int from, int to, float part) {
    return channel(between(static_cast<float>(from), static_cast<float>(to), part));
}

// What takes no time.
class Instant : public ActionSpec {
public:
    explicit Instant(std::function<void(Node&)> what) : what_(std::move(what)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }

private:
    class Run : public ActionRun {
    public:
        explicit Run(const Instant& spec) : spec_(spec) {}
        // Gives back all of dt, so the next step of a sequence runs in the same frame. It has no
        // show(), so Part steps it.
        float step(Node& node, float dt) override {
            spec_.what_(node);
            return dt;
        }

    private:
        const Instant& spec_;
    };

    std::function<void(Node&)> what_;
};

// A part of a larger action that is shown at given moments. What can only go forwards is stepped there.
class Part {
public:
    // Begins the run at once; the duration is asked for only here.
    explicit Part(const ActionSpec& spec) : run_(spec.begin()), seconds_(spec.duration()) {}

    float step(Node& node, float dt) {
        const float left = run_->step(node, dt);
        done_ = left >= 0;
        return left;
    }
    bool done() const { return done_; }

    // The moment is in seconds of the part's own time. A run that can show itself may go back and
    // forth; others get only the time since the last moment, so moments 0.4 and 0.9 become steps
    // of 0.4 and 0.5.
    void showAt(Node& node, float time, bool beyond) {
        float part = seconds_ > 0 ? time / seconds_ : 1;
        // Inside a Together, a part of 0.5 seconds at moment 0.8 would be at 1.6; it is held at
        // its end. Eased asks for beyond, so that a swing gets through.
        if (!beyond) part = std::clamp(part, 0.0f, 1.0f);
        // A part without duration skips show() and is stepped, so a call happens once, even at
        // moment 0; done_ then keeps it from happening again.
        if (done_ || (seconds_ > 0 && run_->show(node, part))) return;
        const float forwards = time - shown_;
        // A curve that first swings below 0 gives negative moments; what can only go forwards
        // waits until time has passed the last moment it was given.
        if (forwards < 0 || (forwards == 0 && seconds_ > 0)) return;
        shown_ = time;
        step(node, forwards);
    }

private:
    std::unique_ptr<ActionRun> run_;
    float seconds_, shown_ = 0;
    bool done_ = false;
};

class Sequence : public ActionSpec {
public:
    explicit Sequence(std::vector<Action> steps) : steps_(std::move(steps)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }
    float duration() const override {
        float sum = 0;
        for (auto& step : steps_) sum += step->duration();
        return sum;
    }

private:
    class Run : public ActionRun {
    public:
        explicit Run(const Sequence& spec) : spec_(spec) {}
        float step(Node& node, float dt) override {
            // One frame may finish several steps. With delays of 0.1 around a call and dt 0.15,
            // the first leaves 0.05, the call passes it on, and the second delay is halfway. An
            // empty sequence gives dt straight back.
            while (next_ < spec_.steps_.size()) {
                if (!run_) run_ = spec_.steps_[next_]->begin();
                dt = run_->step(node, dt);
                if (dt < 0) return dt;
                run_.reset();
                ++next_;
                // A call in the step just ended may have removed the node or stopped its actions,
                // so this is asked before another step begins.
                if (Motion::interrupted()) return -1;
            }
            return dt;
        }

    private:
        const Sequence& spec_;
        std::unique_ptr<ActionRun> run_;
        std::size_t next_ = 0;
    };

    std::vector<Action> steps_;
};

class Together : public ActionSpec {
public:
    explicit Together(std::vector<Action> parts) : parts_(std::move(parts)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }
    // An empty Together lasts 0 seconds.
    float duration() const override {
        float longest = 0;
        for (auto& part : parts_) longest = std::max(longest, part->duration());
        return longest;
    }

private:
    class Run : public ActionRun {
    public:
        // All parts begin here, together, each with its own run and its own done mark.
        explicit Run(const Together& spec) : seconds_(spec.duration()) {
            for (auto& part : spec.parts_) parts_.emplace_back(*part);
        }
        float step(Node& node, float dt) override {
            // The smallest rest wins: parts that leave 0.08 and 0.03 give 0.03. A part still going
            // on returns a negative number, which keeps the whole going. Parts that ended in
            // earlier frames are skipped and do not count.
            float left = dt;  // of the part that ends last
            for (Part& part : parts_) {
                if (part.done()) continue;
                left = std::min(left, part.step(node, dt));
                if (Motion::interrupted()) return -1;
            }
            return left;
        }
        // Turns the part of the whole into seconds, since shorter parts reach their end earlier
        // than the longest.
        bool show(Node& node, float part) override {
            for (Part& each : parts_) {
                each.showAt(node, part * seconds_, false);
                if (Motion::interrupted()) break;
            }
            return true;
        }

    private:
        std::vector<Part> parts_;
        float seconds_;
    };

    std::vector<Action> parts_;
};

class Repeat : public ActionSpec {
public:
    static constexpr int kForever = -1;
    Repeat(int times, Action what) : times_(times), what_(std::move(what)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }
    float duration() const override {
        return times_ == kForever ? std::numeric_limits<float>::infinity()
                                  : static_cast<float>(times_) * what_->duration();
    }

private:
    class Run : public ActionRun {
    public:
        explicit Run(const Repeat& spec) : spec_(spec) {}
        float step(Node& node, float dt) override {
            // Each round begins a new run, which reads the node afresh; so a repeated moveBy goes
            // on from where the last round ended. Zero times gives dt back untouched.
            while (spec_.times_ == kForever || round_ < spec_.times_) {
                if (!run_) run_ = spec_.what_->begin();
                const float left = run_->step(node, dt);
                if (left < 0) return left;
                run_.reset();
                ++round_;
                // A round that took no time would go round for ever within this step.
                if (Motion::interrupted() || (spec_.times_ == kForever && left >= dt)) return -1;
                // With rounds of 0.1 seconds and dt 0.25, two rounds end here and the third starts
                // with 0.05.
                dt = left;
            }
            return dt;
        }

    private:
        const Repeat& spec_;
        std::unique_ptr<ActionRun> run_;
        int round_ = 0;
    };

    int times_;
    Action what_;
};

// Keeps even time itself and shows the inner action at the eased moment. As it has show() too, an
// outer ease can bend it again.
class Eased : public ActionSpec {
public:
    Eased(Ease ease, Action what) : ease_(ease), what_(std::move(what)) {}
    std::unique_ptr<ActionRun> begin() const override { return std::make_unique<Run>(*this); }
    float duration() const override { return what_->duration(); }

private:
    class Run : public ActionRun {
    public:
        explicit Run(const Eased& spec) : spec_(spec), inner_(*spec.what_) {}
        float step(Node& node, float dt) override {
            elapsed_ += dt;
            const double seconds = spec_.duration(), left = elapsed_ - seconds;
            show(node, left > -kHair ? 1 : static_cast<float>(elapsed_ / seconds));
            return left > -kHair ? static_cast<float>(std::max(left, 0.0)) : -1;
        }
        bool show(Node& node, float part) override {
            // CubicIn over 2 seconds, after 1 second: part 0.5 becomes 0.125, so the inner action
            // is shown at 0.25 seconds.
            inner_.showAt(node, eased(spec_.ease_, part) * spec_.duration(), true);
            return true;
        }

    private:
        const Eased& spec_;
        Part inner_;
        double elapsed_ = 0;
    };

    Ease ease_;
    Action what_;
};

}  // namespace

Action change(float seconds, std::function<Show(Node&)> start) {
    return std::make_shared<Change>(seconds, std::move(start));
}

// A change that shows nothing; only its duration matters.
Action delay(float seconds) {
    return change(seconds, [](Node&) { return [](Node&, float) {}; });
}

Action callWithNode(std::function<void(Node&)> what) { return std::make_shared<Instant>(std::move(what)); }

Action call(std::function<void()> what) {
    return callWithNode([what = std::move(what)](Node&) { what(); });
}

Action show() {
    return callWithNode([](Node& node) { node.setVisible(true); });
}

Action hide() {
    return callWithNode([](Node& node) { node.setVisible(false); });
}

Action removeSelf() {
    return callWithNode([](Node& node) { node.remove(); });
}

// The way is measured when the move begins. The exact end is given as well, and holds as long as
// nothing else moves the node.
Action moveTo(float seconds, Vec2 to) {
    return change(seconds, [to](Node& node) {
        return moving(
            node, [by = to - node.position()](float part) { return by * part; }, to);
    });
}

// Has no fixed end, so moves that run at the same time add up.
Action moveBy(float seconds, Vec2 by) {
    return change(seconds, [by](Node& node) { return moving(node, [by](float part) { return by * part; }); });
}

// The points are taken relative to the start, so the curve's term for the start itself is zero and
// drops out. At t = 1 only c is left.
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to) {
    return change(seconds, [=](Node& node) {
        const Vec2 from = node.position(), a = control1 - from, b = control2 - from, c = to - from;
        auto way = [=](float t) {
            const float u = 1 - t;
            return a * (3 * u * u * t) + b * (3 * u * t * t) + c * (t * t * t);
        };
        return moving(node, way, to);
    });
}

namespace {
// The hop runs from 0 to 1 within each jump, and 4 * hop * (1 - hop) is 0 at both ends and 1 in
// the middle. With two jumps, part 0.25 adds the full height and part 0.5 adds none. Fewer than
// one jump counts as one.
std::function<Vec2(float)> jumping(Vec2 by, float height, int jumps) {
    return [by, height, count = static_cast<float>(std::max(jumps, 1))](float part) {
        const float hop = part * count - std::floor(part * count);
        return by * part + Vec2{0, 4 * height * hop * (1 - hop)};
    };
}
}  // namespace

Action jumpTo(float seconds, Vec2 to, float height, int jumps) {
    return change(seconds, [=](Node& node) { return moving(node, jumping(to - node.position(), height, jumps), to); });
}

Action jumpBy(float seconds, Vec2 by, float height, int jumps) {
    return change(seconds, [=](Node& node) { return moving(node, jumping(by, height, jumps)); });
}

Action scaleTo(float seconds, float to) { return scaleTo(seconds, to, to); }

// Writes the whole scale each time, so of two such actions running together the later one in a
// frame wins.
Action scaleTo(float seconds, float toX, float toY) {
    return change(seconds, [=](Node& node) {
        return [=, x = node.scaleX(), y = node.scaleY()](Node& n, float part) {
            n.setScale(between(x, toX, part), between(y, toY, part));
        };
    });
}

// The factor applies to the scale at the beginning: from 2 with factor 1.5, halfway gives 2.5.
Action scaleBy(float seconds, float factor) {
    return change(seconds, [=](Node& node) {
        return [=, x = node.scaleX(), y = node.scaleY()](Node& n, float part) {
            const float k = between(1.0f, factor, part);
            n.setScale(x * k, y * k);
        };
    });
}

Action rotateTo(float seconds, float degrees) {
    return change(seconds, [=](Node& node) {
        // The remainder lies between -180 and 180. From 350 to 10 it is 20, so the rotation is
        // shown from -10, which looks the same as 350, up to exactly 10.
        const float way = std::remainder(degrees - node.rotation(), 360.0f);
        return [=](Node& n, float part) { n.setRotation(degrees - way * (1 - part)); };
    });
}

Action rotateBy(float seconds, float degrees) { return turnBy(seconds, 0, 0, degrees); }

// Adds only what is new since the last show, so turns that overlap add up, and a part that goes
// back takes some away. For 90 degrees, going from 0.5 to 0.75 adds 22.5.
Action turnBy(float seconds, float aroundX, float aroundY, float aroundZ) {
    return change(seconds, [=](Node&) {
        return [=, shown = 0.0f](Node& n, float part) mutable {
            const float more = part - shown;
            shown = part;
            // A plain rotateBy comes with zeros here and leaves the turn out of the plane
            // untouched.
            if (aroundX != 0 || aroundY != 0) n.setTurn(n.turn().x + aroundX * more, n.turn().y + aroundY * more);
            n.setRotation(n.rotation() + aroundZ * more);
        };
    });
}

Action fadeTo(float seconds, int opacity) {
    return change(seconds, [=](Node& node) {
        return [=, from = node.opacity()](Node& n, float part) { n.setOpacity(blended(from, opacity, part)); };
    });
}

Action fadeIn(float seconds) { return fadeTo(seconds, 255); }

Action fadeOut(float seconds) { return fadeTo(seconds, 0); }

Action tintTo(float seconds, Color to) {
    return change(seconds, [=](Node& node) {
        return [=, from = node.color()](Node& n, float part) {
            n.setColor({blended(from.r, to.r, part), blended(from.g, to.g, part), blended(from.b, to.b, part)});
        };
    });
}

// Does not read the node: the values run between the two given numbers. Each run holds its own
// copy of set.
Action tween(float seconds, float from, float to, std::function<void(Node&, float)> set) {
    return change(seconds, [=, set = std::move(set)](Node&) {
        return [=](Node& n, float part) { set(n, between(from, to, part)); };
    });
}

// Empty actions are dropped, so a caller may leave a place null; otherwise the run would call
// through a null pointer.
Action sequence(std::vector<Action> steps) {
    std::erase(steps, nullptr);
    return std::make_shared<Sequence>(std::move(steps));
}

Action together(std::vector<Action> parts) {
    std::erase(parts, nullptr);
    return std::make_shared<Together>(std::move(parts));
}

// A negative count becomes 0 and so cannot be taken for kForever.
Action repeat(int times, Action what) { return std::make_shared<Repeat>(std::max(times, 0), std::move(what)); }

Action forever(Action what) { return std::make_shared<Repeat>(Repeat::kForever, std::move(what)); }

Action ease(Ease kind, Action what) { return std::make_shared<Eased>(kind, std::move(what)); }

namespace {

// These curves are the In forms and go from 0 at 0 to 1 at 1; eased() derives the other two from
// them.
float line(float x) { return x; }
float sine(float x) { return 1 - std::cos(x * std::numbers::pi_v<float> / 2); }
float cubic(float x) { return x * x * x; }
float quart(float x) { return x * x * x * x; }
float back(float x) { return x * x * (2.70158f * x - 1.70158f); }  // swings over by a tenth
// Dips to about -0.2, because eased() halves the curve for Both; what is seen is again a tenth.
float backHalf(float x) { return x * x * (3.59491f * x - 2.59491f); }

enum class End { In, Out, Both };
// Looked up by the number of the Ease, so a new kind needs its row at the same place in both
// lists.
const struct {
    float (*curve)(float);
    End end;
} kEases[] = {
    // in the order of Ease
    {line, End::In},   {sine, End::In},    {sine, End::Out},      {sine, End::Both}, {cubic, End::In},
    {cubic, End::Out}, {cubic, End::Both}, {quart, End::In},      {quart, End::Out}, {quart, End::Both},
    {back, End::In},   {back, End::Out},   {backHalf, End::Both},
};

}  // namespace

// Out is the curve turned round, and Both joins a half of each, meeting at 0.5. For the cubic at t
// = 0.25, In gives about 0.016, Out about 0.578 and Both 0.0625.
float eased(Ease kind, float t) {
    const auto& [curve, end] = kEases[static_cast<std::size_t>(kind)];
    if (end == End::In) return curve(t);
    if (end == End::Out) return 1 - curve(1 - t);
    return t < 0.5f ? curve(2 * t) / 2 : 1 - curve(2 - 2 * t) / 2;
}

}  // namespace engine
