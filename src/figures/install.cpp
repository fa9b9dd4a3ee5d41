/*
 * Lets other modules reach the troop figures through hooks, so that they need not call them
 * directly. InstallFigures fills two queries, for ringed figures and for a troop's figure kind,
 * and connects the burn signal to ShowBurnt.
 */
#include "figures/install.hpp"

#include "figures/hits/hit_status.hpp"
#include "figures/troops/npc_3d.hpp"
#include "ui/hooks.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<WorldHooks::RingedFigure> RingedFigures() {
    std::vector<WorldHooks::RingedFigure> ringed;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        // The handle is tested first, so an entry whose figure is gone is passed over.
        if (figure && figure->IsActive() && figure->InWorld()) {
            ringed.push_back({.position = figure->WorldPos(),
                              .side = figure->side,
                              .isVehicle = figure->IsVehicle()});
        }
    }
    return ringed;
}

void ShowBurnt(Handle<Node> troop) {
    if (const auto figure = troop->Get<ZARN_Npc3D>()) {
        figure->Hit();
    }
    // Applied with or without a 3D figure, which only the hit above needs.
    ZARN_HitStatus::Apply(troop, WorldImpact::El::HOA, ZARN_BuildingBurn::kTroopBurnSeconds);
}

}  // namespace

void InstallFigures() {
    ZARN_BuildingBurn::troopBurnt.Connect(ShowBurnt);
    WorldHooks::ringedFigures.Fill(RingedFigures);
    UiHooks::troopFigureKind.Fill(
        [](Data::UnitID id) { return ZARN_Npc3D::On() ? ZARN_Npc3D::KIND.ValueOr(id) : ""; });
}

}  // namespace Orvessa::Keepwright
