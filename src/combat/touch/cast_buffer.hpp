// On touch, a skill pressed while another still plays is not lost: it is held back until the hero
// is free, or, if the server was the one to find the hero busy, sent once more.
#pragma once

#include <optional>
#include <set>

#include "combat/controls/cast_channel.hpp"

namespace Orvessa::Keepwright::Combat {

/// The press of a skill, as the player gave it.
struct SkillPress {
    int slot = 0;
    bool aimed = false;
    Vec2 aimDir{0};
    float aimDist01 = 1;
};

class CastBuffer {
public:
    CastBuffer(HeroLink& link, CastChannel& casts) : link_(link), casts_(casts) {}

    void Reset();

    /// True when the press is held back, in place of any earlier one, or is taken as part of the
    /// one whose cast is on its way.
    bool MobTryBuffer(const Sim::Unit& hero, const SkillPress& press);
    /// Every frame: the press that was held back, once it can go.
    std::optional<SkillPress> MobBufferTick(const Sim::Unit& hero);

    void MobOnCastReject(const Data::ZarnCmd& cast, int reason);
    /// Every frame: sends the refused cast again, once it can go.
    void MobRetryTick(const Sim::Unit& hero);

private:
    HeroLink& link_;
    CastChannel& casts_;
    std::optional<SkillPress> buffered_;
    float bufUntil_ = 0;
    std::optional<Data::ZarnCmd> retryCmd_;
    float retryUntil_ = 0;
    std::set<int> retriedSeqs_;  ///< of the second tries, which get no third
};

}  // namespace Orvessa::Keepwright::Combat
