#include "tools/maker.h"

void makeTexts(const Folders&) {}
