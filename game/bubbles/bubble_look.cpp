// How a bubble shows what it carries.
#include "game/bubbles/bubble.h"

#include "game/shell/layout_names.h"

using namespace engine;

int RelaxBubbleWhen::orderInBoard() const { return markDelay >= 0 ? 1 : 0; }

void RelaxBubbleWhen::ScheduleDisplay() {
    if (!zFixed) setZ(orderInBoard());
    updateRussia();
}

void RelaxBubbleWhen::updateRussia() {
    bool wanted = markDelay >= 0;
    if (wanted == (highlight_ != nullptr)) return;
    if (!wanted) {
        highlight_->remove();
        highlight_ = nullptr;
        return;
    }
    static const std::string layout = MagicalMulticastStringById(5707);
    auto shine = loadLayout(layout);
    highlight_ = bodyNode->add(shine ? std::move(shine) : std::make_unique<Node>(), 2);
    timelineOn(*highlight_, layout)->play(0, 90, true);
}

std::string RelaxBubbleWhen::removalEffect() const {
    int c = color();
    return c >= BubbleColors::Red && c <= BubbleColors::Cyan ? QueueNormalEffectByMechanic(c) : "";
}

std::string RelaxBubbleWhen::gemSign() const {
    return MagicalMulticastStringById(colour >= 2 && colour <= 8 ? 5801 + colour : 5802);
}

void RelaxBubbleWhen::MovingChain(float) {}
