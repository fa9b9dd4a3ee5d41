/*
 * Scans the buildings on show at intervals and gives those that qualify a ZARN_TierSkin, so one
 * that is built later gets its skin without announcing itself; Boot has to come first, since
 * ScanNow does nothing without the instance.
 */
#include "home/tiers/tier_scanner.hpp"

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/tiers/tier_skin.hpp"
#include "home/tiers/visual_tier.hpp"

namespace Orvessa::Keepwright {

void ZARN_TierScanner::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_TierScanner>("~ZARN_TierScanner");
    }
}

void ZARN_TierScanner::ScanNow() {
    if (_i) {
        std::ranges::for_each(BuildingsOnShow(), Attach);
    }
}

void ZARN_TierScanner::Attach(Handle<Building> building) {
    if (!building) {
        return;
    }
    // The record's kind, since a guard borrows a tower's template.
    const Data::BuildingID kind = building->data().id;
    if (kind != Data::BuildingID::wall && kind != Data::BuildingID::guard &&
        ZARN_VisualTier::Has(kind)) {
        // A repeated scan finds the skin in place and adds no second one.
        building->GetNode()->GetOrAdd<ZARN_TierSkin>();
    }
}

void ZARN_TierScanner::Update() {
    if (timer.IsDue(Time::Unscaled())) {
        ScanNow();
    }
}

}  // namespace Orvessa::Keepwright
