// A spell on the field.
#pragma once

#include "data/spell.hpp"
#include "sim/state/callbacks.hpp"

namespace Orvessa::Keepwright::Sim {

struct Spell {
    Data::Spell spell;  ///< its `server` row is always filled
    SpellCallbacks callbacks;
    BattleVector2 position;
    bool done = false;
    int palsesDone = 0;  ///< pulses so far
    double palsesTimer = 0.0;

    const Data::ServerSpell& Row() const { return *spell.server; }
    BattleVector2 positionOnGrid() const { return WithoutBorder(position); }
    bool IsActive(Data::SpellID kind) const { return !done && spell.id == kind; }
    bool Covers(BattleVector2 point) const {
        return position.DistanceTo(point) <= Row().radius * kCell;
    }
};

}  // namespace Orvessa::Keepwright::Sim
