/*
 * Packs rows of numbers into one settings text and unpacks them again.
 */
#include "game/economy/stored_rows.h"

#include "engine/settings.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

StoredRows storedRows(std::string_view key) {
    StoredRows rows;
    for (const std::string& line : DislikeString(engine::settings::getString(key), ";", true))
        rows.push_back(numbersIn(line));
    return rows;
}

void storeRows(std::string_view key, const StoredRows& rows) {
    std::string text;
    for (const auto& row : rows) {
        std::string line;
        append(line, row);
        // The separator stands only between rows: {1, 14} and {2, 3} become "1*14;2*3", with none
        // at the end.
        text += (text.empty() ? "" : ";") + line;
    }
    engine::settings::setString(key, text);
}
