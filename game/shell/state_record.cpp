#include "game/shell/state_record.h"

#include "engine/log.h"
#include "engine/settings.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

#include <algorithm>

bool StateRecord::has(int slot) {
    if (values_.empty() || engine::settings::getString(key_) != text_) readTelephone();
    if (slot >= 0 && slot < static_cast<int>(values_.size())) return true;
    engine::log::complain(key_ + ": there is no slot " + std::to_string(slot));
    return false;
}

int StateRecord::get(int slot) { return has(slot) ? values_[slot] : 0; }

void StateRecord::set(int slot, int value) { fill(slot, 1, value); }

void StateRecord::set(int first, const std::vector<int>& values) {
    if (values.empty() || !has(first) || !has(first + static_cast<int>(values.size()) - 1)) return;
    const auto place = values_.begin() + first;
    if (std::equal(values.begin(), values.end(), place)) return;
    std::copy(values.begin(), values.end(), place);
    saveThere();
}

void StateRecord::fill(int first, int count, int value) {
    set(first, std::vector<int>(static_cast<std::size_t>(std::max(count, 0)), value));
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
    text_ = engine::settings::getString(key_);
    values_ = numbersIn(text_);
    if (values_.size() == 1) values_.clear();  // a single number is no record
    if (static_cast<int>(values_.size()) < length_) values_.resize(length_);
}

void StateRecord::saveThere() {
    if (key_.empty()) return;  // nothing is kept
    text_.clear();
    append(text_, values_);
    engine::settings::setString(key_, text_);
}
