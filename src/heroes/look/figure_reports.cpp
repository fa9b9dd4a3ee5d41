#include "heroes/look/figure_reports.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/weapon_spring.hpp"
#include "heroes/look/hero_materials.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

std::string Rgba(Color color) {
    return fmt::format("RGBA({}, {}, {}, {})", Number(color.r, "0.000"), Number(color.g, "0.000"),
                       Number(color.b, "0.000"), Number(color.a, "0.000"));
}

std::string SurfaceReport(const Material& material) {
    const Ref<Texture> main = material.MainTexture();
    std::string report = fmt::format("shader={} main=", material.GetShader()->Name());
    report += main ? fmt::format("{} {}x{} fmt=RGBA32 lin=False", main->Name(), main->Width(),
                                 main->Height())
                   : "NONE";
    if (material.Has(kMainColor)) {
        report += " color=" + Rgba(material.MainColor());
    }
    if (material.Has("_Metallic")) {
        report += fmt::format(
            " metal={} gloss={} glossScale={}", Number(material.GetFloat("_Metallic")),
            Number(material.GetFloat("_Glossiness")), Number(material.GetFloat("_GlossMapScale")));
    }
    return report + " kw=" + Strings::Join(material.Keywords(), ",") + " colorSpace=Gamma";
}

std::string LightReport() {
    std::string report;
    for (const Handle<Light>& light : FindAll<Light>(Inactive::Include)) {
        report += fmt::format(" | LIGHT {} {} col={} int={} mask={} on={}", NameOf(*light),
                              light->kind == LightKind::Point ? "Point" : "Directional",
                              Rgba(light->color), Number(light->intensity),
                              static_cast<int>(light->layers), Format::Bool(light->IsActive()));
    }
    return fmt::format("{} | ambSky={} ambEq={} ambGr={}", report, Rgba(Ambient().sky),
                       Rgba(Ambient().equator), Rgba(Ambient().ground));
}

}  // namespace

Ref<Material> DebugMat(const Ref<Material>& material) {
    const std::string mode = HeroSwitches::Dbg();
    if (mode.empty()) {
        return material;
    }
    Ref<Material> base = material;
    if (mode == "unlit") {
        base = Material::DefaultSprite();
    } else if (mode == "lambert") {
        const Ref<Material> lambert = StoredMaterial("ZARN_3D/VD3D_Lambert");
        base = lambert ? lambert : material;
    }
    const Ref<Material> copy = base->Clone();
    copy->SetMainTexture(material->MainTexture());
    if (mode == "nonormal" || mode == "flat") {
        copy->SetKeyword("_NORMALMAP", false);
    }
    if (mode == "nometal" || mode == "flat") {
        copy->SetKeyword("_METALLICGLOSSMAP", false);
        copy->SetFloat("_Metallic", 0);
        copy->SetFloat("_Glossiness", 0.05f);
    }
    if (mode == "nospec") {
        copy->SetFloat("_GlossMapScale", 0);
        copy->SetFloat("_Glossiness", 0);
    }
    return copy;
}

std::string Describe(const Ref<Material>& material) {
    return material ? SurfaceReport(*material) + LightReport() : "null";
}

std::string DescribeNow(const HeroRig& rig) {
    const auto skins = rig.model ? SkinsOf(rig.model) : std::vector<Handle<MeshRenderer>>();
    return Describe(skins.empty() ? nullptr : skins.front()->GetMaterial());
}

std::string DumpRT(const HeroRig& rig, const std::filesystem::path& file) {
    const Ref<RenderTexture> film = rig.room.Film();
    if (!film) {
        return "";
    }
    film->ReadBack().Save(file);
    const Handle<Node> hand = rig.Bone("RightHand");
    const Vec3 seen = hand ? rig.room.GetCamera()->WorldToViewport(hand->Position()) : Vec3(0);
    return fmt::format("{},{},{}", Number(seen.x, "0.000"), Number(seen.y, "0.000"),
                       Number(rig.layers.weaponSpring->InertiaLagDeg(), "0.0"));
}

}  // namespace Orvessa::Keepwright
