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

/// What only the player is told of the own hero.
class MpOwnStatus : public MpLayer {
public:
    using MpLayer::MpLayer;

    int mySlw = 0;  ///< ticks of a slow left
    int myTrSt = 0;
    std::string myTrCode;

private:
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    /// A snapshot without the tail means no slow.
    void CompleteMover(ZarnMpCore::Mover& mover) override { mover.slw = std::exchange(mySlw, 0); }
};

}  // namespace Orvessa::Keepwright
