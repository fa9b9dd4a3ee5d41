/*
 * Holds one route per request id and hands a request to its handler only after testing the sender.
 * On and OnLive fill the map through Add; Dispatch then looks up the id, tests the access and
 * calls the handler, so a refused request ends in an exception before its handler sees it.
 */
#include "server/frame/router.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

void Router::On(RequestsID id, Handler handler, Access access) {
    Add(id, {.handler = std::move(handler), .access = access});
}

void Router::OnLive(RequestsID id, Handler handler) {
    // To look up a ban would take the database. It has kept the player out of whatever this is for.
    Add(id, {.handler = std::move(handler), .access = Access::EvenBanned, .isLive = true});
}

bool Router::IsLive(RequestsID id) const {
    const auto found = routes_.find(id);
    return found != routes_.end() && found->second.isLive;
}

void Router::Add(RequestsID id, Route route) {
    // emplace leaves an existing entry alone, so the first handler stays when a second is refused.
    if (!routes_.emplace(id, std::move(route)).second) {
        throw std::logic_error(fmt::format("request {} has two handlers", static_cast<int>(id)));
    }
}

void Router::Dispatch(Request& request) const {
    const auto found = routes_.find(request.id);
    if (found == routes_.end()) {
        throw std::runtime_error("it has no handler");
    }
    const Route& route = found->second;
    if (route.access != Access::Anyone && request.account == 0) {
        throw std::runtime_error("not signed in");
    }
    // Tested after the sign-in, so isBanned is not asked here about account 0.
    if (route.access == Access::Player && isBanned(request.account)) {
        throw std::runtime_error("the account is banned");
    }
    route.handler(request);
}

}  // namespace Orvessa::Keepwright::Server
