// Writes the tables of texts: assets/texts/main.tsv becomes "prime/chopstick.csv", farm.tsv "prime/chopstick_farm.csv".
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

void checkKey(const std::string& key, std::set<std::string>& taken, const std::string& place) {
    if (key.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != key.npos || key < "a")
        fail(place + "expected a key of small letters, digits and \"_\", not \"" + key + "\"");
    if (!taken.insert(key).second) fail(place + "the key \"" + key + "\" is there twice");
}

// Each row's key, then its text in every language.
std::string stored(const Table& table, const std::vector<std::string>& codes) {
    // A language without a column has the English texts.
    std::array<std::size_t, Languages> columns;
    for (std::size_t i = 0; i < codes.size(); ++i) columns[i] = table.column(table.has(codes[i]) ? codes[i] : codes[0]);
    for (const std::string& name : table.columns)
        if (name != "key" && std::find(codes.begin(), codes.end(), name) == codes.end())
            fail(table.file.string() + ": there is no language \"" + name + "\"");
    std::set<std::string> taken;
    std::string all = "\xef\xbb\xbf";  // says UTF-8
    for (const Table::Row& row : table.rows) {
        const std::string place = table.file.string() + ":" + std::to_string(row.line) + ": ";
        const std::string &key = row.cells[table.column("key")], &english = row.cells[columns[0]];
        checkKey(key, taken, place);
        if (english.empty()) fail(place + "has no English text");
        all += key;
        for (std::size_t i = 0; i < codes.size(); ++i) {
            const std::string& text = row.cells[columns[i]];
            if (!text.empty() && placeholders(text) != placeholders(english))
                fail(place + "the text in \"" + codes[i] + "\" has other placeholders than the English one");
            all += '\t' + withWordEnds(text.empty() ? english : text);
        }
        all += '\n';
    }
    for (char& c : all) c ^= LanguageTableKey;
    return all;
}

}  // namespace

void makeTexts(const Folders& folders) {
    std::vector<fs::path> tables = filesBelow(folders.assets / "texts", {".tsv"});
    whenChanged(folders, "texts", tables, [&] {
        std::vector<fs::path> made;
        const auto codes = languageCodes(folders.assets / "texts" / kLanguageList);
        for (const fs::path& file : tables) {
            if (file.filename() == kLanguageList) continue;
            const std::string feature = file.stem() == "main" ? "" : "_" + file.stem().string();
            made.push_back(folders.out / ("prime/chopstick" + feature + ".csv"));
            writeFile(made.back(), stored(readTable(file), codes));
        }
        return made;
    });
}
