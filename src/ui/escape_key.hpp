// The Escape key, and a phone's back key.
#pragma once

namespace Orvessa::Keepwright {

/// One press does one thing: it ends what is being typed, or else closes the screen on top. Only a
/// press that finds neither is left to what lies below the screens, such as an aim or a selection.
class EscapeKey {
public:
    static void Install();

    /// Puts away every screen, question and message at once, as one press after another would, for
    /// what must not wait. What has no button for closing stays.
    static void CloseAllScreens();

    /// It went down in this frame, and no screen had a use for it.
    static bool IsFree();
};

}  // namespace Orvessa::Keepwright
