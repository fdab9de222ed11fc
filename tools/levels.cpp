#include "tools/maker.h"

void makeLevels(const Folders&) {}
