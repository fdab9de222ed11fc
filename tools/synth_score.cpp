/*
 * Plays a written score into two sides of samples that can be repeated without a seam. The text is
 * first read into a Score, where names and instruments are checked. Then each voice is played by a
 * Player of its own into a ring as long as the piece, so that what sounds past the end falls on
 * the beginning. Last, the voices are mixed once for each side and a Room adds the echo. Both
 * steps run in parallel, and each job writes only to its own list.
 */
#include "tools/synth_score.h"

#include "tools/maker.h"
#include "tools/synth_words.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

namespace synth {

namespace {

struct Voice {
    std::string instrument;
    Line line;
};

// What one voice does in one bar: notes that share the bar evenly.
using Bar = std::vector<std::string>;

// The chords set how many bars the part has. A voice without an entry is silent in it.
struct Part {
    std::vector<Bar> chords;
    std::map<std::string, std::vector<Bar>> voices;
};

struct Score {
    double beats = 80, swing = 0;
    std::map<std::string, std::vector<std::string>> chords;  // their tones from the lowest up
    std::map<std::string, Voice> voices;
    std::map<std::string, Part> parts;
    std::vector<std::string> order;
};

constexpr int beatsInBar = 4;

// Starts behind the first word, which names the line. "chords C | G Am" gives the bars [C] and [G,
// Am]. A "|" at either end leaves an empty bar and is refused.
std::vector<Bar> barsOf(const Line& line) {
    std::vector<Bar> bars(1);
    for (std::size_t i = 1; i < line.words.size(); ++i) {
        if (line.words[i] == "|")
            bars.emplace_back();
        else
            bars.back().push_back(line.words[i]);
    }
    for (const Bar& bar : bars)
        if (bar.empty()) fail(line.place + ": an empty bar, expected notes or \".\" between two \"|\"");
    return bars;
}

// Chords and voices must stand above the parts that use them, since names are checked as the lines
// come. The order may stand anywhere, because it is checked after the last line.
Score read(const std::string& text, const std::string& file) {
    Score score;
    // The part that indented lines go to. It stays valid while parts are added, because a map does
    // not move its entries.
    Part* part = nullptr;
    for (Line& line : readLines(text, file, {"beats", "swing", "loud", "long", "side", "room", "late"})) {
        const std::string kind = line.words[0];
        if (line.words.size() < 2 && kind != "piece") fail(line.place + ": " + kind + " alone says nothing");
        if (line.indented) {
            if (!part) fail(line.place + ": expected \"part NAME\" before it");
            if (kind == "chords") {
                part->chords = barsOf(line);
                for (const Bar& bar : part->chords)
                    for (const std::string& chord : bar)
                        if (!score.chords.contains(chord)) fail(line.place + ": there is no chord " + chord);
            } else if (score.voices.contains(kind)) {
                part->voices[kind] = barsOf(line);
            } else {
                fail(line.place + ": there is no voice " + kind);
            }
        } else if (kind == "piece") {
            score.beats = line.number("beats", score.beats);
            score.swing = line.number("swing", 0);
        } else if (kind == "chord") {
            score.chords[line.words[1]].assign(line.words.begin() + 2, line.words.end());
        } else if (kind == "voice") {
            // This check is what lets synth::play look up the instrument later without testing the
            // result.
            if (line.words.size() != 3 || !isInstrument(line.words[2]))
                fail(line.place + ": expected \"voice NAME INSTRUMENT\", one of " + instruments());
            // The whole line is kept, because loud, long, late, side and room are read from it
            // while playing and mixing.
            score.voices[line.words[1]] = {line.words[2], line};
        } else if (kind == "part") {
            part = &score.parts[line.words[1]];
        } else if (kind == "order") {
            score.order.assign(line.words.begin() + 1, line.words.end());
        } else {
            fail(line.place + ": " + kind + ", expected piece, chord, voice, part or order");
        }
    }
    for (const std::string& name : score.order)
        if (!score.parts.contains(name) || score.parts[name].chords.empty())
            fail(file + ": the part " + name + " has no chords");
    if (score.order.empty()) fail(file + ": expected \"order PART...\"");
    return score;
}

// A player is never quite on the beat, and never twice as loud.
double sway(std::size_t bar, std::size_t at, int what) {
    // Sine values of far apart angles look like chance, between -1 and 1, but come out the same
    // each time. `what` keeps the shift in time apart from the change in loudness.
    return std::sin(static_cast<double>(bar * 37 + at * 11) * 12.9898 + what * 78.233);
}

// Keeps references to the score and to the name, so both must outlive it.
class Player {
public:
    Player(const Score& score, const std::string& name, std::size_t count)
        : score_(score), name_(name), voice_(score.voices.at(name)), samples_(count) {}

