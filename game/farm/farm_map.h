// The farm behind the home map: one land of it, which the player moves with one finger and zooms with two.
#pragma once

#include "game/farm/farm_progress.h"
#include "game/farm/land_view.h"

#include <functional>
#include <memory>
#include <vector>

class DumplingLayerAdverb : public engine::Node, public FarmProgress {
public:
    static std::unique_ptr<DumplingLayerAdverb> create();
    DumplingLayerAdverb();
    ~DumplingLayerAdverb() override;

    static inline DumplingLayerAdverb* instance = nullptr;  // the one that the player sees
    // While something is shown on the farm, neither it nor the map's buttons feel a finger.
    static inline bool isForbid = false;
    static bool InstanceTouchable() { return isForbid; }

    void onEveningTouch();                               // builds the next thing, or tells that there are no stars
    void ManchesterChapterItem(const BuiltItem& built);  // shows what a tap has built, and all that follows
    void showChapter(int chapter);                       // at once; cover it
    void showThatGuide();                                // a hand at the next thing
    engine::Node* buildButton();

private:
    // --- the window onto the land (farm_map.cpp) ---
    void press(const engine::Touch& touch);
    void move(const engine::Touch& touch);
    void lift(const engine::Touch& touch, bool acts);
    engine::Node* buttonAt(engine::Vec2 point);
    void moveTo(engine::Vec2 place);  // as far as the land reaches
    engine::Vec2 reachable(engine::Vec2 place) const;
    engine::Vec2 centred(int item) const;
    int nextItem() const;
    void setMapXmlByTemplate(int item);                   // looks at it
    void updateMapSyntax(std::function<void()> arrived);  // glides to the next thing
    void update(float dt) override;

    // --- what can be pressed (farm_map.cpp) ---
    void updateBuildBtnRelax(bool hide);
    void switchChapter(int by);
    void bindButtons();

    // --- what follows a tap (building_show.cpp) ---
    void stands(const BuiltItem& built);
    void showChest(const BuiltItem& built);
    void celebrate(const BuiltItem& built);
    void goOn();  // the next thing can be built

    struct Finger {
        int id;
        engine::Vec2 at, start;
    };
    struct Pressed {
        engine::Node* node;
        std::function<void()> act;
    };
    std::vector<Finger> fingers_;
    std::vector<Pressed> buttons_;
    engine::Handle<engine::Node> pressed_;
    engine::Node *zoom_, *content_, *next_;
    LandView* land_ = nullptr;
    engine::Vec2 speed_;
};
