// A bolt of water and ice gathers in the hero's hand, flies at the target and bursts on it.
#pragma once

#include <memory>

#include "skills/toolkit/recoil.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// It keeps a clock of its own, which nearly stands still for a moment at the contact.
class WaterPalm {
public:
    bool operator()(Seq& fx);

private:
    struct Shard {
        Vec3 p{0};
        Vec3 v{0};
        float rot = 0;
        float spin = 0;
        float s = 0;
        float life = 0;
    };
    struct Wake {
        Vec3 at{0};
        float time = 0;
    };

    void Begin(Seq& fx);
    void Advance(float seconds);
    void FollowHand(const Seq& fx);
    void Release(Seq& fx);
    void Contact(Seq& fx);
    void ThrowShards();
    void MoveShards(float seconds);

    Vec3 Head() const;

    void Draw(const Seq& fx) const;
    void DrawCharge(const Seq& fx) const;
    void DrawFlash(const Seq& fx) const;
    void DrawFlight(const Seq& fx) const;
    void DrawWake(const Seq& fx) const;
    void DrawBurst(const Seq& fx) const;
    void DrawMist(const Seq& fx) const;
    void DrawShards(const Seq& fx) const;

    float t = 0;
    Vec3 to3{0};
    Vec3 hand{0};  ///< where the bolt gathers; once released, where it came from
    Vec3 dir = kForward;
    bool released = false;
    float stopT = -1;  ///< when it struck; below 0 before
    std::vector<Shard> shards{};
    std::vector<Wake> wake{};
    std::shared_ptr<Recoil> recoil_{};
};

}  // namespace Orvessa::Keepwright::Skills
