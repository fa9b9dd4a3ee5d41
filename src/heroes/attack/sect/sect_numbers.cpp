/*
 * Queues damage numbers and shows them together when the blow lands or the wait grows too long.
 * SectDeferNum fills the queue, OnContact empties it and notes the moment, and SectNumTick empties
 * it once the oldest number is overdue. They share one queue and one contact time, which Clear
 * resets together.
 */
#include "heroes/attack/sect/sect_numbers.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/sect/sect_contact.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::SectNumbers {
namespace {

// Far enough back that at time 0 the last contact seems 9 s old, well past the 0.6 s in which a
// number skips the queue.
constexpr float kNever = -9;

HeldNumbers sectNumQ;
float sectLastContact = kNever;

void SectReleaseNums(bool contact) {
    (contact ? SectNumOnContact : SectNumTimeout) += sectNumQ.Size();
    sectNumQ.Release([](const HeldNumbers::Show& show, float) { show(); });
}

/// Seconds for which a number waits for an attack that is under way.
float LongestHold(const HeroRig& rig) {
    return rig.sect.hasSecondMotion && HeroSwitches::NmMotion2() ? 1 : 0.75f;
}

}  // namespace

bool SectDeferNum(const HeldNumbers::Show& show) {
    constexpr float kJustAfter = 0.6f;
    constexpr int kMostLogs = 24;
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    if (!hero || !hero->Rig().IsSect() || hero->Rig().sect.isSpearman) {
        return false;
    }
    const float sinceContact = Time::Now() - sectLastContact;
    if (sinceContact < kJustAfter) {
        ++SectNumJustAfter;
        show();
        return true;
    }
    if (++SectNumQueued <= kMostLogs) {
        Log::Info("[SECTNUM] giu so | {} | tu cham truoc {:.2f} s | t={:.2f}",
                  hero->Layers().chain->TvAtkDebug(), sinceContact, Time::Now());
    }
    sectNumQ.Hold(show);
    return true;
}

bool SectDeferExtra(const HeldNumbers::Show& show) {
    return sectNumQ.HoldExtra(show);
}

void OnContact(std::string_view clipName) {
    constexpr int kMostLogs = 40;
    if (SectNumOnContact + SectNumTimeout < kMostLogs) {
        Log::Info("[SECTNUM] CHAM clip={} t={:.2f} hang {}", clipName, Time::Now(),
                  sectNumQ.Size());
    }
    sectLastContact = Time::Now();
    SectReleaseNums(/*contact=*/true);
}

void SectNumTick() {
    constexpr float kHoldWithoutAttack = 0.3f;
    if (sectNumQ.Size() == 0) {
        return;
    }
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    const bool attacks = hero && hero->Layers().sectContact->SectAttacking();
    // The oldest number decides for the whole queue: with no attack, one aged 0.31 s also releases
    // one that was held a moment ago. The hero is read only when it attacks, so it cannot be null
    // there.
    if (sectNumQ.OldestAge() > (attacks ? LongestHold(hero->Rig()) : kHoldWithoutAttack)) {
        SectNumNoClip += attacks ? 0 : 1;
        SectReleaseNums(/*contact=*/false);
    }
}

void Clear() {
    sectNumQ.Clear();
    sectLastContact = kNever;
}

}  // namespace Orvessa::Keepwright::SectNumbers
