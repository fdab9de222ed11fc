/*
 * Makes sounds by arithmetic and packs them as Ogg/Vorbis in memory. A tone goes through play,
 * which has it built either by strike, from fading sine waves and a short knock, or by blow, from
 * filtered noise, and then adds it to the caller's samples. Room turns samples into their echo one
 * at a time, loudness measures a finished sound, and ogg encodes the channels. The noise is seeded
 * from the tone, so the same tone gives the same samples each time.
 */
#include "tools/synth.h"

#include "tools/maker.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <iterator>
#include <numbers>

namespace synth {

namespace {

constexpr double turn = 2 * std::numbers::pi;

// One sine wave of a body, at `ratio` times the tone's pitch. The kalimba's 0.5 therefore sounds
// an octave below the tone.
struct Partial {
    double ratio, loud;
    double length;  // as a part of the tone's
};

// A body that is struck, plucked or blown: its partials say which.
struct Instrument {
    std::string_view name;
    double attack;  // seconds
    bool held;      // sounds evenly for its length, and does not die away from the start
    double tap;     // how much of the mallet is heard
    std::vector<Partial> partials;
};

const Instrument bodies[] = {
    {"marimba", 0.002, false, 0.10, {{1, 1, 1}, {3.93, 0.16, 0.35}, {9.5, 0.04, 0.12}}},
    {"kalimba", 0.003, false, 0.05, {{1, 1, 1}, {2.01, 0.10, 0.7}, {5.4, 0.07, 0.2}, {0.5, 0.06, 0.5}}},
    {"glass", 0.002, false, 0.02, {{1, 1, 1}, {2.76, 0.22, 0.5}, {5.41, 0.07, 0.3}}},
    {"chime", 0.004, false, 0, {{1, 1, 1}, {1.003, 0.5, 0.9}, {2, 0.3, 0.7}, {3.01, 0.12, 0.5}, {4.17, 0.05, 0.3}}},
    {"wood", 0.001, false, 0.30, {{1, 1, 1}, {2.57, 0.35, 0.5}, {4.9, 0.12, 0.3}}},
    {"drop", 0.004, false, 0, {{1, 1, 1}, {2, 0.06, 0.5}}},
    {"guitar",
     0.003,
     false,
     0.05,
     {{1, 1, 1}, {2, 0.6, 0.8}, {3, 0.33, 0.6}, {4, 0.2, 0.5}, {5, 0.12, 0.4}, {6, 0.07, 0.3}, {7, 0.04, 0.25}}},
    {"bass", 0.012, false, 0, {{1, 1, 1}, {2, 0.5, 0.7}, {3, 0.22, 0.5}, {4, 0.08, 0.4}}},
    {"flute", 0.06, true, 0, {{1, 1, 1}, {2, 0.12, 1}, {3, 0.05, 1}}},
    {"strings",
     0.5,
     true,
     0,
     {{0.997, 0.6, 1}, {1.003, 0.6, 1}, {2.002, 0.2, 1}, {1.997, 0.16, 1}, {3, 0.07, 1}, {4, 0.02, 1}}},
};

class Noise {
public:
    // The shifts in next turn a zero state into zero again, which would give -1 for ever; the
    // added number keeps a seed of 0 away from that.
    explicit Noise(std::uint32_t seed) : state_(seed * 2654435761u + 12345u) {}
    double next() {  // -1 to 1
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return static_cast<double>(state_) / 2147483648.0 - 1;
    }

private:
    std::uint32_t state_;
};

// Returns null for an unknown name, and also for "wind" and "shaker", which have no entry in the
// table.
const Instrument* find(std::string_view name) {
    auto found =
        std::find_if(std::begin(bodies), std::end(bodies), [&](const Instrument& i) { return i.name == name; });
    return found == std::end(bodies) ? nullptr : found;
}

// An S-curve from 0 to 1 that is flat at both ends, so a fade begins and ends without a corner:
// 0.25 gives about 0.16 and 0.5 gives 0.5. Values outside are clamped.
double smooth(double x) {
    x = std::clamp(x, 0.0, 1.0);
    return x * x * (3 - 2 * x);
}

void addPartial(Samples& out, const Partial& partial, const Tone& tone, bool held) {
    const double from = tone.from * partial.ratio, to = tone.to * partial.ratio;
    // Partials near half the rate, 24000 Hz, or above it would fold back as false tones. The
    // marimba's 9.5 on a tone of 1760 Hz would be 16720 Hz and is left out.
    if (std::max(from, to) > 15000) return;
    // What is struck falls by 60 decibels in its length.
    const double fall = held ? 1 : std::exp(-6.9 / (partial.length * tone.length * rate));
    double level = partial.loud;
    if (from == to) {  // turning a hand is much quicker than a sine for each sample
        // (x, y) is a point on a circle, turned by the same small angle for each sample; y is the
        // sine. It starts at 0, so the wave begins without a jump.
        const double right = std::cos(turn * to / rate), up = std::sin(turn * to / rate);
        double x = 1, y = 0;
        for (std::size_t i = 0; i < out.size() && level > 1e-4; ++i, level *= fall) {
            out[i] += static_cast<float>(y * level);
            // Kept aside, because the new y still needs the old x.
            const double next = x * right - y * up;
            y = x * up + y * right;
            x = next;
        }
        return;
    }
    // Shrinks the distance to the last pitch to exp(-5), under one percent, over the tone's
    // length. From 400 to 800 Hz the pitch starts at 800 - 400 and ends at about 797.
    const double calm = std::exp(-5 / (tone.length * rate));
    double phase = 0, glide = to - from;  // quick at first, as a bubble's that closes
    for (std::size_t i = 0; i < out.size() && level > 1e-4; ++i, level *= fall, glide *= calm) {
        out[i] += static_cast<float>(std::sin(phase) * level);
        // The phase is added up step by step. Worked out afresh from time and pitch it would jump
        // whenever the pitch changes.
        phase += turn / rate * (to - glide);
    }
}

Samples strike(const Instrument& body, const Tone& tone) {
    // A held tone sounds on for half its length, but at least 0.08 and at most 0.5 seconds, and
    // these samples come on top of its length.
    const double release = body.held ? std::clamp(tone.length * 0.5, 0.08, 0.5) : 0;
    const auto count = static_cast<std::size_t>((tone.length + release) * rate);
    Samples out(count);
    for (const Partial& partial : body.partials) addPartial(out, partial, tone, body.held);

    Noise noise(static_cast<std::uint32_t>(tone.from));
    // Two smoothing steps in a row take the hiss out of the noise. The marimba's 0.10 starts the
    // knock at 0.4, and losing 1.2 percent a sample it falls below 0.001 after about 500 samples,
    // some 10 milliseconds.
    double dull = 0, duller = 0, tap = body.tap * 4;  // the mallet's short dull knock
    for (std::size_t i = 0; i < count && tap > 1e-3; ++i, tap *= 0.988) {
        dull += 0.2 * (noise.next() - dull);
        duller += 0.2 * (dull - duller);
        out[i] += static_cast<float>(duller * tap);
    }
    // Fades the end so that the cut is not heard as a click. The quarter keeps a very short tone
    // from being all fade. Both fades come after the partials and the knock are added, so they
    // shape the sum.
    const double end = body.held ? release : std::min(0.02, tone.length / 4);
    for (std::size_t i = 0; i < count && i < body.attack * rate; ++i)
        out[i] *= static_cast<float>(smooth(static_cast<double>(i) / rate / body.attack));
    for (std::size_t i = 0; i < count && i < end * rate; ++i)
        out[count - 1 - i] *= static_cast<float>(smooth(static_cast<double>(i) / rate / end));
    return out;
}

// Air that moves: noise through a band that glides from one pitch to the other, swelling and fading.
Samples blow(const Tone& tone, double peak) {
    // A filter with two memories that lets through what lies around one pitch. `tune` is the angle
    // that this pitch turns in one sample; the factor `wide` on the way out evens out the gain at
    // the middle of the band.
    struct Band {
        double low = 0, band = 0;
        double hear(double in, double tune) {
            constexpr double wide = 0.8;
            low += tune * band;
            band += tune * (in - low - wide * band);
            return band * wide;
        }
    } first, second;
    const auto count = static_cast<std::size_t>(tone.length * rate);
    Samples out(count);
    Noise noise(static_cast<std::uint32_t>(tone.from + tone.to));
    // The factor for one sample, so equal times make equal musical steps: from 400 to 1600 Hz the
    // middle is 800. Both pitches must be above 0.
    const double glide = std::pow(tone.to / tone.from, 1.0 / static_cast<double>(count));
    double pitch = tone.from;
    for (std::size_t i = 0; i < count; ++i, pitch *= glide) {
        const double part = static_cast<double>(i) / static_cast<double>(count);
        // The limit of 6000 Hz holds `tune` below 0.8; with much larger steps this kind of filter
        // runs away.
        const double tune = turn * std::min(pitch, 6000.0) / rate;
        // With a peak of 0.4 the sound is loudest after 40 percent of its length. Squared below,
        // the swell is 0.25 halfway up.
        const double swell = part < peak ? smooth(part / peak) : smooth((1 - part) / (1 - peak));
        out[i] = static_cast<float>(second.hear(first.hear(noise.next(), tune), tune) * 3 * swell * swell);
    }
    return out;
}

}  // namespace

double frequency(std::string_view note) {
    // The place of a letter is its number of half tones above C, with blanks for the black keys: D
    // is 2, F is 5, A is 9.
    constexpr std::string_view letters = "C D EF G A B";
    if (note.size() < 2 || note.size() > 3 || note[0] == ' ') return 0;
    const std::size_t step = letters.find(note[0]);
    const bool sharp = note[1] == '#';
    const char octave = note.back();
    if (step == letters.npos || (note.size() == 3) != sharp || octave < '0' || octave > '9') return 0;
    // Counts half tones from A4. "F#4" is 5 + 1 - 9 = -3, which gives about 370 Hz.
    return 440 * std::exp2(((octave - '4') * 12 + static_cast<int>(step) + sharp - 9) / 12.0);
}

bool isInstrument(std::string_view name) { return name == "wind" || name == "shaker" || find(name); }

std::string instruments() {
    std::string all = "wind, shaker";
    for (const Instrument& body : bodies) all += ", " + std::string(body.name);
    return all;
}

// The instrument must have passed isInstrument, because the result of find is used without a test.
// With `round` the samples must not be empty and `at` must not lie beyond their end; a tone longer
// than the samples goes round more than once and adds to itself.
void play(Samples& samples, std::size_t at, std::string_view instrument, const Tone& tone, bool round) {
    const Samples sound = instrument == "wind"     ? blow(tone, 0.4)
                          : instrument == "shaker" ? blow(tone, 0.15)
                                                   : strike(*find(instrument), tone);
    if (!round && samples.size() < at + sound.size()) samples.resize(at + sound.size());
    for (float sample : sound) {
        if (at == samples.size()) at = 0;
        samples[at++] += sample * static_cast<float>(tone.loud);
    }
}

// Four long delays side by side and two short ones in a row. At size 1 the first holds 1425
// samples. Their lengths are in no simple ratio, so the echoes do not fall together. The size must
// leave room for at least one sample in the shortest.
Room::Room(double size) {
    for (double ms : {29.7, 37.1, 41.1, 43.7})
        walls_.push_back({Samples(static_cast<std::size_t>(ms * size * rate / 1000)), 0, 0.72f});
    for (double ms : {5.0, 1.7})
        corners_.push_back({Samples(static_cast<std::size_t>(ms * size * rate / 1000)), 0, 0.7f});
}

// Returns the echo alone, without the sample itself, so the caller mixes the two.
float Room::hear(float sample) {
    float sum = 0;
    for (Echo& wall : walls_) {
        float& place = wall.line[wall.at];
        wall.at = (wall.at + 1) % wall.line.size();
        sum += place;
        // Each trip round a wall loses some treble, and with `back` below 1 also loudness, so the
        // echo grows dull and dies away. `place` is read before the new sample overwrites it.
        wall.dull += 0.35f * (place - wall.dull);
        place = sample + wall.dull * wall.back;
    }
    for (Echo& corner : corners_) {
        float& place = corner.line[corner.at];
        corner.at = (corner.at + 1) % corner.line.size();
        // Spreads each echo into many without favouring a pitch. `late` needs the old content of
        // the line, so it comes before the write.
        const float late = place - corner.back * sum;
        place = sum + corner.back * late;
        sum = late;
    }
    return sum / 4;
}

double loudness(const Samples& samples) {
    constexpr std::size_t window = rate / 10;
    const double rise = std::exp(-turn * 300 / rate);  // below 300 Hz the ear, and a phone, fade
    double loudest = 0, sum = 0, low = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        low = rise * low + (1 - rise) * samples[i];
        // Takes away four fifths of the low part, so a very deep tone counts for about a fifth of
        // its height.
        const double high = samples[i] - 0.8 * low;
        sum += high * high;
        // Goes on to the next sample until a window of 4800 is full or the samples end. A shorter
        // last window is still divided by 4800, so a very short sound counts as quieter.
        if ((i + 1) % window != 0 && i + 1 != samples.size()) continue;
        loudest = std::max(loudest, sum);
        sum = 0;
    }
    return std::sqrt(loudest / window);
}

