// Loaded before all else, so its end comes last: the process lives on for a second after everything was taken apart.
#include <stdlib.h>
#include <unistd.h>

static void linger(void) { sleep(1); }
__attribute__((constructor)) static void start(void) { atexit(linger); }
