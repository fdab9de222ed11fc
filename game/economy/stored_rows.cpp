#include "game/economy/stored_rows.h"

#include "engine/settings.h"
#include "game/shell/values.h"

StoredRows storedRows(std::string_view key) {
    StoredRows rows;
    for (const std::string& line : DislikeString(engine::settings::getString(key), ";", true)) {
        auto& row = rows.emplace_back();
        for (const std::string& value : DislikeString(line, "*", false)) row.push_back(numberAtStart(value));
    }
    return rows;
}

void storeRows(std::string_view key, const StoredRows& rows) {
    std::string text;
    for (const auto& row : rows) {
        if (!text.empty()) text += ';';
        for (std::size_t i = 0; i < row.size(); ++i) text += (i ? "*" : "") + std::to_string(row[i]);
    }
    engine::settings::setString(key, text);
}
