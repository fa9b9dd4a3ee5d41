// Input methods, which make a word of several keys: what SDL 2 leaves to the game.
#pragma once

#include <vector>

union SDL_Event;

namespace Orvessa {

class InputMethod {
public:
    /// All that SDL has queued, in the order in which the player did it.
    static std::vector<SDL_Event> TakeEvents();

    /// For a field that is left with an unfinished word, and keeps it as it stands. IBus hands the
    /// word over once more, to whichever field has the keyboard next: that copy is dropped.
    static void LeaveWord();

    /// While `away`, the player's layout alone makes the text, or a keyboard on the screen. SDL 3
    /// does not let us.
    static void KeepAway(bool away);
};

}  // namespace Orvessa
