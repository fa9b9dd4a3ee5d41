// The card that covers everything when the server is out of reach.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The dialog outlives scene changes until it is hidden.
class ZARN_ConnDialog {
public:
    /// Replaces an open dialog. `inGame` words it for a lost connection, else for one never made.
    /// Its button hides the dialog and then runs `onRetry`.
    static void Show(bool inGame, Action onRetry);
    static void Hide();
    static bool IsOpen() { return bool(canvas_); }
    /// Does what the button does.
    static void TestRetry();

private:
    static inline Handle<Canvas> canvas_;
    static inline Action retry_;
};

}  // namespace Orvessa::Keepwright
