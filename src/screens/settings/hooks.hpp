// What the settings panel asks of the modules above it.
#pragma once

#include "core/hook.hpp"
#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright::SettingsHooks {

/// Adds the row of the decoration trees below the music button, unless it is there.
inline Hook<void(Handle<LayoutRect> musicButton)> ensureTreeRow{"screens.ensureTreeRow"};

}  // namespace Orvessa::Keepwright::SettingsHooks
