/*
 * Builds the page of ranked players and refills it from the server's answers. Opening clears the
 * rows and asks the pager for page 0; the pager's `asked` signal goes out as a request, and
 * `OpenResponse` turns the answer into rows and hands the page numbers back to the pager. `Build`
 * has to come first, since it makes the list, the note and the pager that opening and answering
 * use.
 */
#include "screens/ui_players_ranking.hpp"

#include "screens/parts/lists.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
using namespace Template;

void UI_PlayerRank::OnCreated() {
    const Handle<Node> panel = AddPlate(GetNode(), "Panel", {}, Plate::Slot);
    _rankText = AddMedal(panel, Edges{20, 10, 104, 94});
    _nameText = AddName(panel, Edges{130, 12, 900, 92});
    _levelText = AddLevel(panel, Edges{920, 22, 1100, 82});
    _trophiesText = AddTrophies(panel, Edges{1130, 22, 1376, 82});
}

void UI_PlayerRank::Initialize(const Data::PlayerRank& player) {
    // Kept by value, so the row still has its player once the answer is gone.
    _clan = player;
    ShowNumber(_rankText, player.rank);
    _nameText->SetText(Written(player.name));
    ShowNumber(_levelText, player.level);
    ShowNumber(_trophiesText, player.trophies);
}

void UI_PlayersRanking::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddPage(canvas, "Ranking");
    const auto ranking = root->Add<UI_PlayersRanking>();
    ranking->_elements = elements;
    AddBackdrop(elements);
    AddTitle(elements, Edges{540, 18, 1380, 110}, "Xếp hạng người chơi");
    ranking->_closeButton = AddClose(elements, Edges{1796, 18, 1888, 110}, Stage::Panel::Ranking);
    ranking->items.list = AddList(elements, "List", Edges{260, 134, 1660, 956}, {.spacing = 8});
    ranking->emptyNote_ = AddEmptyNote(elements, "Chưa có ai trên bảng xếp hạng.");
    ranking->pager =
        AddWidget<Pager>(elements, "Pager", Placement::At(Anchor::kBottom, {0, 62}, Pager::kSize));

    ranking->_closeButton->clicked.Connect(ranking.Get(), &UI_PlayersRanking::Close);
    ranking->pager->asked.Connect(Requests::PlayersRank);
    Answers::rankingOpened.Connect(ranking.Get(), &UI_PlayersRanking::OpenResponse);
}

void UI_PlayersRanking::Open() {
    items.Clear();
    // Hidden while the answer is awaited, since an empty list does not yet mean an empty ranking.
    emptyNote_->SetActive(false);
    pager->OpenClansList(0);
    Show(true);
}

void UI_PlayersRanking::Close() {
    SoundManager::Click();
    Show(false);
}

void UI_PlayersRanking::OpenResponse(const Data::PlayersRanking& ranking) {
    items.Clear();
    for (const Data::PlayerRank& player : ranking.players) {
        items.Add()->Initialize(player);
    }
    emptyNote_->SetActive(items.empty());
    // The page comes from the answer and may differ from the one asked for.
    pager->ShowPage(ranking.page, ranking.pagesCount, !items.empty());
}

}  // namespace Orvessa::Keepwright
