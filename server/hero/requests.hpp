// The requests of the hero screens.
#pragma once

#include "server/frame/router.hpp"

namespace Orvessa::Keepwright::Server {

void RouteHeroRequests(Router& router);

}  // namespace Orvessa::Keepwright::Server
