// Reading the sound recipes and the score: lines of words, "#" opens a comment, "name=0.5" is a number with a name.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace synth {

struct Line {
    std::string place;  // "file:12", for complaints
    bool indented = false;
    std::vector<std::string> words;
    std::map<std::string, double> numbers;

    double number(const std::string& name, double otherwise) const {
        auto found = numbers.find(name);
        return found == numbers.end() ? otherwise : found->second;
    }
};

// The lines that say something. Stops the build at a number with a name that is not `known`.
std::vector<Line> readLines(const std::string& text, const std::string& file, const std::vector<std::string>& known);

// The pitch of a note, or the build stops and names the line.
double pitch(const std::string& note, const Line& line);

}  // namespace synth
