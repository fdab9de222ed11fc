#include "game/shell/texts.h"

#include "engine/files.h"
#include "engine/fonts.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>
#include <map>
#include <vector>

namespace {

const engine::settings::Keys stored{{"chopstick_index", 0}};

struct Language {
    std::string_view font;
    bool spaces;  // between words
    int picker;
    char thousands = ',';  // between the digits of large numbers, as in its texts
    float empty = 0;       // of a line whose letters stack: what stays free above the first line and below the last one
};

constexpr std::string_view kWest = engine::WesternFont;
constexpr Language languages[Languages] = {
    {kWest, true, 0},
    {kWest, true, 2, '.'},
    {kWest, true, 1, '.'},
    {kWest, true, 4, ' '},
    {"scroll/hardly4.ttf", false, 3},
    {"scroll/hardly5.ttf", false, 5},
    {kWest, true, 6, '.'},
    {"scroll/hardly7.ttf", false, 7},
    {"scroll/hardly8.ttf", false, 8, ',', 0.13f},
    {"scroll/hardly9.ttf", false, 9, ',', 0.19f},
    {kWest, true, 10, ' '},
    {"scroll/hardly11.ttf", false, 24},
    {kWest, true, 22, '.'},
    {kWest, true, 12, '.'},
    {kWest, true, 20, '.'},
    {"scroll/hardly15.ttf", false, 27, ',', 0.2f},
    {"scroll/hardly16.ttf", false, 21, ',', 0.19f},
    {kWest, true, 13, '.'},
    {"scroll/hardly18.ttf", false, 23, ',', 0.13f},
    {kWest, true, 26, ' '},
    {kWest, true, 16, ' '},
    {kWest, true, 11},
    {kWest, true, 14, '.'},
    {kWest, true, 25, ' '},
    {kWest, true, 17},
    {kWest, true, 18, '.'},
    {kWest, true, 15, '.'},
    {kWest, true, 19, ' '},
    {"scroll/hardly28.ttf", false, 28, ',', 0.2f},
    {"scroll/hardly29.ttf", true, 29, ',', 0.23f},
};

// The texts of one table by their keys, in all languages.
class TextTable {
public:
    std::string get(std::string_view key, int language) const {
        const auto row = rows_.find(key);
        const auto column = static_cast<std::size_t>(language);
        return row != rows_.end() && column < row->second.size() ? row->second[column] : "";
    }

    void load(const std::string& file) {
        rows_.clear();
        auto content = engine::files::read(file);
        if (!content) return engine::log::complain("texts " + file + " cannot be read");
        for (char& c : *content) c ^= LanguageTableKey;
        read(*content, file);
    }

private:
    // The first three bytes mark the encoding. Tabs end a cell, a new line ends a row, "#" is a line break in a text.
    void read(const std::string& content, const std::string& file) {
        bool tooMuch = false;
        std::string text;
        std::vector<std::string>* row = nullptr;
        for (std::size_t at = 3; at < content.size(); ++at) {
            const char c = content[at];
            if (c != '\t' && c != '\n') {
                text += c == '#' ? '\n' : c;
                continue;
            }
            if (!row)
                row = &rows_[text];
            else if (row->size() < Languages)
                row->push_back(text);
            else
                tooMuch = true;
            text.clear();
            if (c == '\n') row = nullptr;
        }
        if (!content.starts_with("\xef\xbb\xbf") || !content.ends_with('\n'))
            engine::log::complain("texts " + file + " are damaged: the start or the end is missing");
        if (tooMuch)
            engine::log::complain("texts " + file + " has more than " + std::to_string(Languages) +
                                  " languages; the rest is left out");
    }

