#pragma once

#include <initializer_list>

#include "core/signal.hpp"

/// What is on show. A screen writes its own flag when it opens, closes or is destroyed;
/// everything else reads it here, and so needs to know no screen.
namespace Orvessa::Keepwright::Stage {

/// The views that fill the screen. Two can be up at once while one hands over to the other.
enum class View { Home, Battle, Scout, WarLayout };

/// The panels that open over a view. Each has its row in `kPanels` (stage.cpp).
enum class Panel {
    BattleReports,
    BuildingUpgrade,
    Chat,
    Clan,
    Event,  ///< of a queue, or of the party for it
    HeroScreens,
    Info,
    Ranking,
    Research,
    Search,
    Settings,
    Shop,
    Spell,
    Store,
    Train,
};

/// What an open panel does to the town behind it: a column for each question.
struct PanelRow {
    Panel panel{};
    bool hidesNotices = false;  ///< the small notices and counters of the home screen
    bool isModal = false;       ///< it must be closed before anything else
    bool hidesNavBar = false;   ///< as every modal one does
    bool stopsCamera = false;   ///< drags and pinches do not move the view
};

bool IsShowing(View view);
bool AnyShowing(std::initializer_list<View> views);
void SetShowing(View view, bool showing);

bool IsOpen(Panel panel);
/// Is a panel open that answers yes? `AnyOpen(&PanelRow::isModal)`
bool AnyOpen(bool PanelRow::* question);
void SetOpen(Panel panel, bool open);

/// Raised after a flag has really changed, with its new value.
inline Signal<View, bool> viewChanged;
inline Signal<Panel, bool> panelChanged;

}  // namespace Orvessa::Keepwright::Stage
