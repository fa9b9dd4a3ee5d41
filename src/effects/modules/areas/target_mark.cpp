// A ring under one of several targets, which follows it.
#include "effects/modules/kinds.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

class ZARN_VfxImpMark : public ZARN_VfxImpact {
    // The ring holds for 0.25 s and fades for 0.3 s, which fills this life exactly.
    float Life() const override { return 0.55f; }

    void Build() override { ring_ = L({.texture = "ring", .boost = 1.3f}); }

    void Tick(float /*dt*/) override {
        // Read again on each tick, so the ring moves with its host. Without a host it stays at the
        // point of impact.
        const Vec3 feet = host ? host->Feet() : at;
        // Opens from 0.45 to 0.75 in the first 0.2 s, before the fade begins.
        ring_.Set({.at = feet + Up(0.02f),
                   .size = Flat(0.75f * (0.6f + 0.4f * OutCubic(t / 0.2f))),
                   .color = A(pal.hot, 0.85f * Falling({.after = 0.25f, .over = 0.3f})),
                   .order = VfxU::Ord(feet.y + 0.6f * S, 0)});
    }

    VfxLayer ring_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpMark(Node& node) {
    return node.Add<ZARN_VfxImpMark>();
}

}  // namespace Orvessa::Keepwright
