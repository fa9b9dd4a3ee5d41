// The computer players' part in the guild war, for as long as the world is lively.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallGuildCompany(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
