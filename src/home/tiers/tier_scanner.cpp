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
    using enum Data::BuildingID;
    if (building && building->id != wall && building->id != guard &&
        ZARN_VisualTier::Has(building->id)) {
        building->GetNode()->GetOrAdd<ZARN_TierSkin>();
    }
}

void ZARN_TierScanner::Update() {
    if (timer.IsDue(Time::UnscaledDelta())) {
        ScanNow();
    }
}

}  // namespace Orvessa::Keepwright
