#include "tools/maker.h"

void makeSounds(const Folders&) {}
