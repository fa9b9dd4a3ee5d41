// A room's client without a screen, at the far end of a bad line.
#pragma once

#include <deque>

#include "core/random.hpp"
#include "server/rooms/room.hpp"
#include "sim/rooms/mp_predictor.hpp"

namespace Orvessa::Testing {

/// Passes what follows the own state in a snapshot, up to the mode's tails.
void SkipToTails(Keepwright::Packet& snapshot);

/// Carries packets one way, in order, as TCP does: late, and now and then not at all for a while.
class SlowLine {
public:
    explicit SlowLine(std::uint64_t seed) : random_(seed) {}

    void Send(int nowMs, Keepwright::Packet packet);
    /// The next packet that has arrived by now.
    std::optional<Keepwright::Packet> Receive(int nowMs);

private:
    struct UnderWay {
        int arrivesMs = 0;
        Keepwright::Packet packet;
    };

    Random random_;
    std::deque<UnderWay> packets_;
    int stallEndsMs_ = 0;
};

/// One player in a room. Both ends run at their own pace, by one simulated clock.
class DistantPlayer {
public:
    DistantPlayer(Keepwright::Server::Room& room, std::uint64_t seed);

    /// What the player does in each tick of the controls.
    std::function<Keepwright::ZarnMpCore::Input(int tick)> controls;
    /// Inputs that are applied here but never leave.
    int inputsToLose = 0;
    /// The share of the snapshots that is lost.
    float snapshotLoss = 0.0f;
    /// What the player knows of the ground. Usually what the room does.
    const Keepwright::ZarnMpGrid* grid;
    /// The mode's tails, from the first tag on. They may tell more of the mover.
    std::function<void(Keepwright::Packet& tails, Keepwright::ZarnMpCore::Mover& mover)> readTails =
        [](Keepwright::Packet&, Keepwright::ZarnMpCore::Mover&) {};

    void Play(int ticks);

    Keepwright::MpPredictor hero;
    int nowMs = 0;
    int acknowledged = 0;  ///< inputs whose outcome both ends could compare
    int differences = 0;   ///< of those, the ones that came out differently
    int lastDifferenceMs = 0;

private:
    void PressControls();
    void Take(Keepwright::Packet snapshot);
    void RunServer();

    static constexpr int kPeer = 7;

    Keepwright::Server::Room& room_;
    Random random_;
    SlowLine toServer_;
    SlowLine toClient_;
    int tick_ = 0;
    int seq_ = 0;
};

}  // namespace Orvessa::Testing
