// A piece of music, written down as text, that ends where it begins.
#pragma once

#include "tools/synth.h"

#include <string>
#include <vector>

namespace synth {

// Left and right. The last notes ring on into the beginning, so that nobody hears where it starts again.
std::vector<Samples> playScore(const std::string& text, const std::string& file);

}  // namespace synth
