#include "tools/maker.h"

void makeLayouts(const Folders&) {}
