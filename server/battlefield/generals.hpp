// The two generals. While one is away, the hall that he guards can be attacked.
#pragma once

#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {

/// A blow on the ground that has been announced.
struct BfSlam {
    MpPoint place;
    int ticks = 0;  ///< until it lands
};

class BfGenerals {
public:
    void Advance(Battleground& ground, Field& field);
    /// Reads the falls of this tick.
    void Mourn(Battleground& ground);

    bool IsAway(int team) const { return posts_.at(team).awayTicks > 0; }
    int AwayTicks(int team) const { return posts_.at(team).awayTicks; }
    /// What a team's general is about to strike.
    const std::optional<BfSlam>& SlamOf(int team) const { return posts_.at(team).slam; }

private:
    struct Post {
        int soldier = 0;  ///< the general's id; 0 before he has come
        int awayTicks = 0;
        int slamCoolTicks = 0;
        std::optional<BfSlam> slam{};
    };

    void Return(Battleground& ground, int team);
    void Fight(Battleground& ground, Field& field, Post& post, BfSoldier& general);
    static void Land(Battleground& ground, Field& field, const BfSlam& slam, int team);

    std::array<Post, 2> posts_;
};

}  // namespace Orvessa::Keepwright::Server
