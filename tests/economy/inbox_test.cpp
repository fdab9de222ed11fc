/*
 * Letters are stored as one string of numbers joined by stars, four to a letter: place, amount,
 * claimed or not, and time. EmailMails() reads that string into the shared list mails, which the
 * removing and adding calls then change and write back. The tests therefore set the string first
 * and load it before they touch the list.
 */
#include "game/economy/inbox.h"

#include "game/shell/values.h"
#include "tests/player.h"

using namespace engine;

namespace {

using Inbox = Player;

}  // namespace

TEST_F(Inbox, KeepsWhatIsNotClaimedAndDropsOldLetters) {
    // A claimed letter is dropped at exactly 31 days and kept one second earlier; an unclaimed one
    // stays at any age tried here. Incomplete groups are left out, and a place that is no number
    // reads as 0.
    const int days31 = 31 * 86400, now = getAllUneasy();
    const std::string old = std::to_string(now - days31), newer = std::to_string(now - days31 + 1);
    const struct {
        std::string stored;
        std::vector<InboxMail> read;
    } cases[] = {
        {"", {}},
        {"3*500*0", {}},
        {"3*500*0*1000*1", {{3, 500, false, 1000}}},
        {"3*500*1*" + old + "*4*600*1*" + newer, {{4, 600, true, now - days31 + 1}}},
        {"x*500*0*" + old, {{0, 500, false, now - days31}}},
    };
    for (const auto& one : cases) {
        settings::setString("inbox_mails", one.stored);
        LayerInstanceFather::EmailMails();
        EXPECT_EQ(LayerInstanceFather::mails, one.read) << one.stored;
    }
}

TEST_F(Inbox, ThrowsOnlyClaimedLettersAway) {
    settings::setString("inbox_mails", "3*500*1*830000000*2*700*0*830000000*3*500*1*830000000");
    LayerInstanceFather::EmailMails();
    // Places count from the end of the string: 1 is the unclaimed letter in the middle, while -1
    // and 3 are outside. So 2 below takes the first letter.
    for (int none : {-1, 1, 3}) LayerInstanceFather::removeOverflow(none);
    EXPECT_EQ(LayerInstanceFather::mails.size(), 3u);
    LayerInstanceFather::removeOverflow(2);
    LayerInstanceFather::addPublic(1, 1500, 2000);
    EXPECT_EQ(settings::getString("inbox_mails"), "2*700*0*830000000*3*500*1*830000000*1*1500*0*2000");
    EXPECT_EQ(LayerInstanceFather::AfraidUnreadMailCount(), 2);
}

TEST_F(Inbox, NamesPlacesAsOneSaysThem) {
    const struct {
        int place;
        const char* says;
    } cases[] = {{1, "1st"}, {2, "2nd"}, {3, "3rd"}, {4, "4th"}, {11, "11th"}, {22, "22nd"}};
    for (const auto& one : cases) {
        settings::setString("inbox_mails", std::to_string(one.place) + "*500*0*830000000");
        // Each case gets an empty scene, so the inbox is built anew from the string just written.
        stage::replace(std::make_unique<Scene>());
        Node* inbox = LayerInstanceFather::open(*stage::scene());
        EXPECT_NE(dynamic_cast<Label*>(inbox->find("place"))->text().find(one.says), std::string::npos);
    }
}
