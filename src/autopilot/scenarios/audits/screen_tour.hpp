#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "base/home/ui_main.hpp"

namespace Orvessa::Keepwright {

/// Presses the last button on show that is named as one that closes a screen.
Steps CloseAnyTemplate(Autopilot& run, std::string tag);

/// A screen behind a button of the home screen.
struct HudScreen {
    Handle<Button> HomeWidgets::* button;
    std::string_view buttonName;
    std::string_view number;  ///< of its picture
    std::string_view name;
    std::string_view listing = "";  ///< the title of its listing; without one there is none
};

/// Opens the screen, takes "<prefix>_<number>_<name>", and closes it.
Steps VisitHudScreen(Autopilot& run, std::string_view prefix, HudScreen screen);

}  // namespace Orvessa::Keepwright
