#include "ui/escape_closes.hpp"

#include <algorithm>

#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/event_system.hpp"
#include "stage/stage.hpp"
#include "ui/layout/on_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsCloseButton(const Node& node) {
    return node.Name() == "Close" || node.Name() == "ButtonClose" || node.Name() == "X";
}

/// A click on its middle would reach it.
bool IsOnTop(const Button& button) {
    const auto place = UsScreenRect(*button.GetRect());
    const Handle<Node> hit = place ? EventSystem::TopHit(place->Center()) : nullptr;
    return hit && hit->GetInParents<Button>().Get() == &button;
}

bool ClosesTopScreen(Handle<Button> button) {
    return IsCloseButton(*button->GetNode()) && button->IsInteractable() && IsOnTop(*button);
}

}  // namespace

void EscapeCloses::Boot() {
    CreatePersistent<EscapeCloses>("~EscapeCloses");
}

void EscapeCloses::Update() {
    // In a battle the key calls off a cast, and leaving one must be a choice.
    if (!Input::Pressed(Key::Escape) || Stage::IsShowing(Stage::View::Battle)) {
        return;
    }
    const std::vector<Handle<Button>> buttons = FindAll<Button>();
    const auto close = std::ranges::find_if(buttons, ClosesTopScreen);
    if (close != buttons.end()) {
        (*close)->clicked.Raise();
    }
}

}  // namespace Orvessa::Keepwright
