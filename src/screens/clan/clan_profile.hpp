// The clan screen's page of one clan: its banner, what the player may do, and its members.
#pragma once

#include "screens/clan/clan_badge.hpp"
#include "screens/clan/ui_clan_member.hpp"
#include "screens/parts/rows.hpp"

namespace Orvessa::Keepwright {

class ClanProfile : public Component {
public:
    void ClanOpen(const Data::Clan& clan);

    void Join();
    /// Asks the player first.
    void Leave();
    void JoinResponse(int code);
    void LeaveResponse(int code);
    void kickResponse(std::int64_t memberID, int code);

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
};

}  // namespace Orvessa::Keepwright
