/*
 * Turns the lines of a script into words, and stored values into the spelling that scripts use.
 * split() keeps in each word whether it was quoted, and store() and asStored() let that decide
 * between text and number. stored() and asStored() have to spell equal values alike, as "expect
 * setting" compares the two texts.
 */
#include "host/desktop/script_words.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "game/shell/state_record.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

using namespace engine;

namespace host {

namespace {

// From behind the opening quote to behind the closing one.
std::string quotedText(const std::string& line, std::size_t& at) {
    const std::size_t start = at;
    std::string text;
    for (; at < line.size() && line[at] != '"'; ++at) {
        // A backslash takes the next letter with it: \n becomes a line break, and any other letter
        // stands for itself, so \" does not end the text.
        const bool escaped = line[at] == '\\' && at + 1 < line.size();
        if (escaped) ++at;
        text += escaped && line[at] == 'n' ? '\n' : line[at];
    }
    // One before the start is the opening quote, so the message shows the text from there.
    if (at == line.size()) throw Broken{"a closing \"", line.substr(start - 1)};
    ++at;
    return text;
}

// "game_config[7]": the key of the record, and the slot; -1 for a value of its own.
std::pair<std::string, int> slotOf(const std::string& key) {
    const std::size_t bracket = key.find('[');
    if (bracket == std::string::npos) return {key, -1};
    // In "game_config[7]" the bracket stands at 11 of 14 letters, which leaves 14 - 11 - 2 = 1
    // letter for the slot.
    const int slot = number<int>({key.substr(bracket + 1, key.size() - bracket - 2)});
    if (key.back() != ']' || slot < 0) throw Broken{"KEY[SLOT]", key};
    return {key.substr(0, bracket), slot};
}

}  // namespace

Words split(const std::string& line) {
    Words words;
    for (std::size_t at = 0;;) {
        at = line.find_first_not_of(" \t\r", at);
        // A # opens a comment only where a word would begin; inside a word or a quoted text it is
        // a letter.
        if (at == std::string::npos || line[at] == '#') return words;
        if (line[at] == '"') {
            words.push_back({quotedText(line, ++at), true});
            continue;
        }
        const std::size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        words.push_back({line.substr(at, end - at)});
        at = end;
    }
}

std::string quote(std::string_view text) {
    std::string quoted = "\"";
    for (char letter : text) {
        if (letter == '"' || letter == '\\') quoted += '\\';
        if (letter == '\n')
            quoted += "\\n";
        else
            quoted += letter;
    }
    return quoted + '"';
}

std::string shown(double number) {
    // 12.0 is shown as "12". The limit keeps the number within what a long long can hold.
    if (number == std::floor(number) && std::fabs(number) < 1e15) return std::to_string(static_cast<long long>(number));
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

void setClock(const std::string& text) {
    clock::LocalTime time;
    int read = 0;
    std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d%n", &time.year, &time.month, &time.day, &time.hour, &time.minute,
                &time.second, &read);
    // %n is reached only when all six numbers were read, so a time cut short leaves 0, and
    // anything behind it makes the lengths differ.
    if (read != static_cast<int>(text.size())) throw Broken{"a time as 2026-01-02 12:00:00", text};
    clock::set(time);
}

void store(const std::string& name, const Word& value) {
    const auto [key, slot] = slotOf(name);
    if (!settings::isListed(key)) log::info("set: nothing is stored as " + key + "; an older game may have done so");
    int whole = 0;
    double real = 0;
    // The order decides the type: quotes make a text even of "12", and whole numbers are tried
    // before real ones, which would take 12 as well.
    if (slot >= 0)
        StateRecord(key, std::max(slot + 1, 2)).set(slot, number<int>(value));
    else if (value.quoted)
        settings::setString(key, value.text);
    else if (value.text == "true" || value.text == "false")
        settings::setBool(key, value.text == "true");
    else if (parse(value, whole))
        settings::setInt(key, whole);
    else if (parse(value, real))
        settings::setDouble(key, real);
    else
        throw Broken{"12, 0.5, true or \"text\"", value.text};
}

std::string stored(const std::string& name) {
    const auto [key, slot] = slotOf(name);
    if (slot >= 0) return std::to_string(StateRecord(key, slot + 1).get(slot));
    if (!settings::has(key)) return "nothing";
    // The default "\n" marks a value that is not kept as text; it is then read as a number.
    const std::string text = settings::getString(key, "\n");
    return text == "\n" ? shown(settings::getDouble(key)) : quote(text);
}

std::string asStored(const Word& value) {
    // true counts as 1 and false as 0; parse() leaves this alone when the word is no number.
    double number = value.text == "true";
    if (!value.quoted && (parse(value, number) || value.text == "true" || value.text == "false")) return shown(number);
    // Only the bare word nothing stays without quotes, to match what stored() says of a missing
    // value.
    return value.quoted || value.text != "nothing" ? quote(value.text) : value.text;
}

}  // namespace host
