/*
 * Collects a field's plants from the layout into rows and changes their pictures by stage, either
 * at once or row by row. Both ways first set the stage through become() and stop what a plant was
 * still doing, so a later call takes over from an unfinished one. The harvest mark is handled
 * apart from the plants, by offer().
 */
#include "game/farm/crop_field.h"

#include "game/shell/part.h"
#include "game/shell/values.h"

#include <sstream>
#include <string>
#include <utility>

using namespace engine;

CropField::Stage CropField::stageAt(int secondsLeft) {
    constexpr int ripens = 3600;
    // Negative means ripe, 0 to 3599 is Ripening, and 3600 or more is Young. With 0 seconds left
    // it is thus still Ripening.
    if (secondsLeft < 0) return Ripe;
    return secondsLeft < ripens ? Ripening : Young;
}

CropField::CropField(Node& field, const FarmCrop& crop) : field_(&field), crop_(&crop) {
    // Rows count from 1 without gaps: the first missing number ends the search.
    for (int i = 1; Node* line = field.child("row" + std::to_string(i)); ++i) {
        const auto& plants = part(*line, "plants")->children();
        std::istringstream lengths(line->value());  // "12+4": two rows, one beside the other
        // Runs on across the parts of one line: "12+4" takes plants 0 to 11 for one row and 12 to
        // 15 for the next. Lengths beyond the plants there are get cut short.
        std::size_t next = 0;
        for (std::string length; std::getline(lengths, length, '+');) {
            auto& row = rows_.emplace_back();
            for (int left = numberAtStart(length); left > 0 && next < plants.size(); --left)
                row.push_back(static_cast<Sprite*>(plants[next++].get()));
        }
    }
    part<Sprite>(field, "ripe/mark/harvest")->setPicture("farm/mark/" + std::string(crop.crop) + ".png");
    offer(false);
}

std::string CropField::picture(Stage stage) const {
    return "farm/plant/" + std::string(crop_->crop) + "_" + std::to_string(stage) + ".png";
}

void CropField::become(Stage stage) {
    stage_ = stage;
    if (Node* worker = field_->child("worker")) worker->setVisible(stage != Earth);
}

void CropField::stand(Stage stage) {
    become(stage);
    for (const auto& row : rows_)
        for (Sprite* plant : row) {
            plant->stopActions();
            plant->setScale(1);
            plant->setPicture(picture(stage));
        }
}

void CropField::grow(Stage stage, float after) {
    become(stage);
    constexpr float each = 1 / 3.0f;
    // With 4 rows and 3 seconds a step is 0.67: the rows start at 0, 0.67, 1.33 and 2, and the
    // last is done at 2.33, within the crop's time.
    const float step = (crop_->seconds - each) / static_cast<float>(rows_.size());
    for (const auto& row : rows_) {
        for (Sprite* plant : row) {
            plant->stopActions();
            // The picture changes while the plant is squashed, which hides the swap; then it
            // springs back to full size.
            plant->run(sequence({delay(after), scaleTo(each / 4, 1.02f, 0.4f),
                                 call([plant, grown = picture(stage)] { plant->setPicture(grown); }),
                                 ease(Ease::BackOut, scaleTo(each * 3 / 4, 1, 1))}));
        }
        after += step;
    }
}

void CropField::offer(bool ripe) {
    constexpr char look[] = "farm/ripe.csb";
    if (ripe == std::exchange(offered_, ripe)) return;  // it is asked each second, and hops for longer
    Timeline* hops = timelineOn(*part(*field_, "ripe"), look);
    ripe ? hops->play(1, 120, true) : hops->hold(0);
}

Node* CropField::mark() const { return part(*field_, "ripe/mark/harvest"); }
