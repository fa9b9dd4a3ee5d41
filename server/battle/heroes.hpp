// The heroes' part in battles: they attack, defend their towns, and storm the strongholds.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Stages that are opened like strongholds but follow rules of their own, by their ids. Found at
/// `realm.State<SpecialStages>()`.
struct SpecialStages {
    std::map<int, Router::Handler> openers;
};

void InstallHeroBattles(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
