// Writes the tables of texts: assets/texts/main.tsv becomes "prime/chopstick.csv", farm.tsv "prime/chopstick_farm.csv".
// The names of their rows go into one list.
#include "game/shell/texts.h"

#include "tools/maker.h"
#include "tools/tables.h"

#include <algorithm>
#include <array>
#include <set>

namespace fs = std::filesystem;

namespace {

constexpr const char* kLanguageList = "languages.tsv";

// The language codes in the order of their indices.
std::vector<std::string> languageCodes(const fs::path& file) {
    Table table = readTable(file);
    std::size_t index = table.column("index"), code = table.column("code");
    std::vector<std::string> codes;
    for (const auto& row : table.rows) {
        if (row.cells[index] != std::to_string(codes.size()))
            fail(file.string() + ":" + std::to_string(row.line) + ": expected index " + std::to_string(codes.size()));
        codes.push_back(row.cells[code]);
    }
    if (codes.size() != Languages) fail(file.string() + ": expected " + std::to_string(Languages) + " languages");
    return codes;
}

// The places where the game puts in numbers and names: a translation that loses one would crash or mislead.
std::vector<std::string> placeholders(const std::string& text) {
    std::vector<std::string> found;
    for (std::size_t at = text.find('%'); at != std::string::npos; at = text.find('%', at + 1)) {
        std::size_t end = text.find_first_of("dsf%", at + 1);
        if (end == std::string::npos || text.find_first_not_of("0123456789.", at + 1) != end) continue;
        found.push_back(text.substr(at, end + 1 - at));
        at = end;
    }
    return found;
}

// "|" in the source shows where a text without spaces may be cut into lines; the game finds a space without width
// there.
std::string withWordEnds(std::string text) {
    for (std::size_t at; (at = text.find('|')) != std::string::npos;) text.replace(at, 1, "\u200b");
    return text;
}

// A row without a number has the one of its place.
std::string numberOf(const Table& table, std::size_t row) {
    return table.has("number") ? table.rows[row].cells[table.column("number")] : std::to_string(row);
}

// One line for each row: "barn", or "farm:barn" in a feature's table, and its number.
std::string rowNames(const Table& table, const std::string& feature) {
    std::string names;
    std::set<std::string> taken;
    for (std::size_t i = 0; i < table.rows.size(); ++i) {
        const std::string& name = table.rows[i].cells[table.column("key")];
        const std::string place = table.file.string() + ":" + std::to_string(table.rows[i].line) + ": ";
        if (name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != name.npos || name < "a")
            fail(place + "expected a key of small letters, digits and \"_\", not \"" + name + "\"");
        if (!taken.insert(name).second) fail(place + "the key \"" + name + "\" is there twice");
        names += feature + name + '\t' + numberOf(table, i) + '\n';
    }
    return names;
}

std::string stored(const Table& table, const std::vector<std::string>& codes, int limit) {
    // A language without a column has the English texts.
    std::array<std::size_t, Languages> columns;
    for (std::size_t i = 0; i < codes.size(); ++i) columns[i] = table.column(table.has(codes[i]) ? codes[i] : codes[0]);
    for (const std::string& name : table.columns)
        if (name != "number" && name != "key" && std::find(codes.begin(), codes.end(), name) == codes.end())
            fail(table.file.string() + ": there is no language \"" + name + "\"");
    std::vector<std::array<std::string, Languages>> texts;
    std::vector<bool> taken(static_cast<std::size_t>(limit));
    for (std::size_t place = 0; place < table.rows.size(); ++place) {
        const Table::Row& row = table.rows[place];
        auto wrong = [&](const std::string& what) {
            fail(table.file.string() + ":" + std::to_string(row.line) + ": " + what);
        };
        const std::string number = numberOf(table, place);
        if (number.empty() || number.size() > 3 || number.find_first_not_of("0123456789") != std::string::npos ||
            std::stoi(number) >= limit)
            wrong("expected a number from 0 to " + std::to_string(limit - 1) + ", not \"" + number + "\"");
        auto id = static_cast<std::size_t>(std::stoi(number));
        if (taken[id]) wrong("number " + number + " is there twice");
        taken[id] = true;
        if (texts.size() <= id) texts.resize(id + 1);
        const std::string& english = row.cells[columns[0]];
        if (english.empty()) wrong("has no English text");
        for (std::size_t i = 0; i < codes.size(); ++i) {
            const std::string& text = row.cells[columns[i]];
            if (!text.empty() && placeholders(text) != placeholders(english))
                wrong("the text in \"" + codes[i] + "\" has other placeholders than the English one");
            texts[id][i] = withWordEnds(text.empty() ? english : text);
        }
    }
    std::string all = "\xef\xbb\xbf";  // says UTF-8
    for (const auto& row : texts)
        for (std::size_t i = 0; i < row.size(); ++i) all += row[i] + (i + 1 < row.size() ? '\t' : '\n');
    for (char& c : all) c ^= LanguageTableKey;
    return all;
}

}  // namespace

void makeTexts(const Folders& folders) {
    std::vector<fs::path> tables = filesBelow(folders.assets / "texts", {".tsv"});
    whenChanged(folders, "texts", tables, [&] {
        std::vector<fs::path> made{folders.out / kTextNamesFile};
        std::string names;
        for (const fs::path& file : tables) {
            if (file.filename() == kLanguageList) continue;
            bool isMain = file.stem() == "main";
            made.push_back(folders.out / ("prime/chopstick" + (isMain ? "" : "_" + file.stem().string()) + ".csv"));
            const Table table = readTable(file);
            names += rowNames(table, isMain ? "" : file.stem().string() + ":");
            writeFile(made.back(), stored(table, languageCodes(folders.assets / "texts" / kLanguageList),
                                          isMain ? MainTexts : FeatureTexts));
        }
        writeFile(made.front(), names);
        return made;
    });
}
