#include "game/shell/sound.h"

#include "engine/audio.h"
#include "engine/settings.h"

#include <string>

int playSoundHit(std::string_view name, bool loop) {
    if (engine::settings::getInt("asound") != 0) return -1;
    return engine::audio::play("flour/" + std::string(name) + ".ogg", loop);
}