    std::map<std::string, std::vector<std::string>, std::less<>> rows_;
};

TextTable anLangStrings;
std::map<std::string, TextTable> anLinesTmp;  // the features' own, each read once

// Numbers look as everywhere.
float emptyPartOfLine(const engine::Label& label) {
    return label.font() == kWest ? 0 : languages[getSheepLang()].empty;
}

float heightAllowance(const engine::Label& label) {
    const auto lines = static_cast<float>(1 + std::ranges::count(label.text(), '\n'));
    return lines / (lines - emptyPartOfLine(label));
}

void fit(engine::Label* label, float width, float height, float allowance) {
    engine::Size size = label->size();
    if (width <= 0 || height <= 0 || size.width <= 0 || size.height <= 0) return;
    label->setScale(
        std::min({width / size.width, height / size.height * allowance, emptyPartOfLine(*label) > 0 ? 1.3f : 1.05f}));
}

void fitToLayoutBox(engine::Label* label) {
    if (label->fitBox().size() < 3) return;
    auto sides = DislikeString(label->fitBox(), "*", false);
    if (sides.size() < 2) return;
    fit(label, static_cast<float>(numberAtStart(sides[0])), static_cast<float>(numberAtStart(sides[1])),
        heightAllowance(*label));
}

// Which units (letters or words) start a new line when all lines get about the same number of them.
std::vector<std::size_t> lineStarts(std::size_t units, int n) {
    std::vector<std::size_t> starts;
    std::size_t lines = static_cast<std::size_t>(std::max(n, 1)), each = units / lines, extra = units % lines;
    for (std::size_t line = 1, start = 0; line < lines; ++line) {
        start += each + (line <= extra ? 1 : 0);
        if (start >= units) break;
        starts.push_back(start);
    }
    return starts;
}

bool inNumber(char32_t letter) { return (letter >= U'0' && letter <= U'9') || letter == U',' || letter == U'.'; }
constexpr char32_t kMayBreak = U'\u200b';  // "|" in the tables

// The nearest place where a line may end: at a mark when the text has some, else after a word when there is such a
// place close by, never inside a letter.
std::size_t niceCut(const std::u32string& letters, std::size_t at, std::size_t reach, bool marked) {
    auto allowed = [&](std::size_t i) {
        return i > 0 && i < letters.size() && !engine::belongTogether(letters[i - 1], letters[i]) &&
               !(inNumber(letters[i - 1]) && inNumber(letters[i]));
    };
    for (std::size_t off = 0; off <= reach; ++off)
        for (std::size_t i : {at + off, at - std::min(off, at)})
            if (allowed(i) && (marked ? letters[i - 1] == kMayBreak : engine::endsWord(letters[i - 1]))) return i;
    while (at < letters.size() && !allowed(at)) ++at;
    return at;
}

std::string splitLetters(const std::string& text, int n) {
    auto letters = engine::decode(text);
    if (!letters) return "";
    const bool marked = letters->find(kMayBreak) != letters->npos;  // then nowhere else: rather fewer lines
    const std::size_t reach = marked ? letters->size() : letters->size() / static_cast<std::size_t>(std::max(n, 1)) / 3;
    std::size_t from = 0;
    std::u32string split;
    for (std::size_t start : lineStarts(letters->size(), n)) {
        std::size_t cut = niceCut(*letters, start, reach, marked);
        if (cut <= from || cut == letters->size()) continue;
        split += letters->substr(from, cut - from) + U'\n';
        from = cut;
    }
    return engine::encode(split + letters->substr(from));
}

bool digitAt(const std::string& text, std::size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; }

std::string splitWords(const std::string& text, int n) {
    std::vector<std::size_t> words;  // where each starts; it keeps the spaces behind it
    for (std::size_t i = 0; i < text.size(); ++i)
        if (i == 0 || (text[i] != ' ' && text[i - 1] == ' ' && !(i > 1 && digitAt(text, i - 2) && digitAt(text, i))))
            words.push_back(i);
    std::string split;
    std::size_t from = 0;
    for (std::size_t word : lineStarts(words.size(), n)) {
        split += text.substr(from, words[word] - from) + '\n';
        from = words[word];
    }
    return split + text.substr(from);
}

// "12 tickets", "a star", "в уровнях": a number and a single letter belong to the word behind them.
bool leansOnNext(std::string_view word) {
    const bool isLetter = word.size() == 1 || (word.size() == 2 && (word[0] & 0xe0) == 0xc0);
    return isLetter || std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; });
}

// A word takes the blanks behind it along. French sets one before "!", where no line may end, nor before a dash.
std::size_t wordEnd(const std::string& text, std::size_t from) {
    constexpr std::string_view hang = "!?:;";
    for (std::size_t end;; from = end) {
        end = std::min(text.find(' ', from), text.size() - 1) + 1;
        if (end == text.size()) return end;
        const bool goesOn = hang.find(text[end]) != hang.npos || text.compare(end, 3, "—") == 0;
        if (!goesOn && !leansOnNext(std::string_view(text).substr(from, end - from - 1))) return end;
    }
}

// At most n lines with the longest as short as can be, so that the letters may be large.
std::string shortestLines(const std::string& text, int n) {
    auto letters = [](std::string_view part) {
        return std::ranges::count_if(part, [](char c) { return (c & 0xc0) != 0x80; });
    };
    for (std::ptrdiff_t most = letters(text) / std::max(n, 1);; ++most) {
        std::string lines;
        int breaks = 0;
        for (std::size_t from = 0, line = 0, end; from < text.size(); from = end) {
            end = wordEnd(text, from);
            const std::string_view word(text.data() + from, end - from);
            if (from > line && letters(std::string_view(text).substr(line, end - line)) > most + 1) {
                lines.back() = '\n';
                line = from;
                ++breaks;
            }
            lines += word;
        }
        if (breaks < n) return lines;
    }
}

std::string inLines(const std::string& text, int n) {
    return AirconditionerAddSpaceInBlock() ? shortestLines(text, n) : splitLetters(text, n);
}

