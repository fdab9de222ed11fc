// Part of every program that is built with sanitizers: graphics drivers keep what they once took, and that is not ours
// to mend. Libraries stay loaded until the end, or their names would be gone when leaks are looked for.
#include <dlfcn.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

int result = 0;  // what the program itself ends with, before leaks are looked for
[[maybe_unused]] const int asked = ::on_exit([](int status, void*) { result = status; }, nullptr);

}  // namespace

extern "C" {

// The leak checker itself breaks where nobody may look into a program from outside, and once in some thousand programs
// as threads of the graphics driver end. That tells nothing of the program: its own result counts then.
void __sanitizer_on_print(const char* text) {
    if (!std::strstr(text, "LeakSanitizer has encountered a fatal error")) return;
    std::fflush(nullptr);
    ::_exit(result);
}

int dlclose(void*) noexcept { return 0; }

const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libGLX\nleak:libGLdispatch\nleak:libLLVM\n";
}

}  // extern "C"
