#include "home/ambient/town_space.hpp"

#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright::TownSpace {

Handle<Node> Root() {
    return ZARN_W3DCity::Current().cityRoot;
}

Vec3 At(Vec2 cell, float height) {
    return Root()->ToWorld(ZARN_W3DCity::Current().PointOf(cell)) + kUp * height;
}

float Length(float cells) {
    return cells * ZARN_W3DCity::MPC();
}

Handle<Node> Place(std::string name, Handle<Node> parent, Vec3 at) {
    const Handle<Node> node = AddCityNode(std::move(name), parent);
    node->SetPosition(at);
    return node;
}

Handle<ParticleSystem> Emit(std::string name, Handle<Node> parent, Vec3 at,
                            const ParticleEffect& effect, const Ref<Material>& material) {
    const auto particles =
        Place(std::move(name), parent, at)->Add<ParticleSystem>(effect, material);
    particles->Play();
    return particles;
}

}  // namespace Orvessa::Keepwright::TownSpace
