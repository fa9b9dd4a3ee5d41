#include "server/frame/router.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

void Router::On(RequestsID id, Handler handler, Access access) {
    if (!routes_.emplace(id, Route{std::move(handler), access}).second) {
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
    if (route.access == Access::Player && isBanned(request.account)) {
        throw std::runtime_error("the account is banned");
    }
    route.handler(request);
}

}  // namespace Orvessa::Keepwright::Server
