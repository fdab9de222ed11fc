// The game as the phone loads it: a library that Java starts, and reports to.
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "game/shell/java_bridge.h"
#include "host/android/java_shell.h"
#include "host/game.h"

#include <SDL.h>

#include <atomic>
#include <memory>

namespace {

enum Result { NoScreen = 1, Refused = 2 };

std::unique_ptr<host::JavaShell> shell;

// SDL forgets them with each game.
void tellSdlOfThePhone() {
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");  // else a window turns with the phone
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");                // the game decides what it does
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");                      // a mouse is one finger, not two
}

// Until the player leaves.
int playOnce(const host::Folders& folders) {
    host::open(folders);
    engine::pictures::loadAhead();
    host::start();  // its pictures are unpacked while the graphics driver loads
    const int height = shell && shell->value(1) == 1 ? 1440 : 1280;
    tellSdlOfThePhone();
    const bool seen = engine::screen::open("wren_52", 720, height);
    if (seen) host::run();
    host::close();
    return seen ? 0 : NoScreen;
}

int refuse(const std::string& why) {
    engine::log::complain("The game does not start: " + why);
    return Refused;
}

// The shell has unpacked the content, and gives a folder that outlives updates.
int play(const host::Folders& folders) {
    static std::atomic_flag running;  // an activity that is made anew may call while the old one's game still ends
    if (folders.content.empty() || folders.data.empty()) return refuse("it was not told its two folders");
    if (running.test_and_set()) return refuse("another one still runs");
    const int result = playOnce(folders);
    running.clear();
    return result;
}

std::string text(JNIEnv* env, jstring from) {
    const char* start = from ? env->GetStringUTFChars(from, nullptr) : nullptr;
    if (!start) return {};
    std::string copy = start;
    env->ReleaseStringUTFChars(from, start);
    return copy;
}

}  // namespace

extern "C" {

JNIEXPORT void zorvo_android_app_init(JavaVM* machine, JNIEnv* env) {
    engine::log::info("zorvo_android_app_init");
    shell = std::make_unique<host::JavaShell>(machine, env);
    setPhoneShell(shell.get());
}

JNIEXPORT jint JNI_OnLoad(JavaVM* machine, void*) {
    void* env = nullptr;
    if (machine->GetEnv(&env, JNI_VERSION_1_6) != JNI_OK) return JNI_ERR;
    zorvo_android_app_init(machine, static_cast<JNIEnv*>(env));
    return JNI_VERSION_1_6;
}

// The shell's thread for the game: its activity starts a program with two words. tests/android calls run().
JNIEXPORT int SDL_main(int count, char** words) {
    return play(count == 3 ? host::Folders{words[1], words[2]} : host::Folders{});
}

JNIEXPORT jint Java_org_zorvoapp_cpp_Shell_run(JNIEnv* env, jobject, jstring content, jstring data) {
    return play({text(env, content), text(env, data)});
}

// What the shell reports, on threads of its own. A purchase that could not be stored comes back as an exception.
JNIEXPORT void Java_org_zorvoapp_cpp_Game_sendVideoWatched(JNIEnv*, jobject) { from_shell::videoWatched(); }
JNIEXPORT void Java_org_zorvoapp_cpp_Game_sendVideoStatus(JNIEnv*, jobject, jint status) {
    from_shell::videoStatus(status);
}
JNIEXPORT void Java_org_zorvoapp_cpp_Game_sendOfferwallStatus(JNIEnv*, jobject) {}  // there is no offer wall
JNIEXPORT void Java_org_zorvoapp_cpp_Game_notifyItemBought(JNIEnv* env, jobject, jint product) {
    if (from_shell::itemBought(product)) return;
    env->ThrowNew(env->FindClass("java/lang/IllegalStateException"),
                  "The purchase could not be stored: report it again");
}
JNIEXPORT void Java_org_zorvoapp_cpp_Game_notifyShowOurBigAd(JNIEnv*, jobject) { from_shell::showOurBigAd(); }
JNIEXPORT void Java_org_zorvoapp_cpp_Game_touchCancelled(JNIEnv*, jobject, jint finger) {
    host::Fingers::takeBack(finger);
}

}  // extern "C"
