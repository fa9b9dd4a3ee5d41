// The sweep that dresses chosen parts of the screens in the second art set.
#pragma once

#include <string>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "launch/option.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/theme/sweep_timer.hpp"

namespace Orvessa::Keepwright {

/// Twice a second it puts every visible image and label through the rules, so that what a screen
/// rebuilds gets its skin back. It also runs the safe-area fitting and the resource tubes.
class ZARN_UiSkin : public Component {
public:
    static constexpr Color CREAM{0.96f, 0.92f, 0.84f, 1.0f};
    static constexpr Color GOLDTXT{0.93f, 0.83f, 0.58f, 1.0f};

    /// Leaves the screens as the first art set has them.
    static constexpr OnWhenGiven Off{"-zarnuioff"};

    /// Makes the skin, which outlives scenes, unless it exists or is off.
    static void Boot();

    /// The sprite "ZARN_UI2/<name>", made once, with the nine-slice border of that first call.
    /// A missing one is logged once, and is null.
    static Ref<Sprite> S(const std::string& name, float border = 0);

    /// Swaps an image's sprite, unless that is null. `keepFill` leaves the image's type.
    static void Set(Image& image, const Ref<Sprite>& sprite, ImageType type, Color color,
                    bool keepFill = false);

    /// Applies the first rule of skin_rules.cpp that matches.
    static void Rule(Image& image);
    static void TextRule(Label& label);

private:
    void Update() override;
    void LateUpdate() override;
    int ExecutionOrder() const override;

    static inline Handle<ZARN_UiSkin> instance_;
    SweepTimer scan_{0.5f};
    ZARN_SafeArea safeArea_;
};

}  // namespace Orvessa::Keepwright
