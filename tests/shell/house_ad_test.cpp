#include "game/shell/house_ad.h"

#include "engine/files.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/shell/java_bridge.h"
#include "game/shell/phone_shell.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/silent_shell.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

struct Phone : host::SilentShell {
    std::map<int, int> values{{20, 100}, {21, 9}, {22, 0}};  // ads of others from level 100 on, our own from 9
    std::vector<std::string> links;
    // Asking with contains first matters: the brackets alone would add the code with 0, and the
    // answer would be 0 instead of -1.
    int value(int code) override { return values.contains(code) ? values[code] : -1; }
    void openLink(const std::string& link) override { links.push_back(link); }
};

class HouseAd : public testing::Test {
protected:
    HouseAd() {
        files::setRoot(CONTENT_FOLDER);
        host::newPlayer(1280);
        setPhoneShell(&phone);
        LayerLateBigDisease::addThanksgivingResources();
    }
    // The scene goes while the phone can still be asked. Then the shell is taken away, because
    // phone itself is destroyed right after this body.
    ~HouseAd() override {
        stage::clear();
        setPhoneShell(nullptr);
    }
    static void steps(int count) {
        while (count-- > 0) stage::step();
    }
    Phone phone;
};

}  // namespace

TEST_F(HouseAd, ShowsThePictureThatThePhoneWishesOrAnother) {
    // A number without a picture of its own, as -1, 0 or 111, leads to pe1.
    for (const auto& [wished, shown] :
         {std::pair{-1, "evening/pe1.jpg"}, {0, "evening/pe1.jpg"}, {7, "evening/pe7.jpg"}, {111, "evening/pe1.jpg"}}) {
        phone.values[23] = wished;
        EXPECT_EQ(LayerLateBigDisease::SealAdToDisplay(), shown) << wished;
    }
    // The phone still wishes 111 from the last turn. The first name in the list has no file, so
    // the choice must pass on to the next.
    LayerLateBigDisease::s_adImageList = {"evening/none.jpg", "evening/pe3.jpg"};
    EXPECT_EQ(LayerLateBigDisease::SealAdToDisplay(), "evening/pe3.jpg");
}

TEST_F(HouseAd, ComesWithTheNextSceneLeadsToTheStoreAndIsCounted) {
    LevelXmlSyntax::SickLevel(9);
    // The second round shows that the count goes on from 1 to 2. No pause is asked for between
    // ads, as code 22 answers 0, so the second may follow at once.
    for (int times = 1; times <= 2; ++times) {
        sendMesseageTorontoAndroid(3);
        stage::replace(AfricaLevelCard::createScene());
        steps(60);
        const Node* ad = stage::scene()->child("house_ad");
        ASSERT_TRUE(ad);
        // The ad has only just come, so this tap must not open the link. The same tap 60 steps
        // later does.
        touch::tap({360, 640});
        EXPECT_EQ(phone.links.size(), static_cast<std::size_t>(times - 1)) << "he meant what stood there before";
        steps(60);
        touch::tap({360, 640});
        touch::tap(ad->find("close")->toWorld({50, 50}));
        steps(60);
        EXPECT_FALSE(stage::scene()->child("house_ad"));
        EXPECT_EQ(phone.links.size(), static_cast<std::size_t>(times));
        const std::string counted = "\"evening/pe1.jpg\":" + std::to_string(times);
        EXPECT_NE(settings::getString("ad_display_counts").find(counted), std::string::npos);
    }
    EXPECT_EQ(phone.links.back(), "market://details?id=org.zorvoapp.winter");
}

TEST_F(HouseAd, KeepsTheSceneBelowFromGoingOnUnseen) {
    stage::replace(std::make_unique<Scene>());
    Node* star = stage::scene()->make<Node>();
    star->run(moveBy(1, {60, 0}));
    LayerLateBigDisease::showAd(nullptr);
    steps(120);
    EXPECT_EQ(star->position().x, 0);
    touch::tap(stage::scene()->find("house_ad/close")->toWorld({50, 50}));
    // Long enough for the ad to go and for the whole second of the movement, which starts from 0
    // only now.
    steps(120);
    EXPECT_EQ(star->position().x, 60);
}
