/*
 * Connects each feature to the rest of the program in one of four ways: the feature's own install
 * call, a function put into a hook slot, a claim on a packet ID, or a handler on an application
 * event. InstallFeatures is the one entry point other files can call; it runs the two local groups
 * in between the single features. No step returns a result, so a failure would not be noticed
 * here.
 */
#include "features/install.hpp"

#include "engine/platform/application.hpp"
#include "features/bandits/bandits.hpp"
#include "features/chat_letters.hpp"
#include "features/forge/forge.hpp"
#include "features/friends.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/market/market.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/home_counters.hpp"
#include "features/shop/money_house.hpp"
#include "features/shop/premium_shop.hpp"
#include "features/shop/trees.hpp"
#include "screens/hooks.hpp"
#include "screens/ui_chat.hpp"
#include "session/hooks.hpp"
#include "session/router.hpp"

namespace Orvessa::Keepwright {
namespace {

void InstallShops() {
    ZARN_BaoCac::Install();
    HomeCounters::Install();
    ZARN_TienTrang::Install();
    ZarnClosedAlpha::InstallGiftCodes();
    ZarnClosedAlpha::InstallTrees();
    ZarnTreeUI::Install();
    SettingsHooks::ensureTreeRow.Fill(ZarnTreeSettingsRow::Ensure);
    SessionHooks::maybeShowFirstNotice.Fill(ZarnClosedAlpha::MaybeShowFirstNotice);
}

/// Friends, and the letters that players write to each other.
void InstallSocial() {
    AnswerRouter::Claim(ZARN_Friends::ID, ZARN_Friends::OnPacket);
    UI_Chat::fixTypedCharacter.Fill(ZARN_UnicodeInput::Fix);
    // Both starts wait for the application's started event, so neither runs during the install
    // itself.
    Application::started.Connect(ZARN_ChatFonts::Start);
    Application::started.Connect(ZARN_UnicodeInput::Start);
}

}  // namespace

void InstallFeatures() {
    ZARN_Forge::Install();
    ZARN_GuildWarUI::Install();
    InstallShops();
    InstallMarket();
    InstallSocial();
    ZARN_Bandit::Install();
}

}  // namespace Orvessa::Keepwright
