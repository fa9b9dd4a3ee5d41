/*
 * Builds a hero's light model in steps: it loads the file, gives the parts their materials, picks
 * the skins that show, collects the clips and scales the whole to a common height. The steps work
 * in turn on one RoomModel. Their order counts, since the height is measured on the skins that
 * Dress has gathered and left enabled. When the model cannot be loaded, a capsule takes its place
 * and the other steps are skipped.
 */
#include "realtime/figures/room_model.hpp"

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/render/primitives.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_models.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Skins = std::vector<Handle<SkinnedMeshRenderer>>;

constexpr std::string_view kVillager = "ZARN_3D/CIV/CIV_MALE";
constexpr float kHeight = 1.78f;  // metres
constexpr float kUsualStride = 1.35f;

std::string PathFor(const std::string& sectCode) {
    return HeroModels::SectHas(sectCode) ? HeroModels::SectPath(sectCode, "LOW")
                                         : std::string(kVillager);
}

bool NameHas(const Handle<Renderer>& part, std::string_view word) {
    return Strings::Contains(part->GetNode()->Name(), word);
}

// ---- What of it shows

/// Only its simplest form, of all that the file holds.
void ChooseDetail(const Skins& skins, std::string_view code) {
    const auto any = [&](std::string_view word) {
        return std::ranges::any_of(skins, [&](const auto& skin) { return NameHas(skin, word); });
    };
    // A skin must pass two tests of its name. Of body_LOD1 and body_LOD2 only the second shows.
    // Once any name has _LOW_MESH, others with _MESH are switched off, while names without _MESH
    // still pass.
    const bool hasLowMesh = any("_LOW_MESH");
    const std::string_view tag = any("LOD2") ? "LOD2" : any("LOD1") ? "LOD1" : "";
    bool anyShows = false;
    for (const Handle<SkinnedMeshRenderer>& skin : skins) {
        const bool isOfTier = !hasLowMesh || !NameHas(skin, "_MESH") || NameHas(skin, "_LOW_MESH");
        skin->SetEnabled(NameHas(skin, tag) && isOfTier);
        anyShows = anyShows || skin->Enabled();
    }
    // The two tests together can rule out every skin. Showing them all costs more, but keeps the
    // hero from being invisible.
    if (!anyShows) {
        Log::Info("[MPHERO] than nhe {}: KHONG co luoi than", code);
        std::ranges::for_each(skins, [](const auto& skin) { skin->SetEnabled(true); });
    }
}

/// The file holds the weapons of all tiers.
bool IsOfHigherTier(const Handle<Renderer>& part) {
    return NameHas(part, "_HIGH") || NameHas(part, "_TOP");
}

void Dress(RoomModel& hero, const std::string& path, const std::string& code) {
    hero.body = LitMaterial("MP_HERO_BODY", path + "_basecolor");
    const Ref<Material> weapon =
        LitMaterial("MP_HERO_WEAPON", HeroModels::SectPath(code, "WPN_basecolor"));
    for (const Ref<Material>& material : {hero.body, weapon}) {
        material->SetVector("_ZarnSee", Vec4(0.0f));  // nobody hides himself
    }
    for (const auto& part : hero.node->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        // The cast tells body from weapon: a skinned part gets the body's material, and a rigid
        // one the weapon's.
        const Handle<SkinnedMeshRenderer> skin = part.As<SkinnedMeshRenderer>();
        std::ranges::fill(part->materials, skin ? hero.body : weapon);
        if (skin) {
            hero.bodyR.push_back(skin);
        } else if (IsOfHigherTier(part)) {
            part->SetEnabled(false);
        }
    }
    ChooseDetail(hero.bodyR, code);
}

// ---- How it moves

void LoadClips(RoomModel& hero, const std::string& path) {
    for (const Ref<AnimationClip>& clip : ZARN_Res::LoadAll<AnimationClip>(path)) {
        // When two short names differ only in case, the first clip stays, as try_emplace does not
        // overwrite.
        hero.clips.try_emplace(Unicode::ToUpper(HeroClips::ShortName(clip)), clip);
    }
}

/// From a text such as "run=0.96;walk=0.64", in units of the model; 0 when it does not say.
float WalkStrideOf(const std::string& path) {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(path + "_STRIDE");
    for (const std::string& entry : Strings::Split(file ? file->text : "", ';')) {
        const std::vector<std::string> sides = Strings::Split(entry, '=');
        if (sides.size() == 2 && Strings::Trim(sides[0]) == "walk") {
            return Parse::Float(sides[1]).value_or(0.0f);
        }
    }
    return 0.0f;
}

/// Above the ground, in units of the model.
float HeightOf(const RoomModel& hero) {
    float height = 0.0f;
    for (const Handle<SkinnedMeshRenderer>& skin : hero.bodyR) {
        height = skin->Enabled() ? std::max(height, skin->WorldBounds().Size().y) : height;
    }
    // World bounds contain the scale of the node and its parents, so dividing by it gives the
    // model's own height. The lower limit keeps a scale of zero from being the divisor.
    return height / std::max(hero.node->WorldScale().y, 0.0001f);
}

void FitToMetres(RoomModel& hero, const std::string& path) {
    constexpr float kLowest = 0.3f;
    constexpr float kHighest = 6.0f;
    constexpr float kLeastStride = 0.05f;
    const float height = HeightOf(hero);
    const bool isPlausible = height >= kLowest && height <= kHighest;
    // A model 3.56 high gets the scale 0.5. Heights outside 0.3 to 6, such as the 0 of a model
    // without skins, fall back on the native scale.
    const float scale = isPlausible ? kHeight / height : HeroModels::NATIVE_SCALE;
    hero.node->SetLocalScale(scale);

    const float stride = WalkStrideOf(path);
    // A stride of 0.64 at scale 0.5 covers 0.32 m. Without a usable one, 1.35 m is scaled by the
    // figure's size against the native one, with 0.27 m as the least.
    hero.strideM = stride > kLeastStride
                       ? stride * scale
                       : std::max(scale / HeroModels::NATIVE_SCALE, 0.2f) * kUsualStride;
}

RoomModel Capsule(Handle<Node> parent) {
    const Handle<Node> node = AddCityNode("model", parent);
    AddCityMesh("capsule", node, Primitives::Capsule(), LitMaterial("MP_HERO_CAPSULE", ""))
        ->SetLocalPosition(kUp);
    // Only the node is set, so clips and skins stay empty and the stride keeps its default.
    return {.node = node};
}

}  // namespace

RoomModel RoomModel::Load(Handle<Node> parent, const std::string& sectCode) {
    const std::string path = PathFor(sectCode);
    const Ref<Model> model = ZARN_Res::Load<Model>(path);
    if (!model) {
        return Capsule(parent);
    }
    RoomModel hero{.node = AddCityModel(*model, "model", parent)};
    Dress(hero, path, sectCode);
    LoadClips(hero, path);
    FitToMetres(hero, path);
    return hero;
}

}  // namespace Orvessa::Keepwright
