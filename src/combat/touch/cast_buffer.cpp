/*
 * Keeps a skill that comes too early until the hero can cast it. MobTryBuffer holds a press before
 * it is sent, and MobBufferTick hands it back to the caller, while a cast the server refused is
 * kept and sent again from here. The two stores are separate, and each holds one entry with a
 * deadline, which a newer entry replaces.
 */
#include "combat/touch/cast_buffer.hpp"

#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// Seconds.
constexpr double kLongestLock = 0.8;
constexpr float kGraceAfterLock = 0.35f;

constexpr const char* kPressAgain = "Đang ra chiêu khác — bấm lại";

}  // namespace

void CastBuffer::Reset() {
    buffered_.reset();
    retryCmd_.reset();
    retriedSeqs_.clear();
}

bool CastBuffer::MobTryBuffer(const Sim::Unit& hero, const SkillPress& press) {
    if (link_.isTouch && casts_.SlotPending(press.slot)) {
        return true;  // it was tapped twice
    }
    // A stunned hero, or a lock longer than 0.8 seconds, is not waited for.
    if (!link_.isTouch || casts_.StatusOf(hero, press.slot).state != BtnState::DISABLED ||
        hero.zarnStun > 0 || hero.zarnCastLock > kLongestLock) {
        return false;
    }
    buffered_ = press;
    // A lock of 0.5 seconds gives the press 0.85 seconds to live. A negative lock counts as zero.
    bufUntil_ =
        link_.now() + std::max(static_cast<float>(hero.zarnCastLock), 0.0f) + kGraceAfterLock;
    ++link_.record.mobBuffered;
    Log::Info(
        "[ZARN_MOB] DEM lenh o{} ({}): dang thi trien chieu khac con {} s -> gui khi het khoa",
        press.slot + 1, press.aimed ? "ngam" : "cham", Format::Number(hero.zarnCastLock, "0.00"));
    return true;
}

std::optional<SkillPress> CastBuffer::MobBufferTick(const Sim::Unit& hero) {
    if (!buffered_) {
        return std::nullopt;
    }
    // The deadline is tested before the slot, so a late press is dropped even if the slot has just
    // come free.
    if (link_.now() > bufUntil_) {
        ++link_.record.mobBufferExpired;
        Log::Info("[ZARN_MOB] DEM het han o{}", buffered_->slot + 1);
        link_.Msg(kPressAgain, kBad);
        buffered_.reset();
        return std::nullopt;
    }
    if (casts_.StatusOf(hero, buffered_->slot).state == BtnState::DISABLED) {
        return std::nullopt;
    }
    ++link_.record.mobBufferFired;
    Log::Info("[ZARN_MOB] DEM -> gui o{}", buffered_->slot + 1);
    return std::exchange(buffered_, std::nullopt);
}

void CastBuffer::MobOnCastReject(const Data::ZarnCmd& cast, int reason) {
    constexpr float kRetryLife = 0.8f;  // seconds
    if (!link_.isTouch || reason != Battle::ZARN_REJ_CASTING || cast.slot < 0 ||
        cast.slot >= Sim::kHeroSlots || retriedSeqs_.contains(cast.seq)) {
        return;
    }
    retryCmd_ = cast;
    retryUntil_ = link_.now() + kRetryLife;
    ++link_.record.mobCastRetry;
    Log::Info(
        "[ZARN_MOB] server tu choi CASTING o{} (chieu tu kich trung khung) -> gui lai 1 lan khi "
        "het khoa",
        cast.slot + 1);
}

void CastBuffer::MobRetryTick(const Sim::Unit& hero) {
    if (!retryCmd_) {
        return;
    }
    if (link_.now() > retryUntil_) {
        link_.Msg(kPressAgain, kBad);
        retryCmd_.reset();
        return;
    }
    const BtnState state = casts_.StatusOf(hero, retryCmd_->slot).state;
    // Cooldown holds the retry back too, whereas the buffered press above is returned in any state
    // but DISABLED.
    if (state == BtnState::DISABLED || state == BtnState::COOLDOWN) {
        return;
    }
    ++link_.record.mobCastRetrySent;
    Log::Info("[ZARN_MOB] GUI LAI o{}", retryCmd_->slot + 1);
    // The new sequence number is remembered, so that MobOnCastReject ignores a refusal of this
    // second try.
    retriedSeqs_.insert(casts_.Send(*std::exchange(retryCmd_, std::nullopt), "GUI LAI (CASTING)"));
}

}  // namespace Orvessa::Keepwright::Combat
