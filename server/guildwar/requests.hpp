// What players ask of the guild war.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void RouteGuildWarRequests(Router& router);

}  // namespace Orvessa::Keepwright::Server
