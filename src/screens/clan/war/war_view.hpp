// The clan screen's view of the own clan's war.
#pragma once

#include "screens/clan/war/war_map_panel.hpp"
#include "screens/clan/war/war_team_panel.hpp"

namespace Orvessa::Keepwright {

/// Peace, the choice of a team, the search for an opponent, or the map of a war.
class ClanWarView : public Component {
public:
    /// The map covers the whole screen, so it is built there and not in the window.
    explicit ClanWarView(Handle<Node> screen) : screen_(screen) {}

    void WarOpen(const std::optional<Data::ClanWarData>& war, bool isReport);
    void WarSearchStart();
    void WarSearchCancel();
    void WarStarted();
    void ClearRows();

    Handle<Node> _warNormalPanel, _warSearchPanel;
    Handle<WarTeamPanel> _warMembersPanel;
    Handle<WarMapPanel> _warMapPanel;
    Handle<Button> _warStart, _warNormalBack, _warCancel, _warSearchBack;
    Handle<Label> _warSearchStarter, _warSearchCount;

private:
    void OnCreated() override;
    void BuildPeace();
    void BuildSearch();
    void ShowState(Handle<Node> panel);
    void ShowSearch(const Data::ClanWarData& search);

    Handle<Node> screen_;
};

}  // namespace Orvessa::Keepwright
