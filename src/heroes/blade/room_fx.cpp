#include "heroes/blade/room_fx.hpp"

#include "effects/textures/white_art.hpp"
#include "engine/render/primitives.hpp"
#include "heroes/figure/hero_room.hpp"

namespace Orvessa::Keepwright::RoomFx {
namespace {

Ref<Material> NewDotMaterial() {
    const auto material = std::make_shared<Material>(Shader::DefaultSprite());
    material->SetMainTexture(Dot());
    return material;
}

Handle<Node> NewNode(Handle<Node> room, std::string name) {
    const Handle<Node> node = Node::Create(std::move(name), room);
    node->SetLayer(HeroRoom::LAYER);
    return node;
}

}  // namespace

const Ref<Texture>& Dot() {
    static const Ref<Texture> dot = PaintAlpha({64, 64}, SoftDot);
    return dot;
}

Handle<ParticleSystem> MakePS(Handle<Node> room, const Specks& specks) {
    const float midAlpha = specks.stretch ? 0.8f : 0.6f;
    const ParticleEffect effect{
        .capacity = 64,
        .motion = {.gravity = specks.gravity},
        .overLife = {.color = {.alpha = {{0, 1}, {0.4f, midAlpha}, {1, 0}}}},
        .look = {.form = specks.stretch ? ParticleForm::Stretched : ParticleForm::Billboard,
                 .velocityScale = 0.05f,
                 .lengthScale = 1.5f}};
    return NewNode(room, specks.name)->Add<ParticleSystem>(effect, NewDotMaterial());
}

Handle<MeshRenderer> MakeFlash(Handle<Node> room, std::string name) {
    const auto flash =
        NewNode(room, std::move(name))->Add<MeshRenderer>(Primitives::Quad(), NewDotMaterial());
    flash->SetEnabled(false);
    return flash;
}

}  // namespace Orvessa::Keepwright::RoomFx
