// Which squads a side sees, and where it is fought: what the minimap and the army's cards show.
#pragma once

#include "net/wire/rooms/war.hpp"
#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server {

class WarOverview {
public:
    /// Looks round for both sides.
    void Update(const Kharu::War& war);

    /// What one player sees: its own squads first, then its side's and the enemies that the side
    /// sees.
    WarOverviewTail SquadsFor(const Kharu::War& war, int lord) const;
    /// Who commands the squads in that tail.
    static WarOwnersTail OwnersOf(const Kharu::War& war, const WarOverviewTail& squads);
    static WarCartsTail CartsOf(const Kharu::War& war);

private:
    struct Sighting {
        int squad = 0;
        MpPoint at;
        std::array<bool, 2> seenBy{};
    };
    std::vector<Sighting> squads_;
    std::vector<MpPoint> fights_;
};

}  // namespace Orvessa::Keepwright::Server
