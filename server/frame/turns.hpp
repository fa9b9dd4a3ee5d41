// Shares the server's one thread among those who send requests.
#pragma once

#include <cstdint>
#include <map>

namespace Orvessa::Keepwright::Server {

/// Whoever has used less processor time than the others goes first, so that a player who asks for
/// little does not wait for all who ask for much. After a dear request its sender rests. Times are
/// in seconds.
class Turns {
public:
    /// Who sends a request.
    struct Sender {
        std::int64_t user = 0;    ///< whose share of the time it takes
        std::int64_t rester = 0;  ///< who rests if it is dear; 0 for nobody
    };

    static constexpr double kDear = 0.020;
    static constexpr double kRestForEach = 4.0;  ///< second of a dear request
    static constexpr double kLongestRest = 1.0;

    bool IsResting(const Sender& sender, double now) const;
    /// The smallest goes first.
    double PlaceOf(const Sender& sender) const;
    /// A request was served, which has just ended.
    void Charge(const Sender& sender, double processorSeconds, double now);

private:
    void Forget(double now);

    std::map<std::int64_t, double> places_;  ///< of users who have gone ahead of the others
    std::map<std::int64_t, double> restsUntil_;
    double served_ = 0.0;  ///< the place of whoever was served last
};

/// What the calling thread has used so far.
double ProcessorSeconds();

}  // namespace Orvessa::Keepwright::Server
