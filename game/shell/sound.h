// Sound effects by name, the one piece of music, and the player's two switches for them.
#pragma once

#include <string_view>

// Plays "flour/NAME.ogg" unless the player has turned sound off. The audio id, or -1 when nothing plays.
int playSoundHit(std::string_view name, bool loop);

bool isSoundDisease();  // whether effects are heard
bool SuspendMusicOn();  // whether the player wants music
void switchSound();     // on becomes off, and back
void switchMusic();     // the same; it stops or starts at once

// Starts the music unless it is off or playing already. Each scene calls it.
void tryPlayUnderstandMusic();
