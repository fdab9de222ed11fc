/*
 * Turns a folder of small SVG templates into finished drawings. The constructor reads the palette
 * first, then the parts, and last expands shared.svg with both and cuts it into gradients by their
 * id. A drawing begins with a call: use binds its words to the parameters of a part, and expand
 * copies the body, works out what stands in braces and comes back to use for parts within parts.
 * Then the gradients that the result refers to are put in front of it. Mistakes go to fail, and
 * the code after such a call counts on it not to return.
 */
#include "tools/svg_template.h"

#include "tools/maker.h"
#include "tools/sums.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <set>
#include <sstream>

namespace {

// Any run of white space parts two words. So a sum in a {use} call or among the values of a {for}
// has to be written without blanks: "width/2-3" is one word, "width / 2" would be three.
std::vector<std::string> wordsOf(const std::string& text) {
    std::istringstream in(text);
    std::vector<std::string> words;
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}

// Digits may follow but not lead, which keeps "2" out. The characters go through unsigned char
// because the cctype functions are undefined for negative values, and a byte of UTF-8 can be one.
bool isName(const std::string& text) {
    return !text.empty() && (std::isalpha(static_cast<unsigned char>(text[0])) || text[0] == '_') &&
           std::all_of(text.begin(), text.end(), [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// Takes the long form only, seven characters with the #. The size is tested first, so that text[0]
// and begin() + 1 exist.
bool isColour(const std::string& text) {
    return text.size() == 7 && text[0] == '#' &&
           std::all_of(text.begin() + 1, text.end(), [](unsigned char c) { return std::isxdigit(c); });
}

// For places where a sum is a must: sumOf returns nothing on a fault, and here that becomes a
// complaint which quotes the sum.
double worth(const std::string& text, const NamedValues& values) {
    std::string fault;
    auto value = sumOf(text, values, &fault);
    if (!value) fail("pictures: " + fault + " in the sum \"" + text + "\"");
    return *value;
}

}  // namespace

// Writes one drawing out. `where` names the part for complaints.
class DrawingKit::Expansion {
public:
    explicit Expansion(const DrawingKit& kit) : kit_(kit) {}

    // Looks up the part, gives its parameters their values and expands its body. `outer` holds the
    // values of the caller; they serve to work out the arguments and are not seen inside the part.
    std::string use(const std::string& call, const Values& outer) {
        std::vector<std::string> words = wordsOf(call);
        if (words.empty()) fail("pictures: {use} without a part");
        auto found = kit_.parts_.find(words[0]);
        if (found == kit_.parts_.end())
            fail("pictures: there is no part \"" + words[0] + "\" (parts/" + words[0] + ".svg)");
        // Counts the parts that are open inside each other, not all that a drawing uses, since the
        // count falls again below. The 31st level is taken for a circle; without this stop use and
        // expand would call each other until the stack is full.
        if (++depth_ > 30) fail("pictures: part \"" + words[0] + "\" uses itself");
        const Part& part = found->second;

        // Starts with the defaults alone. A needed parameter is left out of the map, and that is
        // how the check after the loop finds out that the call did not give it.
        Values inner;
        for (const Parameter& parameter : part.parameters)
            if (!parameter.needed) inner[parameter.name] = parameter.value;
        // Counts only the words without a name. Named ones do not move it, so in "button width=200
        // green" the word green still goes to the first parameter.
        std::size_t place = 0;
        for (std::size_t i = 1; i < words.size(); ++i) {
            std::size_t equals = words[i].find('=');
            std::string name = equals == std::string::npos ? "" : words[i].substr(0, equals);
            if (name.empty()) {
                if (place == part.parameters.size()) fail("pictures: too many words in \"" + call + "\"");
                name = part.parameters[place++].name;
            }
            // A misspelt name would otherwise become a value that nothing in the body reads, while
            // the default quietly stayed in force.
            bool known = std::any_of(part.parameters.begin(), part.parameters.end(),
                                     [&](const Parameter& p) { return p.name == name; });
            if (!known) fail("pictures: part \"" + words[0] + "\" knows no \"" + name + "\"");
            // Worked out with the caller's values, so a name may stand on both sides: where the
            // caller's width is 260, "width=width/2" hands 130 to the part.
            inner[name] = argument(equals == std::string::npos ? words[i] : words[i].substr(equals + 1), outer);
        }
        for (const Parameter& parameter : part.parameters)
            if (!inner.count(parameter.name)) fail("pictures: \"" + call + "\" lacks \"" + parameter.name + "\"");

        std::string result = expand(part.body, inner, words[0]);
        --depth_;
        return result;
    }

private:
    // Numbers and sums are worked out, names of colours and parts stay words.
    static std::string argument(const std::string& word, const Values& values) {
        // A value of the caller goes first, so a parameter called colour passes on the colour it
        // holds and not the word "colour".
        if (auto found = values.find(word); found != values.end()) return found->second;
        if (isName(word) || isNumber(word) || word[0] == '#') return word;
        // "green.dark" stays a word when both sides of the dot are names. "1.5*r" is not caught
        // here, as its head "1" is no name, and goes on to be a sum.
        if (word.find('.') != std::string::npos && isName(word.substr(0, word.find('.')))) {
            std::string head = word.substr(0, word.find('.'));
            if (isName(word.substr(head.size() + 1))) return word;
        }
        return shortNumber(worth(word, values));
    }

    // Copies the text up to the next brace, deals with the braces and goes on behind them.
    // `values` is changed by {let}, so what one sets holds for the rest of the text, also when it
    // stood in an {if} block, which shares the same map.
    std::string expand(const std::string& text, Values& values, const std::string& where) {
        std::string out;
        for (std::size_t at = 0; at < text.size();) {
            std::size_t open = text.find('{', at);
            if (open == std::string::npos) return out + text.substr(at);
            out += text.substr(at, open - at);
            // The first closing brace ends the word, so braces cannot stand inside braces.
            std::size_t close = text.find('}', open);
            if (close == std::string::npos) fail("pictures: " + where + ".svg: a brace is open");
            std::string inside = text.substr(open + 1, close - open - 1);
            at = close + 1;

            // Only the word before the first blank decides. In "{a - b}" that is "a", no keyword,
            // so the whole inside goes to single as a sum.
            std::string word = inside.substr(0, inside.find(' '));
            std::string rest = word.size() < inside.size() ? inside.substr(word.size() + 1) : "";
            if (word == "use") {
                out += use(rest, values);
            } else if (word == "let") {
                std::size_t equals = rest.find('=');
                if (equals == std::string::npos) fail("pictures: " + where + ".svg: {let name = sum}");
                std::string name = wordsOf(rest.substr(0, equals)).at(0);
                std::string sum = rest.substr(equals + 1);
                values[name] = shortNumber(worth(sum, values));
            } else if (word == "if") {
                // The block is taken out even when the test fails, because takeBlock also moves
                // `at` behind its {end}. What is skipped is not expanded, so its mistakes go
                // unnoticed.
                std::string block = takeBlock(text, at, where);
                if (holds(rest, values)) out += expand(block, values, where);
            } else if (word == "for") {
                std::string block = takeBlock(text, at, where);
                std::vector<std::string> words = wordsOf(rest);
                if (words.size() < 2) fail("pictures: " + where + ".svg: {for name values}");
                // One copy for all rounds: a {let} in the block is still there in the next round,
                // so it can add up, but is gone after the loop, as is the loop's own name.
                Values within = values;
                for (const std::string& value : series({words.begin() + 1, words.end()}, values)) {
                    within[words[0]] = value;
                    out += expand(block, within, where);
                }
            } else {
                out += single(inside, values, where);
            }
        }
        return out;
    }

    // The text up to the {end} that belongs to the block opened just before `at`.
    static std::string takeBlock(const std::string& text, std::size_t& at, const std::string& where) {
        std::size_t start = at;
        // Counts the open blocks. In "x{if b}y{end}z{end}" the count goes 1, 2, 1, 0, and the text
        // before the second {end} is returned. `at` is left just behind that {end}, where expand
        // goes on.
        for (int open = 1;;) {
            std::size_t brace = text.find('{', at);
            if (brace == std::string::npos) fail("pictures: " + where + ".svg: an {end} is missing");
            at = brace + 1;
            if (text.compare(brace, 4, "{if ") == 0 || text.compare(brace, 5, "{for ") == 0) ++open;
            // The count falls only when the brace is an {end}, because the right side of || is not
            // reached otherwise.
            if (text.compare(brace, 5, "{end}") != 0 || --open > 0) continue;
            at = brace + 5;
            return text.substr(start, brace - start);
        }
    }

    // Both ends of a range belong to it and may be sums: with n = 4, "1..n" gives 1, 2, 3, 4. The
    // step is one, and a range whose end lies below its start gives nothing, so the loop does not
    // run.
    static std::vector<std::string> series(const std::vector<std::string>& words, const Values& values) {
        std::vector<std::string> all;
        for (const std::string& word : words) {
            std::size_t dots = word.find("..");
            if (dots == std::string::npos) {
                all.push_back(argument(word, values));
                continue;
            }
            std::string from = word.substr(0, dots), to = word.substr(dots + 2);
            double first = worth(from, values), last = worth(to, values);
            for (double i = first; i <= last; ++i) all.push_back(shortNumber(i));
        }
        return all;
    }

    // "symbol" (given and neither 0 nor "none"), "colour=red", "i%2".
    static bool holds(const std::string& test, const Values& values) {
        // Both sides are compared as text, after names have been replaced by their values and sums
        // worked out.
        std::size_t equals = test.find('=');
        if (equals != std::string::npos)
            return argument(test.substr(0, equals), values) == argument(test.substr(equals + 1), values);
        std::string value = argument(test, values);
        return value != "none" && (!isNumber(value) || std::strtod(value.c_str(), nullptr) != 0);
    }

    // Tries three readings in turn: a value as it stands, a colour of the palette, a sum. With
    // colour = red, "colour.dark" is looked up as "red.dark"; a head that is no parameter, as in
    // "green.dark", is taken as the colour itself.
    std::string single(const std::string& inside, const Values& values, const std::string& where) const {
        std::size_t dot = inside.find('.');
        std::string head = inside.substr(0, dot);
        if (isName(head)) {
            auto parameter = values.find(head);
            if (dot == std::string::npos && parameter != values.end()) return parameter->second;
            if (dot != std::string::npos && isName(inside.substr(dot + 1))) {
                std::string colour = (parameter == values.end() ? head : parameter->second) + inside.substr(dot);
                auto found = kit_.palette_.find(colour);
                if (found == kit_.palette_.end())
                    fail("pictures: " + where + ".svg: the palette has no \"" + colour + "\"");
                return found->second;
            }
        }
        return shortNumber(worth(inside, values));
    }

    // Held by reference, so the kit has to outlive the expansion.
    const DrawingKit& kit_;
    int depth_ = 0;
};

DrawingKit::DrawingKit(const std::filesystem::path& folder) {
    std::istringstream colours(readFile(folder / "palette.txt"));
    int number = 0;
    for (std::string line; std::getline(colours, line);) {
        // Counted before blank lines and remarks are skipped, so that the number in a complaint is
        // the line's number in the file.
        const std::string place = "palette.txt:" + std::to_string(++number) + ": ";
        std::vector<std::string> words = wordsOf(line);
        // A remark needs a blank after its #, since the whole first word is compared.
        if (words.empty() || words[0] == "#") continue;
        if (words.size() != 4) fail(place + "expected: name base light dark");
        const char* shades[] = {".base", ".light", ".dark"};
        for (std::size_t i = 0; i < 3; ++i) {
            const std::string& colour = words[i + 1];
            if (!isColour(colour)) fail(place + "\"" + colour + "\" is no colour: # and six digits, 0 to 9 and A to F");
            palette_[words[0] + shades[i]] = colour;
        }
    }

    for (const std::filesystem::path& file : filesBelow(folder / "parts", {".svg"})) {
        // The first line names the parameters: <!-- colour width=260 height=90 -->
        std::string text = readFile(file);
        std::size_t end = text.find("-->");
        if (text.compare(0, 4, "<!--") != 0 || end == std::string::npos)
            fail(file.string() + ": the first line must name the parameters: <!-- colour width=260 -->");
        Part part;
        for (const std::string& word : wordsOf(text.substr(4, end - 4))) {
            std::size_t equals = word.find('=');
            // No equals sign means that each call must give the value. "title=" is a default too,
            // an empty one.
            bool needed = equals == std::string::npos;
            part.parameters.push_back({word.substr(0, equals), needed ? "" : word.substr(equals + 1), needed});
        }
        part.body = text.substr(end + 3);
        // The key is the file name without folder and ending. Two files of one name in different
        // folders would hide each other, so the second is refused.
        if (!parts_.emplace(file.stem().string(), part).second) fail(file.string() + ": another part has this name");
    }

    // Each element of shared.svg starts on its own line, and may name colours of the palette.
    parts_["shared"] = {{}, readFile(folder / "shared.svg")};
    // Has to come after the palette and the parts are read, because the expansion looks into both.
    std::istringstream shared(Expansion(*this).use("shared", {}));
    // Points into the map, whose entries stay where they are when others are added.
    std::string* element = nullptr;
    for (std::string line; std::getline(shared, line);) {
        // A new element begins where a line has an id and its first character is "<". Indented
        // lines and closing tags go to the element above them; lines before the first element are
        // dropped.
        if (std::size_t id = line.find(" id=\""); id != std::string::npos && line[0] == '<')
            element = &gradients_[line.substr(id + 5, line.find('"', id + 5) - id - 5)];
        if (element) *element += line + "\n";
    }
}

std::string DrawingKit::neededGradients(const std::string& drawing) const {
    std::string found;
    std::set<std::string> taken;
    for (std::size_t at = 0; (at = drawing.find("url(#", at)) != std::string::npos;) {
        at += 5;
        std::string id = drawing.substr(at, drawing.find(')', at) - at);
        // Skips ids that the drawing defines itself and those already fetched, so each gradient is
        // written once, in the order of first use.
        if (drawing.find(" id=\"" + id + "\"") != std::string::npos || !taken.insert(id).second) continue;
        auto gradient = gradients_.find(id);
        if (gradient == gradients_.end()) fail("pictures: shared.svg has no \"" + id + "\"");
        found += gradient->second;
    }
    return found;
}

// The body is made first, because the defs in front of it depend on what it uses. The viewBox has
// the same measures as the sheet, so one unit in a part is one pixel. A fresh Expansion each time
// starts the depth at 0.
std::string DrawingKit::draw(const std::string& call, double width, double height) const {
    std::string body = Expansion(*this).use(call, {});
    std::string size = " width=\"" + shortNumber(width) + "\" height=\"" + shortNumber(height) + "\"";
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\"" + size +
           " viewBox=\"0 0 " + shortNumber(width) + " " + shortNumber(height) + "\"><defs>" + neededGradients(body) +
           "</defs>" + body + "</svg>";
}
