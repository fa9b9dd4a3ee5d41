/*
 * Chooses how the hero is shown and stands the chosen model in the room. RenderTex offers a
 * finished picture, trying the route's portrait before the sect's render. PreviewSource::Current
 * settles on a model path instead, and AddPreviewModel loads that path, moves the result to the
 * preview's layer and gives its meshes their materials. Launch options can switch off single
 * steps, and each lookup then falls through to the next choice. The portrait and the list of
 * studio models that exist are kept in statics, so they outlast any one screen.
 */
#include "heroes/preview/preview_source.hpp"

#include <bit>
#include <map>

#include "core/log.hpp"
#include "engine/render/assets/model.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/look/sect_dressing.hpp"
#include "heroes/sects.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

// ---- PreviewSource

namespace {

// A sect's studio model: as a still figure, in its presentation pose, or in motion.
constexpr OnUnlessZero HasStillModel{"-zarncsstatic"};
constexpr OnUnlessZero HasPosedModel{"-zarncspres"};
/// Studio models at all: without this, the still and the posed one are off too.
constexpr OnUnlessZero HasStudioModel{"-zarncsmodel"};

/// The route whose portrait is shown.
constexpr TextOption ShownRoute{"-zarncsroute"};

/// Lights the preview as a studio does.
constexpr OnWhenOne IsStudio{"-zarncsstudio"};

/// Shows a painted portrait, or else a rendered picture, where there is one.
constexpr OnUnlessZero UsesPortraits{"-zarncsportrait"};
constexpr OnUnlessZero UsesRenders{"-zarncsrender"};

// Looks for each path once and remembers a miss as well as a hit. A new entry starts as false, and
// the load then settles it.
bool CsHas(const std::string& path) {
    static std::map<std::string, bool> csHas;
    const auto [known, isNew] = csHas.try_emplace(path);
    if (isNew) {
        known->second = ZARN_Res::Load<Model>(path) != nullptr;
    }
    return known->second;
}

// The order of the table is the order of preference: a still sculpt wins over a posed model, and
// that over the plain studio one. IsStatic and IsPres later tell the kind from the end of the path
// returned here, so the kind's name has to stay there.
std::optional<std::string> StudioModelOf(const std::string& sect) {
    constexpr std::pair<const char*, OnUnlessZero> kKinds[] = {
        {"CSSTATIC", HasStillModel}, {"CSPRES", HasPosedModel}, {"CS", HasStudioModel}};
    for (const auto& [kind, option] : kKinds) {
        if (HasStudioModel() && option() && CsHas(HeroModels::SectPath(sect, kind))) {
            return HeroModels::SectPath(sect, kind);
        }
    }
    return std::nullopt;
}

/// Route and sect ids come from the server.
Ref<Sprite> Rendered(const std::string& subject, const std::string& kind) {
    // The check covers subject and kind together, before either becomes part of a path. A subject
    // "AB_R1" with the kind "PORTRAIT" loads "ZARN_CS_RENDER/CSR_AB_R1_PORTRAIT"; an empty subject
    // gives null.
    const bool plain = !subject.empty() && HeroModels::IsSafeName(subject + kind);
    return plain ? ZARN_Res::Load<Sprite>("ZARN_CS_RENDER/CSR_" + subject + "_" + kind) : nullptr;
}

// The launch option wins over the session's route. While a sect is overridden the session is
// ignored, so the player's own route does not appear with another sect. A session that has a sect
// "AB" but no route yet counts as "AB_R1".
std::string PortraitRoute() {
    const auto state = HeroModels::DevSectOverride ? nullptr : ZARN_SliceClient::state;
    const std::string route = ShownRoute.Or(state ? state->routeId : "");
    return route.empty() && state && !state->sectId.empty() ? state->sectId + "_R1" : route;
}

}  // namespace

// The launch option decides about the studio first, then the hero's own setting. The modular hero
// leaves early and so has no CsRes. Where no studio model is found, SRC falls back to the sect's
// usual model while Studio stays true, so the one does not imply the other.
PreviewSource PreviewSource::Current() {
    PreviewSource source;
    source.Sect = HeroModels::SectCode();
    source.Studio = IsStudio.Or(SectHeroOf(source.Sect).posesInStudio);
    if (source.Sect.empty()) {
        source.SRC = kModularModel;
        return source;
    }
    source.CsRes = source.Studio ? StudioModelOf(source.Sect) : std::nullopt;
    source.SRC = source.CsRes.value_or(HeroModels::RES(source.Sect));
    return source;
}

// Loads again only when route or sect changes. Both are in the key, since the sect's portrait
// stands in for a missing route portrait. A null result is kept too, so a missing picture is not
// looked up on every call.
Ref<Sprite> RoutePortrait() {
    static std::string portKey;
    static Ref<Sprite> portTex;
    if (!UsesPortraits()) {
        return nullptr;
    }
    const std::string route = PortraitRoute();
    const std::string sect = HeroModels::SectCode();
    if (std::string key = route + "|" + sect; key != portKey) {
        portKey = std::move(key);
        portTex = Rendered(route, "PORTRAIT");
        portTex = portTex ? portTex : Rendered(sect, "PORTRAIT");
    }
    return portTex;
}

