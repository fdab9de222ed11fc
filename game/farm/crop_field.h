// A field of the farm's map. It grows row by row, and is picked the same way.
#pragma once

#include "engine/layout.h"
#include "engine/sprite.h"
#include "game/farm/lands.h"

class CropField {
public:
    enum Stage { Earth, Young, Ripening, Ripe };
    static Stage stageAt(int secondsLeft);  // until the harvest; -1: it is ripe

    CropField() = default;
    CropField(engine::Node& field, const FarmCrop& crop);

    void stand(Stage stage);                  // at once
    void grow(Stage stage, float after = 0);  // row by row, for as long as the crop takes
    void offer(bool ripe);                    // the mark that asks for a harvest
    engine::Node* mark() const;
    Stage stage() const { return stage_; }
    explicit operator bool() const { return field_ != nullptr; }

private:
    void become(Stage stage);  // who works in the field comes with its plants
    std::string picture(Stage stage) const;

    engine::Node* field_ = nullptr;
    const FarmCrop* crop_ = nullptr;
    std::vector<std::vector<engine::Sprite*>> rows_;
    Stage stage_ = Earth;
    bool offered_ = true;  // until the first call
};
