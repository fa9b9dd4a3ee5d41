/*
 * Makes a figure flash warm and hop once, then removes itself. Apply adds the component with a
 * delay, Start notes the colour of each enabled sprite, and Update turns the age into a glow for
 * Brighten and a stretch in height. The last step writes the noted colours back before Destroy.
 */
#include "combat/generals/rally.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void ZARN_Rally::Apply(Handle<Node> figure, float delay) {
    if (figure && !figure->Get<ZARN_Rally>()) {
        figure->Add<ZARN_Rally>(delay);
    }
}

void ZARN_Rally::Start() {
    for (const auto& sprite : GetNode()->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        if (sprite->Enabled()) {
            targets_.push_back({sprite, sprite->color});
        }
    }
}

void ZARN_Rally::Update() {
    constexpr float kSeconds = 0.85f;
    constexpr float kPeak = 0.18f;  // both as shares of those
    constexpr float kLanded = 0.45f;
    constexpr float kFallPower = 1.6f;
    constexpr float kHop = 0.09f;

    age_ += Time::Delta();
    if (age_ < 0) {
        return;
    }
    const float done = Clamp01(age_ / kSeconds);
    // The glow climbs in a straight line to 1 at 0.153 seconds, then falls along a curve to 0 at
    // 0.85.
    Brighten(done < kPeak ? done / kPeak : std::pow(InverseLerp(1, kPeak, done), kFallPower));
    GetNode()->SetLocalScale({1, 1 + kHop * std::sin(kPi * InverseLerp(0, kLanded, done)), 1});
    if (done >= 1) {
        Destroy();
    }
}

void ZARN_Rally::Brighten(float glow) const {
    constexpr Vec3 kWarmth{0.55f, 0.42f, 0.22f};
    constexpr float kBrightest = 1.6f;
    for (const auto& [sprite, own] : targets_) {
        if (sprite) {
            const Vec3 lit = glm::min(Vec3(own.r, own.g, own.b) + glow * kWarmth, kBrightest);
            sprite->color = glow > 0 ? Color{lit.x, lit.y, lit.z, own.a} : own;
        }
    }
}

}  // namespace Orvessa::Keepwright
