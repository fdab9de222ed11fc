#include "tools/maker.h"

void makeFonts(const Folders&) {}