namespace {

// What libsndfile writes into.
struct Memory {
    std::string bytes;
    std::size_t at = 0;

    static Memory& of(void* memory) { return *static_cast<Memory*>(memory); }
    static sf_count_t size(void* memory) { return static_cast<sf_count_t>(of(memory).bytes.size()); }
    static sf_count_t tell(void* memory) { return static_cast<sf_count_t>(of(memory).at); }
    static sf_count_t seek(sf_count_t by, int whence, void* memory) {
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? tell(memory) : size(memory);
        of(memory).at = static_cast<std::size_t>(from + by);
        return from + by;
    }
    static sf_count_t read(void* to, sf_count_t count, void* memory) {
        Memory& me = of(memory);
        const std::size_t got = me.bytes.copy(static_cast<char*>(to), static_cast<std::size_t>(count), me.at);
        me.at += got;
        return static_cast<sf_count_t>(got);
    }
    static sf_count_t write(const void* from, sf_count_t count, void* memory) {
        Memory& me = of(memory);
        const auto length = static_cast<std::size_t>(count);
        // Grows only when the write passes the end. After a seek back, bytes are overwritten and
        // those behind them stay.
        me.bytes.resize(std::max(me.bytes.size(), me.at + length));
        std::memcpy(me.bytes.data() + me.at, from, length);
        me.at += length;
        return count;
    }
};

}  // namespace

