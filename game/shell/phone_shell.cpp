/*
 * Keeps the one current shell, null until somebody sets it.
 */
#include "game/shell/phone_shell.h"

namespace {
PhoneShell* current = nullptr;
}

void setPhoneShell(PhoneShell* shell) { current = shell; }
PhoneShell* phoneShell() { return current; }
