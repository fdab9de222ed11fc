#include "game/farm/crop_field.h"

#include "engine/sprite.h"
#include "game/shell/part.h"

#include <string>

using namespace engine;

CropField::Stage CropField::stageAt(int secondsLeft) {
    constexpr int ripens = 3600;
    if (secondsLeft < 0) return Ripe;
    return secondsLeft < ripens ? Ripening : Young;
}

CropField::CropField(Node& field, const FarmCrop& crop) : field_(&field), crop_(&crop) {
    for (int i = 1; Node* row = field.child("row" + std::to_string(i)); ++i) rows_.push_back(part(*row, "plants"));
    part<Sprite>(field, "ripe/mark/harvest")->setPicture("farm/mark/" + std::string(crop.crop) + ".png");
    offer(false);
}

void CropField::plant(Node& plants, Stage stage) const {
    const std::string picture = "farm/plant/" + std::string(crop_->crop) + "_" + std::to_string(stage) + ".png";
    for (const auto& plant : plants.children())
        if (auto* sprite = dynamic_cast<Sprite*>(plant.get())) sprite->setPicture(picture);
}

void CropField::stand(Stage stage) {
    stage_ = stage;
    for (Node* row : rows_) {
        row->stopActions();
        row->setScale(1);
        plant(*row, stage);
    }
}

void CropField::grow(Stage stage, float after) {
    stage_ = stage;
    constexpr float each = 1 / 3.0f;
    const float step = (crop_->seconds - each) / static_cast<float>(rows_.size());
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        rows_[i]->stopActions();
        rows_[i]->run(sequence({delay(after + step * static_cast<float>(i)), scaleTo(each / 4, 1.02f, 0.4f),
                                callWithNode([field = *this, stage](Node& row) { field.plant(row, stage); }),
                                ease(Ease::BackOut, scaleTo(each * 3 / 4, 1, 1))}));
    }
}

void CropField::offer(bool ripe) {
    constexpr char look[] = "farm/ripe.csb";
    Timeline* hops = timelineOn(*part(*field_, "ripe"), look);
    ripe ? hops->play(1, 120, true) : hops->hold(0);
}

Node* CropField::mark() const { return part(*field_, "ripe/mark/harvest"); }
