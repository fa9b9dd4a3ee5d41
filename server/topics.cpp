/*
 * Gathers the install functions of the topics into one ordered list. A topic hears shared events
 * after those listed above it, so place a new one with regard to whose handlers must run before
 * its own.
 */
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

std::vector<Topic> AllTopics() {
    return {
        InstallAccounts,
        InstallTown,
        InstallArmy,
        InstallHero,
        InstallTower,
        InstallBattle,
        InstallClan,
        InstallChat,
        InstallRooms,
        InstallParty,
        InstallBattlefield,
        InstallFloors,
        InstallWar,
        // What players do with their goods.
        InstallLedger,
        InstallMarket,
        InstallTrade,
        InstallAds,
        InstallMail,
        InstallFriends,
        InstallForge,
        InstallShop,
        InstallMerchants,
        // These pay by the ledger.
        InstallGuildWar,
        InstallBandits,
    };
}

}  // namespace Orvessa::Keepwright::Server
