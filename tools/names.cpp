#include "tools/maker.h"

void makeNames(const Folders&) {}
