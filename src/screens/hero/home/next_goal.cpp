/*
 * Shows a card with a progress bar and a line of text about the next town hall level. Update hides
 * it away from home or under other windows, and otherwise calls Refresh once a second, which finds
 * the goal, builds the canvas on first need and fills in bar and text. Between refreshes Update
 * just animates the text while `ready` is set. A tap runs SelectTownHall, which picks the building
 * on the town grid.
 */
#include "screens/hero/home/next_goal.hpp"

#include <algorithm>
#include <cmath>

#include "base/home/ui_main.hpp"
#include "base/upgrade/upgrade_summary.hpp"
#include "core/format.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "session/player.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Shows what the next town hall takes.
constexpr OnUnlessZero ShowsGoal{"-zarnnextgoal", false};

using namespace HeroParts;
using Data::BuildingID;

constexpr float kRefreshSeconds = 1;
constexpr Color kCard{0.07f, 0.05f, 0.04f, 0.82f};
constexpr Color kTrack{0.25f, 0.20f, 0.15f, 1.0f};

struct TownHall {
    const Data::Building* hall = nullptr;
    const Data::ServerBuilding* next = nullptr;  ///< null at the top, and while it is being built
};

// The search runs from the back, so the last town hall in the list counts if there are several.
// `hall` points into the player's own building list, so the result is for immediate use and must
// not be kept across a change to that list.
TownHall FindGoal(const Player& player) {
    const auto& town = player.data.buildings;
    const auto th =
        std::ranges::find(town.rbegin(), town.rend(), BuildingID::townhall, &Data::Building::id);
    if (th == town.rend() || th->isConstructing || UpgradeSummary::TopReached(*th, th->level)) {
        return {};
    }
    return {&*th, player.GetServerBuilding(BuildingID::townhall, th->level + 1)};
}

// A cost of 0 counts as fully met, so a resource the upgrade doesn't need can't hold the bar down.
float Saved(int have, int cost) {
    return cost < 1 ? 1 : Share(have, cost);
}

}  // namespace

void ZARN_NextGoal::Boot() {
    // The option is read once, at the start: when it is off, the component is never made.
    if (ShowsGoal()) {
        CreatePersistent<ZARN_NextGoal>("~ZARN_NextGoal");
    }
}

void ZARN_NextGoal::Update() {
    if (!ZARN_SliceUI::AtHome() || Stage::room.isOpen || Kit::TemplatePopupOpen()) {
        Hide();
        return;
    }
    // Hide leaves `next` alone, and Refresh is what shows the card again. After a short absence
    // the card therefore returns with the next due refresh, at most a second later.
    if (Time::Unscaled() >= next) {
        next = Time::Unscaled() + kRefreshSeconds;
        Refresh();
    }
    if (ready && IfActive(txt)) {
        pulse += Time::UnscaledDelta();
        // Maps the sine from -1..1 to 0..1, so the text fades between gold (1, 0.86, 0.40) and
        // white.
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
    // The scarcer resource sets the bar: with shares of 0.5 for gold and 0.9 for elixir it stands
    // at 0.5.
    fill->fillAmount = std::min(Saved(player.gold, goal->requiredGold),
                                Saved(player.elixir, goal->requiredElixir));
    // Readiness follows from this text and not from the bar, which knows gold and elixir alone. A
    // full bar can thus stand beside an obstacle.
    const std::string obstacle = UpgradeSummary(*hall, goal, hall->level).obstacle;
    ready = obstacle.empty();
    if (ready) {
        // No colour is set here, because Update animates it while `ready` holds. The other branch
        // must set it, or the text would keep the last shade of the pulse.
        txt->SetText(fmt::format("ĐỦ — BẤM ĐỂ NÂNG NHÀ CHÍNH {}", goal->level));
    } else {
        txt->SetText(fmt::format("Mục tiêu: Nhà Chính {} · {}", goal->level, obstacle));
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
    Kit::Clickable(AddRow(root, "Bg2", {40, 206, 540, 262}, kCard),
                   [this] { Run(SelectTownHall()); });
    AddBox(root, "Track", kBar, kTrack);
    fill = AddBox(root, "Fill", kBar, Kit::GOLD);
    fill->SetFill({});
    txt = AddText(root, "T", "", {52, 210, 528, 244}, {.size = 19, .color = kWhite, .bold = true});
}

Steps ZARN_NextGoal::SelectTownHall() {
    // The town deselects whatever is selected when a widget is tapped, and hears of this tap, too.
    co_await NextFrame();
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building && building->id == BuildingID::townhall) {
            building->Selected();
            ZARN_Funnel::Ev("goal_click", ready ? "ready" : "miss");
            co_return;
        }
    }
}

}  // namespace Orvessa::Keepwright
