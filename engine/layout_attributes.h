// The attributes that the elements of a layout file can have, and what each does to its node.
#pragma once

#include "engine/layout_file.h"

#include <string>
#include <string_view>

namespace engine {

enum class AttributeKind { Text, Whole, Number, Pair, OneOrPair, Color, YesNo, Outline, Align, Frames, Edge };

struct Attribute {
    const char* name;
    AttributeKind kind;
    std::uint32_t elements;  // a bit for each Kind that has it
    void (*apply)(Node& node, const Setting& given);
    bool last = false;  // builds on the others, wherever it stands
};

// Null when an element of this kind has no such attribute.
const Attribute* attributeNamed(std::string_view name, Kind element);
std::string attributesOf(Kind element);  // their names, for complaints

}  // namespace engine