    void play(const Part& part, std::size_t firstBar) {
        auto found = part.voices.find(name_);
        if (found == part.voices.end()) return;
        const std::vector<Bar>& bars = found->second;
        // A voice with fewer bars than the part starts over: two bars under four chords are played
        // 0, 1, 0, 1.
        for (std::size_t i = 0; i < part.chords.size(); ++i) play(bars[i % bars.size()], part.chords[i], firstBar + i);
    }
    Samples take() { return std::move(samples_); }

private:
    void play(const Bar& bar, const Bar& chords, std::size_t number) {
        // At 80 beats a minute a bar takes 4 * 60 / 80 = 3 seconds, and eight entries in it get
        // 0.375 each.
        const double barTime = beatsInBar * 60 / score_.beats, step = barTime / static_cast<double>(bar.size());
        for (std::size_t i = 0; i < bar.size(); ++i) {
            // "." is a rest. "-" lengthens the note before it and has been counted there, so "1 -
            // - ." holds for three steps. A note is not held across the bar line.
            if (bar[i] == "." || bar[i] == "-") continue;
            std::size_t held = 1;
            while (i + held < bar.size() && bar[i + held] == "-") ++held;
            // Chords share the bar evenly as well: with two chords and eight entries, 0 to 3 get
            // the first and 4 to 7 the second.
            const auto& chord = score_.chords.at(chords[i * chords.size() / bar.size()]);
            double at =
                static_cast<double>(number) * barTime + static_cast<double>(i) * step + 0.006 * sway(number, i, 1);
            // Delays every second eighth: entries 1, 3, 5, 7 of eight, or 2, 6, 10, 14 of sixteen.
            // A swing of 0.2 at 80 beats is 0.075 seconds. Bars of other sizes are played
            // straight.
            if (bar.size() % 8 == 0 && i % (bar.size() / 4) == bar.size() / 8) at += score_.swing * barTime / 8;
            const double loud = voice_.line.number("loud", 1) * (1 + 0.12 * sway(number, i, 2)) * (i == 0 ? 1.1 : 1);
            std::istringstream notes(bar[i]);
            // "1+3+5" is a chord. `late` moves each further note back a little more, like a strum.
            for (std::string note; std::getline(notes, note, '+'); at += voice_.line.number("late", 0)) {
                const double tone = toneOf(note, chord);
                strike(at, {tone, tone, voice_.line.number("long", step * static_cast<double>(held)), loud});
            }
        }
    }
    double toneOf(const std::string& note, const std::vector<std::string>& chord) const {
        if (note.size() > 1) return pitch(note, voice_.line);
        // Tones are counted from 1. A "0" or an empty note wraps to a huge number, so the one
        // comparison below catches it too.
        const std::size_t number = static_cast<std::size_t>(note[0] - '1');
        if (number >= chord.size()) fail(voice_.line.place + ": no chord tone " + note);
        return pitch(chord[number], voice_.line);
    }
    void strike(double at, const Tone& tone) {
        const auto count = static_cast<double>(samples_.size());
        // The sway can put the first note just before 0. Adding the length first moves it to the
        // end of the ring, where it belongs when the piece repeats.
        const double place = std::fmod(at * rate + count, count);
        synth::play(samples_, static_cast<std::size_t>(place), voice_.instrument, tone, true);
    }

    const Score& score_;
    const std::string& name_;
    const Voice& voice_;
    Samples samples_;
};

}  // namespace

std::vector<Samples> playScore(const std::string& text, const std::string& file) {
    const Score score = read(text, file);
    std::size_t bars = 0;
    for (const std::string& part : score.order) bars += score.parts.at(part).chords.size();
    // Eight bars at 80 beats are 24 seconds, 1152000 samples.
    const auto count = static_cast<std::size_t>(static_cast<double>(bars) * beatsInBar * 60 / score.beats * rate);

    std::vector<const std::string*> names;
    // Gives the voices numbers, so that job i fills played[i] and the jobs need no lock.
    for (const auto& [name, voice] : score.voices) names.push_back(&name);
    std::vector<Samples> played(names.size());
    inParallel(names.size(), [&](std::size_t i) {
        Player player(score, *names[i], count);
        // Counts on through all parts, so a part that is repeated lands later and sways
        // differently.
        std::size_t bar = 0;
        for (const std::string& part : score.order) {
            player.play(score.parts.at(part), bar);
            bar += score.parts.at(part).chords.size();
        }
        played[i] = player.take();
    });

    std::vector<Samples> sides(2, Samples(count));
    inParallel(2, [&](std::size_t side) {
        Samples wet(count);
        for (std::size_t i = 0; i < names.size(); ++i) {
            const Line& line = score.voices.at(*names[i]).line;
            // `side` runs from -1, left, to 1, right, and must stay within that, or the root gets
            // a negative number. In the middle both sides get 0.71; the squares add up to 1, so a
            // voice is equally strong wherever it stands.
            const double lean = line.number("side", 0) * (side == 0 ? -1 : 1), echo = line.number("room", 0.25);
            const auto loud = static_cast<float>(std::sqrt((1 + lean) / 2)), far = static_cast<float>(echo);
            for (std::size_t at = 0; at < count; ++at) {
                sides[side][at] += played[i][at] * loud;
                wet[at] += played[i][at] * far;
            }
        }
        Room room(side == 0 ? 1.5 : 1.56);
        // The first pass only fills the room and its result is dropped. In the second the echo of
        // the last bars lies over the first ones, which hides the seam.
        for (float sample : wet) room.hear(sample);  // what still echoes when the piece starts again
        for (std::size_t at = 0; at < count; ++at) sides[side][at] += room.hear(wet[at]);
    });
    return sides;
}

}  // namespace synth
