/*
 * Switches root canvases on and off for pictures, either outright or for the lifetime of an object
 * that remembers which ones it turned off.
 */
#include "autopilot/steps/hidden_hud.hpp"

#include "engine/scene/registry.hpp"
#include "engine/text/world_text.hpp"

namespace Orvessa::Keepwright {

void HudVisible(bool show, bool worldToo) {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>(Inactive::Include)) {
        if (canvas->IsRoot() && (worldToo || canvas->Space() == CanvasSpace::Overlay)) {
            canvas->SetEnabled(show);
        }
    }
    if (worldToo) {
        for (const Handle<WorldText>& text : FindAll<WorldText>(Inactive::Include)) {
            text->SetEnabled(show);
        }
    }
}

HiddenHud::HiddenHud() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        // A canvas that is off already is not recorded, so the destructor does not switch on what
        // was hidden before.
        if (canvas->IsRoot() && canvas->Space() == CanvasSpace::Overlay && canvas->Enabled()) {
            canvas->SetEnabled(false);
            hidden_.push_back(canvas);
        }
    }
}

HiddenHud::~HiddenHud() {
    for (const Handle<Canvas>& canvas : hidden_) {
        // Handles are kept across frames, and one that has become empty by then is passed over.
        if (canvas) {
            canvas->SetEnabled(true);
        }
    }
}

}  // namespace Orvessa::Keepwright
