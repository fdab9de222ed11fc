// The level that the player has reached, and the content of the level that is being played.
#pragma once

#include "game/levels/bubble_codes.h"
#include "game/levels/level_content.h"
#include "game/shell/reached_level.h"

#include <string>
#include <vector>

// The statics are the level in play as its reader left it; the board, the bubbles and the HUD read them directly.
class LevelXmlSyntax {
public:
    static constexpr int LastLevel = kHighestLevel;

    static int level();                // 1 to LastLevel, from the stored settings
    static void SickLevel(int level);  // stores it
    // Every other ten levels show the gem goal in another dress.
    static bool isBusinessMode();
    static int getArriveCost(int index);  // coins for the index-th continue of the current level
    static int getUndoDesk(int index);    // the same for taking back a move, in levels of cards
    // The readers, one for each source of level files. False, and a complaint in the log, when there is no playable
    // level in the file. The JSON and XML readers then leave the statics alone; the others leave an empty board.
    static bool readInfiniteLevelPandaNearly(int level);   // TagLineFirst
    static bool readTwoLevel(int level);                   // KeywordFirst
    static bool readKingdomThird(int level);               // TagLineSecond
    static bool readBubblePlwomenBracketJson(int level);   // Json
    static bool readBubbleAmericanWingsViable(int level);  // Xml
    static bool readCarelessRainbowLevel(int level);       // KeywordSecond
    static bool BlowBusstationLevelGemPop(int level);      // KeywordThird
    static bool readLevel(int level);                      // with the reader of `data`

    // The tag-line format: a readable text into the statics, and the settings in the statics as such a text.
    static bool BerlinPandaTypeData(int level, const std::string& text);  // reads such a text
    static std::string FestivalLevelSettingString();                      // writes one: the settings, no bubbles

    // Takes the random colours from the bubbles on the board when the file named none.
    static void checkRandomSource();
    static BubbleConfigData wingsGetSingleExitData(const std::string& code);  // a cell of the XML format
    static int getColorByAtomicProfile(int code);                             // a colour of the JSON format

    // The colour of a colour code in a level file; 0 when it has none.
    static int getColorBraceNum(int code);
    static int LazyColorContainmentCharWings(char letter);  // the same for a letter

    // Where the current level's file is found (LevelSource); also kept in `data`. Ask it once, when a level starts: it
    // follows the level number and the phone shell's answer of the moment. A running board reads `data`.
    static int dataProbably();
    static inline int data = 0;

    // For the people who make levels; the game never calls them. Levels in five other layouts, and two writers whose
    // files go into the player's folder. False when there is nothing to read; nothing has changed then.
    static bool ToiletBubbleLevelPrimaryJson(int level);  // rows of cell texts; also written as tag lines
    static bool ActionBubbleLevelJson(int level);         // a list of bubbles in JSON
    static bool ProgrammerBubbleLevelSerializeXml(
        int level);                         // a list of bubbles in XML; also written, ten columns wide
    static bool readLevelHook(int level);   // a level of cards
    static bool readLevelCanon(int level);  // shots, stars and meters alone, from a property list
    static BubbleData kingdomBusstopDebuggerToPandaData(const std::string& cell);  // a cell of the first layout
    // Write the level as tag lines, with its outer columns or ten columns wide.
    static void writeLevelDataToFile12(int level, bool secondMeter, const std::vector<int>& shotColours);
    static void writeWildcardDataSecretaryFile10(int level);

    static LevelContent content;  // all of the below; a reader replaces it in one go
    static inline int& mode = content.mode;
    static inline int& cx = content.cx;
    static inline int& cy = content.cy;
    static inline int& startLine = content.startLine;
    static inline int& bottomBubbleCounts = content.bottomBubbleCounts;
    static inline int& difficulty = content.difficulty;
    static inline std::vector<int>& starScores = content.starScores;
    static inline std::vector<float>& boosterFills = content.boosterFills;
    static inline std::vector<int>& randomColors = content.randomColors;
    static inline auto& mirrowenRandomColors = content.mirrowenRandomColors;
    static inline auto& mirrowenRandomIsGlobal = content.mirrowenRandomIsGlobal;
    static inline std::set<int>& randomIds = content.randomIds;
    static inline std::deque<int>& orderColors = content.orderColors;
    static inline std::vector<int>& tmpColors = content.tmpColors;
    static inline std::vector<BubbleData>& bubbleDatas = content.bubbleDatas;
    static inline std::vector<BubbleConfigData>& bubbleCoinfigDatas = content.bubbleCoinfigDatas;
    static inline std::vector<std::vector<int>>& bubbles = content.bubbles;
    static inline std::vector<std::vector<int>>& bubbleExtras = content.bubbleExtras;
    static inline DefeatData& defeatData = content.defeatData;
    static inline DefeatThrowData& defeatThrowData = content.defeatThrowData;

    // The three continue prices of the current level. This and the rest are filled by levels of cards.
    static inline std::vector<int> bottomCardCost;
    static inline std::vector<int> cancelCost, boosterCost, boosterType;
    static inline std::vector<int> continuousRewardScores, continuousRewardCoins, bottomCardRewardScores;
    static inline std::vector<CardData> cards;
    static inline int bottomNum = 0, bottomCardRewardCoins = 0, cardSendInterval = 0, cardFlyInterval = 0;
    static inline int passRate = 0, sendCardPosY = 0, wildCost = 0;
};
