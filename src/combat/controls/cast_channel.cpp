/*
 * Takes a cast from button press to the simulation. StatusOf and PreCheck judge it here, Send
 * hands it out, and OnCmdsSent files it in pendingCast_ under its sequence number once a frame
 * carries it. OnServerAck takes it out again and either queues it in the battle or drops it. The
 * same map answers the questions about holding a button, the hero's steps or the whole field. The
 * simulation's own verdicts serve comparison and messages. Sequence numbers are the keys
 * throughout, so Reset has to run before a new battle reuses them.
 */
#include "combat/controls/cast_channel.hpp"

#include <algorithm>

#include "combat/agency.hpp"
#include "combat/controls/picking.hpp"
#include "core/log.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/figure/char_3d.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/hero/auto_cast.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

/// Seconds after which an unanswered cast no longer blocks its button, or the hero's steps.
constexpr float kButtonPatience = 2;
constexpr float kMovePatience = 1.5f;
/// Seconds for which the whole field waits for one.
constexpr float kFieldPatience = 0.5f;
// A remainder up to this counts as ready, so 0.04 s left does not refuse a press.
constexpr float kCooldownSlack = 0.05f;
// Tolerance for rounding in floats: a cost of 30 passes with a resource of 29.9995.
constexpr float kCostSlack = 0.001f;

float CooldownSeconds(const Answers::CommandAck& ack) {
    return static_cast<float>(ack.cooldownMilliseconds) / 1000.0f;
}

/// Near the hero or far.
bool CanAnybodyBeHealed(const Battle& sim) {
    return std::ranges::any_of(
        sim._units, [&](const Sim::Unit& unit) { return Sim::CanGainHealth(sim, unit); });
}

/// As the player counts. The server's slot may be any number.
std::int64_t SlotNumber(int slot) {
    // Widened before the addition, so that even the largest int does not overflow.
    return std::int64_t{slot} + 1;
}

}  // namespace

// sk24ReqT_ may keep its old time, because Sk24Pending looks at it only while sk24ReqSeq_ is at
// least 1.
void CastChannel::Reset() {
    pendingCast_.clear();
    cameLate_ = false;
    localRes_.clear();
    serverCdUntil_ = {};
    sk24ReqSeq_ = 0;
    sk24PredSeq_ = 0;
    counters = {};
}

// The first check that applies wins, so their order decides what the button says: a stunned hero
// without resource reads as stunned. PreCheck turns the state into a refusal code, which means
// that a new state or a changed order here also changes what is refused there.
SlotStatus CastChannel::StatusOf(const Sim::Unit& hero, int slot) const {
    using enum BtnState;
    using namespace Data::ZarnTarget;
    const Data::ZarnHeroSlot* skill = SlotOf(hero, slot);
    // The range test also protects the index into serverCdUntil_ further down.
    if (skill == nullptr || !InRange(slot, serverCdUntil_)) {
        return {.tag = link_.lacksWeapon(slot) ? "THIẾU VŨ KHÍ" : ""};
    }
    const Battle& sim = *link_.sim;
    if (SlotPending(slot)) {
        return {.state = DISABLED, .tag = "…"};
    }
    if (!hero.IsAlive() || hero.zarnStun > 0 || hero.zarnCastLock > 0) {
        return {.state = DISABLED, .tag = hero.zarnStun > 0 ? "CHOÁNG" : "VẬN CÔNG"};
    }
    // The longer wait counts. With 1.2 s left in the simulation, serverCdUntil_ at 10.0 and the
    // clock at 8.5, the button shows 1.5 s.
    const float left = std::max(sim.ZarnCooldownLeft(slot), serverCdUntil_[slot] - link_.now());
    if (left > kCooldownSlack) {
        return {.state = COOLDOWN, .cooldownLeft = left};
    }
    if (skill->cost > hero.zarnResource + kCostSlack) {
        return {.state = NO_RESOURCE, .tag = "HẾT NỘI LỰC"};
    }
    const int mode = skill->targetMode;
    if ((mode == AUTO_TARGET || mode == TARGET_ENEMY) && sim.ZarnPeekTarget(slot) < 0) {
        return {.state = INVALID_TARGET, .tag = "NGOÀI TẦM"};
    }
    // A negative index means that nobody was found. The tag then tells apart a hurt ally who is
    // too far away and a field where nobody can gain health.
    if (mode == TARGET_ALLY && sim.ZarnPeekAllyFor(slot) < 0) {
        return {.state = INVALID_TARGET,
                .tag = CanAnybodyBeHealed(sim) ? "NGOÀI TẦM" : "KHÔNG AI BỊ THƯƠNG"};
    }
    return {.state = READY};
}

