// The layout of the viewer.
#include "battle/viewer/ui_scout.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

// The name plate and the back button hang on the elements themselves, so they show with either
// panel. Score, timer and the three replay controls belong to the report panel and vanish with it.
ScoutWidgets ScoutWidgets::Build(Handle<Node> elements) {
    using namespace Template;
    const Handle<Node> report = AddRect(elements, "PanelReport");
    const Handle<Node> scout = AddRect(elements, "PanelScout");
    AddTitle(scout, Edges{720, 20, 1200, 112}, "Do thám");
    const TimerPlate timer = AddTimerPlate(report);

    // Only one of them is shown at a time.
    const auto addControl = [&](const char* name, const char* icon) {
        // All three get the same 128 by 128 square, so two active at once would cover each other.
        return AddIconButton(report, name, Edges{896, 928, 1024, 1056}, Art(icon));
    };
    // The initializers must keep the order of the struct's fields, and the widgets made here are
    // created in that order.
    return {._elements = elements,
            ._panelReport = report,
            ._panelScout = scout,
            ._playerNameText = AddOwnerPlate(elements),
            ._reportTitle = timer._timerDescription,
            ._timerText = timer._timerText,
            .score = ScorePanel::Build(report, "Score"),
            ._backButton = AddButton(elements, "ButtonBack", Edges{28, 968, 288, 1056}, "QUAY VỀ"),
            ._playButton = addControl("ButtonPlay", "ZARN_UI2/ui2_ic_play"),
            ._pauseButton = addControl("ButtonPause", "ZARN_UI2/ui2_ic_pause"),
            ._replayButton = addControl("ButtonReplay", "Icons/turn")};
}

}  // namespace Orvessa::Keepwright
