// What the player has asked of his garrison and of his attack team, and the server has yet to
// answer.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "core/lookup.hpp"
#include "core/signal.hpp"
#include "net/wire/request_ids.hpp"
#include "session/events.hpp"
#include "session/input_lock.hpp"

namespace Orvessa::Keepwright {

/// A request sets the whole count of one kind, so a press on "+" has to know of the presses before.
class TroopOrders {
public:
    TroopOrders() {
        SessionEvents::ended.Connect(&subscriber_, [this] { Forget(); });
    }

    void Sent(RequestsID request, std::string_view kind, int count) {
        asked_[{request, std::string(kind)}] = count;
        ++unanswered_;
    }
    /// For each state of the hero that comes.
    void Answered(RequestsID request) {
        const bool isOurs = request == RequestsID::GARRISON || request == RequestsID::FORMATION ||
                            !OrderLock::ServerNamesOrders();
        if (isOurs && --unanswered_ <= 0) {
            Forget();
        }
    }

    /// The count that was asked for last; once all is answered, `held`.
    int CountOf(RequestsID request, std::string_view kind, int held) const {
        return ValueOr(asked_, std::pair(request, std::string(kind)), held);
    }

private:
    void Forget() {
        asked_.clear();
        unanswered_ = 0;
    }

    std::map<std::pair<RequestsID, std::string>, int> asked_;
    int unanswered_ = 0;
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
