#include "tools/maker.h"

void makePictures(const Folders&) {}
