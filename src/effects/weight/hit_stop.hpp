// Holds the game's clock for a moment, to give a blow its weight.
#pragma once

#include <optional>

#include "engine/scene/component.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright {

/// It never touches a clock that someone else has slowed or paused. Seconds are real ones.
class ZARN_HitStop : public Component {
public:
    /// Nearly freezes the game, then eases back. At most one in 0.6 seconds.
    static void Do(float seconds);
    static void Slow(float seconds, float timeScale);

    static inline int Stops = 0;

private:
    static ZARN_HitStop& Ensure();
    static inline Handle<ZARN_HitStop> I;

    void Update() override;
    void OnDisabled() override;

    std::optional<float> until_;  ///< the end of the freeze
    std::optional<float> slowUntil_;
    float last_ = -9;  ///< when the last freeze began
};

}  // namespace Orvessa::Keepwright
