// System.exit() ends the process from one of Java's threads while the game's own still plays. So nothing that the game
// uses is taken apart at the end: all its statics are signed up for that through this function.
extern "C" __attribute__((visibility("hidden"))) int __cxa_atexit(void (*)(void*), void*, void*) { return 0; }
