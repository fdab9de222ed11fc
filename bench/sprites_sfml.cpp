// The same 10,000 sprites drawn with SFML, as its users would: one vertex array, moved on the processor.
#include "bench/sprites.h"

#include "engine/files.h"
#include "engine/pictures.h"

#include <benchmark/benchmark.h>
#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>

#include <cstdlib>

// Draws the same sparks with SFML, to compare with the engine: each round moves them, works out
// four coloured corners for each, and draws them all in one call with one texture. The engine only
// tells where the spark's picture lies on its atlas page; SFML loads the page itself.
static void spritesWithSfml(benchmark::State& state) {
    if (!std::getenv("DISPLAY")) return state.SkipWithError("needs a display: install xvfb");
    sf::RenderWindow window(sf::VideoMode(720, 1280), "sprites");
    engine::files::setRoot(CONTENT_FOLDER);
    const engine::Picture* picture = engine::pictures::find(kSparkPicture);
    sf::Texture texture;
    if (!picture || !texture.loadFromFile(std::string(CONTENT_FOLDER "/") + kSparkPage))
        return state.SkipWithError("no picture");
    const engine::Rect& area = picture->area;
    // SFML takes texture coordinates in pixels by default, so the picture's area on the page
    // serves as it is.
    const sf::Vector2f topLeft(area.x, area.y), bottomRight(area.x + area.width, area.y + area.height);
    texture.setSmooth(true);
    texture.generateMipmap();
    // SFML would blend two sizes of the picture for each pixel, which costs more; the game takes the nearer one.
    using SetParameter = void (*)(GLenum, GLenum, GLint);
    // glTexParameteri acts on the bound texture. It comes after setSmooth and generateMipmap,
    // since both of them set this filter themselves.
    sf::Texture::bind(&texture);
    reinterpret_cast<SetParameter>(sf::Context::getFunction("glTexParameteri"))(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                                                                                GL_LINEAR_MIPMAP_NEAREST);

    std::vector<Spark> sparks = makeSparks();
    // Spark i owns the corners from 4 * i to 4 * i + 3: spark 2 has 8 to 11.
    sf::VertexArray corners(sf::Quads, 4 * kSparks);
    const float half = static_cast<float>(state.range(0)) / 2;
    for (auto _ : state) {
        for (std::size_t i = 0; i < sparks.size(); ++i) {
            Spark& spark = sparks[i];
            move(spark);
            sf::Transform place;
            // SFML's y grows downwards, so the height is turned over: a spark at y = 100 lands at
            // 1180. Moving comes before turning, so that the corners turn about the spark's own
            // centre, not the window's corner.
            place.translate(spark.x, kHeight - spark.y).rotate(spark.degrees);
            sf::Color color(spark.red, spark.green, spark.blue);
            sf::Vertex* quad = &corners[i * 4];
            // The corners go round the square in order, as sf::Quads needs; with two of them
            // swapped the sides would cross.
            quad[0] = sf::Vertex(place.transformPoint(-half, -half), color, topLeft);
            quad[1] = sf::Vertex(place.transformPoint(half, -half), color, {bottomRight.x, topLeft.y});
            quad[2] = sf::Vertex(place.transformPoint(half, half), color, bottomRight);
            quad[3] = sf::Vertex(place.transformPoint(-half, half), color, {topLeft.x, bottomRight.y});
        }
        window.clear();
        window.draw(corners, &texture);
        window.display();
    }
    if (const char* file = std::getenv("PICTURE")) {
        sf::Texture seen;
        seen.create(720, 1280);
        // After display the back buffer need not hold the last frame any more, so it is drawn once
        // more before it is copied.
        window.draw(corners, &texture);
        seen.update(window);
        seen.copyToImage().saveToFile(file);
    }
}
BENCHMARK(spritesWithSfml)
    ->Arg(kSmallSpark)
    ->Arg(kLargeSpark)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MinWarmUpTime(0.2)
    ->MinTime(0.5);

int main(int count, char** words) {
    needDisplay(words);
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
