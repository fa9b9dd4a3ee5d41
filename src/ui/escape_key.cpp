#include "ui/escape_key.hpp"

#include <algorithm>
#include <array>

#include "engine/frame.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/input_field.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/layout/on_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "Ok" is the only button of a notice, and "KcNo" gives up an exchange.
constexpr std::array<std::string_view, 6> kCloseButtons{"Close",           "ButtonClose", "X",
                                                        "~ZARN_ChatClose", "Ok",          "KcNo"};

bool isFree = false;

/// The input method has a use for the key, or the field that is typed into.
bool IsForTyping() {
    const Handle<Node> selected = EventSystem::Selected();
    const Handle<InputField> field = selected ? selected->Get<InputField>() : nullptr;
    return !Input::Composition().empty() || (field && field->IsFocused() && field->endsOnEscape);
}

/// A click on its middle would reach it.
bool IsOnTop(const Button& button) {
    const auto place = UsScreenRect(*button.GetRect());
    const Handle<Node> hit = place ? EventSystem::TopHit(place->Center()) : nullptr;
    return hit && hit->GetInParents<Button>().Get() == &button;
}

bool ClosesScreen(const Button& button) {
    const auto* name = std::ranges::find(kCloseButtons, button.GetNode()->Name());
    return name != kCloseButtons.end() && button.IsInteractable();
}

/// Of a window that has no other way out. Elsewhere it is a step back.
bool IsBackButton(const Button& button) {
    return button.GetNode()->Name() == "Back" && button.IsInteractable();
}

/// It lies over the middle of the screen, and nothing lies over it.
bool IsOnTop(Handle<Node> dialog) {
    const Handle<Node> hit = dialog ? EventSystem::TopHit(Screen::Size() / 2.0f) : nullptr;
    return hit && hit->IsInside(dialog);
}

/// False when there is none.
bool CloseTopScreen() {
    if (ConfirmBox::IsOpen() && IsOnTop(ConfirmBox::confirmGo)) {
        ConfirmBox::CloseConfirm();
        return true;
    }
    if (MessageBox::isActive() && IsOnTop(MessageBox::instance)) {
        MessageBox::instance->BackgroundClicked();  // some must be answered
        return true;
    }
    const std::vector<Handle<Button>> buttons = FindAll<Button>();
    for (const auto closes : {ClosesScreen, IsBackButton}) {
        const auto close = std::ranges::find_if(
            buttons, [=](const auto& button) { return closes(*button) && IsOnTop(*button); });
        if (close != buttons.end()) {
            (*close)->clicked.Raise();
            return true;
        }
    }
    return false;
}

void Route() {
    isFree = false;
    if (Input::Pressed(Key::Escape) && !IsForTyping()) {
        // Leaving a battle must be a choice.
        isFree = Stage::IsShowing(Stage::View::Battle) || !CloseTopScreen();
    }
}

}  // namespace

void EscapeKey::Install() {
    Frame::inputRead.Connect(Route);
}

void EscapeKey::CloseAllScreens() {
    ConfirmBox::CloseConfirm();
    MessageBox::Close();
    constexpr int kDeepest = 3;  // a window may lead back to another
    for (int depth = 0; depth < kDeepest; ++depth) {
        for (const Handle<Button>& button : FindAll<Button>()) {
            if (button && button->IsActive() && ClosesScreen(*button)) {
                button->clicked.Raise();
            }
        }
    }
}

bool EscapeKey::IsFree() {
    return isFree;
}

}  // namespace Orvessa::Keepwright
