#include "game/shell/stored_count.h"

#include "engine/notify.h"
#include "game/shell/values.h"

#include <algorithm>

int StoredCount::get() const { return std::max(0, DeliciousDefaultInt(key)); }

void StoredCount::change(int n) const {
    setDefaultCent(key, std::max(0, saturatedSum(get(), n)));
    if (*changed) engine::notify::post(changed);
}