// Two lines look best in a box. More or a single one are better only where the letters get larger by them.
std::string inLargestLetters(engine::Label& label, const std::string& text, int most) {
    if (label.fitBox().empty()) return inLines(text, most);
    constexpr float clearly = 1.05f;
    std::string best;
    float largest = 0;
    for (int tried = 2; tried <= most + 1; ++tried) {
        const std::string split = inLines(text, tried > most ? 1 : tried);
        setTeamworkString(&label, split);
        if (label.scaleX() <= largest * clearly) continue;
        largest = label.scaleX();
        best = split;
    }
    return best;
}

// What layouts say: "farm:barn", in two lines "farm:barn 2"; a number as the language groups it.
void say(engine::Label& label, const std::string& says) {
    if (!says.empty() && says.find_first_not_of("0123456789") == says.npos)
        return setTeamworkString(&label, UserRoughBall::getInitializationString(says));
    const std::size_t blank = says.find(' ');
    const int lines = blank == says.npos ? 1 : numberAtStart(says.substr(blank));
    const std::string text = textOf(says.substr(0, blank));
    if (lines < 2 || text.find('\n') != text.npos) return setTeamworkString(&label, text);
    setTeamworkString(&label, inLargestLetters(label, text, lines));
}

}  // namespace

void BasketLangString() {
    engine::sayOnLabel = [](engine::Label& label, const std::string& says) {
        say(label, says);
        engine::notify::observe(label, "lang_changed", [&label, says] { say(label, says); });
    };
    anLangStrings.load("prime/chopstick.csv");
    anLinesTmp.clear();
}

int getSheepLang() {
    int index = engine::settings::getInt("chopstick_index");
    return index >= 0 && index < Languages ? index : 0;
}

void setSelectAll(int index) { engine::settings::setInt("chopstick_index", index); }
int getLangSelectPay() { return languages[getSheepLang()].picker; }

int languageAt(int place) {
    auto found = std::find_if(std::begin(languages), std::end(languages), [=](auto& l) { return l.picker == place; });
    return found == std::end(languages) ? 0 : static_cast<int>(found - std::begin(languages));
}

bool AirconditionerAddSpaceInBlock() { return languages[getSheepLang()].spaces; }

std::string getStringById(std::string_view key) { return getStringById(key, getSheepLang()); }
std::string getStringById(std::string_view key, int language) { return anLangStrings.get(key, language); }

std::string withNumber(std::string text, int n) {
    if (const auto at = text.find("%d"); at != std::string::npos) text.replace(at, 2, std::to_string(n));
    return text;
}

std::string textOf(std::string_view says) {
    const std::size_t colon = says.find(':');
    std::string text = colon == says.npos
                           ? getStringById(says)
                           : UserRoughBall::getString("chopstick_" + std::string(says.substr(0, colon)) + ".csv",
                                                      says.substr(colon + 1));
    if (text.empty()) engine::log::complain("there is no text \"" + std::string(says) + "\"");
    return text;
}

void updateGameFontByteLang(engine::Label* label) {
    if (label) label->setFont(AllCommunicationNum(label->text()) ? kWest : languages[getSheepLang()].font);
}

void setTeamworkString(engine::Label* label, const std::string& text) {
    if (!label) return;
    label->setText(text);
    updateGameFontByteLang(label);
    fitToLayoutBox(label);
}

void setTeamworkString(engine::Label* label, const std::string& text, int lines) {
    setTeamworkString(label, BorderLongStringToTeach(text, lines));
}

void setInLines(engine::Label* label, const std::string& text, int n) {
    if (label) setTeamworkString(label, inLargestLetters(*label, text, n));
}

void setPetLocalToRect(engine::Label* label, engine::Vec2 box) {
    if (!label) return;
    updateGameFontByteLang(label);
    fit(label, box.x, box.y, 1);
}

std::string BorderLongStringToTeach(const std::string& text, int n) {
    return AirconditionerAddSpaceInBlock() ? splitWords(text, n) : splitLetters(text, n);
}

bool AllCommunicationNum(std::string_view text) {
    return std::all_of(text.begin(), text.end(), [](char c) { return c >= 0x20 && c <= 0x7e; });
}

std::string UserRoughBall::lastLangFile;

std::string UserRoughBall::getString(const std::string& file, std::string_view key) {
    if (file != lastLangFile) lastLangFile = file;
    auto [table, fresh] = anLinesTmp.try_emplace(file);
    if (fresh) table->second.load("prime/" + file);  // what cannot be read is not tried again at each text
    return table->second.get(key, getSheepLang());
}

std::string UserRoughBall::getInitializationString(const std::string& digits) {
    std::string grouped;
    const char separator = languages[getSheepLang()].thousands;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        if (i && (digits.size() - i) % 3 == 0) grouped += separator;
        grouped += digits[i];
    }
    return grouped;
}

std::string UserRoughBall::getInitializationString(int n) {
    std::string digits = std::to_string(n);
    return n < 0 ? "-" + getInitializationString(digits.substr(1)) : getInitializationString(digits);
}
