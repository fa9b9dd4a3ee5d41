// The clan screen's page of one clan: its banner, what the player may do, and its members.
#pragma once

#include <optional>

#include "screens/clan/clan_badge.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/parts/lists.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// One member on a clan's profile.
class UI_ClanMember : public Component {
public:
    static constexpr const char* kName = "UI_ClanMember";
    static constexpr float kLength = 0.15f * kReferenceSize.y;

    void Initialize(const Data::ClanMember& member, MemberActions actions);
    std::int64_t id() const { return _data.id; }

    // Each asks the player first.
    void KickClicked();
    void PromoteClicked();
    void DemoteClicked();

    Data::ClanMember _data;
    Handle<Button> _kickButton, _PromoteButton, _demoteButton;
    Handle<Label> _nameText, _rankText, _levelText, _trophiesText;

private:
    void OnCreated() override;
    void TellWhyGrey(Handle<Button> button) const;
    void Confirm(const std::string& question, const Action& request);
};

class ClanProfile : public Component {
public:
    void ClanOpen(const Data::Clan& clan);

    /// Asks the player first.
    void Leave();
    void JoinResponse(JoinStatus status);
    void LeaveResponse(LeaveStatus status);
    void kickResponse(std::int64_t memberID, int response);

    Rows<UI_ClanMember> clanMembers;
    ClanBadge badge;
    Handle<Label> nameText, levelText, trophiesText, xpText;
    Handle<Label> termsText;  ///< on the page of another clan
    Handle<Image> xpBar;
    Handle<Button> _profileJoin, _profileLeave, _profileClans, _profileEdit;
    Handle<Button> _profileWar, _profileWarHistory, _profileJoinRequests;

private:
    void OnCreated() override;
    void BuildHeader(Handle<Node> card);
    void BuildButtons(Handle<Node> card);

    void ShowHeader(const Data::Clan& clan);
    void ShowButtons(const Data::Clan& clan);
    /// The highest town hall comes first.
    void CreateMembersList(std::vector<Data::ClanMember> members);
    void ShowRanksAnew(std::int64_t memberID, int response);
    /// How far down the list the member's row begins, if he has one.
    std::optional<float> TopOf(std::int64_t memberID) const;

    std::int64_t ranked_ = 0;  ///< whose row keeps its place when the list is next made; 0 is none
};

}  // namespace Orvessa::Keepwright
