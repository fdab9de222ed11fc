// The few instruments that every sound of the game and its music are made of, and the room they stand in.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace synth {

constexpr int rate = 48000;  // samples a second
using Samples = std::vector<float>;

// "F#4" in hertz; 0 for what is no note.
double frequency(std::string_view note);

struct Tone {
    double from, to;  // hertz; it glides when they differ
    double length;    // seconds until it has died away
    double loud = 1;
};

bool isInstrument(std::string_view name);
std::string instruments();  // their names, for complaints

// Adds the tone to the samples, starting at `at`. Where the samples end it goes on at their beginning when `round` is
// set, as music does that starts again; otherwise the samples grow.
void play(Samples& samples, std::size_t at, std::string_view instrument, const Tone& tone, bool round = false);

// A small room with soft walls. It keeps its echoes from one call to the next.
class Room {
public:
    explicit Room(double size);  // 1 is a living room; two sizes that differ a little make left and right
    float hear(float sample);

private:
    struct Echo {
        Samples line;
        std::size_t at = 0;
        float back, dull = 0;
    };
    std::vector<Echo> walls_, corners_;
};

// How loud the loudest tenth of a second is to an ear, which hardly hears the lowest tones.
double loudness(const Samples& samples);

// The content of an Ogg/Vorbis file; one list of samples for each channel.
std::string ogg(const std::vector<Samples>& channels, double quality);

}  // namespace synth
