// Drawings are SVG text with a few words in braces, so that colours, shapes and measures are written once.
// docs/pictures.md tells the whole of it; in short:
//   {use button green 260 90}      the part in button.svg, with its parameters
//   {green.dark} {colour.light}    a colour of the palette, also by a parameter that names it
//   {width/2-3} {colour}           a sum with parameters, a parameter as it stands
//   {let r = height*.42}  {if title}…{end}  {for i 1..12}…{end}  {for c red green}…{end}
#pragma once

#include "tools/sums.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// The palette, the parts and the gradients of one picture folder, ready to draw with.
class DrawingKit {
public:
    // Reads palette.txt, shared.svg and the parts in all folders below parts/. Complains and stops at the first
    // mistake.
    explicit DrawingKit(const std::filesystem::path& folder);

    // The whole SVG text of a call such as "button green 260 90", on a sheet of this size.
    std::string draw(const std::string& call, double width, double height) const;

private:
    struct Parameter {
        std::string name, value;
        bool needed;
    };
    struct Part {
        std::vector<Parameter> parameters;
        std::string body;
    };
    using Values = NamedValues;
    class Expansion;

    std::string neededGradients(const std::string& drawing) const;

    std::map<std::string, std::string> palette_;  // "green.dark" to "#1C7F33"
    std::map<std::string, Part> parts_;
    std::map<std::string, std::string> gradients_;  // id to element
};
