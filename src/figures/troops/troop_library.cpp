/*
 * Loads everything that the figures of one kind share and keeps it under the kind's name. AssetsOf
 * is the way in: on the first request LoadKind builds a path from the name and fetches the model,
 * clips, strides and materials, and later requests find the same entry. The clip lookups go
 * through AssetsOf and pick one slot, so any of them may trigger the load. A missing clip stays
 * null, and a missing stride or surface texture leaves the default in place.
 */
#include "figures/troops/troop_library.hpp"

#include <algorithm>
#include <map>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "figures/model_measures.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How rich troops' surfaces are: 1 adds relief, and 2 metal.
constexpr IntegerOption SurfaceDetail{"-zarnnpcpbr", 2, 0};
constexpr NumberOption Gloss{"-zarnnpcgloss", 0.7f, 0};

using Data::UnitID;

// Compared with the end of the upper-case clip name. A name that ends in ATTACK2 does not end in
// ATTACK, so the two rows cannot be confused in either order.
constexpr std::pair<std::string_view, TroopClip::Slot> kSlotOfSuffix[] = {
    {"IDLE", TroopClip::Idle},       {"RUN", TroopClip::Run},       {"WALK", TroopClip::Walk},
    {"ATTACK2", TroopClip::Attack2}, {"ATTACK", TroopClip::Attack}, {"HIT", TroopClip::Hit},
    {"DEATH", TroopClip::Death}};

constexpr float kBodySmoothness = 0.2f;
constexpr float kWeaponSmoothness = 0.35f;
constexpr int kKindsWithMaterialLog = 3;

// Callers hold references to these entries. A std::map does not move its values when others are
// added, so the references last until Forget.
std::map<std::string, TroopAssets> loaded;

void LoadClips(TroopAssets& assets, const std::string& base) {
    for (const Ref<AnimationClip>& clip : ZARN_Res::LoadAll<AnimationClip>(base)) {
        const std::string name = Unicode::ToUpper(clip->Name());
        const auto row = std::ranges::find_if(
            kSlotOfSuffix, [&](const auto& each) { return name.ends_with(each.first); });
        // A clip that matches no suffix is left out, and of two for the same slot the later one
        // stays.
        if (row != std::end(kSlotOfSuffix)) {
            assets.clips[row->second] = clip;
        }
    }
}

/// Without a stride of its own, a kind keeps the usual one.
void LoadStrides(TroopAssets& assets, const std::string& base) {
    const std::string path = base + "_STRIDE";
    // The measures are in model units: a run of 1.2 becomes about 2.05 metres.
    if (const std::optional<float> run = MeasureIn(path, "run")) {
        assets.strideRun = *run * TroopLibrary::SCALE;
    }
    if (const std::optional<float> walk = MeasureIn(path, "walk")) {
        assets.strideWalk = *walk * TroopLibrary::SCALE;
    }
}

Ref<Material> LitMaterial(const Ref<Texture>& colors, float smoothness) {
    const auto material = std::make_shared<Material>(Shader::BuiltIn("Engine/Lit"));
    material->SetMainTexture(Texture::ForSurface(colors));
    material->SetFloat("_Glossiness", smoothness);
    return material;
}

Ref<Material> BodyMaterial(const std::string& kind, const std::string& base) {
    const Ref<Material> material =
        LitMaterial(ZARN_Res::Load<Texture>(base + "_basecolor"), kBodySmoothness);
    const int level = SurfaceDetail();
    const Ref<Texture> normals = level >= 1 ? ZARN_Res::Load<Texture>(base + "_normal") : nullptr;
    // The keyword goes on only along with its texture; without one the material stays as
    // LitMaterial made it. The metal map below follows the same rule.
    if (normals) {
        material->SetTexture("_BumpMap", Texture::ForSurface(normals));
        material->SetKeyword("_NORMALMAP", true);
    }
    const Ref<Texture> metal =
        level >= 2 ? ZARN_Res::Load<Texture>(base + "_metalsmooth") : nullptr;
    if (metal) {
        material->SetTexture("_MetallicGlossMap", Texture::ForSurface(metal));
        material->SetKeyword("_METALLICGLOSSMAP", true);
        material->SetFloat("_GlossMapScale", Gloss());
    }
    // The kind being loaded is not in the map yet, so the counts 0, 1 and 2 log the first three
    // kinds. After Forget the count starts again.
    if (Count(loaded) < kKindsWithMaterialLog) {
        Log::Info("[NPC3D] PBR {} normal={} kimloai/bong={}", kind,
                  Format::Bool(normals != nullptr), Format::Bool(metal != nullptr));
    }
    return material;
}

