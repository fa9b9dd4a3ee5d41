// The table of a room's heroes, and its objective, as the snapshots tell them.
#pragma once

#include <map>

#include "realtime/entities/entity.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpEntities {
public:
    explicit MpEntities(ZARN_MpLab& lab) : lab_(lab) {}

    std::map<int, Ent> ents;  ///< by number
    RoomObjective objective;
    /// A snapshot may leave out heroes who are far away; only one with names lists them all. Set by
    /// the modes that need it.
    bool mayListSome = false;

    /// Null for the number of nobody.
    Ent* Find(int ent);

    /// What follows the own mover in a snapshot.
    void ParseRest(Packet& packet, int serverMs);
    void DropEnt(int ent);
    void Clear();

private:
    void TakeEntities(const std::vector<RoomEntity>& entities, int serverMs);
    void DropAbsent();
    void TakeNames(const std::vector<RoomName>& names);
    void ReadTails(Packet& packet, int serverMs);

    ZARN_MpLab& lab_;
    std::vector<int> seen_;  ///< in the current snapshot
};

}  // namespace Orvessa::Keepwright
