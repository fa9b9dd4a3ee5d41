// Tells one player of the villages: how each is laid out, which walls have fallen, and its health.
#pragma once

#include "net/wire/packet.hpp"
#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server {

/// Whose village it is. The number rises when players have to build it anew.
struct VillageTitle {
    std::string name;
    int version = 0;  ///< of one that nobody has moved into
};

class VillageReports {
public:
    /// Writes what is due in this tick. `mine` is the player's own village, which comes first.
    void Write(const Kharu::War& war, const std::vector<VillageTitle>& titles, int mine,
               Packet& snapshot);

private:
    /// What the player has been told of a village.
    struct Told {
        int version = 0;
        int walls = 0;  ///< of those that have fallen
        // When, in seconds of the war.
        double layout = -1e9;
        double health = -1e9;
    };

    void WriteLayout(const Kharu::War& war, const VillageTitle& title, int village, bool isMine,
                     Packet& snapshot);
    void WriteWalls(const Kharu::War& war, int village, Packet& snapshot);
    void WriteHealth(const Kharu::War& war, int village, Packet& snapshot);

    std::vector<Told> told_;
    int next_ = 0;  ///< whose health is told in any case
    int ticks_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
