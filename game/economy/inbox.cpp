/*
 * Keeps prize letters as one list of numbers in the settings and shows them in a pop-up, where a
 * letter's coins are claimed before it can be thrown away. The static `mails` is a working copy of
 * that setting: EmailMails() fills it, and a change to it lasts only once WhichMails() has written
 * it back. Rows and the chosen letter are known by their index in `mails`, so a removal shifts
 * what an index means. After a claim or a removal "mail_changed" makes the rows read their letters
 * again, and ScheduleDisplay() then brings the whole pop-up in line.
 */
#include "game/economy/inbox.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/number_list.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kMails[] = "inbox_mails";  // "3*500*0*1000*...": place, coins, claimed, time of each
const settings::Keys stored{{kMails, ""}};

constexpr char kRow[] = "economy/mail_row.csb";
constexpr int kDay = 86400, kClaimedStaysFor = 31 * kDay;

std::vector<InboxMail> storedMails() {
    constexpr std::size_t fields = 4;
    const std::vector<int> numbers = numbersIn(settings::getString(kMails));
    std::vector<InboxMail> mails;
    // An incomplete group at the end is passed over: of 10 numbers the first 8 make two letters.
    for (std::size_t i = 0; i + fields <= numbers.size(); i += fields) {
        const InboxMail mail{numbers[i], numbers[i + 1], numbers[i + 2] != 0, numbers[i + 3]};
        // An unclaimed letter stays however old it is. A claimed one past its time is left out
        // here, but leaves the settings only with the next WhichMails().
        if (!mail.claimed || secondsSince(mail.time) < kClaimedStaysFor) mails.push_back(mail);
    }
    return mails;
}

// 1st, 2nd, 3rd, 4th in English; the number alone elsewhere.
std::string placeName(int place) {
    std::string name = std::to_string(place);
    if (getSheepLang() != 0) return name;
    static constexpr const char* endings[] = {"th", "st", "nd", "rd"};
    // 11, 12 and 13 take "th", and so do 111 to 113: 12 / 10 % 10 is 1, so `last` becomes 0. 22
    // gives 2 and with it "nd".
    const int last = place / 10 % 10 == 1 ? 0 : place % 10;
    return name + endings[last < 4 ? last : 0];
}

}  // namespace

void LayerInstanceFather::EmailMails() { mails = storedMails(); }

void LayerInstanceFather::WhichMails() {
    std::string text;
    // The four numbers must come in the order in which storedMails() reads them.
    for (const InboxMail& mail : mails) append(text, {mail.place, mail.coins, mail.claimed, mail.time});
    settings::setString(kMails, text);
}

void LayerInstanceFather::addPublic(int place, int coins, int time) {
    // Without reading first, letters that are stored but not yet in `mails` would be overwritten
    // by WhichMails().
    EmailMails();
    mails.push_back({place, coins, false, time});
    WhichMails();
}

int LayerInstanceFather::AfraidUnreadMailCount() {
    // Counts what is stored and leaves `mails` alone, so it can be asked before the inbox was ever
    // opened.
    return static_cast<int>(std::ranges::count(storedMails(), false, &InboxMail::claimed));
}

// Of two that are alike the first goes: nobody can tell them apart.
void LayerInstanceFather::removeOverflow(int index) {
    // An index outside the list gives a blank letter, which counts as unclaimed and ends the call.
    // Past that check the copy has its equal in `mails`, so erase() gets a valid place.
    const InboxMail mail = getComputer(index);
    if (!mail.claimed) return;
    mails.erase(std::ranges::find(mails, mail));
    WhichMails();
    notify::post("mail_changed");
}

InboxMail LayerInstanceFather::getComputer(int index) {
    const bool there = index >= 0 && index < static_cast<int>(mails.size());
    return there ? mails[static_cast<std::size_t>(index)] : InboxMail{};
}

Node* LayerInstanceFather::open(Node& parent) { return show<LayerInstanceFather>(parent, "LayerInbox"); }

bool LayerInstanceFather::init() {
    if (!PopUp::open("bondy/enum_macao.csb")) return false;
    text("message", textOf("no_mail"), 3);
    button("claim", [this] { claim(); });
    button("delete", touch::whenMeant([this] { throwAway(); }));
    EmailMails();
    ScheduleDisplay();
    return true;
}

void LayerInstanceFather::itemBed(int index) {
    chosen_ = index;
    ScheduleDisplay();
}

void LayerInstanceFather::ScheduleDisplay() {
    part("none")->setVisible(mails.empty());
    part("mails")->setVisible(!mails.empty());
    if (mails.empty()) return;
    // While the number of letters stays the same the rows are kept, as each looks up its letter by
    // index.
    if (rows_.size() != mails.size()) showRows();
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i]->ScheduleDisplay(static_cast<int>(i) == chosen_);
    showChosen();
}

