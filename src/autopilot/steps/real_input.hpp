// Clicks and keys that come through the real window, from a program outside the game.
#pragma once

#include "autopilot/steps/widgets.hpp"

namespace Orvessa::Keepwright {

/// `tools/real-input` has the mouse and the keyboard. It is asked in "chat_input_req.txt", a line
/// for each command, and answers in "chat_input_ack.txt", by the line's number. Begin with this.
void OfferRealInput(Autopilot& run);

/// Has a command carried out: "CLICK x y label", "CLICK4 x y label", "TYPE <Base64>", "KEY ENTER"
/// or "KEY ESC". Without an answer the phase goes on, but its row fails.
Steps RealInput(Autopilot& run, std::string cmd, float timeout = 8);

Steps RealClick(Autopilot& run, Int2 pixel, std::string label, bool four = false);
Steps RealText(Autopilot& run, std::string text);

}  // namespace Orvessa::Keepwright
