// The server's clock, as the client of a room estimates it.
#pragma once

#include <deque>

namespace Orvessa::Keepwright {

/// Works from the answers to pings; until one has come, from the snapshots. Times are in
/// milliseconds; "local" is the client's own clock.
class MpServerClock {
public:
    float rttLast = 0.0f;     ///< the last round trip
    float rttMin = 9999.0f;   ///< the shortest
    bool haveOffset = false;  ///< an answer has come

    /// The server's time at a moment of the local clock.
    double At(double local) const { return local + offset_; }

    void TakeSnapshot(double server, double local);
    /// The answer to a ping that was sent at `sent`. False when it is too old to tell anything.
    bool TakeAnswer(double sent, double server, double local);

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