Color PlainWeaponColor(std::string_view kind) {
    constexpr Color kGold{0.95f, 0.78f, 0.18f};
    constexpr Color kJade{0.35f, 0.85f, 0.6f};
    constexpr Color kWood{0.32f, 0.2f, 0.1f};
    if (kind == "THUATSI") {
        return kGold;
    }
    return kind == "YSU" ? kJade : kWood;
}

Ref<Material> WeaponMaterial(const std::string& kind, const std::string& base) {
    const Ref<Texture> colors = ZARN_Res::Load<Texture>(base + "_WPN_basecolor");
    const Ref<Material> material = LitMaterial(colors, kWeaponSmoothness);
    // Only a weapon without a texture is tinted by kind; a textured one keeps the material's own
    // main colour.
    if (!colors) {
        material->SetMainColor(PlainWeaponColor(kind));
    }
    return material;
}

TroopAssets LoadKind(const std::string& kind) {
    // For ARCHER the model is at ZARN_3D/NPC/NPC_ARCHER, and its textures and strides add a suffix
    // such as _WPN_basecolor or _STRIDE.
    const std::string base = "ZARN_3D/NPC/NPC_" + kind;
    TroopAssets assets;
    assets.model = ZARN_Res::Load<Model>(base);
    LoadClips(assets, base);
    LoadStrides(assets, base);
    assets.materials = {.body = BodyMaterial(kind, base), .weapon = WeaponMaterial(kind, base)};

    std::vector<std::string> names;
    for (const Ref<AnimationClip>& clip : assets.clips) {
        names.push_back(clip ? clip->Name() : "-");
    }
    Log::Info("[NPC3D] nap {} model={} clips {}", kind, Format::Bool(assets.model != nullptr),
              Strings::Join(names, ","));
    return assets;
}

Ref<AnimationClip> EitherClip(const std::string& kind, TroopClip::Slot first,
                              TroopClip::Slot second) {
    const auto& clips = TroopLibrary::AssetsOf(kind).clips;
    // The result is null when both slots are empty, so callers have to allow for that.
    return clips[first] ? clips[first] : clips[second];
}

}  // namespace

const OrderedMap<UnitID, std::string> TroopLibrary::KIND{
    {UnitID::santac, "BANDIT"},
    {UnitID::barbarian, "SOLDIER"},
    {UnitID::archer, "ARCHER"},
    {UnitID::daituong, "DAITUONG"},
    {UnitID::thichkhach, "THICHKHACH"},
    {UnitID::thuongbinh, "THUONG"},
    {UnitID::thuatsi, "THUATSI"},
    {UnitID::khienbinh, "KHIENBINH"},
    {UnitID::phathanh, "PHATHANH"},
    {UnitID::siegecatapult, "XEBANDA"},
    {UnitID::siegeballista, "XENO"},
    {UnitID::xungxa, "XUNGXA"},
    {UnitID::nothu, "NOTHU"},
    {UnitID::kybinh, "KYBINH"},
    {UnitID::ysu, "YSU"},
};

std::string TroopLibrary::KindOfVisual(std::string_view visual) {
    for (const auto& [id, troopVisual] : ZARN_TempArt::TROOP_VISUAL) {
        // The bandit is passed over, so a visual that it shares with another unit gives that
        // unit's kind. Contains comes before Find, whose result is dereferenced.
        if (id != UnitID::santac && troopVisual == visual && KIND.Contains(id)) {
            return *KIND.Find(id);
        }
    }
    return "SOLDIER";
}

const TroopAssets& TroopLibrary::AssetsOf(const std::string& kind) {
    // The search is needed because the arguments of emplace are evaluated before it looks for the
    // key: without it, each call would load the kind again and then drop the result.
    const auto known = loaded.find(kind);
    return known != loaded.end() ? known->second
                                 : loaded.emplace(kind, LoadKind(kind)).first->second;
}

Ref<AnimationClip> TroopLibrary::RunClip(const std::string& kind) {
    return AssetsOf(kind).clips[TroopClip::Run];
}

Ref<AnimationClip> TroopLibrary::DieClip(const std::string& kind) {
    return AssetsOf(kind).clips[TroopClip::Death];
}

Ref<AnimationClip> TroopLibrary::AttackClip(const std::string& kind) {
    return EitherClip(kind, TroopClip::Attack, TroopClip::Attack2);
}

Ref<AnimationClip> TroopLibrary::WalkClip(const std::string& kind) {
    return EitherClip(kind, TroopClip::Walk, TroopClip::Run);
}

void TroopLibrary::Forget() {
    // References from AssetsOf dangle after this, while copied Refs still keep their own resources
    // alive.
    loaded.clear();
}

}  // namespace Orvessa::Keepwright
