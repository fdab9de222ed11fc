// A short list of rows of whole numbers, stored as one text: "1*14*100;2*3*1".
#pragma once

#include <string_view>
#include <vector>

using StoredRows = std::vector<std::vector<int>>;

StoredRows storedRows(std::string_view key);
void storeRows(std::string_view key, const StoredRows& rows);
