/*
 * Wires the combat code into the signals and hooks of the raids, the base, the heroes and the
 * application. The handlers written here run later, when a signal is raised or a hook is asked, so
 * those that read the HUD check that it exists at that moment. Without a HUD they report no held
 * battle and a joystick at rest.
 */
#include "combat/install.hpp"

#include "base/hooks.hpp"
#include "combat/agency.hpp"
#include "combat/combat_hud.hpp"
#include "combat/generals/general_presenter.hpp"
#include "combat/generals/home_generals.hpp"
#include "combat/hero_predict.hpp"
#include "combat/touch/touch_options.hpp"
#include "combat/unit_stack.hpp"
#include "engine/platform/application.hpp"
#include "heroes/hooks.hpp"
#include "heroes/signals.hpp"
#include "stage/raid.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

void InstallCombat() {
    Stage::RaidEvents::displayed.Connect(ZARN_CombatHud::OnBattleDisplayed);
    CrescentEvents::stageReached.Connect([](std::string_view stage) {
        ZARN_Agency::Lat(stage, /*seq=*/-1, Data::ZarnCmdType::kCast);
    });
    Stage::RaidHooks::awaitsVerdict.Fill(
        [] { return ZARN_CombatHud::I && ZARN_CombatHud::I->controls.casts.HoldsBattle(); });
    HeroHooks::touchJoystick.Fill([]() -> std::optional<float> {
        // The empty value is kept for when MOB is off; a missing HUD gives 0 instead.
        if (!Combat::MOB()) {
            return std::nullopt;
        }
        return ZARN_CombatHud::I ? Length(ZARN_CombatHud::I->pointers.joyVec) : 0;
    });
    BaseHooks::hudBlocksCamera.Fill(ZARN_CombatHud::BlocksCamera);
    BaseHooks::hudClaimsWorldTap.Fill(ZARN_CombatHud::ClaimsWorldTap);

    BaseHooks::drivesFigure.Fill(ZARN_HeroPredict::Drive);
    Stage::RaidEvents::figuresPlaced.Connect([] {
        // The battle is dereferenced below, so figures placed without one are passed over.
        if (Stage::RunningBattle() && ZARN_World3D::On()) {
            ZARN_UnitStack::Apply(Stage::Units(), Stage::Buildings(), *Stage::RunningBattle());
        }
    });
    ZARN_GeneralPresenter::Install();
    Application::started.Connect(&ZARN_HomeGenerals::Boot);
}

}  // namespace Orvessa::Keepwright
