/*
 * Connects the town's clan, chat and ranking hooks to their screens and builds those screens on a
 * canvas. Each handler reads `instanse` only when it is called, so the hooks may be filled before
 * the screens are built, but not used before then.
 */
#include "screens/clan/install.hpp"

#include "base/hooks.hpp"
#include "screens/chat/ui_chat.hpp"
#include "screens/clan/hooks.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/ui_color_picker.hpp"
#include "screens/ranking/ui_players_ranking.hpp"
#include "screens/war_layout/ui_war_layout.hpp"

namespace Orvessa::Keepwright {

void InstallClanScreens() {
    Hooks::Declare({&ClanHooks::openGuildWar, &UI_Chat::fixTypedCharacter});
    BaseHooks::openClan.Fill([] { UI_Clan::instanse->Open(); });
    BaseHooks::openChat.Fill([] { UI_Chat::instanse->Open(); });
    BaseHooks::openRanking.Fill([] { UI_PlayersRanking::instanse->Open(); });
}

void BuildClanScreens(Handle<Node> canvas) {
    UI_WarLayout::Build(canvas);
    UI_PlayersRanking::Build(canvas);
    UI_Chat::Build(canvas);
    UI_Clan::Build(canvas);
    UI_ColorPicker::Build(canvas);
}

}  // namespace Orvessa::Keepwright
