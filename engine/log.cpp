/*
 * Writes lines to the Android log, or to stderr elsewhere, and remembers each complaint by its
 * text, so that a repeat stays silent until forgetComplaints() empties the memory.
 */
#include "engine/log.h"

#include <algorithm>
#include <cstdio>
#include <mutex>

#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace engine::log {

namespace {

std::mutex guard;  // the phone's threads complain too
std::vector<std::string> heard;
bool hushed = false;

void write(bool bad, std::string_view text) {
    // A string_view need not end in a zero, so its length goes along for %.*s, which wants an int.
    const int length = static_cast<int>(text.size());
#ifdef __ANDROID__
    __android_log_print(bad ? ANDROID_LOG_WARN : ANDROID_LOG_INFO, "wren", "%.*s", length, text.data());
#else
    std::fprintf(stderr, "%s%.*s\n", bad ? "! " : "", length, text.data());
#endif
}

}  // namespace

void info(std::string_view text) {
    if (!hushed) write(false, text);
}

void hush() { hushed = true; }

void complain(std::string_view text) {
    std::lock_guard lock(guard);
    if (std::find(heard.begin(), heard.end(), text) != heard.end()) return;
    heard.emplace_back(text);
    write(true, text);
}

const std::vector<std::string>& complaints() { return heard; }

void forgetComplaints() {
    std::lock_guard lock(guard);
    heard.clear();
}

}  // namespace engine::log
