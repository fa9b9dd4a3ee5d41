// The topics that make up the development server: each is a folder of `server/`, or a file.
#pragma once

#include <vector>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Versions, registering, signing in, recovery and bans.
void InstallAccounts(Realm& realm);
void InstallTown(Realm& realm);
void InstallArmy(Realm& realm);
/// Sect, skills, gear, strongholds and daily quests.
void InstallHero(Realm& realm);
void InstallTower(Realm& realm);
/// The shared simulation on the attacker's frames, raids and their reports.
void InstallBattle(Realm& realm);
/// Members, ranks and clan wars.
void InstallClan(Realm& realm);
/// Only clans have a channel: the global one is closed.
void InstallChat(Realm& realm);
/// The real-time rooms, and the duel. Other modes join at `RoomModes`.
void InstallRooms(Realm& realm);
/// Parties, their search for 3v3 matches, and what those bring.
void InstallParty(Realm& realm);
void InstallBattlefield(Realm& realm);
/// The fights on the tower's floors.
void InstallFloors(Realm& realm);
/// The war of ten against ten. A room whose key ends in "@kv" is one.
void InstallWar(Realm& realm);
/// The journal, goods on hold, and orders done once.
void InstallLedger(Realm& realm);
/// Listings, buy requests, and the stall that a player sees.
void InstallMarket(Realm& realm);
/// Live trade and gifts.
void InstallTrade(Realm& realm);
/// The notice board and its ticker.
void InstallAds(Realm& realm);
/// Private messages and price offers.
void InstallMail(Realm& realm);
/// A friendship is mutual, and begins as soon as one of the two asks for it.
void InstallFriends(Realm& realm);
void InstallForge(Realm& realm);
/// The premium shop, gift codes, the money exchange and the decoration trees.
void InstallShop(Realm& realm);
/// Computer players who keep the market alive for a lone player. The seed "stalls" sets up their
/// business; after "quiet" they do nothing more.
void InstallMerchants(Realm& realm);
/// The guild war, the guild boss, and the computer players who take part in both.
void InstallGuildWar(Realm& realm);
/// Bandits raid a player's home village.
void InstallBandits(Realm& realm);

/// In the order of installing, which is also the order in which they hear each other's events.
std::vector<Topic> AllTopics();

}  // namespace Orvessa::Keepwright::Server
