// A field of the farm's map. Its plants grow row by row, and are picked the same way.
#pragma once

#include "engine/layout.h"
#include "game/farm/lands.h"

class CropField {
public:
    enum Stage { Earth, Young, Ripening, Ripe };
    static Stage stageAt(int secondsLeft);  // until the harvest; -1: it is ripe

    CropField() = default;
    CropField(engine::Node& field, const FarmCrop& crop);

    void stand(Stage stage);                  // at once
    void grow(Stage stage, float after = 0);  // the rows follow one another, for as long as the crop takes
    void offer(bool ripe);                    // the mark that asks for a harvest
    engine::Node* mark() const;
    Stage stage() const { return stage_; }
    explicit operator bool() const { return field_ != nullptr; }

private:
    void plant(engine::Node& plants, Stage stage) const;

    engine::Node* field_ = nullptr;
    const FarmCrop* crop_ = nullptr;
    std::vector<engine::Node*> rows_;
    Stage stage_ = Earth;
};
