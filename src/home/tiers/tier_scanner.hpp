// Gives new buildings their tier skins.
#pragma once

#include "core/periodic.hpp"
#include "home/town_on_show.hpp"

namespace Orvessa::Keepwright {

class ZARN_TierScanner : public Component {
public:
    static void Boot();
    /// Without waiting for the next scan.
    static void ScanNow();
    /// Not to a wall, a guard post, or a kind that the map does not list.
    static void Attach(Handle<Building> building);

private:
    static inline Handle<ZARN_TierScanner> _i;

    void Update() override;

    Periodic timer{.seconds = 0.25f};
};

}  // namespace Orvessa::Keepwright
