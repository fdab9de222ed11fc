/*
 * Turns the game's requests into calls of static Java methods on one class, which the constructor
 * looks up and keeps. value(), command(), event() and log() pass their work to call(), which finds
 * the thread's environment, opens a frame for local objects, looks up the method and ends whatever
 * was thrown. Where class, thread or method cannot be had, the request does nothing and value()
 * answers -1. openLink() goes through SDL instead.
 */
#include "host/android/java_shell.h"

#include "engine/log.h"

#include <SDL.h>

namespace host {

namespace {

// The game's thread is not one of Java's own: it is made known to the machine once, and signed off when it ends.
JNIEnv* envOf(JavaVM* machine) {
    void* env = nullptr;
    if (machine->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK) return static_cast<JNIEnv*>(env);
    // Its destructor runs when the thread ends. The machine is entered after a successful
    // attachment alone, so threads that Java already knew are not signed off here.
    struct SignOff {
        JavaVM* machine = nullptr;
        ~SignOff() {
            if (machine) machine->DetachCurrentThread();
        }
    };
    static thread_local SignOff signOff;
#ifdef __ANDROID__
    JNIEnv* attached = nullptr;
    if (machine->AttachCurrentThread(&attached, nullptr) != JNI_OK) return nullptr;
    env = attached;
#else
    if (machine->AttachCurrentThread(&env, nullptr) != JNI_OK) return nullptr;
#endif
    signOff.machine = machine;
    return static_cast<JNIEnv*>(env);
}

// Java's own decoder takes any bytes; the quick way of JNI breaks on characters beyond the first 65536.
jstring javaString(JNIEnv* env, const std::string& utf8) {
    const auto size = static_cast<jsize>(utf8.size());
    jbyteArray bytes = env->NewByteArray(size);
    if (!bytes) return nullptr;
    env->SetByteArrayRegion(bytes, 0, size, reinterpret_cast<const jbyte*>(utf8.data()));
    jclass type = env->FindClass("java/lang/String");
    jmethodID make = env->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    return static_cast<jstring>(env->NewObject(type, make, bytes, env->NewStringUTF("UTF-8")));
}

}  // namespace

JavaShell::JavaShell(JavaVM* machine, JNIEnv* env) : machine_(machine) {
    // What FindClass gives is a local reference, which ends with the calling native method; the
    // global one lasts, and holds on every thread.
    if (jclass found = env->FindClass("org/zorvoapp/cpp/CJni")) bridge_ = static_cast<jclass>(env->NewGlobalRef(found));
    forgive(env, "CJni is missing");
}

void JavaShell::forgive(JNIEnv* env, const std::string& fault) {
    if (!env->ExceptionCheck()) return;
    if (told_.insert(fault).second) {
        engine::log::complain("org.zorvoapp.cpp." + fault);
        env->ExceptionDescribe();  // Java's own log gets what was thrown, and where
    }
    // Most JNI functions must not be called while an exception is pending, so it has to be cleared
    // even when the fault was told before.
    env->ExceptionClear();
}

template <class Work>
void JavaShell::call(const char* method, const char* signature, Work work) {
    JNIEnv* env = bridge_ ? envOf(machine_) : nullptr;
    if (!env || env->PushLocalFrame(16) != 0) return;
    jmethodID id = env->GetStaticMethodID(bridge_, method, signature);
    if (id) work(env, id);
    // The fault is also the key for telling it once, such as "CJni.logString(Ljava/lang/String;)V
    // is missing". A failed lookup throws too, so this runs with or without an id.
    forgive(env, std::string("CJni.") + method + signature + (id ? " threw" : " is missing"));
    env->PopLocalFrame(nullptr);
}

int JavaShell::value(int code) {
    int answer = -1;
    call("zorvoGetValue", "(I)I", [&](JNIEnv* env, jmethodID method) {
        const int given = env->CallStaticIntMethod(bridge_, method, code);
        // After a throw the returned number means nothing, so -1 stays.
        if (!env->ExceptionCheck()) answer = given;
    });
    return answer;
}

void JavaShell::command(int code) {
    call("zorvoSendMessage", "(I)V",
         [&](JNIEnv* env, jmethodID method) { env->CallStaticVoidMethod(bridge_, method, code); });
}

void JavaShell::event(const std::string& name, const std::string& parameters) {
    call("onEventNew", "(Ljava/lang/String;Ljava/lang/String;)V", [&](JNIEnv* env, jmethodID method) {
        jstring first = javaString(env, name), second = javaString(env, parameters);
        if (first && second) env->CallStaticVoidMethod(bridge_, method, first, second);
    });
}

void JavaShell::log(const std::string& text) {
    call("logString", "(Ljava/lang/String;)V", [&](JNIEnv* env, jmethodID method) {
        if (jstring line = javaString(env, text)) env->CallStaticVoidMethod(bridge_, method, line);
    });
}

void JavaShell::openLink(const std::string& link) { SDL_OpenURL(link.c_str()); }

}  // namespace host
