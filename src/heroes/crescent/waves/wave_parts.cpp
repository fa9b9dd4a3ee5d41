/*
 * Turns a look into an additive sprite on a fresh node of its own, so a caller can wrap the
 * returned handle in a WavePart, whose destructor destroys that node.
 */
#include "heroes/crescent/waves/wave_parts.hpp"

#include "effects/blocks/vfx_mat.hpp"
#include "effects/textures/vfx_tex.hpp"

namespace Orvessa::Keepwright {

Handle<SpriteRenderer> MakeWaveSprite(const WaveSpriteLook& look) {
    const Handle<Node> node = Node::Create(look.name);
    node->SetLocalPose(look.at, Euler(0, 0, look.degrees), Vec3(0, 0, 1));
    const auto sprite = node->Add<SpriteRenderer>(ZARN_VfxTex::Sprite(look.texture));
    sprite->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Add, look.boost));
    return sprite;
}

}  // namespace Orvessa::Keepwright
