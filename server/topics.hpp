// The topics that make up the development server.
#pragma once

#include <vector>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// In the order of installing, which is also the order in which they hear each other's events.
std::vector<Topic> AllTopics();

}  // namespace Orvessa::Keepwright::Server
