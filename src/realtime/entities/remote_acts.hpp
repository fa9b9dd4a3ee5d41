// What the other heroes do, held back until the delayed picture of them has come so far.
#pragma once

#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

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
