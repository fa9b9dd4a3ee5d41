// `PARTY` carries the requests of several queues, told apart by their operation.
#pragma once

#include <functional>
#include <map>

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<PartyOperations>()`. Each queue adds its own when it is installed. The
/// request is read up to its operation.
struct PartyOperations {
    std::map<std::int32_t, std::function<void(Request&)>> byNumber;
};

}  // namespace Orvessa::Keepwright::Server
