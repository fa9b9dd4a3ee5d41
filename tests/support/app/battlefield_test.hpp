// The whole game on a battlefield of the real server.
#pragma once

#include "realtime/battlefield/battlefield.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {

class BattlefieldTest : public GameTest {
public:
    /// Returns when the player sees the battlefield.
    void EnterBattlefield(std::vector<std::string> options = {});

    static Keepwright::BfMatch& Match();
    /// The camera stays there.
    static void LookAt(Vec3 place);
    /// As if the server had said so after its last tail.
    static void Tell(Keepwright::BfTail tail);
    /// Puts soldiers of both sides, all kinds in turn, into a square of that side length.
    static void Gather(int soldiers, Vec3 middle, float side);
};

}  // namespace Orvessa::Testing
