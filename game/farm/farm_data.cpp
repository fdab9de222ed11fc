#include "game/farm/farm_data.h"

#include "engine/notify.h"
#include "engine/settings.h"

static const engine::settings::Keys stored{{"farm_config", ""}};

StateRecord& WineDataCladsds::record() {
    static StateRecord record("farm_config", static_cast<int>(EFarmConfig::Count));
    return record;
}

void WineDataCladsds::changeLinkage(int n) {
    record().change(static_cast<int>(EFarmConfig::Exp), n);
    engine::notify::post("farm_exp_change");
}

void WineDataCladsds::changeCashFirewall(int n) {
    record().change(static_cast<int>(EFarmConfig::Cash), n);
    engine::notify::post("farm_cash_change");
}
