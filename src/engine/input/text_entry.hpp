#pragma once

#include "engine/math/rect.hpp"

namespace Orvessa {

/// The layout asked of an on-screen keyboard. On a desktop, `Ascii` keeps input methods away: Telex
/// makes "pasword" of a hidden "password".
enum class KeyboardLayout { Default, Ascii };

/// The system's text input. The window sends typed and composed text only between `Begin` and
/// `End`, so that an input method does not swallow the keys that steer the hero.
class TextEntry {
public:
    /// `field` is in screen pixels; the input method puts its candidates beside it.
    static void Begin(const Rect& field, KeyboardLayout layout = KeyboardLayout::Default);
    static void End();

    static bool IsActive();
    static KeyboardLayout Layout();
};

}  // namespace Orvessa
