// The farm behind the home map: one land of it, which the player moves with one finger and zooms with two.
#pragma once

#include "game/farm/farm_progress.h"
#include "game/farm/land_view.h"
#include "game/shell/land_window.h"

#include <functional>
#include <memory>
#include <vector>

class DumplingLayerAdverb : public LandWindow {
public:
    using Rules = FarmProgress;
    static std::unique_ptr<DumplingLayerAdverb> create();
    DumplingLayerAdverb();
    ~DumplingLayerAdverb() override;

    static inline DumplingLayerAdverb* instance = nullptr;  // the one that the player sees
    // While something is shown on the farm, neither it nor the map's buttons feel a finger.
    static inline bool& isForbid = mapShows;
    static bool InstanceTouchable() { return isForbid; }  // in spite of its name: true when nothing may be touched

    void onEveningTouch();                               // builds the next thing, or tells that there are no stars
    void ManchesterChapterItem(const BuiltItem& built);  // shows what a tap has built, and all that follows
    void travelTo(int chapter);                          // another land comes out of the clouds
    void PetFarmSwirl();                                 // harvests what is ripe in the shown land
    bool showThatGuide();                                // a hand at the next thing, once; false: it has done so
    engine::Node* buildButton();

private:
    // --- the window onto the land (farm_map.cpp) ---
    bool holdsStill() const override;
    void seen(const engine::Rect& inTheLand) override;
    struct Camera {
        float zoom;
        engine::Vec2 place;  // of the land
    };
    Camera camera() const;
    Camera cameraFor(engine::Vec2 inTheLand) const;
    void look(const Camera& camera);
    void look(const Camera& from, const Camera& to, float part);  // on the way
    bool inTheMiddle(engine::Vec2 inTheLand) const;
    int nextItem() const;
    void setMapXmlByTemplate(int item);                   // looks at it
    void updateMapSyntax(std::function<void()> arrived);  // glides to the next thing
    void glide(engine::Vec2 inTheLand, std::function<void()> arrived);
    void lookAt(engine::Vec2 inTheLand, std::function<void()> arrived);  // glides there when it is not well seen

    // --- what can be pressed (farm_map.cpp) ---
    void updateBuildBtnRelax(bool hide);
    void showChapter(int chapter);  // at once
    void bindButtons();
    void teach();  // the farm's next lesson, when it is due

    // --- what follows a tap (building_show.cpp) ---
    void flyStars(const BuiltItem& built, float seconds);
    void stands(const BuiltItem& built);
    void showChest(const BuiltItem& built);
    void showFactory(int built);
    void celebrate(const BuiltItem& built);
    void replay(bool firstHalf);
    void hurry();
    void stepBack(bool far);
    void follow(int item);
    void goOn();  // the player's turn

    // --- the harvest (harvest_show.cpp) ---
    void showHarvest(const Harvest& harvested);
    float pick(int half);                                              // the seconds until its crops have arrived
    float fly(int crop, engine::Vec2 from, float after, float speed);  // one of them, to the coins

    static constexpr float kFarthest = 0.55f, kNear = 0.8f, kNearest = 1.1f;  // how near the land can be

    engine::Node* next_;
    std::vector<engine::Node*> signs_;  // of what can be pressed on the land
    LandView* land_ = nullptr;
    bool hinted_ = false;
    engine::Handle<engine::Node> replay_;  // lives until a finished half has been built once more
};
