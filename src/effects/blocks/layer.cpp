/*
 * Makes the materials of effects and poses the sprites that wear them. Each request for a material
 * becomes a text key, and only a key not met before loads a shader and sets its values. `VfxLayer`
 * and `VfxFlip` take their material once, when constructed, and then get a pose per frame that
 * either hides the sprite or places, colours and sorts it.
 */
#include "effects/blocks/layer.hpp"

#include <map>

#include <fmt/format.h>

#include "core/format.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

std::map<std::string, Ref<Material>> cache;

/// `setUp` runs only on a new material.
Ref<Material> Cached(const std::string& key, std::string_view shaderKind,
                     const std::function<void(Material&)>& setUp) {
    // A new key inserts a null entry, which marks the material as still to be made. For a known
    // key `setUp` is skipped, so values that differ but aren't in the key have no effect.
    Ref<Material>& material = cache[key];
    if (!material) {
        const auto shader =
            ZARN_Res::Load<Shader>(fmt::format("ZARN_Shaders/ZARN_Vfx{}", shaderKind));
        material = std::make_shared<Material>(shader, "ZARN_VFX_" + key);
        setUp(*material);
    }
    return material;
}

// Only `Add` and `Premul` read the boost; `Erode` takes the noise instead, and `Alpha` needs
// neither.
void SetUpBlend(Material& material, VfxBlend blend, float boost) {
    if (blend == VfxBlend::Erode) {
        material.SetTexture("_Noise", ZARN_VfxTex::Get("noise"));
    } else if (blend != VfxBlend::Alpha) {
        material.SetFloat("_Boost", boost);
    }
}

}  // namespace

Ref<Material> ZARN_VfxMat::Get(std::string_view texture, VfxBlend blend, float boost) {
    const std::string kind = Data::ToString(blend);
    // The boost counts to two decimals: 1.201 and 1.204 both give "1.20" and share the material of
    // whichever came first.
    return Cached(fmt::format("{}|{}|{:.2f}", texture, kind, boost), kind, [&](Material& material) {
        material.SetMainTexture(ZARN_VfxTex::Get(texture));
        SetUpBlend(material, blend, boost);
    });
}

Ref<Material> ZARN_VfxMat::Sprite(VfxBlend blend, float boost) {
    const std::string kind = Data::ToString(blend);
    // The prefix keeps these apart from the keys of `Get`, which begin with a texture's name.
    return Cached(fmt::format("SPR|{}|{:.2f}", kind, boost), kind,
                  [&](Material& material) { SetUpBlend(material, blend, boost); });
}

Ref<Material> ZARN_VfxMat::Spirit(const VfxSpiritLook& look) {
    const std::string key =
        fmt::format("SPIRIT|{}|{}|{}|{:.1f}|{:.2f}|{:.2f}", look.texture, look.rampKey,
                    Format::Bool(look.additive), look.blur, look.boost, look.flicker);
    return Cached(key, "Spirit", [&](Material& material) {
        // The source is added in full in both modes. What lies behind stays whole when additive,
        // else it is weighted by one minus the source's alpha: 0.25 leaves 75% of it.
        const BlendFactor behind = look.additive ? BlendFactor::One : BlendFactor::OneMinusSrcAlpha;
        material.SetMainTexture(ZARN_VfxTex::Get(look.texture));
        material.SetTexture("_Noise", ZARN_VfxTex::Get("noise"));
        material.SetColor("_R0", look.ramp[0]);
        material.SetColor("_R1", look.ramp[1]);
        material.SetColor("_R2", look.ramp[2]);
        material.SetColor("_R3", look.ramp[3]);
        material.SetFloat("_Blur", look.blur);
        material.SetFloat("_Boost", look.boost);
        material.SetFloat("_Flick", look.flicker);
        material.SetFloat("_Speed", look.speed);
        material.SetFloat("_Src", static_cast<float>(BlendFactor::One));
        material.SetFloat("_Dst", static_cast<float>(behind));
    });
}

Ref<Material> ZARN_VfxMat::Flow(const VfxFlowLook& look) {
    // Colours enter the key only through `paletteKey`, so a changed palette needs a new one to
    // show.
    const std::string key =
        fmt::format("FLOW|{}|{}|{:.2f}|{:.2f}|{:.2f}|{:.2f}", look.mask, look.paletteKey,
                    look.speed, look.tile.x, look.boost, look.opacity);
    return Cached(key, "Flow", [&](Material& material) {
        material.SetMainTexture(ZARN_VfxTex::Get(look.mask));
        material.SetTexture("_Noise", ZARN_VfxTex::Get("noise"));
        material.SetColor("_ColH", look.palette.hot);
        material.SetColor("_ColM", look.palette.mid);
        material.SetColor("_ColE", look.palette.edge);
        material.SetVector("_Tile", Vec4(look.tile, 0, 0));
        material.SetFloat("_Speed", look.speed);
        material.SetFloat("_Boost", look.boost);
        material.SetFloat("_Opa", look.opacity);
    });
}

