// The phone's shell is written in Java. It is asked through the static methods of one class; a method that is missing
// or throws counts as no answer, and the log says so once.
#pragma once

#include "game/shell/phone_shell.h"

#include <jni.h>

#include <set>
#include <string>

namespace host {

class JavaShell : public PhoneShell {
public:
    // Only here, while the library is being loaded, can every thread's later calls be given the app's own classes.
    JavaShell(JavaVM* machine, JNIEnv* env);

    int value(int code) override;
    void command(int code) override;
    void event(const std::string& name, const std::string& parameters) override;
    void log(const std::string& text) override;
    void openLink(const std::string& link) override;

private:
    // Calls work(env, method) with room for a few objects that end with the call.
    template <class Work>
    void call(const char* method, const char* signature, Work work);
    // If Java has thrown, that ends here. Each fault is told once.
    void forgive(JNIEnv* env, const std::string& fault);

    JavaVM* machine_;
    jclass bridge_ = nullptr;
    std::set<std::string> told_;
};

}  // namespace host
