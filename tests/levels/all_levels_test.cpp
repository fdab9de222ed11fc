/*
 * Reads the level files with the game's own reader and checks what it leaves behind. The reader
 * fills static fields, so these are cleared before each file, and complaints are gathered over all
 * of them.
 */
#include "engine/files.h"
#include "engine/log.h"
#include "tests/levels/whole_level.h"

#include <gtest/gtest.h>

namespace {

void readWhole(LevelSource source, int level) {
    SCOPED_TRACE(levelFile(source, level));
    LevelXmlSyntax::content = {};
    LevelXmlSyntax::mode = -1;  // each file has to name its own
    // The reader takes its source from here, so it is set before readLevel.
    LevelXmlSyntax::data = static_cast<int>(source);
    ASSERT_TRUE(LevelXmlSyntax::readLevel(level));
    EXPECT_EQ(faultOfLevel(source), "");
    EXPECT_GT(LevelXmlSyntax::bottomBubbleCounts, 0);
    EXPECT_EQ(LevelXmlSyntax::starScores.size(), 3u);
    EXPECT_GE(LevelXmlSyntax::randomColors.size(), 3u);
}

TEST(AllLevels, CanBeReadWithoutAComplaint) {
    engine::files::setRoot(CONTENT_FOLDER);
    engine::log::forgetComplaints();
    for (int level = 1; level <= LevelXmlSyntax::LastLevel; ++level) readWhole(levelSource(level, -1), level);
    // These ten levels come in variants, 0 to 5.
    for (int level = 11; level <= 20; ++level)
        for (int variant = 0; variant <= 5; ++variant) readWhole(levelSource(level, variant), level);
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}

}  // namespace
