// Makes every sound that the game asks for out of assets/sounds/: effects from recipes, the music from its score.
#include "tools/maker.h"
#include "tools/synth.h"
#include "tools/synth_score.h"
#include "tools/synth_words.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <set>
#include <sstream>

namespace fs = std::filesystem;
using synth::Line, synth::Samples;

namespace {

// The first word of the head is the recipe's name, and its numbers hold for the whole sound. Each
// layer is an instrument followed by its notes.
struct Recipe {
    Line head;
    std::vector<Line> layers;
    std::vector<std::string> files;  // the names that the game has for it
};

// All effects keep to five notes that sound well together in any order, and with the music.
constexpr std::array<std::string_view, 5> scale{"D", "E", "F#", "A", "B"};

// The last character of a note is its octave, the rest must be in the scale. Steps count along the
// five notes and go on into the next octave after B: A4 has index 3, three steps make 6, so the
// octave rises by 6 / 5 = 1 and index 6 % 5 = 1 gives E5.
double climb(const std::string& note, int steps, const Line& line) {
    const auto found = std::find(scale.begin(), scale.end(), std::string_view(note).substr(0, note.size() - 1));
    if (found == scale.end()) fail(line.place + ": " + note + " is not in the scale of the effects, D E F# A B");
    const int index = static_cast<int>(found - scale.begin()) + steps, octave = note.back() - '0' + index / 5;
    return synth::pitch(std::string(scale[static_cast<std::size_t>(index % 5)]) + std::to_string(octave), line);
}

Samples cook(const Recipe& recipe, int steps) {
    Samples samples;
    for (const Line& layer : recipe.layers) {
        if (!synth::isInstrument(layer.words[0]))
            fail(layer.place + ": " + layer.words[0] + " is no instrument, expected one of " + synth::instruments());
        double at = layer.number("at", 0);
        // The time also moves on when a "." is skipped, which makes the dot a rest. With at 0.1
        // and step 0.08 the third note starts at 0.26 seconds. All layers are played into the same
        // samples, each from its own start.
        for (std::size_t i = 1; i < layer.words.size(); ++i, at += layer.number("step", 0.08)) {
            const std::string& note = layer.words[i];
            if (note == ".") continue;
            // "D4>A4" slides from the first note to the second, and both climb by the same steps.
            // A plain note has the same pitch at both ends.
            const std::size_t glide = note.find('>');
            const double from = climb(note.substr(0, glide), steps, layer);
            const double to = glide == note.npos ? from : climb(note.substr(glide + 1), steps, layer);
            synth::play(samples, static_cast<std::size_t>(at * synth::rate), layer.words[0],
                        {from, to, layer.number("long", 0.4), layer.number("loud", 1)});
        }
    }
    return samples;
}

void addRoom(Samples& samples, double loud) {
    synth::Room room(0.7);
    // Half a second of silence at the end, in which the room can fade. finish cuts off what stays
    // too quiet to hear.
    samples.resize(samples.size() + synth::rate / 2);
    for (float& sample : samples) sample += static_cast<float>(loud) * room.hear(sample);
}

void finish(Samples& samples, double loud) {
    constexpr double usual = 0.14, highest = 0.37;
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    // The smaller of two gains: one reaches the wanted loudness, the other keeps the peak at 0.37.
    // A loudness of 0.07 with a peak of 0.5 allows 2 and 0.74, so 0.74 is taken and the sound
    // stays quieter than wanted.
    const double gain = std::min(usual * loud / synth::loudness(samples), highest / peak);
    for (float& sample : samples) sample *= static_cast<float>(gain);

    constexpr std::size_t fade = synth::rate / 50;
    // Looked for after the gain, so that the threshold means the same for all sounds. base() is
    // the place just after the last sample above it.
    auto end = std::find_if(samples.rbegin(), samples.rend(), [](float sample) { return std::abs(sample) > 0.0015f; });
    samples.erase(end.base(), samples.end());
    // The fade lasts a fiftieth of a second, or the whole sound if that is shorter. It counts from
    // the end: the last sample is multiplied by 0, those before it by more and more.
    const std::size_t count = std::min(fade, samples.size());
    for (std::size_t i = 0; i < count; ++i)
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(count);
}

std::vector<Recipe> readRecipes(const fs::path& recipesFile, const fs::path& namesFile) {
    std::vector<Recipe> recipes;
    // Holds indices, not pointers, because the vector of recipes still grows while it is filled.
    std::map<std::string, std::size_t> byName;
    for (Line& line : synth::readLines(readFile(recipesFile), recipesFile.string(),
                                       {"loud", "room", "climbs", "at", "step", "long"})) {
        // An indented line is a layer of the last recipe above it, any other line begins a new
        // recipe.
        if (line.indented) {
            if (recipes.empty()) fail(line.place + ": expected the name of a recipe before it");
            recipes.back().layers.push_back(line);
        } else {
            if (!byName.emplace(line.words[0], recipes.size()).second) fail(line.place + ": a second " + line.words[0]);
            recipes.push_back({line, {}, {}});
        }
    }
    std::istringstream names(readFile(namesFile));
    std::set<std::string> taken;
    int number = 0;
    for (std::string row; std::getline(names, row);) {
        ++number;
        if (row.empty() || row[0] == '#') continue;
        std::istringstream cells(row);
        std::string name, recipe;
        // Split at any blanks, so neither name can hold one. Several names may use one recipe, but
        // each name appears only once.
        cells >> name >> recipe;
        const std::string place = namesFile.string() + ":" + std::to_string(number) + ": ";
        auto found = byName.find(recipe);
        if (found == byName.end()) fail(place + "there is no recipe \"" + recipe + "\"");
        if (!taken.insert(name).second) fail(place + name + " is there twice");
        recipes[found->second].files.push_back(name);
    }
    // Checked when both files are read, since only then is it known which recipes have no name to
    // play them.
    for (const Recipe& recipe : recipes) {
        if (recipe.layers.empty()) fail(recipe.head.place + ": " + recipe.head.words[0] + " is made of nothing");
        if (recipe.files.empty())
            fail(recipe.head.place + ": nothing in names.tsv sounds like " + recipe.head.words[0]);
    }
    return recipes;
}

std::vector<fs::path> makeEffects(const std::vector<Recipe>& recipes, const fs::path& out) {
    struct Job {
        const Recipe* recipe;
        int step;
    };
    std::vector<Job> jobs;
    // One job for each step of the climb: climbs 3 gives the steps 0, 1 and 2, written as
    // name.ogg, name+1.ogg and name+2.ogg. The jobs point into `recipes`, which must stay
    // unchanged until they are done.
    for (const Recipe& recipe : recipes)
        for (int step = 0; step < static_cast<int>(recipe.head.number("climbs", 1)); ++step)
            jobs.push_back({&recipe, step});

    // Each job has its own list, so the parallel tasks never add to the same vector, and the order
    // of the result does not depend on which ends first.
    std::vector<std::vector<fs::path>> made(jobs.size());
    inParallel(jobs.size(), [&](std::size_t i) {
        const auto& [recipe, step] = jobs[i];
        Samples samples = cook(*recipe, step);
        addRoom(samples, recipe->head.number("room", 0.15));
        finish(samples, recipe->head.number("loud", 1));
        // Encoded once, then written under each name of the recipe.
        const std::string content = synth::ogg({samples}, 0.4);
        for (const std::string& name : recipe->files) {
            made[i].push_back(out / (name + (step > 0 ? "+" + std::to_string(step) : "") + ".ogg"));
            writeFile(made[i].back(), content);
        }
    });
    std::vector<fs::path> all;
    for (const auto& files : made) all.insert(all.end(), files.begin(), files.end());
    return all;
}

// The game knows its music by a name that ends in .mp3; players of sound go by the content.
fs::path makeMusic(const fs::path& score, const fs::path& out) {
    std::vector<Samples> sides = synth::playScore(readFile(score), score.string());
    constexpr double usual = 0.10;
    // One gain for both sides, taken from the louder one, so that the balance between them stays.
    // Loudness 0.05 and 0.2 give a gain of 0.5 for both.
    const double gain = usual / std::max(synth::loudness(sides[0]), synth::loudness(sides[1]));
    for (Samples& side : sides)
        for (float& sample : side) sample *= static_cast<float>(gain);
    const fs::path file = out / (score.stem().string() + ".mp3");
    writeFile(file, synth::ogg(sides, 0.3));
    return file;
}

}  // namespace

void makeSounds(const Folders& folders) {
    const fs::path in = folders.assets / "sounds", out = folders.out / "flour";
    if (!fs::is_directory(in)) return;
    const fs::path recipes = in / "recipes.txt", names = in / "names.tsv";
    // All effects are remade together when either file changes, while each score below has a name
    // of its own and is remade alone.
    whenChanged(folders, "sounds", {recipes, names}, [&] { return makeEffects(readRecipes(recipes, names), out); });
    for (const fs::path& score : filesBelow(in / "music", {".txt"}))
        whenChanged(folders, "music_" + score.stem().string(), {score},
                    [&] { return std::vector<fs::path>{makeMusic(score, out)}; });
}
