// Sounds and music by file name. Silent, and no different otherwise, where there is no sound device.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::audio {

void open();  // without it nothing is heard, but ids are given out and sounds last as long as they would
void close();
void update();  // once a frame

// An id that is never used again, or -1 when the file cannot be played. Many effects at once are thinned out; a loop
// or music is never cut off for an effect.
int play(std::string_view file, bool loop = false, float volume = 1);
bool playing(int id);
void stop(int id);  // a stale id stops nothing
void pause(int id);
void resume(int id);
void stopAll();
void pauseAll();
void resumeAll();

// The names of the sounds started since the last call, for tests and played scripts.
std::vector<std::string> takeHeard();

}  // namespace engine::audio