// A missing target does not stop a cast here: INVALID_TARGET falls through to the default with
// READY, and the press goes out.
bool CastChannel::PreCheck(const Sim::Unit& hero, int slot) {
    // Runs before the status check, because the waiting cast would make the slot DISABLED and the
    // press would be refused with a message. This way a repeated press is merged silently.
    if (Sk24Slot(slot) && Sk24Pending()) {
        ++sk24Coalesced;
        Log::Info("[ZARN_HUD] PHA GIOI dang cho ACK seq={} -> GOP lan bam trung (khong gui)",
                  sk24ReqSeq_);
        return false;
    }
    const auto refuse = [&](int code) {
        Reject(slot, code, /*local=*/true);
        return false;
    };
    switch (StatusOf(hero, slot).state) {
        case BtnState::EMPTY:
            return refuse(Battle::ZARN_REJ_SLOT);
        // DISABLED also covers a cast still waiting for its verdict, which is refused as
        // ZARN_REJ_CASTING.
        case BtnState::DISABLED:
            return refuse(hero.zarnStun > 0 ? Battle::ZARN_REJ_CONTROLLED
                                            : Battle::ZARN_REJ_CASTING);
        case BtnState::NO_RESOURCE:
            return refuse(Battle::ZARN_REJ_RESOURCE);
        case BtnState::COOLDOWN:
            return refuse(Battle::ZARN_REJ_COOLDOWN);
        default:
            break;
    }
    // Only a warning. The press still goes out as a new command, so one lost answer cannot block
    // the slot for good.
    if (IsOverdue(slot)) {
        link_.Msg("Máy chủ chưa trả lời.", kBad);
    }
    return true;
}

// Nothing becomes pending here; that happens in OnCmdsSent, when a frame really carries the
// command.
int CastChannel::Send(const Data::ZarnCmd& cast, std::string_view path) {
    const int seq = link_.send(cast);
    ZARN_Agency::Lat("INPUT", seq, cast.type);
    ZARN_Agency::NoteSkill();
    // The figure is told before the signal is raised, since TouchArbiter::MobOnSend asks it at
    // once whether the hero is rooted.
    if (seq >= 1 && Sk24Slot(cast.slot)) {
        PredictCrescent(cast, seq);
    }
    Log::Info("[ZARN_HUD] RA CHIEU slot{} ({}) seq={} ngon {}", cast.slot + 1, path, seq, lastPtr);
    // Raised for a dropped command too, with -1, so listeners must check the number themselves.
    sent.Raise(cast, seq);
    return seq;
}

void CastChannel::Reject(int slot, int code, bool local) {
    rejected.Raise(slot);
    counters.localRejects += local ? 1 : 0;
    counters.lastReject = RejectName(code);
    // An empty slot whose skill only lacks its weapon gets a hint at the equipment instead of the
    // general text.
    const bool lacksWeapon = code == Battle::ZARN_REJ_SLOT && link_.lacksWeapon(slot);
    link_.Msg(lacksWeapon ? "Võ công cần vũ khí: xem TRANG BỊ" : std::string(RejectText(code)),
              kBad);
    Log::Info("[ZARN_HUD] TU CHOI slot{} {} ({})", SlotNumber(slot), counters.lastReject,
              local ? "chan truoc tai client, khong gui" : "mo phong");
}

void CastChannel::OnCmdsSent(int frame, std::span<const Data::ZarnCmd> commands) {
    using namespace Data::ZarnCmdType;
    for (const Data::ZarnCmd& command : commands) {
        ZARN_Agency::Lat("SENT", command.seq, command.type, frame);
        if (command.type == kCast) {
            // The moment and the slot's count of automatic casts are noted now. The first starts
            // every patience clock, the second lets Apply see whether the hero has cast by himself
            // in the meantime.
            pendingCast_[command.seq] = {.command = command,
                                         .frame = frame,
                                         .sentAt = link_.now(),
                                         .autoCasts = AutoCastsOf(command.slot)};
            ++counters.castsSent;
        }
        ++counters.cmdsSent;
        counters.movesSent += command.type == kSteer ? 1 : 0;
        counters.modesSent += command.type == kControlMode ? 1 : 0;
        Log::Info("[ZARN_HUD] GUI f={} seq={} type={} slot={} b={} g=({},{}) d=({},{})", frame,
                  command.seq, command.type, command.slot + 1, command.b, command.gx, command.gy,
                  command.dx, command.dy);
    }
}