int ZARN_VfxMat::Count() {
    return Orvessa::Count(cache);
}

Handle<SpriteRenderer> AddVfxSprite(Handle<Node> parent, std::string name, Ref<Material> material) {
    const auto renderer = Node::Create(std::move(name), parent)->Add<SpriteRenderer>();
    renderer->SetMaterial(std::move(material));
    // Hidden until the first pose, so that it never flashes up at a default place.
    renderer->SetEnabled(false);
    return renderer;
}

VfxLayer::VfxLayer(Handle<Node> parent, const VfxLayerLook& look, std::string name)
    : sr(AddVfxSprite(parent, std::move(name), ZARN_VfxMat::Sprite(look.blend, look.boost))) {
    sr->sprite = ZARN_VfxTex::Sprite(look.texture);
    if (sr->sprite) {
        // A picture 128 wide and 64 high gives 0.5. Without a sprite it stays 1.
        aspect = sr->sprite->rect.height / std::max(sr->sprite->rect.width, 1.0f);
    }
}

void VfxLayer::Set(const VfxPose& pose) {
    if (Show(pose)) {
        sr->GetNode()->SetLocalPose(pose.at, AngleAxis(pose.turn, kForward), ScaleFor(pose.size));
    }
}

void VfxLayer::SetGround(const VfxPose& pose) {
    if (!Show(pose)) {
        return;
    }
    const Handle<Node> node = sr->GetNode();
    // The extra parent is made at the first visible ground pose and reused after that; the sprite
    // stays its child from then on.
    if (!ground_) {
        ground_ = Node::Create(node->Name() + "_ground", node->Parent());
        node->SetParent(ground_);
    }
    // One node scales before it turns, so squashing after the turn takes a second one. For a size
    // of 4 by 1 the sprite turns as a 4 by 4 square and the parent flattens it by 0.25. `Show` has
    // already ruled out a width of zero.
    ground_->SetLocalPose(pose.at, Quat(), {1, pose.size.y / pose.size.x, 1});
    node->SetLocalPose(Vec3(0), AngleAxis(pose.turn, kForward), ScaleFor(Vec2(pose.size.x)));
}

// Colour and order are written only when the sprite is seen, and the callers leave the node's pose
// alone when this returns false.
bool VfxLayer::Show(const VfxPose& pose) {
    const bool seen = pose.size.x > 0 && pose.size.y > 0 && pose.color.a > kVfxUnseen;
    SpriteRenderer& renderer = *sr;
    renderer.SetEnabled(seen);
    if (seen) {
        renderer.color = pose.color;
        renderer.sortingOrder = pose.order;
    }
    return seen;
}

Vec3 VfxLayer::ScaleFor(Vec2 size) const {
    // Cancels the picture's own proportions, given a sprite one unit wide: with an aspect of 0.5,
    // a height of 3 needs a scale of 6. The floor prevents a division by zero.
    return {size.x, size.y / std::max(aspect, 0.01f), 1};
}

VfxFlip::VfxFlip(Handle<Node> parent, const VfxFlipbook& book, VfxBlend blend, float boost)
    : sr(AddVfxSprite(parent, "flip", ZARN_VfxMat::Sprite(blend, boost))),
      frames_(ZARN_VfxTex::Sheet(book.texture, book.columns, book.rows)) {}

void VfxFlip::Set(float progress, const VfxPose& pose) {
    const bool seen = frames_ && progress >= 0 && progress <= 1 && pose.color.a > kVfxUnseen;
    sr->SetEnabled(seen);
    if (!seen) {
        return;
    }
    const int count = Count(*frames_);
    // With 8 frames, progress 0.5 shows frame 4; progress 1 would give 8 and is held to 7, the
    // last.
    sr->sprite = frames_->at(std::min(ToInt(static_cast<float>(count) * progress), count - 1));
    sr->color = pose.color;
    sr->sortingOrder = pose.order;
    // A height of 0 or less means as high as wide. Unlike in `VfxLayer`, the size is used as the
    // scale directly, with no correction for the frame's aspect.
    const Vec3 scale(pose.size.x, pose.size.y > 0 ? pose.size.y : pose.size.x, 1);
    sr->GetNode()->SetLocalPose(pose.at, AngleAxis(pose.turn, kForward), scale);
}

}  // namespace Orvessa::Keepwright
