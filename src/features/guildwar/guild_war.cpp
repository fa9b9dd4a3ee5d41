#include "features/guildwar/guild_war.hpp"

#include "engine/scene/registry.hpp"
#include "features/guildwar/views.hpp"
#include "features/parts/kept_field.hpp"
#include "net/tidewire.hpp"
#include "screens/clan/hooks.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "services/audio/sfx.hpp"
#include "services/translation/i18n.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

void ZARN_GuildWarUI::Install() {
    war.Listen();
    war.changed.Connect(Rebuild);
    war.departed.Connect(LeaveForBattle);
    ZARN_I18N::changed.Connect(Rebuild);
    SessionEvents::ended.Connect(Close);
    Tidewire::OnDisconnectedFromServer.Connect([] { Stage::guildWar = {}; });
    ClanHooks::openGuildWar.Fill([] {
        if (On()) {
            Open();
        }
        return On();
    });
}

void ZARN_GuildWarUI::Open() {
    if (!I) {
        I = CreatePersistent<ZARN_GuildWarUI>("~ZARN_GuildWarUI");
        I->canvas = Kit::MakeCanvas("~ZARN_GuildWarPanel", CanvasOrder::kFeature);
        I->canvas->GetNode()->SetParent(I->GetNode());
    }
    I->canvas->GetNode()->SetActive(true);
    ZARN_Sfx::Ui("ui_open", 0.7f, 0.2f);
    I->mapScroll = {};
    I->listScroll = {};
    war.desk.selected = 0;
    war.AskState();
    Rebuild();
}

void ZARN_GuildWarUI::Close() {
    if (IsOpen()) {
        I->canvas->GetNode()->SetActive(false);
        ZARN_Sfx::Ui("ui_close", 0.6f, 0.2f);
    }
}

bool ZARN_GuildWarUI::IsOpen() {
    return I && I->canvas->GetNode()->ActiveSelf();
}

void ZARN_GuildWarUI::Rebuild() {
    if (IsOpen()) {
        I->mapScroll.Remember();
        I->listScroll.Remember();
        KeptField::ClearAround(I->canvas);
        GuildWarViews::Draw(I->canvas);
    }
}

void ZARN_GuildWarUI::Select(std::int64_t base) {
    war.desk.selected = base;
    Rebuild();
}

void ZARN_GuildWarUI::ShowBoss(bool shown) {
    war.desk.bossView = shown;
    Rebuild();
}

void ZARN_GuildWarUI::FightBoss() {
    if (war.state && !war.state->bossDefeated && war.state->bossTries > 0) {
        LeaveForBattle();
        ZARN_SliceClient::OpenStage(GBOSS_STAGE);
    }
}

void ZARN_GuildWarUI::LeaveForBattle() {
    Close();
    if (UI_Clan::instanse && UI_Clan::instanse->isActive()) {
        UI_Clan::instanse->Close();
    }
}

void ZARN_GuildWarUI::KeptList::Remember() {
    if (list) {
        place = list->content->AnchoredPosition();
    }
}

Handle<Node> ZARN_GuildWarUI::KeptList::Scroll(Handle<Node> root, const std::string& name,
                                               const Edges& edges, float contentHeight) {
    list = HeroParts::AddList(root, name, edges, std::max(contentHeight, edges.Height()));
    list->GetNode()->SetName(name);
    list->content->SetAnchoredPosition(place);
    return list->content;
}

}  // namespace Orvessa::Keepwright
