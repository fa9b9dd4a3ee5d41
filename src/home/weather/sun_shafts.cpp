/*
 * Places fourteen upright quads along the sunlight, turned toward the viewer, and lets each pulse
 * slowly in brightness. Shafts works out the ray and one rotation for them all when it is called,
 * so beams already standing do not follow a sun or a camera that moves later.
 */
#include "home/weather/sun_shafts.hpp"

#include "core/random.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/life_materials.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Lets a beam grow brighter and fainter.
class Breath : public Component {
public:
    // Remembers the alpha it finds as the brightest value, so the colour has to be set before this
    // is added.
    explicit Breath(Handle<Renderer> shaft) : r(shaft), baseA(shaft->color.a) {}

private:
    void Update() override {
        // Swings between 0.3 and 1 times the base alpha, once in about 12.6 s. The random phase
        // keeps the beams out of step.
        r->color.a = baseA * (0.65f + 0.35f * std::sin(0.5f * Time::Now() + ph));
    }

    Handle<Renderer> r;
    float baseA;
    float ph = Random::Shared().Range(0.0f, 6.0f);
};

/// The way that the sunlight travels.
Vec3 SunRay() {
    const Handle<Node> sun = Node::FindActive("~ZARN_W3D_root/~ZARN_W3D_sun");
    return sun ? sun->Forward() : Euler(worldWeather.SunElev, 0, 0) * kForward;
}

/// Across the ray, and toward the viewer as far as that goes.
Vec3 FacingAcross(Vec3 ray) {
    constexpr float kAlongTheView = 0.0001f;
    const Vec3 facing = ProjectOnPlane(-ZARN_World3D::TowardCam(), ray);
    // When the view runs nearly along the ray, almost nothing is left of the projection to
    // normalise, so a direction across the ray is used instead.
    return Normalized(LengthSquared(facing) > kAlongTheView ? facing : Cross(ray, kUp));
}

}  // namespace

void Shafts(Handle<Node> parent) {
    constexpr int kShafts = 14;
    const Vec3 ray = SunRay();
    const Quat rotation = LookRotation(FacingAcross(ray), -ray);
    const float spread = TownSpace::Length(0.45f * 52);
    Random random(7);
    for (int i = 0; i < kShafts; ++i) {
        const float aside = (random.Value() - 0.5f) * spread;
        const float ahead = (random.Value() - 0.5f) * spread;
        const float length = random.Range(10.0f, 15.0f);
        const float width = random.Range(0.7f, 1.7f);

        const Vec3 foot = TownSpace::At(TownSpace::kMiddle) + Vec3(aside, 0, ahead);
        // A quad is placed by its centre. Going back half the length against the ray puts the
        // lower end on the foot: 6 m for a beam of 12 m.
        const auto shaft = TownSpace::Place("~LIFE_shaft", parent, foot - ray * (length / 2))
                               ->Add<MeshRenderer>(Primitives::Quad(), LifeMaterials::Shaft());
        shaft->GetNode()->SetRotation(rotation);
        shaft->GetNode()->SetLocalScale({width, length, 1});
        shaft->color = {1, 0.88f, 0.6f, random.Range(0.2f, 0.3f)};
        shaft->GetNode()->Add<Breath>(shaft);
    }
}

}  // namespace Orvessa::Keepwright