// Needs at least one channel, and each must be at least as long as the first, which sets the
// length.
std::string ogg(const std::vector<Samples>& channels, double quality) {
    Memory memory;
    SF_VIRTUAL_IO io{Memory::size, Memory::seek, Memory::read, Memory::write, Memory::tell};
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = static_cast<int>(channels.size());
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
    if (!file) fail(std::string("a sound cannot be encoded: ") + sf_strerror(nullptr));
    // Has to come before the first samples are written. The library reads a double through the
    // pointer.
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);

    const std::size_t count = channels.front().size();
    Samples mixed(count * channels.size());
    // Samples of one moment lie side by side: with two channels, place 5 is sample 2 of channel 1.
    for (std::size_t i = 0; i < mixed.size(); ++i) mixed[i] = channels[i % channels.size()][i / channels.size()];
    constexpr std::size_t most = 4096;  // the encoder keeps what it is given at once on its stack
    for (std::size_t at = 0; at < count; at += most) {
        const auto now = static_cast<sf_count_t>(std::min(most, count - at));
        if (sf_writef_float(file, mixed.data() + at * channels.size(), now) != now) fail("a sound cannot be encoded");
    }
    // Closing writes out what the encoder still holds, so the bytes are complete only after it.
    sf_close(file);
    return std::move(memory.bytes);
}

}  // namespace synth
