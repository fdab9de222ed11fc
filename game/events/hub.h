// How a hub is written: one source file with a table of rows in the order that holds. A row has a number, and calls its
// feature's class directly. What is not built has no row. The walks over such tables know no feature.
#pragma once

#include "engine/node.h"

#include <cstddef>
#include <iterator>

// static_assert(inOrder(kRows)): no row can land in the wrong place.
template <class Rows>
constexpr bool inOrder(const Rows& rows) {
    for (std::size_t i = 1; i < std::size(rows); ++i)
        if (rows[i - 1].number >= rows[i].number) return false;
    return true;
}

// Whether no two rows share what `of` names: differ(kRows, &ScheduledEvent::type).
template <class Rows, class Row, class Value>
constexpr bool differ(const Rows& rows, Value Row::*of) {
    for (std::size_t i = 0; i < std::size(rows); ++i)
        for (std::size_t j = 0; j < i; ++j)
            if (rows[i].*of == rows[j].*of) return false;
    return true;
}

template <class Rows>
constexpr auto* rowOf(const Rows& rows, int number) {
    for (const auto& row : rows)
        if (row.number == number) return &row;
    return static_cast<decltype(std::data(rows))>(nullptr);
}

// Places for icons, one after the other, in columns of `high`. The visible ones close up: a hidden icon stands where
// the next one will, and takes no place.
class IconPlaces {
public:
    IconPlaces(engine::Vec2 first, engine::Vec2 step, int high = 1000, engine::Vec2 nextColumn = {})
        : first_(first), step_(step), nextColumn_(nextColumn), high_(high) {}

    void place(engine::Node* icon) {  // null: it is not there
        if (!icon) return;
        icon->setPosition(first_ + step_ * static_cast<float>(taken_ % high_) +
                          nextColumn_ * static_cast<float>(taken_ / high_));
        if (icon->visible()) ++taken_;
    }
    int taken() const { return taken_; }

private:
    engine::Vec2 first_, step_, nextColumn_;
    int high_, taken_ = 0;
};
