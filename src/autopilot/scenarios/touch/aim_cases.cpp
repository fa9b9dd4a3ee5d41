#include "autopilot/scenarios/touch/crescent_aim.hpp"
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "heroes/crescent/crescent_log.hpp"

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
    const CastCounts before = CastCounts::Now();
    const int locks = TouchCounts().mobSk24MoveLocks;

    trial.film.Mark("SK24_HOLD");
    trial.thumb.Put(aim.button);
    co_await Seconds(0.15f);
    trial.film.Mark("SK24_AIM");
    co_await DragToAim(trial, aim, 0.9f);
    const bool isHeld = TestPort::CapCount() > 0;
    trial.film.Mark("SK24_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.Sk24Releases);
    co_await Seconds(0.8f);

    const CastCounts since = CastCounts::Now().Since(before);
    trial.McRes("SK24_HOLD_AIM_RELEASE", since.IsOneCast(),
                "giu-keo-tha (huong trung {} cong trinh): gui {}, server NHAN {}, NHA {}, khoa di "
                "chuyen {} | ngam={}",
                aim.bestN, since.castsSent, since.castsAppliedAfterAck, since.Sk24Releases,
                TouchCounts().mobSk24MoveLocks - locks, Yes(isHeld));
}

Steps CancelCrescent(TouchTrial& trial) {
    const int slot = trial.crescentSlot;
    trial.film.Mark("SK24C_WAIT");
    co_await McWaitReady(slot, 15);
    const CrescentAim aim = CrescentAim::Best(trial);
    const CastCounts before = CastCounts::Now();
    const int commits = CrescentStats::Sk24Commits;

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

    const CastCounts since = CastCounts::Now().Since(before);
    const int committed = CrescentStats::Sk24Commits - commits;
    const float cooldown = Probe::Sim() ? Probe::Sim()->ZarnCooldownLeft(slot) : -1;
    const Battle::Unit* hero = Probe::HeroU();
    const bool isBusy = hero != nullptr && (hero->zarnStun > 0 || hero->zarnCastLock > 0);
    trial.McRes("SK24_CANCEL",
                since.castsSent == 0 && since.cancels == 1 && committed == 0 && cooldown <= 0 &&
                    (IsReady(slot) || isBusy),
                "keo vao HUY -> gui {} (phai 0), huy {}, chiu {}, o van SAN SANG={} (trang thai "
                "{}) | hoi chieu con {} s (phai 0) | choang/van cong={}",
                since.castsSent, since.cancels, committed, Yes(IsReady(slot)),
                StateName(ZARN_CombatHud::TestState(slot)), Two(cooldown), Yes(isBusy));
}

Steps AimUnderAutomatic(TouchTrial& trial) {
    trial.film.Mark("AS_WAIT");
    co_await UntilOrAfter(8, [] { return !Probe::HeroIsManual() || Probe::McOver(); });
    co_await McWaitReady(trial.crescentSlot, 12);
    const bool wasAutomatic = !Probe::HeroIsManual();
    const CrescentAim aim = CrescentAim::Best(trial);
    const CastCounts before = CastCounts::Now();

    trial.film.Mark("AS_AIM");
    co_await trial.thumb.Press(aim.button);
    co_await DragToAim(trial, aim, 0.5f);
    trial.film.Mark("AS_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.Sk24Releases);
    co_await Seconds(0.5f);

    const CastCounts since = CastCounts::Now().Since(before);
    trial.McRes("AUTO_SKILL", wasAutomatic && since.IsOneCast(),
                "dang TU DONG={} -> giu-keo-tha Pha Gioi: gui {} NHAN {} NHA {} | che do sau: {}",
                Yes(wasAutomatic), since.castsSent, since.castsAppliedAfterAck, since.Sk24Releases,
                Probe::HeroIsManual() ? "TAY" : "TU DONG");
}

}  // namespace Orvessa::Keepwright
