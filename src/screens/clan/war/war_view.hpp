// The clan screen's view of the own clan's war.
#pragma once

#include "data/clan.hpp"
#include "screens/clan/war/war_map_panel.hpp"
#include "screens/parts/rows.hpp"

namespace Orvessa::Keepwright {

class UI_WarMemberSelect : public Component {
public:
    static constexpr const char* kName = "UI_WarMemberSelect";
    static constexpr float kLength = 104;

    void Initialize(const Data::ClanMember& member);

    Signal<std::int64_t, bool> chosen;
    Data::ClanMember _data;
    Handle<Label> _name, _level, _trophies;
    Handle<Button> _in, _out;  ///< only the one that applies is shown

private:
    void OnCreated() override;
    void Choose(bool isChosen);
};

class WarTeamPanel : public Component {
public:
    /// Lists the members, none of them chosen.
    void Offer(const std::vector<Data::ClanMember>& members);
    void WarMemberStatus(std::int64_t memberID, bool chosen);
    void WarConfirm();

    Rows<UI_WarMemberSelect> warMembersSelect;
    std::vector<std::int64_t> membersInWar;  ///< in the order chosen
    Handle<Button> _warConfirm, _warMembersBack;
    Handle<Label> _warMembersCount;

private:
    void OnCreated() override;
    void ShowCount();
};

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
