// The road of a cast: checked here, sent, held until the server's verdict, and only then played.
#pragma once

#include <array>
#include <map>
#include <span>

#include "combat/controls/hero_link.hpp"
#include "core/signal.hpp"
#include "session/answers/battle.hpp"

namespace Orvessa::Keepwright {

class ChargedCrescent;

}

namespace Orvessa::Keepwright::Combat {

/// What was sent in one battle, and how it was answered.
struct CommandCounters {
    int cmdsSent = 0;
    int castsSent = 0;
    int movesSent = 0;
    int modesSent = 0;
    int acksOk = 0;
    int acksReject = 0;
    int ackMismatch = 0;  ///< the server and the local simulation disagreed
    int localRejects = 0;
    std::string lastReject{};
};

class CastChannel {
public:
    explicit CastChannel(HeroLink& link) : link_(link) {}

    /// For a new battle, whose sequence numbers start again.
    void Reset();

    SlotStatus StatusOf(const Sim::Unit& hero, int slot) const;
    /// Whether the slot may be cast now. If not, the player is told why.
    bool PreCheck(const Sim::Unit& hero, int slot);
    /// `path` names the input for the log. Gives the cast's sequence number.
    int Send(const Data::ZarnCmd& cast, std::string_view path);
    /// `local` is a refusal before sending; otherwise it was the simulation's.
    void Reject(int slot, int code, bool local);

    void OnCmdsSent(int frame, std::span<const Data::ZarnCmd> commands);
    void OnLocalAcks(std::span<const Sim::CastAck> verdicts);
    void OnServerAck(const Answers::CommandAck& ack);

    /// The slot holds the charged crescent, and figures have a layer for it.
    bool Sk24Slot(int slot) const;
    /// That layer of the player's figure; null for any other slot, and without a figure.
    ChargedCrescent* CrescentOf(int slot) const;
    bool SlotPending(int slot) const;
    /// A cast is on its way that will probably root the hero.
    bool HoldsMovement() const;
    /// The next frame carries a cast without a verdict. None waits while one is overdue, nor after
    /// one that came late.
    bool HoldsBattle() const;

    Signal<const Data::ZarnCmd&, int> sent;  ///< with its sequence number
    Signal<int> rejected;                    ///< with the slot
    /// The server has refused this cast, for that reason.
    Signal<const Data::ZarnCmd&, int> dropped;

    int lastPtr = 0;  ///< the last pointer that pressed a button, for the log
    CommandCounters counters;
    int castsAppliedAfterAck = 0;
    int castsDroppedReject = 0;
    int sk24Coalesced = 0;  ///< presses merged into a charged crescent that was on its way

private:
    struct PendingCast {
        Data::ZarnCmd command;
        int frame = 0;  ///< the one that carried it
        float sentAt = 0;
        int autoCasts = 0;  ///< of the slot, by then
    };

    bool IsInTime(const PendingCast& cast) const;
    void PredictCrescent(const Data::ZarnCmd& cast, int seq);
    bool Sk24Pending() const;
    int AutoCastsOf(int slot) const;
    /// The server has not answered an earlier cast for longer than its button waits.
    bool IsOverdue(int slot) const;
    void Apply(const PendingCast& pending, const Answers::CommandAck& ack);
    void Drop(const Data::ZarnCmd& cast, const Answers::CommandAck& ack);
    void AdoptCooldown(const Answers::CommandAck& ack);
    void Report(const Answers::CommandAck& ack);

    HeroLink& link_;
    std::map<int, PendingCast> pendingCast_;  ///< by sequence number
    bool cameLate_ = false;                   ///< the last verdict on one of them
    std::map<int, int> localRes_;             ///< the simulation's verdicts, likewise
    std::array<float, Sim::kHeroSlots> serverCdUntil_{};
    int sk24ReqSeq_ = 0;  ///< the unanswered charged crescent
    float sk24ReqT_ = -99;
    int sk24PredSeq_ = 0;  ///< the one that the figure swings for
};

}  // namespace Orvessa::Keepwright::Combat
