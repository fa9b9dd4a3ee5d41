// Where the entities of a room are drawn, and when their acts are.
#pragma once

#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;
class MpSamples;
struct Ent;

/// The own hero stands where it is foretold. All others run a little behind the server's clock,
/// between two snapshots that have already come.
class MpMotion {
public:
    static constexpr double INTERP_MS = 100.0;

    explicit MpMotion(ZARN_MpLab& lab) : lab_(lab) {}

    /// How far behind the server's clock something is drawn that may be told of only now and then.
    static double DelayOf(const MpSamples& samples);

    int extrapFrames = 0;  ///< entities that had to wait for a snapshot, summed over the frames
    int teleports = 0;     ///< jumps that a player would notice

    /// Once a frame, after its input ticks. `dt` is in real seconds.
    void PlaceAll(float dt);

private:
    void PlaceOwn(Ent& own);
    void PlaceOther(Ent& entity, float dt);
    void NoticeJump(const Ent& entity, float dt);
    void LogPlaces();

    ZARN_MpLab& lab_;
    double lastPosLogMs_ = 0.0;
};

/// What the other heroes do, held back until the delayed picture of them has come so far.
class MpRemoteActs {
public:
    explicit MpRemoteActs(ZARN_MpLab& lab) : lab_(lab) {}

    /// Ignores events that are no acts, and the own hero's, which was shown at the press.
    void Take(const RoomEvent& event, int serverMs);
    /// Once a frame, before the entities are placed.
    void ReplayDue();
    /// Forgets what is held back.
    void Clear();

private:
    struct Waiting {
        double dueMs = 0.0;  ///< the server's clock
        double beganMs = 0.0;
        MpAct act;
    };

    void Begin(const Waiting& waiting);

    ZARN_MpLab& lab_;
    std::vector<Waiting> pendingRemoteActs_;
    std::vector<Waiting> pendingStrikes_;
};

}  // namespace Orvessa::Keepwright
