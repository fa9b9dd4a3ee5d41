// A town in the records that the client and the battle read.
#pragma once

#include "data/player.hpp"
#include "server/frame/realm.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// A building of no town, with the numbers of its level. At level 0 it holds and shoots nothing.
Data::Building BuildingRecord(Realm& realm, Data::BuildingID kind, int level);

/// Gives every building that counts toward a town's destruction an equal `percentage`.
void ShareDestruction(std::vector<Data::Building>& buildings);

/// Ready for a battle. The stock is spread over the hall and the storages by their capacity.
std::vector<Data::Building> BuildingRecords(const Town& town);

/// The whole record, as its owner may see it. Throws for an account that does not exist.
Data::Player LoadPlayer(Realm& realm, AccountId account);

/// Takes out what only the owner may see: his address, gems, army and shields, and what each of the
/// buildings holds.
void HidePrivateThings(Data::Player& player);
/// A town to look at, for a scout or a replay.
Data::Player LoadPlayerForOthers(Realm& realm, AccountId account);

/// The players, by their trophies. Pages count from 1; one outside them gives the nearest. Banned
/// players are left out.
Data::PlayersRanking RankingPage(Realm& realm, int page);

}  // namespace Orvessa::Keepwright::Server