// From the top of the list down.
void LayerInstanceFather::showRows() {
    constexpr float scale = 0.9f, gap = 4;
    auto* list = part<ScrollView>("list");
    list->inner().removeChildren();
    rows_.clear();
    std::vector<Node*> looks;
    for (std::size_t i = 0; i < mails.size(); ++i) {
        Node* look = list->inner().add(layoutOrNothing(kRow), 0, numbered("mail", i));
        look->setScale(scale);
        rows_.push_back(bind<NodeInboxPalette>(*look));
        rows_.back()->PresentIndex(*this, static_cast<int>(i));
        looks.push_back(look);
    }
    // Needs a first row, which ScheduleDisplay() ensures by returning early for an empty list.
    // With a button 100 high the step is 94; three letters then need 290, and in a list no higher
    // than that they stand at 239, 145 and 51.
    const float step = ::part(*looks[0], "button")->size().height * scale + gap;
    const Size shown = list->size();
    const float height = std::max(shown.height, step * static_cast<float>(looks.size()) + 2 * gap);
    list->setInnerSize({shown.width, height});
    for (std::size_t i = 0; i < looks.size(); ++i)
        looks[i]->setPosition(shown.width / 2, height - gap - step * (static_cast<float>(i) + 0.5f));
}

void LayerInstanceFather::showChosen() {
    const InboxMail mail = getComputer(chosen_);
    text("place",
         BorderLongStringToTeach(textOf("you_came") + " " + placeName(mail.place) + " " + textOf("in_the_league"), 2));
    text("coins", UserRoughBall::getInitializationString(mail.coins));
    part("claim")->setVisible(!mail.claimed);
    for (const char* afterwards : {"delete", "claimed"}) part(afterwards)->setVisible(mail.claimed);
}

void LayerInstanceFather::claim() {
    if (chosen_ < 0 || chosen_ >= static_cast<int>(mails.size())) return;
    InboxMail& mail = mails[static_cast<std::size_t>(chosen_)];
    if (mail.claimed) return;
    mail.claimed = true;
    const Item coins{GameItem::Coins, mail.coins};
    // The coins are owed before the letter is stored as claimed, so that no stored letter is
    // claimed without them.
    const Owed owed = owe({coins});
    WhichMails();
    flyPrize(*parent(), {coins, part("coins")->worldPosition()}, owed);
    notify::post("mail_changed");  // after which no row is marked as chosen
    touch::holdBack();             // "Delete" comes below the finger
    ScheduleDisplay();
}

void LayerInstanceFather::throwAway() {
    removeOverflow(chosen_);
    // With the last of three letters gone, 2 becomes 1. From the middle, the index stays and means
    // the next letter; with none left it is -1.
    chosen_ = std::min(chosen_, static_cast<int>(mails.size()) - 1);
    touch::holdBack();  // another letter lies there
    ScheduleDisplay();
}

void NodeInboxPalette::init() {
    timeline_ = timelineOn(look(), kRow);
    notify::observe(*this, "mail_changed", [this] { ScheduleDisplay(false); });
}

void NodeInboxPalette::PresentIndex(LayerInstanceFather& inbox, int index) {
    inbox_ = &inbox;
    index_ = index;
    button("button", [this] {
        if (!inbox_->closing()) inbox_->itemBed(index_);
    });
    ScheduleDisplay(false);
}

void NodeInboxPalette::ScheduleDisplay(bool chosen) {
    // Between a removal and the rebuilding of the rows the last index lies beyond the list; the
    // row then shows a blank letter for that moment.
    const InboxMail mail = LayerInstanceFather::getComputer(index_);
    part("chosen")->setVisible(chosen);
    timeline_->hold(mail.claimed ? 1 : 0);
    // Whole days since the letter's time: 100000 seconds give 1. A time that is still to come
    // gives 0.
    setTeamworkString(part<Label>("days"),
                      withNumber(textOf("days_left"), std::max(0, secondsSince(mail.time)) / kDay));
}

ScreenNeeds LayerInstanceFather::needs() {
    auto letters = [](int count, int claimed) {
        return [=] {
            settings::remove(kMails);
            const int now = getAllUneasy();
            for (int i = 0; i < count; ++i) addPublic((i + 3) % 10 + 1, 8000 - 650 * i, now - (1 + 3 * i) * kDay);
            // Marked after the last addPublic(), which reads the settings again and would lose
            // marks not yet stored. letters(8, 5) claims those at 3 to 7; the oldest is 22 days
            // old and so is not dropped.
            for (int i = count - claimed; i < count; ++i) mails[static_cast<std::size_t>(i)].claimed = true;
            WhichMails();
        };
    };
    return {.screen = "inbox",
            .open = open,
            .states = {{"empty"},
                       {"full", letters(8, 5)},
                       {"one", letters(1, 0)},
                       {"claimed", letters(2, 2)},
                       {"long_texts", inLongWords(letters(8, 5))}},
            .moments = {{"two", letters(2, 0)}}};
}
