// Three stars that circle the head.
#include "effects/modules/kinds.hpp"
#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {
namespace {

// Draw hangs the halo and the stars on one point just above the host's head, so they move with it.
// The stars' angle comes from t alone, and dt is not needed.
class ZARN_VfxStStun : public ZARN_VfxStatus {
    static constexpr Color kHaloGold{1, 0.9f, 0.55f, 1};
    static constexpr Color kStarGold{1, 0.93f, 0.6f, 1};

    void Build() override {
        halo_ = L({.texture = "ring"});
        stars_ = Layers<3>({.texture = "star", .boost = 1.2f});
    }

    void Draw(float /*dt*/, float k) override {
        const Vec3 centre = host->Head() + Up(0.06f);
        halo_.Set({.at = centre,
                   .size = Size(0.5f, 0.16f),
                   .color = A(kHaloGold, 0.35f * k),
                   .order = host->Order(38)});
        for (int i = 0; i < Count(stars_); ++i) {
            // 5.5 radians a second make one lap in about 1.14 s.
            const float around = Circle<3>()[i] + 5.5f * t;
            // The halo has order 38, so a star at 41 passes before it and one at 36 behind it. The
            // sine also swings the size between 0.07 and 0.13, before k.
            stars_[i].Set({.at = centre + Around(around, {0.24f, 0.07f}),
                           .size = Size(0.1f + 0.03f * std::sin(around)) * k,
                           .turn = 30 * around,
                           .color = A(kStarGold, 0.95f * k),
                           .order = host->Order(std::sin(around) < 0 ? 41 : 36)});
        }
    }

    VfxLayer halo_;
    std::array<VfxLayer, 3> stars_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::StStun(Node& node) {
    return node.Add<ZARN_VfxStStun>();
}

}  // namespace Orvessa::Keepwright
