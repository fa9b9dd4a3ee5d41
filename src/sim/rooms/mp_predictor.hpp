// What the client of a room foretells until the server has spoken: its own hero, and the server's
// clock.
#pragma once

#include <deque>

#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

/// What a snapshot says of the own hero.
struct MpVerdict {
    int ack = 0;  ///< the last input that the server has applied
    ZarnMpCore::Mover mover;
    bool dead = false;
};

/// The player's own hero. Each input moves `pred` at once. A snapshot puts it where the server has
/// it and replays the inputs that are still under way. A small difference is left in `visOff`,
/// which drawing lets fade; a large one shows at once.
class MpPredictor {
public:
    /// An input that the server has not yet acknowledged.
    struct Sent {
        int seq = 0;
        ZarnMpCore::Input input;
        float px = 0.0f;  ///< where it took the hero
        float pz = 0.0f;
    };

    static constexpr int kMostPending = 200;
    static constexpr float kSnapDistance = 2.5f;   ///< a longer way is jumped
    static constexpr float kCorrection = 0.02f;    ///< a larger error counts as a correction
    static constexpr float kBigCorrection = 0.3f;  ///< an error above this, as a big one

    ZarnMpCore::Mover pred;
    MpPoint predPrev;  ///< before the last input, for drawing between two inputs
    MpPoint predCur;   ///< after the last input
    MpPoint visOff;    ///< what is left of a correction
    std::deque<Sent> pending;
    bool myDead = false;
    bool resyncNext = true;  ///< the next snapshot is taken as it is

    int corrections = 0;
    int bigCorrections = 0;
    int resyncs = 0;

    /// Applies an input, and gives what it has `Fired`. A dead hero stays where it is.
    int Apply(int seq, ZarnMpCore::Input input, const ZarnMpGrid* grid);

    /// Forgets the inputs that `ack` covers. Gives how far off the hero was after the last of
    /// them, in metres; -1 when that input is not pending.
    float Acknowledge(int ack, MpPoint serverPlace);

    /// Takes the server's mover. `error` is what `Acknowledge` gave. True when it counts as a
    /// correction.
    bool OwnApply(const MpVerdict& verdict, float error, const ZarnMpGrid* grid);

    /// After a JOINED: whatever was sent before it is void.
    void Resync();
};

/// The server's clock. Works from the answers to pings; until one has come, from the snapshots.
/// Times are in milliseconds; "local" is the client's own clock.
class MpServerClock {
public:
    float rttLast = 0.0f;     ///< the last round trip
    float rttMin = 9999.0f;   ///< the shortest
    bool haveOffset = false;  ///< an answer has come

    /// The server's time at a moment of the local clock.
    double At(double local) const { return local + offset_; }

    /// A moment of the local clock as a ping carries it: it begins anew every 49 days.
    static std::int32_t OnWire(double local);

    void TakeSnapshot(double server, double local);
    /// The answer to a ping that was sent at `sent`, a moment as on the wire. False when it is too
    /// old to tell anything.
    bool TakeAnswer(std::int32_t sent, double server, double local);

    /// The server's clock may have begun anew.
    void Forget();

private:
    struct Sample {
        double local = 0.0;
        double offset = 0.0;
        double roundTrip = 0.0;
    };

    double offset_ = 0.0;  ///< the server's clock less the local one
    std::deque<Sample> offSamples_;
};

}  // namespace Orvessa::Keepwright
