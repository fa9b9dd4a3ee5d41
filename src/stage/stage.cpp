#include "stage/stage.hpp"

#include <algorithm>
#include <set>

namespace Orvessa::Keepwright::Stage {
namespace {

std::set<View> showingViews;
std::set<Panel> openPanels;

/// True when that changed the set.
template <class Flag>
bool Put(std::set<Flag>& flags, Flag flag, bool on) {
    return on ? flags.insert(flag).second : flags.erase(flag) > 0;
}

}  // namespace

bool IsShowing(View view) {
    return showingViews.contains(view);
}

bool AnyShowing(std::initializer_list<View> views) {
    return std::ranges::any_of(views, IsShowing);
}

void SetShowing(View view, bool showing) {
    if (Put(showingViews, view, showing)) {
        viewChanged.Raise(view, showing);
    }
}

bool IsOpen(Panel panel) {
    return openPanels.contains(panel);
}

bool AnyOpen(std::initializer_list<Panel> panels) {
    return std::ranges::any_of(panels, IsOpen);
}

void SetOpen(Panel panel, bool open) {
    if (Put(openPanels, panel, open)) {
        panelChanged.Raise(panel, open);
    }
}

}  // namespace Orvessa::Keepwright::Stage
