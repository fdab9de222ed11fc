// Reading tab separated tables: "#" lines are remarks, the first other line names the columns.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

struct Table {
    struct Row {
        int line;                        // in the file, for messages
        std::vector<std::string> cells;  // as many as there are columns
    };
    std::filesystem::path file;
    std::vector<std::string> columns;
    std::vector<Row> rows;

    bool has(const std::string& column) const;
    std::size_t column(const std::string& name) const;  // stops the build when it is missing
};

Table readTable(const std::filesystem::path& file);
