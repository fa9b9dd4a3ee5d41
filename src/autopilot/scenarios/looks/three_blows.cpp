#include "autopilot/scenarios/looks/hero_phases.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/hero_views.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "heroes/blade/legacy/legacy_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds into the figure's attack; below 0 without one.
float AttackTime(Handle<ZARN_Char3D> figure) {
    return figure ? figure->Rig().action.atkT : HeroAction::kNone;
}

/// Whether the next blow lands. With the oldest effects, which a new attack may cut short, that is
/// when they show it.
Autopilot::Condition NextContact(Handle<ZARN_Char3D> figure) {
    if (HeroSwitches::FxMode() == 1) {
        return [before = LegacyFx::FxContacts] { return LegacyFx::FxContacts > before; };
    }
    return [figure, contact = BlowTime(*figure) - 0.02f] { return AttackTime(figure) >= contact; };
}

Steps ShootBlow(Autopilot& run, Handle<ZARN_Char3D> figure, int blow) {
    if (!figure) {
        run.Abort("SAI: khong con nhan vat 3D");
    }
    co_await run.Wait(NextContact(figure), 8, fmt::format("cham {}", blow), /*fatal=*/false);
    const float seen = AttackTime(figure);
    co_await run.Shot(fmt::format("hit_contact_{}", blow), /*rest=*/0);
    co_await Seconds(0.25f);
    co_await run.Shot(fmt::format("hit_after_{}", blow), /*rest=*/0);
    // A hero that strikes on goes straight from one attack into the next.
    co_await run.Wait([figure, seen] { return AttackTime(figure) < seen; }, 4,
                      fmt::format("het don {}", blow), /*fatal=*/false);
    co_await run.Wait([figure] { return AttackTime(figure) >= 0; }, 6,
                      fmt::format("don ke {}", blow), /*fatal=*/false);
}

}  // namespace

Steps Vr3DHit(Autopilot& run) {
    co_await EnterStage(run, {.manual = false});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run, "KHONG CO 3D");
    SetManual(false);
    co_await run.Wait([figure] { return AttackTime(figure) >= 0; }, 30, "bat dau don danh",
                      /*fatal=*/false);
    StartFilm(run, "hit_gif", 190, 0.033f);
    for (int blow = 0; blow < 3; ++blow) {
        co_await ShootBlow(run, figure, blow);
    }
    run.L("FX contacts {} | {}", LegacyFx::FxContacts, Probe::HeroStr());
    co_await Seconds(1);
    SetManual(true);
    run.camFollow = false;
    co_await EndBattle(run, "hit");
}

}  // namespace Orvessa::Keepwright
