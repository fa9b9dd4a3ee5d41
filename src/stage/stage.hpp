#pragma once

#include <initializer_list>

#include "core/signal.hpp"

/// What is on show. A view writes its own flag, and a `Page` (page.hpp) that of its panel;
/// everything else reads it here, and so needs to know no screen.
namespace Orvessa::Keepwright::Stage {

/// The views that fill the screen. Two can be up at once while one hands over to the other.
enum class View { Home, Battle, Scout, WarLayout };

/// What opens over a view. Most have a row in `kPanels` (stage.cpp).
enum class Panel {
    Aside,  ///< leaves the home screen in view
    BattleReports,
    BuildingUpgrade,
    Chat,
    Clan,
    HeroScreens,
    Info,
    Message,  ///< may open by itself, as a notice does
    Notice,   ///< has to be read: a match puts it off
    Other,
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
/// Something lies over the home screen, where it shows its own news.
bool IsHomeCovered();
/// For `Page`. Panels are counted: several pages may share one.
void SetOpen(Panel panel, bool open);

/// Raised after an answer has really changed, with the new one.
inline Signal<View, bool> viewChanged;
inline Signal<Panel, bool> panelChanged;

}  // namespace Orvessa::Keepwright::Stage
