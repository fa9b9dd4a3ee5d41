// The hero's gear and wounds, over many battles.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

// ---- The first three strongholds, and what they drop

/// A new hero lays down its sabre and takes it up again.
Steps TryStarterSabre(Autopilot& run);
/// One battle with bare hands, and one with the sabre.
Steps CompareBlows(Autopilot& run);
Steps LootFirstStronghold(Autopilot& run);
Steps LootSecondStronghold(Autopilot& run);
Steps LootThirdStronghold(Autopilot& run);
Steps VerifyGear(Autopilot& run);

// ---- White, blue and yellow gear, and the elements

Steps JoinWithElement(Autopilot& run);
Steps WinFirstWhites(Autopilot& run);
Steps WinWhiteSet(Autopilot& run);
Steps WinBlueSabre(Autopilot& run);
Steps WinYellowArmour(Autopilot& run);
Steps ShowElementLine(Autopilot& run);
Steps ShowItemCards(Autopilot& run);
/// A battle with the developer's effects in it, which `-zarnvfxdev` shows.
Steps FilmEffectsInBattle(Autopilot& run);
Steps VerifyYellowArmour(Autopilot& run);

/// What the server lets a hurt or a knocked-out hero do in battle, and what a potion mends.
Steps HeroInjV1(Autopilot& run);

inline constexpr PhaseRow kGearPhases[] = {
    {"g_new", TryStarterSabre},
    {"g_combat", CompareBlows},
    {"g_loot1", LootFirstStronghold},
    {"g_loot2", LootSecondStronghold},
    {"g_loot3", LootThirdStronghold},
    {"g_verify", VerifyGear},
    {"gv_new", JoinWithElement},
    {"gv_s1", WinFirstWhites},
    {"gv_s2", WinWhiteSet},
    {"gv_boss1", WinBlueSabre},
    {"gv_boss2", WinYellowArmour},
    {"gv_elem", ShowElementLine},
    {"gv_shots", ShowItemCards},
    {"gv_vfxbattle", FilmEffectsInBattle},
    {"gv_verify", VerifyYellowArmour},
    {"heroinj", HeroInjV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
