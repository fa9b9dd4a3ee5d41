/*
 * Shows one page of clans, each row with rank, banner, name and trophies. The pager asks for a
 * page through `Requests::GetClans`, and the answer lands in `ClansListOpen`, which rebuilds the
 * rows and brings the panel up. The panel thus opens on the answer, not on the request.
 */
#include "screens/clan/clan_list.hpp"

#include "screens/clan/clan_rights.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/parts/player_parts.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

void UI_ClanItem::OnCreated() {
    const Handle<Image> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    ZARN_NoTheme::Mark(plate);
    _button = Kit::Clickable(plate, [this] { Select(); });
    _rankText = AddMedal(plate, Edges{20, 10, 104, 94});
    badge = ClanBadge::Add(plate, Edges{124, 6, 216, 98});
    _nameText = AddName(plate, Edges{236, 12, 1360, 92});
    _trophiesText = AddTrophies(plate, Edges{1394, 22, 1640, 82});
}

void UI_ClanItem::Initialize(const Data::Clan& clan) {
    // A copy, so that a later tap still has the id when the page it came from is gone.
    _clan = clan;
    ShowNumber(_rankText, clan.rank);
    badge.Show(clan);
    _nameText->SetText(Written(clan.name));
    ShowNumber(_trophiesText, clan.trophies);
}

void UI_ClanItem::Select() {
    SoundManager::Click();
    Requests::OpenClan(_clan.id);
}

void ClanList::OnCreated() {
    const Handle<Node> panel = GetNode();
    clanItems.list = AddList(panel, "List", Edges{0, 0, UI_Clan::kBody.r, 724}, {.spacing = 8});
    emptyNote_ = AddEmptyNote(panel, "Chưa có bang hội nào.");
    pager = AddWidget<Pager>(panel, "Pager", Placement::At(Anchor::kBottom, {0, 40}, Pager::kSize));
    // The screen and its form are looked up on the tap, so neither has to exist while this list is
    // built.
    _createButton = AddButton(
        panel, "ButtonCreate", Edges{1264, 744, 1664, 824}, "Lập bang hội mới",
        {.primary = true, .onClick = [] { UI_Clan::instanse->_createPanel->CreateOpen(false); }});
    pager->asked.Connect(Requests::GetClans);
    Answers::clansListed.Connect(this, &ClanList::ClansListOpen);
}

void ClanList::ClansListOpen(const Data::ClansList& page) {
    // The page replaces the rows; without this they would pile up below the earlier ones.
    clanItems.Clear();
    for (const Data::Clan& clan : page.clans) {
        clanItems.Add()->Initialize(clan);
    }
    emptyNote_->SetActive(clanItems.empty());
    // Checked again with each page, as the player may have joined or left a clan since the last.
    _createButton->GetNode()->SetActive(!IsInClan(Me()));
    pager->ShowPage(page.page, page.pagesCount, !clanItems.empty());
    UI_Clan::instanse->ShowPanel(GetNode(), "Các Bang Hội");
}

}  // namespace Orvessa::Keepwright
