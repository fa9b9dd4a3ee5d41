#include "autopilot/scenarios/combat/run_combat.hpp"

#include "autopilot/scenarios/combat/home_music.hpp"
#include "autopilot/steps/arrow_stills.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Takes stills of arrows beside the battle.
constexpr OnWhenOne CapturesArrows{"-zarnarrowcap"};

/// Films the town and its music before the battle.
constexpr OnWhenOne FilmsHomeMusic{"-zarnmuctx"};

/// The escort are "archer"s; otherwise swordsmen.
constexpr TextOption TroopKind{"-zarnperftroop"};

int CountOf(Autopilot& run, const Escort& escort) {
    if (escort.option.empty()) {
        return escort.count;
    }
    return ToInt(run.NumberOption(escort.option, static_cast<float>(escort.count)));
}

Steps DeployTroops(int count) {
    const bool archers = TroopKind() == "archer";
    if (count > 0) {
        co_await DeployRows(archers ? Data::UnitID::archer : Data::UnitID::barbarian, count,
                            {20, 10});
    }
}

}  // namespace

Steps LeaveHome(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("PHAI {} {} | hinh {} | loadout {}", state->sectId, state->sectName, state->heroVisual,
          LoadoutStr());
    if (FilmsHomeMusic()) {
        co_await HomeMusicCtx(run);
    }
}

Data::Unit ReportHero(Autopilot& run) {
    const Data::Unit hero = BattleHero(run);
    run.L("O CHIEU (server gui): {} | hao quang doc {} hoi {} | dan thuong {}",
          JoinEach(hero.zarnSlots, " | ", SlotStr), Format::Number(hero.zarnAuraDotPct),
          Format::Number(hero.zarnAuraRegenPct), hero.zarnBasicVfx);
    return hero;
}

Steps SendHero(Autopilot& run) {
    co_await Cam(run, Cell(22, 14), /*zoom=*/2, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
}

Steps RunCombat(Autopilot& run, Steps (*scenario)(Autopilot&, Data::Unit hero), Escort escort) {
    const int troops = CountOf(run, escort);
    co_await LeaveHome(run);
    co_await EnterStronghold(run, 1);
    const Data::Unit hero = ReportHero(run);
    co_await SendHero(run);
    co_await DeployTroops(troops);
    StartFollowCam(run);
    if (CapturesArrows()) {
        run.Run(ArrowCaps(run));
    }
    co_await scenario(run, hero);

    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await TakeLoot(run, /*pause=*/0.8f);
}

}  // namespace Orvessa::Keepwright
