/*
 * Holds which views are showing and which panels are open, and raises a signal when such an answer
 * changes. Views form a set, so a repeated call does nothing. Panels are counted, so one stays
 * open until it has been closed as often as it was opened. What open panels do to the town is read
 * from a table of rows.
 */
#include "stage/stage.hpp"

#include <algorithm>
#include <set>

namespace Orvessa::Keepwright::Stage {
namespace {

// A panel without a row, such as Message or Search, counts as a no in AnyOpen.
constexpr PanelRow kPanels[] = {
    {.panel = Panel::BattleReports, .hidesNotices = true, .isModal = true},
    {.panel = Panel::BuildingUpgrade, .hidesNotices = true, .isModal = true, .stopsCamera = true},
    {.panel = Panel::Chat, .hidesNotices = true, .hidesNavBar = true, .stopsCamera = true},
    {.panel = Panel::Clan, .hidesNotices = true, .isModal = true},
    {.panel = Panel::HeroScreens, .hidesNavBar = true},
    {.panel = Panel::Info, .hidesNotices = true, .isModal = true, .stopsCamera = true},
    {.panel = Panel::Ranking, .hidesNotices = true, .isModal = true},
    {.panel = Panel::Research, .hidesNotices = true, .isModal = true},
    {.panel = Panel::Settings, .hidesNotices = true, .isModal = true, .stopsCamera = true},
    {.panel = Panel::Shop, .hidesNotices = true, .isModal = true},
    {.panel = Panel::Spell, .hidesNotices = true},
    {.panel = Panel::Store, .hidesNotices = true, .hidesNavBar = true, .stopsCamera = true},
    {.panel = Panel::Train, .hidesNotices = true, .isModal = true},
};

std::set<View> showingViews;
std::multiset<Panel> openPanels;

}  // namespace

bool IsShowing(View view) {
    return showingViews.contains(view);
}

bool AnyShowing(std::initializer_list<View> views) {
    return std::ranges::any_of(views, IsShowing);
}

void SetShowing(View view, bool showing) {
    // Both insert and erase tell whether the set changed, so the signal is not raised for a flag
    // that already stood so.
    if (showing ? showingViews.insert(view).second : showingViews.erase(view) > 0) {
        viewChanged.Raise(view, showing);
    }
}

bool IsOpen(Panel panel) {
    return openPanels.contains(panel);
}

bool AnyOpen(bool PanelRow::* question) {
    return std::ranges::any_of(
        kPanels, [&](const PanelRow& row) { return row.*question && IsOpen(row.panel); });
}

bool IsHomeCovered() {
    // With two Aside panels and nothing else this is 2 > 2, so the home screen counts as
    // uncovered; one Chat more makes it 3 > 2.
    return openPanels.size() > openPanels.count(Panel::Aside);
}

void SetOpen(Panel panel, bool open) {
    const bool wasOpen = IsOpen(panel);
    if (open) {
        openPanels.insert(panel);
    } else if (wasOpen) {
        // Erasing by iterator takes out one entry; erasing by value would drop those of other
        // pages too.
        openPanels.erase(openPanels.find(panel));
    }
    // When two pages share a panel, closing the first leaves it open and raises nothing; closing
    // the second raises false.
    if (IsOpen(panel) != wasOpen) {
        panelChanged.Raise(panel, open);
    }
}

}  // namespace Orvessa::Keepwright::Stage
