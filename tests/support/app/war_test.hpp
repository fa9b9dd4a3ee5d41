// The whole game in a war of the real server.
#pragma once

#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {

class WarTest : public GameTest {
protected:
    /// By the icon at home and the practice button. Returns when the player sees the war.
    void EnterWar(std::vector<std::string> options = {});
    /// On the server, at the next tick.
    void EndWar();
    static void AwaitWar();

    static Keepwright::MpWar& War();
    static Keepwright::MpWarVillages& Villages();
    /// The camera stays over that point of the map.
    static void LookAt(Keepwright::MpPoint place);

    /// As if the server had added it to a snapshot.
    template <class Tail>
    static void Tell(const Tail& tail) {
        Keepwright::Packet packet = Snapshot();
        tail.Write(packet);
        Keepwright::Player::instanse->ReceivedPaket(packet);
    }

private:
    static std::size_t BuiltVillages();
    /// Without tails.
    static Keepwright::Packet Snapshot();
};

}  // namespace Orvessa::Testing
