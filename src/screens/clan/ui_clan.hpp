// The clan screen.
#pragma once

#include "screens/clan/clan_form_panel.hpp"
#include "screens/clan/clan_list.hpp"
#include "screens/clan/clan_profile.hpp"
#include "screens/clan/join_requests.hpp"
#include "screens/clan/war/war_history.hpp"
#include "screens/clan/war/war_view.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// One window whose four panels replace one another, and two small windows over the profile.
/// Each is a component that sends its own requests and takes its own answers.
class UI_Clan : public StagedPanel {
public:
    static inline Handle<UI_Clan> instanse;
    /// The code of the last answer to founding a clan.
    static inline int ZarnLastCreate = -1;

    /// The room that a panel has.
    static constexpr Edges kBody{0, 0, 1664, 824};

    static void Build(Handle<Node> canvas);

    UI_Clan() : StagedPanel(Stage::Panel::Clan) {}

    /// Asks for the player's clan, or for the list of clans; also when it is open already.
    void Open();
    void Close();
    /// Hides every other panel and both small windows.
    void ShowPanel(Handle<Node> panel, std::string_view title);

    std::optional<Data::Clan> profileClan;  ///< the one last shown in the profile

    Handle<ClanList> _listPanel;
    Handle<ClanProfile> _profilePanel;
    Handle<ClanFormPanel> _createPanel;
    Handle<ClanWarView> _warPanel;
    Handle<JoinRequestsPanel> _profileRequestsPanel;
    Handle<WarHistoryPanel> _profileHistoryPanel;

private:
    void OnCreated() override { instanse = this; }
    void Update() override;
    void Bind();

    Handle<Label> title_;
};

}  // namespace Orvessa::Keepwright
