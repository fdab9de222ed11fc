// The phone's own program around the game: it owns the store, the ads, the videos and the statistics.
// The game sees it only through this interface; host/ has one for the phone, one for the desktop and one for tests.
#pragma once

#include <string>

class PhoneShell {
public:
    virtual ~PhoneShell() = default;
    virtual int value(int code) = 0;                                                 // -1: no answer
    virtual void command(int code) = 0;                                              // to be done: an ad, a purchase
    virtual void event(const std::string& name, const std::string& parameters) = 0;  // for the statistics
    virtual void log(const std::string& text) = 0;
    virtual void openLink(const std::string& link) { log(link); }  // a page of the store
};

// The shell that the game talks to; null: nobody answers. Not owned.
void setPhoneShell(PhoneShell* shell);
PhoneShell* phoneShell();
