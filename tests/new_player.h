// A test that begins as a new player, before an empty scene.
#pragma once

#include "engine/files.h"
#include "engine/stage.h"
#include "host/desktop/screen_door.h"

#include <gtest/gtest.h>

class NewPlayer : public testing::Test {
protected:
    NewPlayer() {
        engine::files::setRoot(CONTENT_FOLDER);
        host::newPlayer(1280);
    }
    ~NewPlayer() override { engine::stage::clear(); }
};
