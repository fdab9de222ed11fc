#include "engine/audio.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdint>
#include <future>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <utility>

namespace engine::audio {

namespace {

constexpr int rate = 48000;                 // what the sounds are made in, and most phones play
constexpr std::int64_t echoTime = 30;       // ms: the same effect again within this time is the same event
constexpr std::int64_t rowTime = 450;       // ms: an effect repeated within this time climbs its scale
constexpr std::size_t mostEffects = 16;     // heard at once; the oldest makes room
constexpr int channels = 32;                // more than effects, for loops and for those that fade out
constexpr int fadeTime = 30;                // ms, so that nothing ends with a click
constexpr std::size_t musicSize = 200'000;  // bytes: a longer file is music, decoded while it plays
constexpr std::size_t mostRemembered = 4096;
constexpr std::int64_t forever = std::numeric_limits<std::int64_t>::max();
constexpr int silent = -1, musicChannel = -2;

struct FreeChunk {
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};
struct FreeMusic {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};

using Chunk = std::unique_ptr<Mix_Chunk, FreeChunk>;

// One file. Its length is known without decoding it. That takes some milliseconds, so a thread does it when an effect
// is first played; it is heard from the next frame on.
struct Sound {
    std::string name, bytes;
    std::int64_t length = 0;  // ms; 0 when it cannot be played
    std::future<Chunk> decoding;
    Chunk chunk;
    std::unique_ptr<Mix_Music, FreeMusic> music;
    bool isMusic = false;
};

// An effect as the game names it: one sound, or several that climb a scale when it repeats quickly.
struct Effect {
    std::vector<Sound> scale;
    std::size_t step = 0;
    std::int64_t last = -1;
};

enum class Role { Effect, Echo, Loop, Music };  // an echo is not heard: the same effect has just begun

// A sound that was started. Whether it still plays is told by the game's clock, never by the device.
struct Voice {
    int id;
    Role role;
    std::int64_t begin, length;
    Sound* sound = nullptr;
    float volume = 1;
    int channel = silent;
    std::optional<std::int64_t> pausedAt = {};