// Without a visual it takes the weapon of the player's own. A tier that has no picture falls back
// to the low tier's, and the modular hero gets null here unless there is a portrait.
Ref<Sprite> RenderTex(const std::optional<std::string>& visual) {
    if (Ref<Sprite> portrait = RoutePortrait()) {
        return portrait;
    }
    const std::string sect = HeroModels::SectCode();
    if (sect.empty() || !UsesRenders()) {
        return nullptr;
    }
    const Ref<Sprite> picture = Rendered(sect, SectTiers(sect, visual.value_or(OwnVisual())).spear);
    return picture ? picture : Rendered(sect, kLowTier);
}

// ---- The model in its room

namespace {

/// How smooth the posed model shines.
constexpr NumberOption Gloss = GF("-zarncsgloss", 0.85f);

// The mip count is that of a full chain, down to one pixel: a 1024x512 map has a longer side of
// 1024, whose bit width is 11, so 11 levels.
std::string ColorMapText(const Ref<Texture>& map) {
    if (!map) {
        return "null";
    }
    const auto side = static_cast<unsigned>(std::max(map->Width(), map->Height()));
    return fmt::format("{}x{} RGBA32 mips {}", map->Width(), map->Height(),
                       map->sampling.mipmaps ? std::bit_width(side) : 1);
}

/// The materials of studio models, each made when it is first needed.
class StudioMaterials {
public:
    explicit StudioMaterials(std::string sect) : sect_(std::move(sect)) {}

    // The mesh name's prefix decides. A skin with none of the studio prefixes gets the sect's
    // native body material of the low tier.
    Ref<Material> OfSkin(std::string_view name) {
        if (name.starts_with("CSPRES")) {
            return CsPresMat();
        }
        if (name.starts_with("CSHEAD")) {
            return CsHeadMat();
        }
        return name.starts_with("CSHAND") ? CsSkinMat() : NativeBodyMaterial(sect_, kLowTier);
    }

    Ref<Material> CsPresMat() {
        // One material serves every mesh that asks for it, and the log line below is written once
        // for each StudioMaterials.
        if (!csPres_) {
            const Surface surface{.name = "CS_PRES",
                                  .baseColor = Map("CSPRES_basecolor"),
                                  .normal = Map("CSPRES_normal"),
                                  .metalSmooth = Map("CSPRES_ms"),
                                  .glossScale = Gloss(),
                                  .smoothness = 0.3f};
            csPres_ = SurfaceMaterial(surface);
            Log::Info("[ZARN3D] CSPRES tex {} nm {}", ColorMapText(surface.baseColor),
                      surface.normal ? fmt::format("{} RGBA32", surface.normal->Width()) : "null");
        }
        return csPres_;
    }

private:
    Ref<Texture> Map(std::string_view what) const { return LoadOfSect<Texture>(sect_, what); }

    Ref<Material> CsHeadMat() {
        if (!csHead_) {
            csHead_ = SurfaceMaterial({.name = "CS_HEAD",
                                       .baseColor = Map("CSHEAD_basecolor"),
                                       .normal = Map("CSHEAD_normal"),
                                       .normalStrength = 0.8f,
                                       .smoothness = 0.22f});
        }
        return csHead_;
    }

    Ref<Material> CsSkinMat() {
        if (!csSkin_) {
            csSkin_ = SurfaceMaterial({.name = "CS_SKIN"});
            csSkin_->SetMainColor({0.88f, 0.74f, 0.68f});
        }
        return csSkin_;
    }

    std::string sect_;
    Ref<Material> csPres_;
    Ref<Material> csHead_;
    Ref<Material> csSkin_;
};

}  // namespace

// Sculpts are rigid meshes and are not among the skins, so they are filled in a pass of their own.
// The modular hero has no sect code and keeps the materials it was loaded with.
Handle<Node> AddPreviewModel(Handle<Node> room, const PreviewSource& source) {
    const Ref<Model> original = ZARN_Res::Load<Model>(source.SRC);
    if (!original) {
        Log::Warning("[ZARN3D] PREVIEW thieu {}", source.SRC);
        return nullptr;
    }
    const Handle<Node> model = original->Instantiate(room);
    model->SetName("PREVIEW_MODEL");
    model->SetLocalScale(HeroModels::NATIVE_SCALE);
    model->SetLayerOfTree(kPreviewLayer);

    StudioMaterials materials(source.Sect);
    for (const Handle<MeshRenderer>& sculpt : RigidMeshesOf(model, "CSSTATIC")) {
        sculpt->FillMaterials(materials.CsPresMat());
    }
    if (!source.Sect.empty()) {
        for (const Handle<MeshRenderer>& skin : SkinsOf(model)) {
            skin->FillMaterials(materials.OfSkin(NameOf(*skin)));
        }
        SectApply(model, source.Sect, std::nullopt);
    }
    return model;
}

Handle<Node> LastNamed(Handle<Node> model, std::string_view name) {
    Handle<Node> last;
    // The walk does not stop at a match, since a later node of the same name replaces an earlier
    // one.
    for (const Handle<Node>& node : model->Tree()) {
        last = node->Name() == name ? node : last;
    }
    return last;
}

// Sets the rotation instead of adding to it, so callers pass the whole angle: 90 gives a yaw of
// 262.
void TurnPreviewModel(Node& model, float degrees) {
    constexpr float kFacingYaw = 172;
    model.SetLocalRotation(Euler(0, degrees + kFacingYaw, 0));
}

}  // namespace Orvessa::Keepwright
