// The factory of every module class, for the registry. Each is defined beside its class.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright::VfxKinds {

using Factory = Handle<ZARN_VfxModule>(Node& node);

// The timeline, and what belongs to no family.
Factory Run, Weapon, Reflect;

// Casts.
Factory CastGather, CastSword, CastDragon;

// Missiles.
Factory ProjPalm, ProjBlade, ProjSword, ProjIce, ProjWaterPalm, ProjDragon;

// Hits.
Factory ImpFirePalm, ImpBlade, ImpSword, ImpPoison, ImpIce, ImpDragon, ImpWaterBloom, ImpIcePillars,
    ImpFrostShatter, ImpLotusHeal;

// Areas and markers.
Factory ImpTuTuong, ImpMark, Telegraph, ActKimCang;

// Statuses.
Factory StPoison, StSlow, StBurn, StStun, StAlaHan, StKimCang, StLotus;

}  // namespace Orvessa::Keepwright::VfxKinds
