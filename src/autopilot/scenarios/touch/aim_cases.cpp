#include "autopilot/scenarios/touch/crescent_aim.hpp"
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "autopilot/steps/combat_texts.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps DragToAim(const TouchTrial& trial, CrescentAim aim, float hold) {
    co_await trial.thumb.Slide(aim.button, aim.PointAt(), 0.25f);
    co_await trial.thumb.HoldAt(aim.PointAt(), hold);
}

}  // namespace

Steps AimCrescent(TouchTrial& trial) {
    trial.film.Mark("SK24_WAIT");
    co_await McWaitReady(trial.crescentSlot, 15);
    const CrescentAim aim = CrescentAim::Best(trial);
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    const int locks = TouchCounts().mobSk24MoveLocks;

    trial.film.Mark("SK24_HOLD");
    trial.thumb.Put(aim.button);
    co_await Seconds(0.15f);
    trial.film.Mark("SK24_AIM");
    co_await DragToAim(trial, aim, 0.9f);
    const bool isHeld = TestPort::CapCount() > 0;
    trial.film.Mark("SK24_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.released);
    co_await Seconds(0.8f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes("SK24_HOLD_AIM_RELEASE", IsOneCast(since),
                "giu-keo-tha (huong trung {} cong trinh): gui {}, server NHAN {}, NHA {}, khoa di "
                "chuyen {} | ngam={}",
                aim.bestN, since.sent, since.accepted, since.released,
                TouchCounts().mobSk24MoveLocks - locks, Format::Bool(isHeld));
}

Steps CancelCrescent(TouchTrial& trial) {
    const int slot = trial.crescentSlot;
    trial.film.Mark("SK24C_WAIT");
    co_await McWaitReady(slot, 15);
    const CrescentAim aim = CrescentAim::Best(trial);
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);

    trial.film.Mark("SK24C_AIM");
    co_await trial.thumb.Press(aim.button);
    co_await DragToAim(trial, aim, 0.5f);
    trial.film.Mark("SK24C_TO_CANCEL");
    const Vec2 cancel = TestPort::CancelScreen();
    co_await trial.thumb.Slide(aim.PointAt(), cancel, 0.35f);
    co_await trial.thumb.HoldAt(cancel, 0.35f);
    trial.film.Mark("SK24C_RELEASE");
    trial.thumb.Lift(cancel);
    co_await Seconds(1.2f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    const float cooldown = Probe::Sim() ? Probe::Sim()->ZarnCooldownLeft(slot) : -1;
    const Battle::Unit* hero = Probe::HeroU();
    const bool isBusy = hero != nullptr && (hero->zarnStun > 0 || hero->zarnCastLock > 0);
    trial.McRes("SK24_CANCEL",
                since.sent == 0 && since.aimsCancelled == 1 && since.committed == 0 &&
                    cooldown <= 0 && (IsReady(slot) || isBusy),
                "keo vao HUY -> gui {} (phai 0), huy {}, chiu {}, o van SAN SANG={} (trang thai "
                "{}) | hoi chieu con {} s (phai 0) | choang/van cong={}",
                since.sent, since.aimsCancelled, since.committed, Format::Bool(IsReady(slot)),
                StateName(ZARN_CombatHud::TestState(slot)), Hundredths(cooldown),
                Format::Bool(isBusy));
}

Steps AimUnderAutomatic(TouchTrial& trial) {
    trial.film.Mark("AS_WAIT");
    co_await UntilOrAfter(8, [] { return !Probe::HeroIsManual() || Probe::McOver(); });
    co_await McWaitReady(trial.crescentSlot, 12);
    const bool wasAutomatic = !Probe::HeroIsManual();
    const CrescentAim aim = CrescentAim::Best(trial);
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);

    trial.film.Mark("AS_AIM");
    co_await trial.thumb.Press(aim.button);
    co_await DragToAim(trial, aim, 0.5f);
    trial.film.Mark("AS_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.released);
    co_await Seconds(0.5f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes("AUTO_SKILL", wasAutomatic && IsOneCast(since),
                "dang TU DONG={} -> giu-keo-tha Pha Gioi: gui {} NHAN {} NHA {} | che do sau: {}",
                Format::Bool(wasAutomatic), since.sent, since.accepted, since.released,
                Probe::HeroIsManual() ? "TAY" : "TU DONG");
}

}  // namespace Orvessa::Keepwright
