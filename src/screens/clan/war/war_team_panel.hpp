// The choice of the members who go to war.
#pragma once

#include "data/clan.hpp"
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

}  // namespace Orvessa::Keepwright
