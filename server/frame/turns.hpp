// Shares the server's one thread among those who send requests.
#pragma once

#include <cstdint>
#include <map>

namespace Orvessa::Keepwright::Server {

/// Whoever has used less processor time than the others goes first, so that a player who asks for
/// little does not wait for all who ask for much. A newcomer begins where somebody with an equal
/// share of the time would be by now: that goes on with every request served, so those who have
/// waited pass in front of all who come later. After a dear request its sender rests. Times are in
/// seconds.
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

    /// The place of a connection that begins to wait.
    double Reached() const { return reached_; }
    bool IsResting(const Sender& sender, double now) const;
    /// The smallest goes first.
    double PlaceOf(const Sender& sender) const;
    /// A request was served, which has just ended. `sharers` had one that could be served, the
    /// sender among them. Gives the place of its connections that have more.
    double Charge(const Sender& sender, double processorSeconds, double now, int sharers);
    /// Counts what was served for somebody else against this sender, too.
    double Burden(const Sender& sender, double processorSeconds, double now);

private:
    void Forget(double now);

    std::map<std::int64_t, double> places_;  ///< of users who have gone ahead of the others
    std::map<std::int64_t, double> restsUntil_;
    double reached_ = 0.0;
};

/// What the calling thread has used so far.
double ProcessorSeconds();

}  // namespace Orvessa::Keepwright::Server
