// The field full of troops that the lab's battle scenes and measurements share.
#pragma once

#include <array>

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

using LabTroops = std::vector<Handle<ZARN_VfxHost>>;

/// The skills that they play in turn. The last one is a ward, which battles leave out.
inline constexpr std::array<std::string_view, 7> kLabSkills = {
    "VFX_PALM_DRAGON_01", "VFX_FLYING_SWORD_01", "VFX_AOE_TUTUONG_01",  "VFX_THIENTRUC_BLADE_01",
    "VFX_ICE_SWORD_01",   "VFX_POISON_PALM_01",  "VFX_KIMCANG_GUARD_01"};

/// The column and the row of what is counted row by row.
Vec2 CellOf(int index, int columns);

/// A troop that walks, at so many world units a second. Every third of them is an archer.
Handle<ZARN_VfxHost> PlaceWalker(Lab& lab, int index, Vec2 at, Vec2 velocity);

/// Puts one of four statuses on it, for longer than any scene lasts.
void Afflict(Handle<ZARN_VfxHost> troop, int index);

/// One blow from near by.
struct LabBlow {
    Handle<ZARN_VfxHost> attacker{};
    Handle<ZARN_VfxHost> defender{};
    bool source = false;         ///< in the older form, which has no effect for it
    std::string_view profile{};  ///< of the ward that turns it back, if there is one
};

/// Starts it; it lands a moment later.
void Attack(Lab& lab, const LabBlow& blow);

}  // namespace Orvessa::Keepwright
