#include "host/game.h"

#include "engine/audio.h"
#include "engine/files.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/application.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <thread>

using namespace engine;

namespace host {

namespace {

// How much time has to be made up for, in steps. After a stall the game goes on where it was.
class Pace {
public:
    void restart() {
        last_ = SDL_GetPerformanceCounter();
        owed_ = 0;
    }
    int steps() {
        const Uint64 now = SDL_GetPerformanceCounter();
        owed_ += static_cast<double>(now - last_) / static_cast<double>(SDL_GetPerformanceFrequency()) * 60;
        last_ = now;
        // A screen of 60 pictures a second gets one step for each, although its clock is never quite ours.
        const int due = std::clamp(static_cast<int>(owed_ + kEarly), 0, kMostAtOnce);
        owed_ = std::min(owed_ - due, 1.0);
        return due;
    }
    // Sleeps until the next step is due: a phone stays cool.
    void wait() const { std::this_thread::sleep_for(std::chrono::duration<double>((1 - kEarly - owed_) / 60)); }

private:
    static constexpr double kEarly = 0.1;
    static constexpr int kMostAtOnce = 5;
    Uint64 last_ = SDL_GetPerformanceCounter();
    double owed_ = 0;
};

// On most phones a swipe from the edge, where people aim: in a level it does nothing.
void goBack() {
#ifdef __ANDROID__
    if (!Application::playsLevel()) SDL_AndroidBackButton();
#endif
}

class Window {
public:
    explicit Window(const Witness& witness) : witness_(witness), fingers_(witness.touch) {}

    // False when the player closed it.
    bool listen() {
        SDL_Event event;
        while (away_ ? SDL_WaitEvent(&event) : SDL_PollEvent(&event)) {
            if (event.type == SDL_QUIT || event.type == SDL_APP_TERMINATING) return false;
            if (event.type == SDL_RENDER_DEVICE_RESET)  // SDL made a new graphics context
                screen::contextLost();
            else if (event.type == SDL_APP_LOWMEMORY)
                pictures::keepOnlySeen();
            else if (event.type == SDL_KEYUP && event.key.keysym.scancode == SDL_SCANCODE_AC_BACK)
                goBack();
            else if (leaves(event))
                leave();
            else if (comesBack(event))
                comeBack();
            else if (!away_)
                fingers_.feel(event);
        }
        return true;
    }
    void step() {
        const int due = pace_.steps();
        if (due == 0) return pace_.wait();
        fingers_.deliverMoves();
        for (int i = 0; i < due; ++i) {
            if (witness_.step) witness_.step();
            stage::step();
        }
        screen::draw();
        screen::present();
        if (!hasSound_) audio::open();  // the first picture need not wait for it
        hasSound_ = true;
    }

private:
    static bool leaves(const SDL_Event& event) {
        return event.type == SDL_APP_WILLENTERBACKGROUND ||
               (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_MINIMIZED);
    }
    static bool comesBack(const SDL_Event& event) {
        return event.type == SDL_APP_DIDENTERFOREGROUND ||
               (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_RESTORED);
    }
    void leave() {
        if (away_) return;
        away_ = true;
        fingers_.forget();
        if (witness_.background) witness_.background();
        toBackground();
        pictures::keepOnlySeen();
    }
    void comeBack() {
        if (!away_) return;
        away_ = false;
        if (witness_.foreground) witness_.foreground();
        toForeground();
        pace_.restart();
    }

    const Witness& witness_;
    Fingers fingers_;
    Pace pace_;
    bool away_ = false, hasSound_ = false;
};

}  // namespace

void open(const Folders& folders) {
    files::setRoot(folders.content);
    files::setDataFolder(folders.data);
    settings::open();
}

void start() { Application::launch(); }
void toBackground() { Application::background(); }
void toForeground() { Application::foreground(); }

void run(const Witness& witness) {
    Window window(witness);
    while (!stage::ended() && window.listen()) window.step();
}

void close() {
    stage::clear();
    pictures::letGoAll();
    audio::close();
    settings::close();
    screen::endSdl();
}

}  // namespace host
