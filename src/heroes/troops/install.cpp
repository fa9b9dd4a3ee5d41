#include "heroes/troops/install.hpp"

#include "heroes/troops/hooks.hpp"
#include "heroes/troops/npc_3d.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallTroopFigures() {
    using namespace TroopHooks;
    Hooks::Declare(
        {&worldIsUp, &groundPoint, &worldPerMetre, &zoomUnitFactor, &inWarRoom, &statusDemoTick});
    UiHooks::troopFigureKind.Fill(
        [](Data::UnitID id) { return ZARN_Npc3D::On() ? ZARN_Npc3D::KIND.ValueOr(id) : ""; });
}

}  // namespace Orvessa::Keepwright
