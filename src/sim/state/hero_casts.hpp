// The records that the hero's casts and hits pass through.
#pragma once

#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

/// An accepted cast that waits for its hit frame.
struct ZarnPending {
    int hero = -1;
    int slot = 0;
    int hitFrame = 0;
    int mode = 0;  ///< the slot's target mode
    int building = -1;
    int ally = -1;
    BattleVector2 origin;
    BattleVector2 point;
    BattleVector2 dir{1.0f, 0.0f};
};

/// The battle's own verdict on one cast command.
struct CastAck {
    int seq = 0;
    int slot = 0;
    int result = 0;  ///< 0, or why it was refused
    int cooldownMs = 0;
    int frame = 0;

    bool operator==(const CastAck&) const = default;
};

/// A hit that the elements changed.
struct ZarnElemHit {
    bool onUnit = false;
    int index = 0;
    int rel = 0;           ///< 1: the attacker overcomes; -1: it is overcome
    float baseDmg = 0.0f;  ///< before the elements
    float delta = 0.0f;    ///< their change to the damage really dealt
    int kind = 0;          ///< a `Data::ZarnHitKind`
    int atkElem = 0;
    int defElem = 0;
};

}  // namespace Orvessa::Keepwright::Sim
