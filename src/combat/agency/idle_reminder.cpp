/*
 * Counts how long the hero has stood without orders and shows one toast after three unbroken
 * seconds.
 */
#include "combat/agency/idle_reminder.hpp"

#include "combat/agency/agency.hpp"
#include "engine/scene/time.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

bool AwaitsOrders(const Sim::Unit& hero) {
    return hero.zarnManual && !hero.moving && hero.target < 0 && hero.zarnIntentB < 0 &&
           !hero.zarnHasGoal && hero.zarnCastLock <= 0;
}

}  // namespace

void IdleReminder::Tick(const Sim::Unit& hero, bool isBorrowed) {
    constexpr float kPatienceSeconds = 3;
    const ZARN_Agency::Decisions& given = ZARN_Agency::decisions;
    const bool wasOrdered = given.ManualMoves + given.ManualTargets > 0;
    // A single frame that fails here starts the count afresh. Once isDone_ is set this branch is
    // taken every time, so the toast cannot come twice from one object.
    if (isDone_ || !wasOrdered || isBorrowed || !AwaitsOrders(hero)) {
        idleSince_.reset();
    } else if (!idleSince_) {
        idleSince_ = Time::Now();
    } else if (Time::Now() - *idleSince_ >= kPatienceSeconds) {
        isDone_ = true;
        Toast("Nhân vật đang chờ lệnh. Bấm TỰ ĐIỀU KHIỂN để nhân vật tự đánh.");
    }
}

}  // namespace Orvessa::Keepwright::Combat
