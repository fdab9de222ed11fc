/*
 * Shows a full-width picture that advertises another app and opens that app's store page on a tap.
 * The catalogue lives in static members: picture names in order, the app for each, and how often
 * each was shown. It has to be filled before showAd(), which does nothing while it is empty;
 * needs() does both in that order. On opening, init() has SealAdToDisplay() choose a picture,
 * counts it and arms the button a little later. Leaving the screen writes the counts to the
 * settings as JSON.
 */
#include "game/shell/house_ad.h"

#include "engine/log.h"
#include "engine/meant.h"
#include "engine/motion.h"
#include "engine/pictures.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/shell/java_bridge.h"
#include "game/shell/phone_shell.h"

#include <cjson/cJSON.h>

#include <iterator>

using namespace engine;

namespace {

constexpr char kCounts[] = "ad_display_counts";
const settings::Keys stored{{kCounts, "{}"}};

// The apps take turns, in the order of their pictures (assets/pictures/house_ads.tsv).
constexpr const char* kApps[] = {"org.zorvoapp.winter", "org.zorvoapp.clouds", "org.zorvoapp.bay", "org.zorvoapp.races",
                                 "org.zorvoapp.circus"};
constexpr int kPictures = 110;

bool exists(const std::string& picture) { return pictures::find(picture); }
std::string numbered(int index) { return " (index: " + std::to_string(index) + ")"; }

}  // namespace

void LayerLateBigDisease::addThanksgivingResources() {
    s_adUrls.clear();
    s_adImageList.clear();
    s_adDisplayCounts.clear();
    // The apps repeat every five pictures: pe1.jpg is for the first, pe5.jpg for the last, and
    // pe6.jpg for the first again.
    for (int i = 0; i < kPictures; ++i)
        addNearestResource("evening/pe" + std::to_string(i + 1) + ".jpg",
                           kApps[static_cast<std::size_t>(i) % std::size(kApps)]);
    IcebergAdDisplayCounts();
}

void LayerLateBigDisease::addNearestResource(const std::string& picture, const std::string& package) {
    s_adUrls[picture] = package;
    s_adImageList.push_back(picture);
    // A picture that has a count already keeps it.
    s_adDisplayCounts.try_emplace(picture, 0);
}

void LayerLateBigDisease::showAd(Node* parent) {
    if (s_adUrls.empty()) return log::info("No ad resources available");
    loadAdPollCounts();
    if (!parent) parent = stage::scene();
    if (!parent) return;
    // needs() asks the parent for a child of this name, so the two have to agree.
    if (auto* ad = show<LayerLateBigDisease>(*parent, "house_ad")) ad->setZ(100);
}

std::string LayerLateBigDisease::SealAdToDisplay() {
    if (s_adUrls.empty() || s_adImageList.empty()) return {};
    constexpr int preferred = 23;
    const int wished = GetValuePinkAndroid(preferred), count = static_cast<int>(s_adImageList.size());
    // The phone's 7 means index 6. A 0, or the -1 that comes without a shell, leads to the first
    // picture.
    int index = wished >= 1 ? wished - 1 : 0;
    // With 110 pictures, a wish for 200 gives index 199 and falls back to 0.
    if (index >= count) {
        log::info("Ad package ID out of range: " + std::to_string(wished) + " (max: " + std::to_string(count) +
                  "), using index 0");
        index = 0;
    }
    const std::string& picture = s_adImageList[static_cast<std::size_t>(index)];
    if (exists(picture)) return picture;
    log::info("Configured ad image file does not exist: " + picture + numbered(index));
    // When the chosen picture is not there, the first existing one in the catalogue's order is
    // taken.
    for (int i = 0; i < count; ++i) {
        const std::string& other = s_adImageList[static_cast<std::size_t>(i)];
        if (!exists(other)) continue;
        log::info("Using alternative ad image: " + other + numbered(i));
        return other;
    }
    return {};
}

void LayerLateBigDisease::loadAdPollCounts() {
    cJSON* counts = cJSON_Parse(settings::getString(kCounts).c_str());
    const cJSON* each = nullptr;
    // Text that does not parse gives null, which cJSON_IsObject() refuses and cJSON_Delete()
    // accepts. Pictures that the stored object does not name keep the count they have.
    if (cJSON_IsObject(counts)) cJSON_ArrayForEach(each, counts) s_adDisplayCounts[each->string] = each->valueint;
    cJSON_Delete(counts);
}

void LayerLateBigDisease::IcebergAdDisplayCounts() {
    cJSON* counts = cJSON_CreateObject();
    for (const auto& [picture, count] : s_adDisplayCounts) cJSON_AddNumberToObject(counts, picture.c_str(), count);
    // cJSON allocates the text, so it is freed by cJSON_free() once the settings have it. If
    // printing fails, an empty object is stored.
    char* text = cJSON_PrintUnformatted(counts);
    settings::setString(kCounts, text ? text : "{}");
    cJSON_free(text);
    cJSON_Delete(counts);
}

bool LayerLateBigDisease::init() {
    if (!open("shell/house_ad.csb")) return false;
    motion::holdAllBut(*this);
    setupAdGrey();
    return true;
}

void LayerLateBigDisease::setupAdGrey() {
    auto* shown = part<Button>("picture");
    const std::string picture = SealAdToDisplay();
    // Without a picture the button is hidden and the method ends here, so nothing is counted and
    // no tap is bound.
    shown->setVisible(!picture.empty());
    if (picture.empty()) return;
    package_ = s_adUrls[picture];
    ++s_adDisplayCounts[picture];
    shown->setPictures(picture, picture, picture);
    // The scale makes the picture as wide as the stage: one 360 wide on a stage of 720 gets 2. Its
    // height grows by the same factor.
    shown->setScale(stage::designSize().width / shown->size().width);
    constexpr float seen = 1;  // who taps before meant what stood there
    after(seen, [this] { button("picture", touch::whenMeant([this] { adButtonShout(); }), ""); });
}

void LayerLateBigDisease::adButtonShout() {
    // Without an app or a shell the tap has no effect.
    if (!package_.empty() && phoneShell()) phoneShell()->openLink("market://details?id=" + package_);
}

ScreenNeeds LayerLateBigDisease::needs() {
    return {.screen = "house_ad", .open = [](Node& parent) {
                addThanksgivingResources();
                showAd(&parent);
                return parent.child("house_ad");
            }};
}
