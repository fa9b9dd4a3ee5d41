// Shares the server's one thread among those who send requests.
#pragma once

#include <cstdint>
#include <map>

namespace Orvessa::Keepwright::Server {

/// Whoever has used less processor time than the others goes first, so that a player who asks for
/// little does not wait for all who ask for much. A newcomer begins where the last one served did,
/// or a little behind him if he was new, too: so no crowd of newcomers can hold up whoever was
/// served before. After a dear request its sender rests. Times are in seconds.
class Turns {
public:
    /// Who sends a request.
    struct Sender {
        std::int64_t user = 0;    ///< whose share of the time it takes
        std::int64_t rester = 0;  ///< who rests if it is dear; 0 for nobody
        double since = 0.0;       ///< the place of its connection, which waits from there on
    };

    static constexpr double kDear = 0.020;
    static constexpr double kRestForEach = 4.0;  ///< second of a dear request
    static constexpr double kLongestRest = 1.0;
    /// So much of the time that a newcomer uses counts against those who come after him.
    static constexpr double kStep = 1.0 / 32.0;

    /// The place of a connection that begins to wait.
    double Reached() const;
    bool IsResting(const Sender& sender, double now) const;
    /// The smallest goes first.
    double PlaceOf(const Sender& sender) const;
    /// A request was served, which has just ended. Gives the place of its connection if that has
    /// more.
    double Charge(const Sender& sender, double processorSeconds, double now);
    /// Counts what was served for somebody else against this sender, too.
    double Burden(const Sender& sender, double processorSeconds, double now);

private:
    void Forget(double now);

    std::map<std::int64_t, double> places_;  ///< of users who have gone ahead of the others
    std::map<std::int64_t, double> restsUntil_;
    double served_ = 0.0;  ///< the place of whoever was served last
    double newest_ = 0.0;  ///< where the next newcomer begins, if that is further back
};

/// What the calling thread has used so far.
double ProcessorSeconds();

}  // namespace Orvessa::Keepwright::Server
