// The town's side of the wire: each request is read, given to its rule and answered.
#pragma once

#include "server/frame/router.hpp"

namespace Orvessa::Keepwright::Server {

void RouteTownRequests(Router& router);

}  // namespace Orvessa::Keepwright::Server
