// How a feature talks with the server.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/digest.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "net/sender.hpp"
#include "session/events.hpp"
#include "session/input_lock.hpp"
#include "session/router.hpp"

namespace Orvessa::Keepwright {

/// Requests of one id, and their answers, each of which brings the feature's whole state.
///
///     inline FeatureChannel<ZarnForgeState> forge{RequestsID::FORGE, "[FORGE]"};
///
///     forge.Listen([](int operation, ZarnForgeState answer) {  // once, in an `Install`
///         forge.Keep(std::move(answer));
///         Redraw();
///     });
///     forge.Send(ForgeOperation::Merge, std::int64_t{times}, "", level);
///     if (forge.state) { ... }
///
/// A button that must not act twice takes the channel's `OrderLock` before it sends, and a request
/// that the server must not carry out twice ends with a `NewRequestId`.
template <class State>
class FeatureChannel {
public:
    /// `tag` begins the line that the log gets for each outcome. Without one, nothing is logged.
    explicit FeatureChannel(RequestsID id, std::string_view tag = "", OrderLock* lock = nullptr)
        : id_(id), tag_(tag), lock_(lock) {}

    /// Hears every answer, once it has been read whole. One that cannot be read is logged and
    /// dropped, and changes nothing. The operations in `unasked` answer no order.
    void Listen(std::function<void(int operation, State answer)> heard,
                std::vector<int> unasked = {}) const {
        AnswerRouter::Claim(id_, [id = id_, lock = lock_, heard = std::move(heard),
                                  unasked = std::move(unasked)](Packet& packet) {
            const int operation = packet.ReadInt();
            if (lock != nullptr) {
                lock->Answered({id, operation});
            }
            auto answer = ReadRecord<State>(packet);
            if (lock != nullptr && ReportsOutcome(answer) && !Includes(unasked, operation)) {
                lock->OutcomeArrived();
            }
            heard(operation, std::move(answer));
        });
    }

    /// Fields go out by their C++ type, as in `MakeMessage`.
    template <class Operation, class... Fields>
    void Send(Operation operation, const Fields&... fields) const {
        if (lock_ != nullptr) {
            lock_->Sent({id_, static_cast<int>(operation)});
        }
        SendRequest(id_, operation, fields...);
    }

    /// Replaces the state, and counts and logs the outcome if the answer reports one.
    void Keep(State answer) {
        state = std::move(answer);
        if (!ReportsOutcome(*state)) {
            return;
        }
        ++results;
        if (!tag_.empty()) {
            Log::Info("{} {} | {}", tag_, state->ok ? "OK" : "TU CHOI", state->message);
        }
    }

    OfAccount<State> state;  ///< the last one received; empty again when the account changes
    int results = 0;         ///< how many outcomes have come since the start of the process

private:
    static bool ReportsOutcome(const State& answer) {
        if constexpr (requires { answer.hasResult; }) {
            return answer.hasResult;
        } else {
            return true;
        }
    }

    RequestsID id_;
    std::string_view tag_;
    OrderLock* lock_;
};

/// The client's own id of one order, by which the server knows a repetition: that many random
/// lower-case hexadecimal digits.
inline std::string NewRequestId(std::size_t digits) {
    return ToHex(Digest::SecureRandom((digits + 1) / 2)).substr(0, digits);
}

// ---- What a deal changes outside the screen that made it

/// The town's count of the premium currency, which goes no higher than an int.
void ShowPremiumBalance(std::int64_t balance);

/// Asks at once for the town and for the hero's bag, after an answer to an action.
void RefreshBelongings();

}  // namespace Orvessa::Keepwright
