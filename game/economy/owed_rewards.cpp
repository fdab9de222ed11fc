/*
 * Keeps the unpaid rewards as a list in the settings, one row for each debt, and pays from it. An
 * Owed holds just the number of its row, shared with its copies, so whoever comes first pays and
 * the others find no row. Each payment changes the stored list before the player gets anything.
 * When the last copy goes, the destructor of Debt pays what is left.
 */
#include "game/economy/owed_rewards.h"

#include "engine/settings.h"
#include "game/economy/stored_rows.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

namespace {

constexpr char kOwed[] = "owed_rewards";  // rows of: number, item, count, item, count ...
const engine::settings::Keys stored{{kOwed, ""}};

std::vector<int>* find(StoredRows& rows, int number) {
    auto row = std::ranges::find_if(rows, [&](const auto& each) { return each[0] == number; });
    return row == rows.end() ? nullptr : &*row;
}

void grant(const std::vector<int>& row) {
    for (std::size_t i = 1; i + 1 < row.size(); i += 2)
        FieldRoof::changeModeling(static_cast<GameItem>(row[i]), row[i + 1]);
}

// Each item has one place in it.
void addTo(std::vector<int>& row, const std::vector<Item>& rewards) {
    for (const auto& [item, count] : rewards) {
        if (item == GameItem::None || count == 0) continue;
        std::size_t i = 1;
        while (i < row.size() && row[i] != static_cast<int>(item)) i += 2;
        // Coins are item 14: 50 more of them turn the row 7, 14, 100 into 7, 14, 150.
        if (i < row.size())
            row[i + 1] = saturatedSum(row[i + 1], count);
        else
            row.insert(row.end(), {static_cast<int>(item), count});
    }
}

// What is paid leaves the list first: whoever hears of the new count may pay and owe again.
void payRow(int number) {
    StoredRows rows = storedRows(kOwed);
    const auto* row = find(rows, number);
    if (!row) return;
    // A copy, because erasing the row takes away what the pointer points to.
    const std::vector<int> due = *row;
    std::erase(rows, due);
    storeRows(kOwed, rows);
    grant(due);
}

}  // namespace

struct Owed::Debt {
    explicit Debt(int n) : number(n) {}
    Debt(const Debt&) = delete;
    Debt& operator=(const Debt&) = delete;
    ~Debt() { payRow(number); }
    const int number;
};

void Owed::pay() const {
    if (debt_) payRow(debt_->number);
}

void Owed::pay(GameItem item, int part) const {
    if (!debt_) return;
    StoredRows rows = storedRows(kOwed);
    auto* row = find(rows, debt_->number);
    if (!row) return;
    for (std::size_t i = 1; i + 1 < row->size(); i += 2) {
        int& left = (*row)[i + 1];
        if ((*row)[i] != static_cast<int>(item) || left == 0) continue;
        // With 100 left, a part of 250 pays 100. A count below 0 takes from the player and runs
        // the other way: with -5 left, a part of -2 leaves -3.
        const int paid = left > 0 ? std::clamp(part, 0, left) : std::clamp(part, left, 0);
        left -= paid;
        storeRows(kOwed, rows);
        return FieldRoof::changeModeling(item, paid);
    }
}

void Owed::add(GameItem item, int count) {
    StoredRows rows = storedRows(kOwed);
    auto* row = debt_ ? find(rows, debt_->number) : nullptr;
    // A debt that is paid is not revived: this Owed gets a new row, and older copies keep the old
    // number.
    if (!row) {
        *this = owe(item, count);
        return;
    }
    addTo(*row, {{item, count}});
    storeRows(kOwed, rows);
}

bool Owed::become(const std::vector<Item>& rewards) const {
    StoredRows rows = storedRows(kOwed);
    auto* row = debt_ ? find(rows, debt_->number) : nullptr;
    if (!row) return false;
    // The number stays, so all copies now stand for the new rewards.
    row->resize(1);
    addTo(*row, rewards);
    storeRows(kOwed, rows);
    return true;
}

Owed owe(std::vector<Item> rewards) {
    static int last = 0;
    StoredRows rows = storedRows(kOwed);
    // Rows from an earlier run may still be stored; a new number has to lie above theirs, or two
    // debts would share one.
    for (const auto& row : rows) last = std::max(last, row[0]);
    std::vector<int> row{++last};
    addTo(row, rewards);
    Owed owed;
    if (row.size() == 1) return owed;
    rows.push_back(row);
    storeRows(kOwed, rows);
    owed.debt_ = std::make_shared<const Owed::Debt>(row[0]);
    return owed;
}

OwedGoods oweGoods(std::vector<Item> goods) {
    Owed owed = owe(goods);
    return {std::move(goods), std::move(owed)};
}

void payAllOwed() {
    const StoredRows rows = storedRows(kOwed);
    // Emptied first, so that a debt made during the granting is not wiped, and an Owed that still
    // lives finds no row to pay again.
    storeRows(kOwed, {});
    for (const auto& row : rows) grant(row);
}
