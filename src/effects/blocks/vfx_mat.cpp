/*
 * Makes the materials that effects draw with and keeps them in one map under a text key. Each
 * maker writes the parameters that tell its materials apart into the key, and passes Cached a
 * function that fills in a new one. On a hit that function is skipped, so a value missing from the
 * key keeps what the first caller gave. Callers share the result, and changing it changes every
 * effect that uses it.
 */
#include "effects/blocks/vfx_mat.hpp"

#include <map>

#include <fmt/format.h>

#include "core/format.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

std::map<std::string, Ref<Material>> cache;

/// `setUp` runs only on a new material.
Ref<Material> Cached(const std::string& key, std::string_view shaderKind,
                     const std::function<void(Material&)>& setUp) {
    // Adds an empty entry when the key is new, and the reference then fills it in place.
    // References into a std::map stay valid when other entries are added.
    Ref<Material>& material = cache[key];
    if (!material) {
        const auto shader =
            ZARN_Res::Load<Shader>(fmt::format("ZARN_Shaders/ZARN_Vfx{}", shaderKind));
        material = std::make_shared<Material>(shader, "ZARN_VFX_" + key);
        // Runs before Cached returns, so the callers' functions can capture their arguments by
        // reference.
        setUp(*material);
    }
    return material;
}

void SetUpBlend(Material& material, VfxBlend blend, float boost) {
    // Erode needs the noise texture and gets no boost, Alpha needs neither, and the other blends
    // take the boost.
    if (blend == VfxBlend::Erode) {
        material.SetTexture("_Noise", ZARN_VfxTex::Get("noise"));
    } else if (blend != VfxBlend::Alpha) {
        material.SetFloat("_Boost", boost);
    }
}

}  // namespace

Ref<Material> ZARN_VfxMat::Get(std::string_view texture, VfxBlend blend, float boost) {
    const std::string kind = Data::ToString(blend);
    // Two decimals go into the key, so boosts of 1.501 and 1.504 share one material, with the
    // boost of whichever came first.
    return Cached(fmt::format("{}|{}|{:.2f}", texture, kind, boost), kind, [&](Material& material) {
        material.SetMainTexture(ZARN_VfxTex::Get(texture));
        SetUpBlend(material, blend, boost);
    });
}

Ref<Material> ZARN_VfxMat::Sprite(VfxBlend blend, float boost) {
    const std::string kind = Data::ToString(blend);
    // The leading word keeps these keys apart from those of the other makers, since all share one
    // map.
    return Cached(fmt::format("SPR|{}|{:.2f}", kind, boost), kind,
                  [&](Material& material) { SetUpBlend(material, blend, boost); });
}

Ref<Material> ZARN_VfxMat::Spirit(const VfxSpiritLook& look) {
    // The ramp's colours and the speed are not written out, so a caller that changes either must
    // also change `rampKey`, or it gets the old material back.
    const std::string key =
        fmt::format("SPIRIT|{}|{}|{}|{:.1f}|{:.2f}|{:.2f}", look.texture, look.rampKey,
                    Format::Bool(look.additive), look.blur, look.boost, look.flicker);
    return Cached(key, "Spirit", [&](Material& material) {
        // The source factor is One in both cases. Here One keeps all of what lies behind and adds
        // to it, while the other factor dims it by the source's alpha.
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
    // `paletteKey` has to change with the palette, as the three colours do not show in the key.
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

}  // namespace Orvessa::Keepwright
