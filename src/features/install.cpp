#include "features/install.hpp"

#include "features/bandits/bandits.hpp"
#include "features/forge/forge.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/market/market.hpp"
#include "features/shop/install.hpp"
#include "features/social/install.hpp"

namespace Orvessa::Keepwright {

/// One line a folder.
void InstallFeatures() {
    ZARN_Forge::Install();
    ZARN_GuildWarUI::Install();
    InstallShops();
    InstallMarket();
    InstallSocial();
    ZARN_Bandit::Install();
}

}  // namespace Orvessa::Keepwright
