// Private messages and price offers.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallMail(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
