// What a tap on the war's map means.
#pragma once

#include <span>

#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

struct WarTap {
    enum Meaning {
        SelectGeneral,
        SelectArmy,
        SendGeneral,
        OpenShop,
        CloseShop,
        SendArmies,
    };

    Meaning meaning = CloseShop;
    int army = 0;              ///< its `id`
    std::size_t building = 0;  ///< of the own village
};

/// What the player can tap besides squads.
struct WarTapGround {
    /// A building of the own village that has a model.
    struct Building {
        MpPoint at;
        bool dead = false;  ///< sells nothing, and lets the tap through
    };

    MpPoint general;
    bool kvHeroSel = false;  ///< the general is selected
    std::span<const Building> buildings;
};

WarTap KvOnTap(MpPoint point, const WarArmies& armies, const WarSquads& squads,
               const WarTapGround& ground);

}  // namespace Orvessa::Keepwright
