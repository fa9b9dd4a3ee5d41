#include "server/topics.hpp"

#include "server/accounts/install.hpp"
#include "server/ads/install.hpp"
#include "server/army/install.hpp"
#include "server/bandits/install.hpp"
#include "server/battle/install.hpp"
#include "server/battlefield/install.hpp"
#include "server/chat/install.hpp"
#include "server/clan/install.hpp"
#include "server/floors/install.hpp"
#include "server/forge/install.hpp"
#include "server/friends/install.hpp"
#include "server/guildwar/install.hpp"
#include "server/hero/install.hpp"
#include "server/ledger/install.hpp"
#include "server/mail/install.hpp"
#include "server/market/install.hpp"
#include "server/merchants/install.hpp"
#include "server/party/install.hpp"
#include "server/rooms/install.hpp"
#include "server/shop/install.hpp"
#include "server/tower/install.hpp"
#include "server/town/install.hpp"
#include "server/trade/install.hpp"
#include "server/war/install.hpp"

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
