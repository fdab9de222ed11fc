// Part of every program that is built with sanitizers: graphics drivers keep what they once took, and that is not ours
// to mend. Libraries stay loaded until the end, or their names would be gone when leaks are looked for.
#include <dlfcn.h>

extern "C" {

int dlclose(void*) noexcept { return 0; }

const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libGLX\nleak:libGLdispatch\nleak:libLLVM\n";
}

}  // extern "C"
