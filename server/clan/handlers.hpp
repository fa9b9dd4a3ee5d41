// The groups of requests that change a clan.
#pragma once

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// Founding a clan, and editing its name, badge and entry rules.
void RouteCharterRequests(Router& router);
/// Joining, asking to join, and leaving.
void RouteEntryRequests(Router& router);
/// Kicking, promoting and demoting.
void RouteRankRequests(Router& router);
/// The war view, the search, attacks and the history.
void RouteWarRequests(Router& router);

}  // namespace Orvessa::Keepwright::Server
