// The sweep that gives plain widgets the game's look, and English labels their Vietnamese.
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/label.hpp"
#include "ui/theme/sweep_timer.hpp"

namespace Orvessa::Keepwright {

/// Styles each label, image and button once (see theme_style.hpp), unless a `ZARN_NoTheme` covers
/// it. Texts are looked at again on every pass.
class ZARN_Theme : public Component {
public:
    static inline Handle<ZARN_Theme> instance;

    /// Makes the theme, which outlives scenes, unless it exists.
    static void Boot();

    /// Does nothing for a missing label.
    static void SetLabel(Handle<Label> label, std::string_view text);

    /// Styles what has been made since the last time.
    void StyleNewWidgets();

private:
    void Update() override;

    SweepTimer timer_{0.3f};
    // Ids only grow, so the newest one styled stands for all before it.
    InstanceId lastLabel_ = 0;
    InstanceId lastImage_ = 0;
    InstanceId lastButton_ = 0;
};

}  // namespace Orvessa::Keepwright
