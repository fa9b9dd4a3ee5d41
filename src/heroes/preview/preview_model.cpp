/*
 * Loads the hero's model, stands it under the room at the native scale, and gives it its layer and
 * materials. AddPreviewModel makes a StudioMaterials for each call, so the meshes of one model
 * share materials that are built once, when a mesh first asks for them. LastNamed and
 * TurnPreviewModel work on the finished model, to find a node in it and to face it.
 */
#include "heroes/preview/preview_model.hpp"

#include <bit>

#include "core/log.hpp"
#include "engine/render/model.hpp"
#include "heroes/look/hero_materials.hpp"
#include "heroes/look/hero_visual.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/sect_dressing.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How smooth the posed model shines.
constexpr NumberOption Gloss = GF("-zarncsgloss", 0.85f);

// Added to each yaw, so 0 gives 172, eight degrees short of a half turn.
constexpr float kFacingYaw = 172;

std::string ColorMapText(const Ref<Texture>& map) {
    if (!map) {
        return "null";
    }
    const auto side = static_cast<unsigned>(std::max(map->Width(), map->Height()));
    // A full chain halves the longer side down to 1: 1024 by 512 has bit_width(1024) = 11 levels,
    // and a map without mipmaps has one.
    return fmt::format("{}x{} RGBA32 mips {}", map->Width(), map->Height(),
                       map->sampling.mipmaps ? std::bit_width(side) : 1);
}

/// The materials of studio models, each made when it is first needed.
class StudioMaterials {
public:
    explicit StudioMaterials(std::string sect) : sect_(std::move(sect)) {}

    // The prefix of the mesh's name decides; a name with none of the three gets the sect's native
    // body material.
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
        if (!csPres_) {
            // A variable of its own, since the log line below still reads its maps to tell which
            // are missing.
            const Surface surface{.name = "CS_PRES",
                                  .baseColor = Map("CSPRES_basecolor"),
                                  .normal = Map("CSPRES_normal"),
                                  .metalSmooth = Map("CSPRES_ms"),
                                  .glossScale = Gloss(),
                                  .smoothness = 0.3f};
            csPres_ = LitMaterial(surface);
            Log::Info("[ZARN3D] CSPRES tex {} nm {}", ColorMapText(surface.baseColor),
                      surface.normal ? fmt::format("{} RGBA32", surface.normal->Width()) : "null");
        }
        return csPres_;
    }

private:
    Ref<Texture> Map(std::string_view what) const { return LoadOfSect<Texture>(sect_, what); }

    Ref<Material> CsHeadMat() {
        if (!csHead_) {
            csHead_ = LitMaterial({.name = "CS_HEAD",
                                   .baseColor = Map("CSHEAD_basecolor"),
                                   .normal = Map("CSHEAD_normal"),
                                   .normalStrength = 0.8f,
                                   .smoothness = 0.22f});
        }
        return csHead_;
    }

    Ref<Material> CsSkinMat() {
        if (!csSkin_) {
            csSkin_ = LitMaterial({.name = "CS_SKIN"});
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
    // Runs before the test for a sect and apart from it; the posed model's material made here is
    // the same one that OfSkin gives.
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
    for (const Handle<Node>& node : model->Tree()) {
        // No early end: where several nodes have the name, a later one replaces an earlier.
        last = node->Name() == name ? node : last;
    }
    return last;
}

void TurnPreviewModel(Node& model, float degrees) {
    // Sets the rotation outright, so repeated calls do not add up.
    model.SetLocalRotation(Euler(0, degrees + kFacingYaw, 0));
}

}  // namespace Orvessa::Keepwright
