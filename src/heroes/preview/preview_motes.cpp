/*
 * Makes short-lived quads of light in the room and ages them. RoomMote adds a node and its entry
 * to the list; TickMotes then moves, fades and turns each one, and destroys its node at the end of
 * its life. The entry goes at the start of the next tick, when its handle is empty.
 */
#include "heroes/preview/preview_motes.hpp"

#include "core/random.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/render/primitives.hpp"
#include "heroes/preview/preview_source.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostMotes = 40;
constexpr Color kMoteColor{1, 0.82f, 0.5f};

Ref<Material> MoteMaterial() {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_VfxPremul");
    if (!shader) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(shader);
    material->SetMainTexture(ZARN_VfxTex::Get("dot"));
    material->SetFloat("_Boost", 1.6f);
    return material;
}

}  // namespace

void PreviewMotes::RoomMote(Handle<Node> room, Vec3 at, float size, float alpha, Vec3 velocity) {
    // Made once and then shared. If the shader is missing, no mote appears and the next call tries
    // again.
    material_ = material_ ? material_ : MoteMaterial();
    if (!material_ || Count(motes_) > kMostMotes) {
        return;
    }
    const Handle<Node> node = Node::Create("~PrevMote", room);
    node->SetLayer(kPreviewLayer);
    node->SetPosition(at);
    node->SetLocalScale(1.6f * size);
    motes_.push_back({.quad = node->Add<MeshRenderer>(Primitives::Quad(), material_),
                      .velocity = velocity,
                      .life = Random::Shared().Range(0.7f, 1.2f),
                      .peakAlpha = alpha});
    // Invisible until the first tick gives it a colour.
    motes_.back().quad->color = kClear;
}

void PreviewMotes::TickMotes(float seconds, const Quat& cameraRotation) {
    std::erase_if(motes_, [](const Mote& mote) { return !mote.quad; });
    for (Mote& mote : motes_) {
        const Handle<Node> node = mote.quad->GetNode();
        mote.age += seconds;
        const float share = Clamp01(mote.age / mote.life);
        // Half a sine: nothing at birth, the peak at half the life, nothing at the end. A peak of
        // 0.8 is about 0.57 after a quarter.
        mote.quad->color = kMoteColor.WithAlpha(mote.peakAlpha * std::sin(kPi * share));
        node->SetLocalPosition(node->LocalPosition() + mote.velocity * seconds);
        node->SetRotation(cameraRotation);
        if (share >= 1) {
            node->Destroy();
        }
    }
}

}  // namespace Orvessa::Keepwright
