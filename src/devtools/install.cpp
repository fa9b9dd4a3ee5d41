/*
 * Ties the developer tools to the game's signals and hooks, so that the game reaches them without
 * including them. InstallDevtools runs none of the tools itself; it only registers functions that
 * are called later, when a battle, a sheet, the application or a scene gives the occasion.
 */
#include "devtools/install.hpp"

#include "battle/hooks.hpp"
#include "devtools/effect_lab/vfx_lab.hpp"
#include "devtools/mzr_rig_test.hpp"
#include "devtools/probes/carry_diag.hpp"
#include "devtools/probes/gpu_diag.hpp"
#include "devtools/probes/hitch_log.hpp"
#include "devtools/probes/scene_census.hpp"
#include "devtools/probes/ui_overlap_audit.hpp"
#include "devtools/vfx_battle_dev.hpp"
#include "devtools/war_prototype/kharu_proto.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/scenes.hpp"
#include "sprites/hooks.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

void InstallBattleEffects() {
    Stage::battleShown.Connect(&ZARN_VfxBattleDev::OnBattleStart);
    // One hook serves two tools here, so a lambda calls both, and only the second needs the hero.
    RaidLayers::probeHero.Fill([](Handle<Node> hero) {
        ZARN_VfxBattleDev::OnBattleStart();
        ZARN_VfxDemo::Ensure(hero);
    });
    RaidLayers::overrideHeroSkill.Fill(&ZARN_VfxBattleDev::HeroSkill);
    RaidLayers::probeHeroAttacked.Fill(&ZARN_VfxBattleDev::OnHeroAttacked);
}

}  // namespace

void InstallDevtools() {
    SpriteHooks::sheetLoaded.Fill(&ZARN_QoUsage::Loaded);
    InstallBattleEffects();
    Application::starting.Connect(&ZARN_HitchLog::Boot);
    Application::started.Connect(&ZARN_UiOverlapAudit::Boot);
    Application::started.Connect(&ZARN_CarryDiag::Boot);
    Application::started.Connect(&ZARN_GpuDiag::Boot);
    Application::started.Connect(&ZARN_VfxLab::Boot);
    // The first scene is the start screen, which the wait for the town outlives.
    Scenes::loaded.Connect([first = true](int) mutable {
        // The exchange yields true once and leaves false behind, so later scenes boot nothing
        // again. The flag lives inside the lambda, which is why that is mutable.
        if (std::exchange(first, false)) {
            ZARN_KharuProto::Boot();
            ZARN_MzrRigTest::Boot();
        }
    });
}

}  // namespace Orvessa::Keepwright
