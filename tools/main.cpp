// The asset builder: make_assets ASSETS OUT [KIND...]. Without a kind it makes all of them; only what changed is made.
#include "tools/maker.h"

#include <cstring>

int levelSheet(int count, char** words);
int levelShots(int count, char** words);

int main(int count, char** words) {
    if (count > 1 && std::strcmp(words[1], "level-sheet") == 0) return levelSheet(count, words);
    if (count > 1 && std::strcmp(words[1], "level-shots") == 0) return levelShots(count, words);
    if (count < 3) fail("usage: make_assets ASSETS OUT [KIND...]");
    Folders folders{std::filesystem::absolute(words[1]).lexically_normal(),
                    std::filesystem::absolute(words[2]).lexically_normal()};
    const struct {
        const char* kind;
        void (*make)(const Folders&);
    } makers[] = {{"names", makeNames},       {"texts", makeTexts},     {"fonts", makeFonts},  {"sounds", makeSounds},
                  {"pictures", makePictures}, {"layouts", makeLayouts}, {"levels", makeLevels}};
    for (const auto& maker : makers) {
        bool wanted = count == 3;
        for (int i = 3; i < count; ++i) wanted = wanted || std::strcmp(words[i], maker.kind) == 0;
        if (wanted) maker.make(folders);
    }
}
