#include "combat/install.hpp"

#include "base/hooks.hpp"
#include "combat/combat_hud.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

void InstallCombat() {
    using namespace CombatHooks;
    Hooks::Declare({&showCast, &showEvent, &castResolved, &castBroken, &guardsCrescent});
    showCast.Add(kPlainShow, Combat::ShowByProfile);
    showEvent.Add(kPlainShow, [](const CombatEvent& event) {
        ZARN_CombatHud::I->eventPresenter.ShowPlainly(event);
        return true;
    });

    Stage::RaidEvents::displayed.Connect(ZARN_CombatHud::OnBattleDisplayed);
    BaseHooks::hudBlocksCamera.Fill(ZARN_CombatHud::BlocksCamera);
    BaseHooks::hudClaimsWorldTap.Fill(ZARN_CombatHud::ClaimsWorldTap);
}

}  // namespace Orvessa::Keepwright
