#include "features/guildwar/guild_war.hpp"

#include "engine/scene/registry.hpp"
#include "engine/text/rich_text.hpp"
#include "features/guildwar/views.hpp"
#include "features/parts/kept_field.hpp"
#include "net/tidewire.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sfx.hpp"
#include "services/translation/i18n.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "stage/raid.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

void TellPlayer(const std::string& message) {
    if (!message.empty()) {
        Toast(Untagged(message));
    }
}

}  // namespace

GuildWarModel::GuildWarModel() : FeatureChannel(RequestsID::GUILDWAR) {
    SessionEvents::accountChanged.Connect(&subscriber_, [this] { desk = {}; });
}

void GuildWarModel::Listen() {
    FeatureChannel::Listen([this](int operation, ZarnGwarState answer) {
        OnAnswer(GuildWarOperation{operation}, std::move(answer));
    });
}

void GuildWarModel::RegisterTeam() {
    if (desk.team.IsFull() && registering_.Take()) {
        Send(GuildWarOperation::Register, desk.team.Ids());
    }
}

void GuildWarModel::Attack(std::int64_t base) {
    Stage::guildWar = {.attacking = true};
    Send(GuildWarOperation::Attack, std::to_string(base));
}

void GuildWarModel::ScoutBase(std::int64_t base) {
    Stage::guildWar = {.attacking = true, .viewOnly = true};
    Send(GuildWarOperation::Scout, std::to_string(base));
}

void GuildWarModel::OnAnswer(GuildWarOperation operation, ZarnGwarState answer) {
    ++results;
    if (operation == GuildWarOperation::Result) {
        return Settle(answer);
    }
    if (operation == GuildWarOperation::Register) {
        registering_.Answered();
    }
    if (operation == GuildWarOperation::Attack || operation == GuildWarOperation::Scout) {
        if (answer.ok) {
            // The result of an earlier attack may have come since the request.
            Stage::guildWar = {.attacking = true,
                               .viewOnly = operation == GuildWarOperation::Scout};
            departed.Raise();
        } else {
            Stage::guildWar = {};
            if (state && answer.members.empty()) {  // a bare refusal
                return TellPlayer(answer.message);
            }
        }
    }
    desk.team.Follow(answer);
    state = std::move(answer);
    changed.Raise();
}

void GuildWarModel::Settle(const ZarnGwarState& answer) {
    Stage::guildWar = {.merit = answer.message};
    desk.lastResult = answer.message;
    Log::Info("[GWAR] ket qua luot danh: {}", answer.message);
    TellPlayer(answer.message);
}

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
