// The clan screen's view of the own clan's war, and the window of its past ones.
#pragma once

#include "data/clan.hpp"
#include "screens/clan/war_map_panel.hpp"
#include "screens/parts/lists.hpp"

namespace Orvessa::Keepwright {

/// The choice of the members who go to war.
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

class UI_WarReportItem : public Component {
public:
    static constexpr const char* kName = "UI_WarReportItem";
    static constexpr float kLength = 104;

    void Initialize(const Data::ClanWarData& war);
    /// Asks for the war's report.
    void Clicked();

    Data::ClanWarData _data;
    Handle<Button> _detailsButton;
    Handle<Label> _result, _stars;
    Handle<Image> _background;
    Handle<Node> _victory, _defeate, _draw;

private:
    void OnCreated() override;
};

class WarHistoryPanel : public Component {
public:
    /// Asks for the list; its answer shows the window.
    static void WarHistoryOpen();

    void OpenWarHistoryList(const std::vector<Data::ClanWarData>& wars);
    void CloseWarHistoryList();

    Rows<UI_WarReportItem> warHistoryItems;
    Handle<Button> _profileWarHistoryClose;

private:
    void OnCreated() override;

    Handle<Node> emptyNote_;
};

}  // namespace Orvessa::Keepwright
