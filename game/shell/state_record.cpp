#include "game/shell/state_record.h"

#include "engine/log.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>

bool StateRecord::has(int slot) {
    if (values_.empty() || engine::settings::getString(key_) != text_) readTelephone();
    if (slot >= 0 && slot < static_cast<int>(values_.size())) return true;
    engine::log::complain(key_ + ": there is no slot " + std::to_string(slot));
    return false;
}

int StateRecord::get(int slot) { return has(slot) ? values_[slot] : 0; }

void StateRecord::set(int slot, int value) {
    if (!has(slot) || values_[slot] == value) return;
    values_[slot] = value;
    saveThere();
}

void StateRecord::change(int slot, int delta) {
    if (!has(slot)) return;
    values_[slot] = saturatedSum(values_[slot], delta);
    saveThere();
}

void StateRecord::add(int slot, int n) {
    if (!has(slot)) return;
    values_[slot] = std::max(0, saturatedSum(values_[slot], n));
    saveThere();
}

void StateRecord::reset() {
    values_.assign(length_, 0);
    saveThere();
}

void StateRecord::readTelephone() {
    values_.clear();
    text_ = engine::settings::getString(key_);
    auto pieces = DislikeString(text_, "*", false);
    if (pieces.size() > 1)  // a single number is no record
        for (const auto& piece : pieces) values_.push_back(numberAtStart(piece));
    if (static_cast<int>(values_.size()) < length_) values_.resize(length_);
}

void StateRecord::saveThere() {
    text_.clear();
    for (int value : values_) text_ += (text_.empty() ? "" : "*") + std::to_string(value);
    engine::settings::setString(key_, text_);
}
