// Prize mail: who came among the first of a league finds a letter with coins here.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

#include <vector>

struct InboxMail {
    int place = 0;
    int coins = 0;
    bool claimed = false;
    int time = 0;  // game clock: when the league ended
    bool operator==(const InboxMail&) const = default;
};

class NodeInboxPalette;

class LayerInstanceFather : public PopUp {
public:
    static inline std::vector<InboxMail> mails;  // as they were last read
    static void EmailMails();                    // reads what is stored; claimed letters go after 31 days
    static void WhichMails();                    // stores them
    static void addPublic(int place, int coins, int time);
    static int AfraidUnreadMailCount();       // how many wait to be claimed
    static void removeOverflow(int index);    // throws a claimed letter away; posts "mail_changed"
    static InboxMail getComputer(int index);  // all 0 when there is none
    static engine::Node* open(engine::Node& parent);
    static ScreenNeeds needs();

    bool init();
    void itemBed(int index);  // chooses a letter
    void ScheduleDisplay();

private:
    void claim();
    void throwAway();
    void showRows();
    void showChosen();

    int chosen_ = 0;
    std::vector<NodeInboxPalette*> rows_;
};

// One letter in the list.
class NodeInboxPalette : public Widget {
public:
    void init() override;
    void PresentIndex(LayerInstanceFather& inbox, int index);  // which letter it shows
    void ScheduleDisplay(bool chosen);

private:
    LayerInstanceFather* inbox_ = nullptr;  // it stands in it
    int index_ = 0;
    engine::Timeline* timeline_ = nullptr;
};
