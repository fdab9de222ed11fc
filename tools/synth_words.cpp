/*
 * Splits text into rows and each row into plain words, kept in order, and "name=value" numbers,
 * kept in a map. Each Line carries its place, so that pitch(), given a note later, can still say
 * where it stood. What can't be read goes to fail().
 */
#include "tools/synth_words.h"

#include "tools/maker.h"
#include "tools/synth.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace synth {

std::vector<Line> readLines(const std::string& text, const std::string& file, const std::vector<std::string>& known) {
    std::vector<Line> lines;
    std::istringstream in(text);
    int number = 0;
    for (std::string row; std::getline(in, row);) {
        Line line;
        line.place = file + ":" + std::to_string(++number);
        // Taken from the row itself, since ">>" skips blanks. A tab doesn't count.
        line.indented = row.starts_with(' ');
        std::istringstream words(row);
        // Only a "#" standing alone opens a comment, so "F#4" stays a word.
        for (std::string word; words >> word && word != "#";) {
            const std::size_t equals = word.find('=');
            if (equals == word.npos) {
                line.words.push_back(word);
                continue;
            }
            const std::string name = word.substr(0, equals);
            char* end = nullptr;
            const double value = std::strtod(word.c_str() + equals + 1, &end);
            // Refuses both "a=" and "a=0.5x": the number must fill the rest of the word.
            if (*end != 0 || end == word.c_str() + equals + 1) fail(line.place + ": " + word + ", expected a number");
            if (std::find(known.begin(), known.end(), name) == known.end())
                fail(line.place + ": what is " + name + "? There are no such numbers here");
            // A name given twice keeps its last value.
            line.numbers[name] = value;
        }
        if (!line.words.empty()) lines.push_back(std::move(line));
    }
    return lines;
}

double pitch(const std::string& note, const Line& line) {
    const double found = frequency(note);
    if (found == 0) fail(line.place + ": " + note + " is no note, expected one like D5 or F#4");
    return found;
}

}  // namespace synth
