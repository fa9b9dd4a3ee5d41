// Requests that change what players own: how they are read, done once and answered.
#pragma once

#include "core/parse.hpp"
#include "server/frame/request.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {

/// What became of an order. A refusal changes nothing.
struct OrderResult {
    bool ok = false;
    std::string message;
};
RECORD(OrderResult, ok, message);

inline OrderResult Refused(std::string message) {
    return {.message = std::move(message)};
}
inline OrderResult Done(std::string message) {
    return {.ok = true, .message = std::move(message)};
}

/// Puts it into the state that answers the order. Nothing for a mere look.
template <class Result, class State>
void Report(const std::optional<Result>& outcome, State& state) {
    if (outcome) {
        state.hasResult = true;
        state.ok = outcome->ok;
        state.message = outcome->message;
    }
}

/// From here on, a text that no screen lets a player write throws when it is read.
inline void LimitTexts(Packet& packet) {
    constexpr std::int32_t kLongest = 256;  // bytes
    packet.LimitTexts(kLongest);
}

/// The usual shape of a market request: an operation, and three strings whose meaning is its own.
struct Order {
    int operation = 0;
    std::string a;
    std::string b;
    std::string c;

    static Order ReadFrom(Packet& packet) {
        LimitTexts(packet);
        return {.operation = packet.ReadInt(),
                .a = packet.ReadString(),
                .b = packet.ReadString(),
                .c = packet.ReadString()};
    }
};

/// An id from outside, or 0, which nothing has.
inline std::int64_t IdIn(std::string_view text) {
    return Parse::Int64(text).value_or(0);
}

/// Item ids with commas between.
std::vector<std::int64_t> IdsIn(std::string_view text);

/// The two parts of "ban:12". The second is empty without a colon.
std::pair<std::string_view, std::string_view> CutAtColon(std::string_view text);

/// A price that a player may name. Nothing for an unknown currency, and for an amount below 1 or
/// above `kHighestPrice`.
std::optional<Money> PriceIn(std::string_view currency, std::string_view amount);
/// A price such as "bac:100", under the rules of the other `PriceIn`.
std::optional<Money> PriceIn(std::string_view text);

/// "1.250 Bạc".
std::string Written(const Money& money);

template <class Result>
struct OnceDone {
    Result result;
    bool repeated = false;  ///< the result is that of the first time, and nothing was done
};

// An order's result by the client's own id of it, for a month.
std::optional<std::string> FindResult(const Request& request, std::string_view clientId);
void KeepResult(const Request& request, std::string_view clientId, std::string_view result);

/// Carries out an order once: a repetition under the same client id, after a lost answer or a
/// restart, only gets the first result again. An empty id is never a repetition, and a refusal,
/// which has changed nothing, does not stand in the way of a later try.
template <class Act>
auto DoOnce(const Request& request, std::string_view clientId, const Act& act) {
    using Result = std::invoke_result_t<Act>;
    if (const std::optional<std::string> kept = FindResult(request, clientId)) {
        return OnceDone<Result>{Data::FromJson<Result>(*kept), true};
    }
    OnceDone<Result> done{act()};
    if (done.result.ok) {
        KeepResult(request, clientId, Data::ToJson(done.result));
    }
    return done;
}

/// Runs `work`, and then sends their new state to the players whose items or silver it changed.
void TellingOwners(Realm& realm, const std::function<void()>& work);

/// A handler that works so.
Router::Handler Telling(void (*answer)(Request&));

}  // namespace Orvessa::Keepwright::Server
