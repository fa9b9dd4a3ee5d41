// The Escape key, and a phone's back key.
#pragma once

namespace Orvessa::Keepwright {

/// One press does one thing: it ends what is being typed, or else closes the page on top. Only a
/// press that finds neither is left to what lies below the pages, such as an aim or a selection.
class EscapeKey {
public:
    static void Install();

    /// It went down in this frame, and no page had a use for it.
    static bool IsFree();
};

}  // namespace Orvessa::Keepwright
