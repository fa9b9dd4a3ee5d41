/*
 * Finds and presses a close button by its name, and uses that to finish a visit to a screen behind
 * a home button. VisitHudScreen opens, shoots and optionally lists the screen, then leaves the
 * closing to CloseAnyTemplate.
 */
#include "autopilot/scenarios/audits/tour_steps.hpp"

#include "autopilot/steps/widgets.hpp"
#include "core/contains_any.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

// Ignores case, so both "CloseButton" and "btn_exit" count.
bool ClosesScreen(const Button& button) {
    const std::string name = Unicode::ToLower(button.GetNode()->Name());
    return Strings::ContainsAny(name, {"close", "exit"});
}

Handle<Button> FindCloseButton() {
    Handle<Button> last;
    for (const Handle<Button>& button : FindAll<Button>()) {
        if (button->IsActive() && ClosesScreen(*button)) {
            // Keeps overwriting, so the last match in FindAll's order wins; with no match the
            // handle stays empty.
            last = button;
        }
    }
    return last;
}

}  // namespace

Steps CloseAnyTemplate(Autopilot& run, std::string tag) {
    const Handle<Button> button = FindCloseButton();
    run.L("BANG {} dong={}", tag, button ? button->GetNode()->Name() : "khong thay");
    if (button) {
        button->clicked.Raise();
    }
    // Waits even if nothing was pressed.
    co_await Seconds(1);
}

Steps VisitHudScreen(Autopilot& run, std::string_view prefix, HudScreen screen) {
    const Handle<Button> button = (*UI_Main::instanse).*screen.button;
    if (!button) {
        run.L("THIEU nut {}", screen.buttonName);
        co_return;
    }
    button->clicked.Raise();
    co_await Seconds(1.8f);
    co_await run.Shot(fmt::format("{}_{}_{}", prefix, screen.number, screen.name));
    if (!screen.listing.empty()) {
        DumpUi(run, screen.listing);
    }
    co_await CloseAnyTemplate(run, std::string(screen.name));
}

}  // namespace Orvessa::Keepwright
