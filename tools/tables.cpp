/*
 * Reads a whole file into a Table whose rows all have as many cells as there are columns, so that
 * an index from column() fits every row. The first line that is neither empty nor a remark becomes
 * the columns, and later ones become rows.
 */
#include "tools/tables.h"

#include "tools/maker.h"

#include <algorithm>
#include <set>
#include <sstream>

bool Table::has(const std::string& column) const {
    return std::find(columns.begin(), columns.end(), column) != columns.end();
}

std::size_t Table::column(const std::string& name) const {
    auto found = std::find(columns.begin(), columns.end(), name);
    if (found == columns.end()) fail(file.string() + ": has no column \"" + name + "\"");
    return static_cast<std::size_t>(found - columns.begin());
}

Table readTable(const std::filesystem::path& file) {
    Table table{file, {}, {}};
    std::istringstream lines(readFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Counts skipped lines too, so that messages name the true line in the file.
        ++number;
        // Files with Windows line ends would otherwise keep a '\r' in their last cell.
        if (!line.empty() && line.back() == '\r') line.pop_back();
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells;
        std::istringstream row(line);
        for (std::string cell; std::getline(row, cell, '\t');) cells.push_back(std::move(cell));
        if (table.columns.empty()) {
            table.columns = std::move(cells);
            // A set drops repeats, so columns "a", "b", "a" leave two of three and stop the build.
            std::set<std::string> different(table.columns.begin(), table.columns.end());
            if (different.size() != table.columns.size()) fail(file.string() + ": two columns have the same name");
            continue;
        }
        if (cells.size() > table.columns.size())
            fail(file.string() + ":" + std::to_string(number) + ": has " + std::to_string(cells.size()) +
                 " cells, expected " + std::to_string(table.columns.size()));
        // getline gives no cell after a final tab: with three columns "a\tb\t" yields two cells,
        // and the third is filled in empty here.
        cells.resize(table.columns.size());
        table.rows.push_back({number, std::move(cells)});
    }
    return table;
}
