// The modal question before something that cannot be undone.
#pragma once

#include <string>
#include <string_view>

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// At most one is open. It outlives scene changes.
class ConfirmBox {
public:
    /// Replaces an open box. The `yes` button closes the box and then runs `onYes`. The other needs
    /// a word of its own where "HỦY" could mean the same.
    static void Confirm(std::string_view title, std::string_view body, std::string_view yes,
                        Action onYes, std::string_view no = "HỦY");
    static void CloseConfirm();
    static bool IsOpen() { return bool(confirmGo); }

    // The open box, for the autopilot; empty when there is none.
    static inline Handle<Node> confirmGo;
    static inline Handle<Button> btnConfirmYes;
    static inline Handle<Button> btnConfirmNo;
    static inline std::string confirmTitle;
};

}  // namespace Orvessa::Keepwright
