// One of the six swords of the meridians.
#pragma once

#include "skills/doan_thi/qi_sword.hpp"

namespace Orvessa::Keepwright::Skills {

/// It rises into a fan behind the hero, strikes and sticks, circles over the target, and dives.
class MeridianSword {
public:
    static constexpr int kCount = 6;
    static constexpr float kAppears = 0.45f;
    static constexpr Span kDive{.from = 2.3f, .to = 2.45f};
    static const Color LM_COL[kCount];

    /// Where the hero and the target are by now.
    struct Field {
        Vec3 chest{0};
        Vec3 target{0};  ///< at which the swords aim
        Vec3 facing = kForward;
    };

    MeridianSword() = default;
    MeridianSword(Seq& fx, int number);

    void Tick(Seq& fx, const Field& field);

private:
    float LaunchTime() const { return 1.3f + 0.1f * number_; }
    float RiseTime() const { return 1.95f + 0.03f * number_; }

    void WaitInFan(Seq& fx, const Field& field);
    void Strike(Seq& fx, const Field& field);
    void Circle(Seq& fx, const Field& field);
    void Place(const Seq& fx, Vec3 at, Vec3 direction);

    int number_ = 0;
    QiSword sword_{};
    Vec3 at_{0};
    Vec3 launchedFrom_{0};
    Vec3 stuckAt_{0};
};

}  // namespace Orvessa::Keepwright::Skills
