// The clan screen.
#pragma once

#include <deque>

#include "data/clan.hpp"
#include "screens/clan/clan_badge.hpp"
#include "screens/clan/clan_form_panel.hpp"
#include "screens/clan/clan_profile.hpp"
#include "screens/clan/war_view.hpp"
#include "screens/parts/lists.hpp"
#include "screens/parts/staged_panel.hpp"
#include "session/input_lock.hpp"

namespace Orvessa::Keepwright {

/// One clan of the list. Pressing it opens the clan's profile.
class UI_ClanItem : public Component {
public:
    static constexpr const char* kName = "UI_ClanItem";
    static constexpr float kLength = 104;

    void Initialize(const Data::Clan& clan);
    void Select();

    Data::Clan _clan;
    Handle<Button> _button;
    Handle<Label> _rankText, _nameText, _trophiesText;
    ClanBadge badge;

private:
    void OnCreated() override;
};

class ClanList : public Component {
public:
    void ClansListOpen(const Data::ClansList& page);

    Rows<UI_ClanItem> clanItems;
    Handle<Pager> pager;
    Handle<Button> _createButton;

private:
    void OnCreated() override;

    Handle<Node> emptyNote_;
};

/// The window of the players who ask to join the own clan.
class UI_ClanJoinRequest : public Component {
public:
    static constexpr const char* kName = "UI_ClanJoinRequest";
    static constexpr float kLength = 104;

    void Initialize(const Data::JoinRequest& request, bool havePermission);
    std::int64_t id() const { return _data.id; }
    void Allow(bool allowed);

    Data::JoinRequest _data;
    Handle<Button> _acceptButton, _rejectButton;
    Handle<Label> _name, _level, _trophies;

private:
    void OnCreated() override;
};

class JoinRequestsPanel : public Component {
public:
    void OpenRequestsList(const std::vector<Data::JoinRequest>& requests);
    /// Goes back to the profile, which may have new members by now.
    void CloseRequestsList();
    /// For the oldest verdict that was sent.
    void Response(PlainStatus status);

    Rows<UI_ClanJoinRequest> requestItems;
    Handle<Button> _profileRequestsClose;

private:
    void OnCreated() override;
    void Decide(Handle<UI_ClanJoinRequest> row, bool accept);

    /// Answers name no request, but come in the order of the verdicts.
    std::deque<Handle<UI_ClanJoinRequest>> awaitingAnswer_;
    Handle<Node> emptyNote_;
};

/// One window whose four panels replace one another, and two small windows over the profile.
/// Each is a component that sends its own requests and takes its own answers.
class UI_Clan : public StagedPanel {
public:
    static inline Handle<UI_Clan> instanse;
    /// The last answer to founding a clan: a `CharterStatus`.
    static inline int ZarnLastCreate = -1;

    /// The room that a panel has.
    static constexpr Edges kBody{0, 0, 1664, 824};

    static void Build(Handle<Node> canvas);

    /// Asks for the player's clan, or for the list of clans; also when it is open already.
    void Open();
    /// `Open` for an answer, which finds the window closed if the player has not waited for it.
    void Refresh();
    void Close();
    /// Sends a request that changes a clan or who is in it, once the one before has been answered.
    /// A repeated one would promote somebody further, or be refused, and the player would read
    /// that.
    void AskOnce(const Action& request);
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
    void FollowStanding();

    /// The player's, as of the last sync.
    struct Standing {
        std::int64_t clan = 0;
        int rank = 0;
        bool operator==(const Standing&) const = default;
    };

    Standing standing_;
    InputLock asking_;
    Handle<Label> title_;
};

}  // namespace Orvessa::Keepwright
