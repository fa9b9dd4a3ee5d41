/*
 * Clears the screen in two ways: `CloseAllUi` calls the known windows' own closing functions,
 * while `CloseAnyTemplate` looks for a button by its name and raises its click.
 */
#include "autopilot/steps/close_all_ui.hpp"

#include "base/home/ui_main.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/trees.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "stage/page.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

// Matches any part of the name in either case, so "BtnClose" and "exit_2" both count.
bool ClosesScreen(const Button& button) {
    const std::string name = Unicode::ToLower(button.GetNode()->Name());
    return Strings::ContainsAny(name, {"close", "exit"});
}

// Keeps overwriting `last`, so with several matches the one latest in the registry's order is
// pressed.
Handle<Button> FindCloseButton() {
    Handle<Button> last;
    for (const Handle<Button>& button : FindAll<Button>()) {
        if (button->IsActive() && ClosesScreen(*button)) {
            last = button;
        }
    }
    return last;
}

}  // namespace

void CloseAllUi() {
    MessageBox::Close();
    ZarnTreeUI::Close();
    Stage::Page::CloseAll();
    if (Stage::IsShowing(Stage::View::WarLayout)) {
        UI_WarLayout::instanse->Back();
    }
    // The main screen comes last, after the windows over it are gone, and is left alone if already
    // active.
    if (UI_Main::instanse && !UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(true);
    }
}

Steps CloseAnyTemplate(Autopilot& run, std::string tag) {
    const Handle<Button> button = FindCloseButton();
    run.L("BANG {} dong={}", tag, button ? button->GetNode()->Name() : "khong thay");
    if (button) {
        button->clicked.Raise();
    }
    co_await Seconds(1);
}

Steps DismissNotice() {
    if (ZarnNotice::I) {
        ZarnNotice::I->GetNode()->Destroy();
        // Gives the destruction a frame to take effect; without a notice there is no wait.
        co_await NextFrame();
    }
}

}  // namespace Orvessa::Keepwright
