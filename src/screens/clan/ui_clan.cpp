#include "screens/clan/ui_clan.hpp"

#include "screens/clan/clan_rights.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {

void UI_Clan::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddScreen(canvas, "Clan");
    const Window window = AddWindow(elements, {.size = {1760, 940}});
    const auto clan = root->Add<UI_Clan>();
    clan->_elements = elements;
    clan->_closeButton = window.close;
    clan->title_ = window.title;
    clan->_listPanel = AddWidget<ClanList>(window.body, "Clans");
    clan->_profilePanel = AddWidget<ClanProfile>(window.body, "Profile");
    clan->_createPanel = AddWidget<ClanFormPanel>(window.body, "Create");
    clan->_warPanel = AddWidget<ClanWarView>(window.body, "War", {}, elements);
    clan->_profileRequestsPanel = AddWidget<JoinRequestsPanel>(elements, "Requests");
    clan->_profileHistoryPanel = AddWidget<WarHistoryPanel>(elements, "History");
    elements->SetActive(false);
    clan->Bind();
}

void UI_Clan::Bind() {
    _closeButton->clicked.Connect(this, &UI_Clan::Close);
    Answers::kickedFromClan.Connect(this, &UI_Clan::Close);
    Stage::viewChanged.Connect(this, [this](Stage::View view, bool showing) {
        if (view == Stage::View::Scout && showing && isActive()) {
            Close();
        }
    });
}

void UI_Clan::Open() {
    ShowPanel({}, "Bang Hội");
    if (IsInClan(Me())) {
        Requests::OpenClan();
    } else {
        profileClan.reset();
        Requests::GetClans(0);
    }
    Show(true);
}

void UI_Clan::Close() {
    SoundManager::Click();
    _listPanel->clanItems.Clear();
    _profilePanel->clanMembers.Clear();
    _profileRequestsPanel->requestItems.Clear();
    _profileHistoryPanel->warHistoryItems.Clear();
    _warPanel->ClearRows();
    Show(false);
}

void UI_Clan::ShowPanel(Handle<Node> panel, std::string_view title) {
    const Handle<Node> panels[] = {_listPanel, _profilePanel,         _createPanel,
                                   _warPanel,  _profileRequestsPanel, _profileHistoryPanel};
    for (const Handle<Node>& each : panels) {
        each->SetActive(each == panel);
    }
    _warPanel->_warMapPanel->GetNode()->SetActive(false);
    title_->SetText(title);
}

void UI_Clan::Update() {
    if (isActive()) {
        _warPanel->_warMapPanel->CountDown();
    }
}

}  // namespace Orvessa::Keepwright