    bool over(std::int64_t now) const {
        return !pausedAt && length != forever && (now < begin || now - begin >= length);
    }
};

bool deviceOpen = false;
int lastId = 0;
std::map<std::string, Effect, std::less<>> effects;
std::vector<Voice> voices;                 // in the order they were started
std::array<int, channels> channelOwner{};  // ids
std::vector<Sound*> decodings;             // under way
std::vector<std::string> heard;

std::uint64_t littleEndian(const std::string& bytes, std::size_t at, int count) {
    std::uint64_t number = 0;
    for (int i = count - 1; i >= 0; --i) number = number << 8 | static_cast<unsigned char>(bytes[at + i]);
    return number;
}

// An Ogg page starts with "OggS"; 6 bytes in stands how many samples have passed at its end. The first page tells the
// sample rate.
std::int64_t lengthOf(const std::string& ogg) {
    const std::size_t last = ogg.rfind("OggS");
    if (ogg.size() < 58 || ogg.compare(29, 6, "vorbis") != 0 || last == ogg.npos || last + 14 > ogg.size()) return 0;
    const std::uint64_t samples = littleEndian(ogg, last + 6, 8), perSecond = littleEndian(ogg, 40, 4);
    if (perSecond == 0 || samples > perSecond * 3600) return 0;
    return static_cast<std::int64_t>(samples * 1000 / perSecond);
}

Sound load(std::string name) {
    Sound sound;
    auto bytes = files::read(name);
    if (!bytes) {
        log::complain(name + ": there is no such sound");
    } else if (sound.length = lengthOf(*bytes); sound.length == 0) {
        log::complain(name + ": cannot be played, expected Ogg/Vorbis");
    } else {
        sound.bytes = std::move(*bytes);
        sound.isMusic = sound.bytes.size() > musicSize;
    }
    sound.name = std::move(name);
    return sound;
}

// "flour/pop.ogg" may have "flour/pop+1.ogg", "flour/pop+2.ogg"... beside it: the next notes.
Effect loadEffect(std::string_view file) {
    Effect effect;
    effect.scale.push_back(load(std::string(file)));
    const std::size_t dot = std::min(file.rfind('.'), file.size());
    for (int step = 1;; ++step) {
        std::string next =
            std::string(file.substr(0, dot)) + '+' + std::to_string(step) + std::string(file.substr(dot));
        if (!files::exists(next)) return effect;
        effect.scale.push_back(load(std::move(next)));
    }
}

// One at a time, music or not: the first use of a format loads its decoder.
std::mutex decoder;
auto decode(const std::string& bytes, auto load) {
    std::lock_guard lock(decoder);
    return load(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
}

// False also while it is being decoded.
bool decoded(Sound& sound) {
    if (sound.chunk || sound.music) return true;
    if (sound.bytes.empty() || sound.decoding.valid()) return false;
    if (!sound.isMusic) {
        sound.decoding = std::async(std::launch::async, [&] { return Chunk(decode(sound.bytes, Mix_LoadWAV_RW)); });
        decodings.push_back(&sound);
        return false;
    }
    sound.music.reset(decode(sound.bytes, Mix_LoadMUS_RW));  // goes on reading the bytes
    if (sound.music) return true;
    log::complain(sound.name + ": cannot be decoded: " + Mix_GetError());
    sound.bytes.clear();
    return false;
}

int startOnDevice(const Voice& voice) {
    if (!deviceOpen || !decoded(*voice.sound)) return silent;
    const int loudness = static_cast<int>(std::clamp(voice.volume, 0.f, 1.f) * MIX_MAX_VOLUME + 0.5f);
    const int repeats = voice.length == forever ? -1 : 0;
    if (Mix_Music* music = voice.sound->music.get()) {
        Mix_HaltMusic();
        Mix_VolumeMusic(loudness);
        return Mix_PlayMusic(music, repeats) == 0 ? musicChannel : silent;
    }
    for (int channel = 0; channel < channels; ++channel) {
        if (Mix_Playing(channel)) continue;
        Mix_Volume(channel, loudness);
        if (Mix_PlayChannel(channel, voice.sound->chunk.get(), repeats) < 0) return silent;
        channelOwner[channel] = voice.id;
        return channel;
    }
    return silent;
}

// The channel may long play something else.
bool hasChannel(const Voice& voice) {
    return deviceOpen && voice.channel >= 0 && channelOwner[voice.channel] == voice.id;
}

void silence(const Voice& voice) {
    if (deviceOpen && voice.channel == musicChannel) {
        voice.pausedAt ? Mix_HaltMusic() : Mix_FadeOutMusic(fadeTime * 5);
    } else if (hasChannel(voice)) {  // what is paused would never get to the end of its fading
        voice.pausedAt ? Mix_HaltChannel(voice.channel) : Mix_FadeOutChannel(voice.channel, fadeTime);
    }
}

void pause(Voice& voice, std::int64_t now) {
    if (voice.pausedAt || voice.over(now)) return;
    voice.pausedAt = now;
    if (deviceOpen && voice.channel == musicChannel) Mix_PauseMusic();
    if (hasChannel(voice)) Mix_Pause(voice.channel);
}

void resume(Voice& voice, std::int64_t now) {
    if (!voice.pausedAt) return;
    voice.begin += now - *voice.pausedAt;
    voice.pausedAt.reset();
    if (deviceOpen && voice.channel == musicChannel) Mix_ResumeMusic();
    if (hasChannel(voice)) Mix_Resume(voice.channel);
    if (voice.channel == silent && voice.length == forever) voice.channel = startOnDevice(voice);
}

std::vector<Voice>::iterator find(int id) {
    return std::find_if(voices.begin(), voices.end(), [&](const Voice& voice) { return voice.id == id; });
}

// There is one piece of music at a time, and a limited number of effects.
void makeRoom(Role role) {
    auto same = [&](const Voice& voice) { return voice.role == role; };
    const std::size_t most = role == Role::Music ? 1 : role == Role::Effect ? mostEffects : voices.size() + 1;
    if (static_cast<std::size_t>(std::count_if(voices.begin(), voices.end(), same)) < most) return;
    auto oldest = std::find_if(voices.begin(), voices.end(), same);
    silence(*oldest);
    voices.erase(oldest);
}

void remember(std::string_view file) {
    if (heard.size() == mostRemembered) heard.erase(heard.begin(), heard.begin() + mostRemembered / 2);
    heard.emplace_back(file);
}

}  // namespace

void open() {
    if (deviceOpen) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        log::info(std::string("no sound: ") + SDL_GetError());
        return;
    }
    if (Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, 512, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) != 0) {
        log::info(std::string("no sound: ") + Mix_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    Mix_AllocateChannels(channels);
    channelOwner.fill(0);
    deviceOpen = true;
    for (Voice& voice : voices)  // the music may have begun before
        if (voice.length == forever && !voice.pausedAt) voice.channel = startOnDevice(voice);
}

void close() {
    stopAll();
    if (deviceOpen) Mix_HaltMusic();  // or freeing it waits until it has faded out
    decodings.clear();
    effects.clear();
    if (!deviceOpen) return;
    deviceOpen = false;
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void update() {
    std::erase_if(decodings, [now = clock::milliseconds()](Sound* sound) {
        if (sound->decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        sound->chunk = sound->decoding.get();
        sound->bytes.clear();
        if (!sound->chunk) log::complain(sound->name + ": cannot be decoded");
        for (Voice& voice : voices)
            if (voice.sound == sound && !voice.pausedAt && !voice.over(now)) voice.channel = startOnDevice(voice);
        return true;
    });
}

int play(std::string_view file, bool loop, float volume) {
    auto found = effects.find(file);
    if (found == effects.end()) found = effects.emplace(file, loadEffect(file)).first;
    Effect& effect = found->second;
    if (effect.scale.front().length == 0) return -1;

    const std::int64_t now = clock::milliseconds(), since = effect.last < 0 ? forever : now - effect.last;
    const int id = ++lastId;
    std::erase_if(voices, [&](const Voice& voice) { return voice.over(now); });
    if (!loop && since >= 0 && since < echoTime) {
        voices.push_back({id, Role::Echo, now, effect.scale[effect.step].length});
        return id;
    }
    const bool inRow = since >= 0 && since < rowTime;
    effect.step = !inRow ? 0 : effect.step + 1 < effect.scale.size() ? effect.step + 1 : effect.scale.size() / 2;
    effect.last = now;
    Sound& sound = effect.scale[effect.step];
    const Role role = sound.isMusic ? Role::Music : loop ? Role::Loop : Role::Effect;
    makeRoom(role);
    voices.push_back({id, role, now, loop ? forever : sound.length, &sound, volume});
    voices.back().channel = startOnDevice(voices.back());
    remember(file);
    return id;
}

bool playing(int id) {
    auto voice = find(id);
    return voice != voices.end() && !voice->over(clock::milliseconds());
}

void stop(int id) {
    auto voice = find(id);
    if (voice == voices.end()) return;
    silence(*voice);
    voices.erase(voice);
}

void pause(int id) {
    if (auto voice = find(id); voice != voices.end()) pause(*voice, clock::milliseconds());
}

void resume(int id) {
    if (auto voice = find(id); voice != voices.end()) resume(*voice, clock::milliseconds());
}

void stopAll() {
    for (const Voice& voice : voices) silence(voice);
    voices.clear();
}

void pauseAll() {
    for (Voice& voice : voices) pause(voice, clock::milliseconds());
}

void resumeAll() {
    for (Voice& voice : voices) resume(voice, clock::milliseconds());
}

std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }

}  // namespace engine::audio