void CastChannel::OnLocalAcks(std::span<const Sim::CastAck> verdicts) {
    for (const Sim::CastAck& verdict : verdicts) {
        localRes_[verdict.seq] = verdict.result;
    }
}

// Answers to commands that are not pending skip Apply and Drop, but still bring their cooldown and
// are counted.
void CastChannel::OnServerAck(const Answers::CommandAck& ack) {
    ZARN_Agency::Lat(ack.reason == 0 ? "ACK" : "ACK_REJ", ack.sequence, ack.slot, ack.serverFrame);
    if (ack.sequence == sk24ReqSeq_) {
        sk24ReqSeq_ = 0;
    }
    // Taking the entry out first means that a second answer to the same number cannot queue the
    // cast twice.
    if (const auto pending = pendingCast_.extract(ack.sequence)) {
        // A verdict after 0.6 s sets this, and HoldsBattle stays false until a later cast is
        // answered within 0.5 s.
        cameLate_ = !IsInTime(pending.mapped());
        if (ack.reason == 0) {
            Apply(pending.mapped(), ack);
        } else {
            Drop(pending.mapped().command, ack);
        }
    }
    AdoptCooldown(ack);
    Report(ack);
}

int CastChannel::AutoCastsOf(int slot) const {
    const bool isKnown = link_.sim && InRange(slot, link_.sim->stats.zarnAutoBySlot);
    return isKnown ? link_.sim->stats.zarnAutoBySlot[slot] : 0;
}

void CastChannel::Apply(const PendingCast& pending, const Answers::CommandAck& ack) {
    Data::ZarnCmd cast = pending.command;
    if (!link_.sim || link_.sim->end) {
        return;
    }
    // With 3 automatic casts at sending and 4 now, queueing this one would make two casts here
    // against one on the server.
    if (AutoCastsOf(cast.slot) != pending.autoCasts) {
        // The server's hero has cast once, at the player's word; this one did so by itself.
        Log::Info("[ZARN_HUD] slot{} da tu ra chieu trong luc cho ACK seq={}",
                  SlotNumber(cast.slot), ack.sequence);
        return;
    }
    cast.srvOk = true;
    link_.sim->ZarnQueueCmd(cast);
    ++castsAppliedAfterAck;
    Log::Info("[ZARN_HUD] AP LENH SAU ACK seq={} slot={} f_server={} f_client={}", ack.sequence,
              SlotNumber(ack.slot), ack.serverFrame, link_.sim->frameCount);
}

void CastChannel::Drop(const Data::ZarnCmd& cast, const Answers::CommandAck& ack) {
    dropped.Raise(cast, ack.reason);
    // The number must match the predicted cast, or a late refusal of an older one would break off
    // the swing of a newer one.
    if (ChargedCrescent* const crescent = CrescentOf(cast.slot);
        crescent != nullptr && ack.sequence == sk24PredSeq_) {
        crescent->Sk24Reject();
    }
    ++castsDroppedReject;
    if (InRange(ack.slot, serverCdUntil_)) {
        // Assigned outright, so a refusal can also shorten a wait. AdoptCooldown runs next and, at
        // the same clock time, cannot raise the value.
        serverCdUntil_[ack.slot] = link_.now() + CooldownSeconds(ack);
    }
    Log::Info(
        "[ZARN_HUD] BO LENH (server tu choi) seq={} — KHONG VFX / KHONG trung / KHONG hoi chieu "
        "gia",
        ack.sequence);
}

void CastChannel::AdoptCooldown(const Answers::CommandAck& ack) {
    if (!InRange(ack.slot, serverCdUntil_)) {
        return;
    }
    // The frames played here since the verdict have already used up some of it.
    const std::int64_t lag = link_.sim ? std::int64_t{link_.sim->frameCount} - ack.serverFrame : 0;
    // The product is in seconds, so the factor acts as the length of one frame. A server ahead of
    // this battle gives a negative lag, which counts as none.
    const float usedUp = Data::battleFrameRate * std::max(0.0f, static_cast<float>(lag));
    float& until = serverCdUntil_[ack.slot];
    // With 3 s of cooldown and 0.2 s used up, the slot opens in 2.8 s, unless a later time already
    // stands.
    until = std::max(until, link_.now() + CooldownSeconds(ack) - usedUp);
}

