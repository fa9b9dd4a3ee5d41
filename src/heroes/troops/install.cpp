/*
 * Connects the 3D troop figures to the hooks through which the world and the interface ask about
 * them. The list of ringed figures is built afresh at each call, so it holds copies and no
 * handles.
 */
#include "heroes/troops/install.hpp"

#include "heroes/troops/hooks.hpp"
#include "heroes/troops/npc_3d.hpp"
#include "ui/hooks.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<WorldHooks::RingedFigure> RingedFigures() {
    std::vector<WorldHooks::RingedFigure> ringed;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        // The handle is tested first, as the other two calls go through it.
        if (figure && figure->IsActive() && figure->InWorld()) {
            ringed.push_back({.position = figure->WorldPos(),
                              .side = figure->side,
                              .isVehicle = figure->IsVehicle()});
        }
    }
    return ringed;
}

}  // namespace

void InstallTroopFigures() {
    using namespace TroopHooks;
    Hooks::Declare({&inWarRoom});
    WorldHooks::ringedFigures.Fill(RingedFigures);
    // Empty while the 3D figures are off.
    UiHooks::troopFigureKind.Fill(
        [](Data::UnitID id) { return ZARN_Npc3D::On() ? ZARN_Npc3D::KIND.ValueOr(id) : ""; });
}

}  // namespace Orvessa::Keepwright
