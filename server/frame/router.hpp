// Which handler takes a request, and who may send it.
#pragma once

#include <functional>
#include <map>

#include "net/wire/request_ids.hpp"
#include "server/frame/peers.hpp"

namespace Orvessa::Keepwright::Server {

struct Request;

enum class Access {
    Player,      ///< signed in and not banned
    EvenBanned,  ///< signed in: for the answers by which a player learns of the ban
    Anyone,
};

class Router {
public:
    using Handler = std::function<void(Request&)>;

    /// Throws when the id already has a handler.
    void On(RequestsID id, Handler handler, Access access = Access::Player);

    /// For what comes many times a second. The sender must be signed in. There is no transaction:
    /// the handler leaves the database alone.
    void OnLive(RequestsID id, Handler handler);
    bool IsLive(RequestsID id) const;

    /// Throws when the request has no handler or its sender lacks the access.
    void Dispatch(Request& request) const;

    /// The accounts topic sets it.
    std::function<bool(AccountId)> isBanned = [](AccountId) { return false; };

private:
    struct Route {
        Handler handler;
        Access access = Access::Player;
        bool isLive = false;
    };

    void Add(RequestsID id, Route route);

    std::map<RequestsID, Route> routes_;
};

}  // namespace Orvessa::Keepwright::Server