void CastChannel::Report(const Answers::CommandAck& ack) {
    const bool accepted = ack.reason == 0;
    const auto local = localRes_.find(ack.sequence);
    const bool judgedHere = local != localRes_.end();
    const bool refusedHere = judgedHere && local->second != 0;
    const std::string name(RejectName(ack.reason));

    // Counts when exactly one side refused: accepted there but refused here, or the reverse.
    // Without a local verdict nothing is compared.
    counters.ackMismatch += judgedHere && accepted == refusedHere ? 1 : 0;
    ++(accepted ? counters.acksOk : counters.acksReject);
    if (!accepted) {
        // A reason without a name is kept as its number.
        counters.lastReject = name.empty() ? std::to_string(ack.reason) : name;
    }
    const std::string_view foreseen = refusedHere ? " du_doan=REJECT" : " du_doan=OK";
    Log::Info("[ZARN_HUD] SERVER_ACK seq={} slot={} {} cdLeftMs={} f={}{}", ack.sequence,
              SlotNumber(ack.slot), accepted ? "OK" : "REJECT " + name, ack.cooldownMilliseconds,
              ack.serverFrame, judgedHere ? foreseen : "");
    // The player hears of the server's refusal unless the simulation refused the same cast as
    // well.
    if (!accepted && !refusedHere) {
        link_.Msg(fmt::format("Máy chủ từ chối: {}", RejectText(ack.reason)), kBad);
    }
}

// Complements IsOverdue: at exactly 2 s a cast is still pending, just after that it is overdue.
bool CastChannel::SlotPending(int slot) const {
    return std::ranges::any_of(pendingCast_, [&](const auto& entry) {
        const PendingCast& cast = entry.second;
        return cast.command.slot == slot && link_.now() - cast.sentAt <= kButtonPatience;
    });
}

bool CastChannel::IsOverdue(int slot) const {
    return std::ranges::any_of(pendingCast_, [&](const auto& entry) {
        const PendingCast& cast = entry.second;
        return cast.command.slot == slot && link_.now() - cast.sentAt > kButtonPatience;
    });
}

bool CastChannel::HoldsMovement() const {
    return std::ranges::any_of(pendingCast_, [&](const auto& entry) {
        return link_.now() - entry.second.sentAt < kMovePatience;
    });
}

// If a cast is due in frame 121 and the battle stands at 120, the field waits until the verdict
// removes the entry or 0.5 s have passed. One overdue cast lifts the hold for all of them. With
// nothing pending the second test fails, so the battle is read only while a cast waits, and must
// be attached then.
bool CastChannel::HoldsBattle() const {
    const auto isInTime = [&](const auto& entry) { return IsInTime(entry.second); };
    const auto isNext = [&](const auto& entry) {
        return entry.second.frame > link_.sim->frameCount;
    };
    return !cameLate_ && std::ranges::all_of(pendingCast_, isInTime) &&
           std::ranges::any_of(pendingCast_, isNext);
}

bool CastChannel::IsInTime(const PendingCast& cast) const {
    return link_.now() - cast.sentAt < kFieldPatience;
}

bool CastChannel::Sk24Slot(int slot) const {
    const Data::ZarnHeroSlot* skill = link_.Hero() ? SlotOf(*link_.Hero(), slot) : nullptr;
    return skill != nullptr && skill->skillId == Sim::kCrescentSkill && ZARN_Char3D::SK24();
}

// The pointer is borrowed from the figure's layers, so it is fetched anew for each use and not
// kept.
ChargedCrescent* CastChannel::CrescentOf(int slot) const {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    return hero && Sk24Slot(slot) ? hero->Layers().crescent.get() : nullptr;
}

void CastChannel::PredictCrescent(const Data::ZarnCmd& cast, int seq) {
    // Noted even without a figure, because Sk24Pending merges further presses by this number.
    sk24ReqSeq_ = seq;
    sk24ReqT_ = link_.now();
    ChargedCrescent* const crescent = CrescentOf(cast.slot);
    if (crescent == nullptr) {
        return;
    }
    // The command holds thousandths, so (600, 800) becomes (0.6, 0.8). Subtracting the world
    // position of the origin leaves a pure direction.
    const Vec3 direction = BattleToWorld(Vec2(cast.dx, cast.dy) / 1000.0f) - BattleToWorld({0, 0});
    // If the figure declines while the guard is on, the old number stays, and a refusal of this
    // cast leaves the figure alone.
    if (crescent->Sk24Predict(direction) || !CrescentOptions::SK24GUARD()) {
        sk24PredSeq_ = seq;
    }
}

bool CastChannel::Sk24Pending() const {
    return CrescentOptions::SK24GUARD() && sk24ReqSeq_ >= 1 &&
           link_.now() - sk24ReqT_ < kButtonPatience;
}

}  // namespace Orvessa::Keepwright::Combat
