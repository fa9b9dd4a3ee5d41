#include "realtime/war/effects/war_emitter.hpp"

#include "engine/scene/time.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<Node> AddNode(const char* name, Handle<Node> parent, Vec3 at) {
    const Handle<Node> node = Node::Create(name);
    node->SetLayer(KitLibrary::Layer);
    node->SetPosition(at);
    if (parent) {
        node->SetParent(parent, Keep::WorldPose);
    }
    return node;
}

/// Shows a mark for most of its life, fades it over the rest, and removes it.
class GroundMarkFade final : public Component {
public:
    GroundMarkFade(float life, float alpha) : life_(life), alpha_(alpha) {}

private:
    void OnCreated() override { Show(); }

    void Update() override {
        age_ += Time::Delta();
        Show();
        if (age_ >= life_) {
            GetNode()->Destroy();
        }
    }

    void Show() {
        constexpr float kShareShown = 0.6f;
        const float faded = InverseLerp(kShareShown * life_, life_, age_);
        GetNode()->Get<Renderer>()->color = kWhite.WithAlpha(alpha_ * (1 - faded));
    }

    float life_;
    float alpha_;
    float age_ = 0;
};

}  // namespace

Handle<ParticleSystem> AddWarEmitter(Handle<Node> parent, Vec3 at, const Ref<Material>& material,
                                     ParticleEffect effect, std::optional<float> seconds) {
    const Handle<Node> node = AddNode("~kvfx", parent, at);
    const auto particles = node->Add<ParticleSystem>(std::move(effect), material);
    particles->Play();
    if (seconds) {
        node->DestroyAfter(*seconds);
    }
    return particles;
}

Handle<SpriteRenderer> AddGroundMark(Handle<Node> parent, Vec3 at, float side, float turn,
                                     const Ref<Material>& material) {
    const Handle<Node> node = AddNode("~kvmark", parent, at);
    node->SetRotation(Euler(90, turn, 0));
    const float parentScale = parent ? std::max(parent->WorldScale().x, 0.0001f) : 1.0f;
    node->SetLocalScale({side / parentScale, side / parentScale, 1});
    // A sprite, unlike a mesh, shares its draw with the particles around it.
    const Ref<Texture> picture = material->MainTexture();
    const auto mark = node->Add<SpriteRenderer>(std::make_shared<Sprite>(
        picture, SpriteOptions{.pixelsPerUnit = static_cast<float>(picture->Width())}));
    mark->materials = {material};
    return mark;
}

void AddFadingMark(Handle<Node> parent, Vec3 at, float side, const Ref<Material>& material,
                   float life, float alpha) {
    const float turn = Random::Shared().Range(0.0f, 360.0f);
    AddGroundMark(parent, at, side, turn, material)->GetNode()->Add<GroundMarkFade>(life, alpha);
}

}  // namespace Orvessa::Keepwright
