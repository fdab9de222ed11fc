/*
 * Lists the needs of both lesson screens, the bubble first.
 */
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"

std::vector<ScreenNeeds> lessonScreens() { return {OutBubbleGratefulGuide::needs(), ThatGuideSinger::needs()}; }
