// The farm's counter: three customers, what each wants, what he pays, and the button that hands it over.
#pragma once

#include "game/farm/customers.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class IterationLayerOrders : public PopUp {
public:
    static constexpr const char* kName = "FarmLayerOrders";
    static ScreenNeeds needs();

    bool init();
    void ScheduleDisplay();
    void HeavilyOrder(int i);  // shows the order that customer i has now

private:
    void showGenerating();  // the lesson whose moment has come
    struct Goes;            // how a customer leaves
    void showCustomer(int i, bool served);
    void deliverTo(int i);
    void farewell(int i);
    void change(int i, const Goes& goes);
    bool isKnown(int i) const;

    bool ready_ = false;             // it feels nothing while it opens
    bool leaving_[kCustomers] = {};  // what this customer ordered is done; the next one is on the way
    long seenSince_[kCustomers];     // the step in which this one came, or was last covered
};
