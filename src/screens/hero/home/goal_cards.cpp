/*
 * Runs two independent cards on the home screen. The first compares the player's stock with the
 * cost of the next town hall: Update calls Refresh about once a second, and Refresh builds the
 * canvas when there is first a goal, then sets the bar, the text and `ready`, which the pulsing
 * colour and the click event read. The second asks IsQuestWanted in each frame, and its button
 * asks again before it sends the hero to the tower. Both hide while a room or a template popup is
 * open.
 */
#include "screens/hero/home/goal_cards.hpp"

#include <algorithm>
#include <cmath>

#include "base/home/ui_main.hpp"
#include "base/upgrade/obstacles.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/modes.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/hooks.hpp"
#include "services/quality/web_env.hpp"
#include "session/events.hpp"
#include "session/hero_injury.hpp"
#include "session/player.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

using namespace HeroParts;

// ---- The next town hall

namespace {

/// Shows what the next town hall takes.
constexpr OnUnlessZero ShowsGoal{"-zarnnextgoal", false};

using Data::BuildingID;

constexpr float kRefreshSeconds = 1;
constexpr Color kGoalGround{0.07f, 0.05f, 0.04f, 0.82f};
constexpr Color kTrack{0.25f, 0.20f, 0.15f, 1.0f};

// Both pointers are null when there is no goal, so testing `next` is enough. `hall` points into
// the player's own list of buildings, so use the pair at once and do not keep it.
struct TownHall {
    const Data::Building* hall = nullptr;
    const Data::ServerBuilding* next = nullptr;  ///< null at the top, and while it is being built
};

// Searches from the end, so if the list held several town halls the last one would count.
TownHall FindGoal(const Player& player) {
    const auto& town = player.data.buildings;
    const auto th =
        std::ranges::find(town.rbegin(), town.rend(), BuildingID::townhall, &Data::Building::id);
    if (th == town.rend() || th->isConstructing || TopReached(*th, th->level)) {
        return {};
    }
    return {&*th, player.GetServerBuilding(BuildingID::townhall, th->level + 1)};
}

// A cost below 1 counts as fully saved, so a resource that the upgrade does not ask for cannot
// hold back the minimum taken in Refresh.
float Saved(int have, int cost) {
    return cost < 1 ? 1 : Share(have, cost);
}

}  // namespace

void ZARN_NextGoal::Boot() {
    if (ShowsGoal()) {
        CreatePersistent<ZARN_NextGoal>("~ZARN_NextGoal");
    }
}

void ZARN_NextGoal::OnCreated() {
    // Zero makes the next Update at home refresh at once, so fresh stocks show without waiting out
    // the second.
    SessionEvents::synced.Connect(this, [this] { next = 0; });
}

void ZARN_NextGoal::Update() {
    // Hiding leaves `next` alone. As only Refresh shows the card again, one hidden briefly stays
    // away until the running second is over.
    if (!ZARN_SliceUI::AtHome() || Stage::room.isOpen || Kit::TemplatePopupOpen()) {
        Hide();
        return;
    }
    if (Time::Unscaled() >= next) {
        next = Time::Unscaled() + kRefreshSeconds;
        Refresh();
    }
    if (ready && IfActive(txt)) {
        pulse += Time::UnscaledDelta();
        // Swings between 0 and 1, about once in 1.26 seconds. At 0 the text is gold (1, 0.86,
        // 0.40), at 1 it is white.
        const float whiteness = std::sin(5 * pulse) * 0.5f + 0.5f;
        txt->color = {1, 0.86f + 0.14f * whiteness, 0.40f + 0.60f * whiteness, 1};
    }
}

void ZARN_NextGoal::Hide() {
    if (cv) {
        cv->SetActive(false);
    }
}

void ZARN_NextGoal::Refresh() {
    const Player& player = *Player::instanse;
    const auto [hall, goal] = FindGoal(player);
    if (!goal) {
        Hide();
        return;
    }
    if (!cv) {
        Build();
    }
    cv->SetActive(true);
    // The scarcer resource sets the bar: with 800 of 1000 gold and 300 of 600 elixir it stands at
    // 0.5, not at 0.8.
    fill->fillAmount = std::min(Saved(player.gold, goal->requiredGold),
                                Saved(player.elixir, goal->requiredElixir));
    const std::vector<Obstacle> obstacles = ObstaclesTo(*hall, *goal, hall->level);
    ready = obstacles.empty();
    if (ready) {
        txt->SetText(fmt::format("ĐỦ — BẤM ĐỂ NÂNG NHÀ CHÍNH {}", goal->level));
    } else {
        txt->SetText(fmt::format("Mục tiêu: Nhà Chính {} · {}", goal->level,
                                 InWords(obstacles.front(), *goal)));
        // The pulse may have left the text at some shade between gold and white, so the plain
        // colour has to be put back. While `ready` holds, Update sets the colour instead.
        txt->color = kPageInk;
    }
}

