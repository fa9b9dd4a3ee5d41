// How a struck node shakes, or is knocked aside and comes back.
#pragma once

#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// Moves its node off its rest for a while, and always puts it back.
class Reaction : public Component {
public:
    void LateUpdate() override;

protected:
    /// Afresh, but from the same rest if one is running.
    void Begin(float seconds);

private:
    virtual Vec3 OffsetAt(float age, float share) const = 0;
    void OnDisabled() override { End(); }
    void End();

    std::optional<Vec3> basePos_;  ///< while it runs
    float t_ = 0;
    float dur_ = 0;
};

class Shaker : public Reaction {
public:
    void Kick(float amplitude, float seconds);

private:
    Vec3 OffsetAt(float age, float share) const override;

    float amp_ = 0;
};

class Knocker : public Reaction {
public:
    void Go(Vec3 direction, float distance, float seconds);

private:
    Vec3 OffsetAt(float age, float share) const override;

    Vec3 farthest_{0};
};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
