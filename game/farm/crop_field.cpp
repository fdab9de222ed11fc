#include "game/farm/crop_field.h"

#include "game/shell/part.h"

#include <string>

using namespace engine;

CropField::Stage CropField::stageAt(int secondsLeft) {
    constexpr int ripens = 3600;
    if (secondsLeft < 0) return Ripe;
    return secondsLeft < ripens ? Ripening : Young;
}

CropField::CropField(Node& field, const FarmCrop& crop) : field_(&field), crop_(&crop) {
    for (int i = 1; Node* row = field.child("row" + std::to_string(i)); ++i)
        for (const auto& plant : part(*row, "plants")->children())
            if (auto* sprite = dynamic_cast<Sprite*>(plant.get())) plants_.push_back(sprite);
    part<Sprite>(field, "ripe/mark/harvest")->setPicture("farm/mark/" + std::string(crop.crop) + ".png");
    offer(false);
}

std::string CropField::picture(Stage stage) const {
    return "farm/plant/" + std::string(crop_->crop) + "_" + std::to_string(stage) + ".png";
}

void CropField::stand(Stage stage) {
    stage_ = stage;
    for (Sprite* plant : plants_) {
        plant->stopActions();
        plant->setScale(1);
        plant->setPicture(picture(stage));
    }
}

void CropField::grow(Stage stage, float after) {
    stage_ = stage;
    constexpr float each = 1 / 3.0f;
    const float step = (crop_->seconds - each) / static_cast<float>(plants_.size());
    for (std::size_t i = 0; i < plants_.size(); ++i) {
        plants_[i]->stopActions();
        plants_[i]->run(sequence({delay(after + step * static_cast<float>(i)), scaleTo(each / 4, 1.02f, 0.4f),
                                  call([plant = plants_[i], grown = picture(stage)] { plant->setPicture(grown); }),
                                  ease(Ease::BackOut, scaleTo(each * 3 / 4, 1, 1))}));
    }
}

void CropField::offer(bool ripe) {
    constexpr char look[] = "farm/ripe.csb";
    Timeline* hops = timelineOn(*part(*field_, "ripe"), look);
    ripe ? hops->play(1, 120, true) : hops->hold(0);
}

Node* CropField::mark() const { return part(*field_, "ripe/mark/harvest"); }