void ZARN_NextGoal::Build() {
    constexpr Edges kBar{52, 246, 528, 256};
    cv = Kit::MakeCanvas("~ZARN_NextGoalUI", CanvasOrder::kNextGoal);
    cv->SetParent(GetNode());
    const Handle<Node> root =
        AddRect(cv, "R", Placement::At(Anchor::kTop, {}, kReferenceSize, Anchor::kTop));
    ZARN_NoTheme::Mark(root);
    Kit::Clickable(AddRow(root, "Bg2", {40, 206, 540, 262}, kGoalGround),
                   [this] { SelectTownHall(); });
    AddBox(root, "Track", kBar, kTrack);
    fill = AddBox(root, "Fill", kBar, Kit::GOLD);
    fill->SetFill({});
    txt = AddText(root, "T", "", {52, 210, 528, 244}, {.size = 19, .color = kWhite, .bold = true});
}

void ZARN_NextGoal::SelectTownHall() {
    // Goes through the buildings on the grid, not the player's data that FindGoal reads, since it
    // is the building on the map that gets selected. Without a town hall there, nothing happens
    // and no event is sent.
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building && building->id == BuildingID::townhall) {
            building->Selected();
            ZARN_Funnel::Ev("goal_click", ready ? "ready" : "miss");
            return;
        }
    }
}

// ---- The first quest

namespace {

/// Offers new players their first quest.
constexpr OnUnlessZero OffersQuest{"-zarnnewbie"};

constexpr Color kQuestGround{0.08f, 0.05f, 0.04f, 0.88f};

bool IsQuestWanted() {
    const auto& state = ZARN_SliceClient::state;
    return ZARN_SliceUI::AtHome() && !Stage::room.isOpen && !Kit::TemplatePopupOpen() && state &&
           state->sectChosen && !state->newbieTttDone && OffersQuest();
}

void GoToTower() {
    // Asked again at the press, which also makes sure that there is a state to read the number of
    // kills from.
    if (!IsQuestWanted()) {
        return;
    }
    if (ZARN_HeroInjuryUI::KoLeft() > 0) {
        const std::string health = ZARN_HeroInjuryUI::Line();
        // Cuts the line before its bracketed part. Without one, find gives npos and substr keeps
        // the whole line.
        Toast(health.substr(0, health.find(" (")));  // the tower would send him home
        return;
    }
    const std::string_view how = ZARN_WebEnv::Touch()
                                     ? "kéo cần di chuyển, bấm ĐÁNH và CHIÊU — hoặc bật TỰ ĐÁNH."
                                     : "bấm lên đất để đi, lên quái để đánh — hoặc bật TỰ ĐÁNH.";
    const int kills = ZARN_SliceClient::state->newbieTttKills;
    HeroHooks::enterWorldRoom(GameModes::FloorKey(1, Player::instanse->data.id));
    Toast(fmt::format("THỬ VÕ CÔNG: {} Hạ {} quái!", how, kills));
    ZARN_Funnel::Ev("newbie_go");
}

}  // namespace

void ZARN_NewbieQuest::Boot() {
    CreatePersistent<ZARN_NewbieQuest>("~ZARN_NewbieQuest");
}

void ZARN_NewbieQuest::OnCreated() {
    // The canvas hangs below this node and goes with the children. It must not outlive the
    // account, because Build writes the number of kills into the text just once.
    SessionEvents::accountChanged.Connect(this, [this] { GetNode()->DestroyChildren(); });
}

void ZARN_NewbieQuest::Update() {
    const bool shows = IsQuestWanted();
    if (shows && !cv) {
        Build(ZARN_SliceClient::state->newbieTttKills);
    }
    if (cv) {
        cv->SetActive(shows);
    }
    if (shows) {
        pulse += Time::UnscaledDelta();
        // The path relies on the names "R" and "Go" given in Build. The button's scale swings
        // between 0.96 and 1.04.
        cv->Find("R/Go")->SetLocalScale(1 + 0.04f * std::sin(5 * pulse));
    }
}

void ZARN_NewbieQuest::Build(int kills) {
    cv = Kit::MakeCanvas("~ZARN_NewbieQuestUI", CanvasOrder::kNewbieQuest);
    cv->SetParent(GetNode());
    const Handle<Node> root =
        AddRect(cv, "R", Placement::At(Anchor::kTop, {}, kReferenceSize, Anchor::kTop));
    AddRow(root, "Q", {600, 205, 1320, 300}, kQuestGround);
    AddBox(root, "QE", {600, 205, 606, 300}, Kit::GOLD);
    AddHeading(root, "T", "THỬ VÕ CÔNG", {622, 209, 1100, 243}, 28);
    AddText(root, "D",
            fmt::format("Hạ {} quái trong một lượt ở Thông Thiên Tháp tầng 1 → nhận BINH KHÍ XANH "
                        "của môn phái",
                        kills),
            {622, 246, 1140, 298}, {.size = 19, .color = kPageInk, .align = TextAlign::TopLeft});
    AddButton(root, "Go", "ĐI NGAY", {1150, 218, 1310, 288}, {.size = 22}, GoToTower);
}

}  // namespace Orvessa::Keepwright
