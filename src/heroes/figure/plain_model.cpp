/*
 * Builds a hero's model from its file, with no animation graph, and leaves the moving to the
 * caller. `Load` puts the model into the scene, then gives it materials and hides the surplus
 * meshes, collects its clips by name, and at last scales it to a man's height. The scaling
 * measures the meshes that are still enabled, so it has to follow the choice of mesh. If the model
 * can't be loaded, a capsule is returned instead and none of those steps run.
 */
#include "heroes/figure/plain_model.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/render/assets/primitives.hpp"
#include "figures/model_measures.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/model_parts.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Skins = std::vector<Handle<SkinnedMeshRenderer>>;

bool NameHas(const Handle<Renderer>& part, std::string_view word) {
    return Strings::Contains(part->GetNode()->Name(), word);
}

// ---- What of it shows

/// Only one of all the forms that the file holds, and that of the lowest tier.
void ChooseDetail(const Skins& skins, const PlainModel::Choice& choice) {
    // These look at all the skins before one is switched, as what to hide depends on what else the
    // file holds.
    const auto any = [&](std::string_view word) {
        return std::ranges::any_of(skins, [&](const auto& skin) { return NameHas(skin, word); });
    };
    const bool hasLowMesh = any("_LOW_MESH");
    // LOD2 wins over LOD1 where the file has both. The fine choice below instead shows the skins
    // that bear neither mark.
    const std::string_view coarsest = any("LOD2") ? "LOD2" : any("LOD1") ? "LOD1" : "";
    const auto isOfLevel = [&](const auto& skin) {
        return choice.isCoarse ? NameHas(skin, coarsest)
                               : !NameHas(skin, "LOD1") && !NameHas(skin, "LOD2");
    };
    bool anyShows = false;
    for (const Handle<SkinnedMeshRenderer>& skin : skins) {
        // With a `_LOW_MESH` in the file, the other `_MESH` skins are hidden. The last test is
        // needed since `_LOW_MESH` itself contains `_MESH`; skins with neither word stay.
        const bool isOfTier = !hasLowMesh || !NameHas(skin, "_MESH") || NameHas(skin, "_LOW_MESH");
        skin->SetEnabled(isOfLevel(skin) && isOfTier);
        anyShows = anyShows || skin->Enabled();
    }
    // Better too many meshes than an unseen hero: a file whose skins are all named LOD1, asked for
    // its fine form, would otherwise show nothing.
    if (!anyShows) {
        Log::Info("[MPHERO] than nhe {}: KHONG co luoi than", choice.sectCode);
        std::ranges::for_each(skins, [](const auto& skin) { skin->SetEnabled(true); });
    }
}

/// The file holds the weapons of all tiers.
bool IsOfHigherTier(const Handle<Renderer>& part) {
    return NameHas(part, kSectWeapon) && !NameHas(part, "_LOW");
}

/// Without colours of its own, the weapon shares those of the body.
std::string WeaponColors(const PlainModel::Choice& choice) {
    // The texture is loaded here just to learn whether it exists; what goes back is its path.
    const std::string own = HeroModels::SectPath(choice.sectCode, "WPN_basecolor");
    return !choice.sectCode.empty() && ZARN_Res::Load<Texture>(own) ? own
                                                                    : choice.path + "_basecolor";
}

void Dress(PlainModel& hero, const PlainModel::Choice& choice) {
    hero.body = WorldMaterial("HERO_BODY", choice.path + "_basecolor");
    const Ref<Material> weapon = WorldMaterial("HERO_WPN", WeaponColors(choice));
    for (const Ref<Material>& material : {hero.body, weapon}) {
        material->SetVector("_ZarnSee", Vec4(0.0f));  // nobody hides himself
    }
    // Inactive nodes are dressed too, so they have the right material if they are switched on
    // later. A skinned part counts as body and a rigid one as weapon, and every material slot of
    // the part is filled.
    for (const auto& part : hero.node->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const Handle<SkinnedMeshRenderer> skin = part.As<SkinnedMeshRenderer>();
        std::ranges::fill(part->materials, skin ? hero.body : weapon);
        if (skin) {
            hero.bodyR.push_back(skin);
        } else if (IsOfHigherTier(part)) {
            part->SetEnabled(false);
        }
    }
    // Only now is `bodyR` complete, which the search for low and coarse forms relies on.
    ChooseDetail(hero.bodyR, choice);
}

// ---- How it moves

void LoadClips(PlainModel& hero, const std::string& path) {
    for (const Ref<AnimationClip>& clip : ZARN_Res::LoadAll<AnimationClip>(path)) {
        // The first clip of a name stays: "Walk" and "WALK" are one entry, and the later of them
        // is dropped. Look-ups must use upper case.
        hero.clips.try_emplace(Unicode::ToUpper(HeroClips::ShortName(clip)), clip);
    }
}

/// Above the ground, in units of the model.
float HeightOf(const PlainModel& hero) {
    // The tallest of the enabled skins counts, so hidden forms can't distort it. Dividing by the
    // world scale takes out the scaling of the node and its parents. With no enabled skin the
    // result is 0.
    float height = 0.0f;
    for (const Handle<SkinnedMeshRenderer>& skin : hero.bodyR) {
        height = skin->Enabled() ? std::max(height, skin->WorldBounds().Size().y) : height;
    }
    return height / std::max(hero.node->WorldScale().y, 0.0001f);
}

// A model 0.89 units high gets scale 2, and its measured stride of 0.6 units becomes 1.2 m.
// Heights outside 0.3 to 6, such as 178 or the 0 of a model without visible skins, are not
// believed, and `NATIVE_SCALE` is used.
void FitToMetres(PlainModel& hero, const std::string& path) {
    constexpr float kHeight = 1.78f;  // metres
    constexpr float kUsualStride = 1.35f;
    constexpr float kLowest = 0.3f;
    constexpr float kHighest = 6.0f;
    constexpr float kLeastStride = 0.05f;
    hero.height = HeightOf(hero);
    const bool isPlausible = hero.height >= kLowest && hero.height <= kHighest;
    const float scale = isPlausible ? kHeight / hero.height : HeroModels::NATIVE_SCALE;
    hero.node->SetLocalScale(scale);

    // A missing measure reads as 0 and so takes the fallback: the usual stride, in proportion to
    // the scale. A scale of half of `NATIVE_SCALE` gives 0.675 m, and the factor stops at 0.2, or
    // 0.27 m, so that the stride can't reach zero.
    const float stride = MeasureIn(path + "_STRIDE", "walk").value_or(0);
    hero.strideM = stride > kLeastStride
                       ? stride * scale
                       : std::max(scale / HeroModels::NATIVE_SCALE, 0.2f) * kUsualStride;
}

PlainModel Capsule(Handle<Node> parent) {
    const Handle<Node> node = AddWorldNode("model", parent);
    AddWorldMesh("capsule", node, Primitives::Capsule(), WorldMaterial("MP_HERO_CAPSULE", ""))
        ->SetLocalPosition(kUp);
    // Everything but the node keeps its default: `body` is null, `clips` is empty, and the stride
    // is 1.35 m. Callers must check before they tint or play.
    return {.node = node};
}

}  // namespace

PlainModel PlainModel::Load(Handle<Node> parent, const Choice& choice) {
    const Ref<Model> model = ZARN_Res::Load<Model>(choice.path);
    if (!model) {
        return Capsule(parent);
    }
    PlainModel hero{.node = AddWorldModel(*model, "model", parent)};
    Dress(hero, choice);
    LoadClips(hero, choice.path);
    FitToMetres(hero, choice.path);
    return hero;
}

}  // namespace Orvessa::Keepwright
