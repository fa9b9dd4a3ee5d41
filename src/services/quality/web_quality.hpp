#pragma once

#include <optional>

#include "engine/scene/component.hpp"
#include "services/quality/frame_statistics.hpp"

namespace Orvessa::Keepwright {

/// The quality tiers of the web build, and the cooler settings of phones. Once a tier is applied,
/// its one instance logs what frames cost.
class ZARN_WebQuality : public Component {
public:
    enum class Tier { NONE, HIGH, MEDIUM, LOW };

    static inline Tier Current = Tier::NONE;
    static inline Handle<ZARN_WebQuality> I;

    /// After the first scene.
    static void Init();
    static void Apply(Tier tier);
    /// Nothing unless `PhoneCool`.
    static void ApplyPhoneCool();

    /// A phone, which is to draw less so as not to run hot.
    static bool PhoneCool();
    /// The share of the town's crowds that is shown.
    static float CivScale();
    /// The frame rate that an option or the player's preferences name.
    static std::optional<int> AskedFps();
    /// The frame rate to aim for.
    static int PhoneAwareFps();
    /// Runs at that rate, whatever the display's.
    static void ApplyFrameRate();

private:
    void Update() override;

    FrameWindow window_;
};

}  // namespace Orvessa::Keepwright
