// The clan screen's list of all clans.
#pragma once

#include "screens/clan/clan_badge.hpp"
#include "screens/parts/pager.hpp"
#include "screens/parts/rows.hpp"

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

}  // namespace Orvessa::Keepwright
