/*
 * Gives testers views of how 3D figures are drawn: altered materials, text reports, captured
 * pictures and frame rates. `DebugMat` swaps a material for a variant named by a switch.
 * `DescribeNow` picks the figure's first skin and passes its material to `DescribeMaterial`, which
 * adds the scene's lights to it. `DumpRT` queues a picture of the hero's room and returns the
 * figures that go with it. Apart from these, `Fps` adds up frames and logs them every few seconds,
 * with `ZARN_FpsProbe` created only while that logging is on.
 */
#include "heroes/look/figure_reports.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/math/color.hpp"
#include "engine/platform/application.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/weapon_carry.hpp"
#include "heroes/look/model_parts.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

using Format::Number;
using Format::Rgba;

// Without a mode the material itself comes back, not a copy. Otherwise the changes go to a clone,
// so other users of the material keep their look. An unknown mode gives an unchanged clone.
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
        // If the stored material cannot be found, the figure keeps its own instead of losing its
        // material.
        base = lambert ? lambert : material;
    }
    const Ref<Material> copy = base->Clone();
    // The base may be a different material by now, so the texture is taken from the original.
    copy->SetMainTexture(material->MainTexture());
    // "flat" passes through this branch and the next, losing both the normal map and the metal.
    if (mode == "nonormal" || mode == "flat") {
        copy->SetKeyword("_NORMALMAP", false);
    }
    if (mode == "nometal" || mode == "flat") {
        copy->SetKeyword("_METALLICGLOSSMAP", false);
        copy->SetFloat("_Metallic", 0);
        copy->SetFloat("_Glossiness", 0.05f);
    }
    if (mode == "nospec") {
        copy->SetKeyword("_MATTE", true);
        copy->SetFloat("_GlossMapScale", 0);
        copy->SetFloat("_Glossiness", 0);
    }
    return copy;
}

// ---- Materials and lights

namespace {

// What the engine has no setting for: colours are used as they stand, a light has no temperature,
// and there is neither fog, nor a sky, nor anything to mirror.
constexpr std::string_view kColorSpace = "colorSpace=Gamma";
constexpr std::string_view kTemperature = "temp=False/0";
constexpr std::string_view kLightModel = "linInt=False useTemp=False";
constexpr std::string_view kSurroundings =
    "fog=False mode=None fogColor=RGBA(0.000, 0.000, 0.000, 0.000) dens=0 start=0 end=0 "
    "ambMode=ThreeColor ambInt=1 refl=0 sky=none";

std::string TextureReport(const Ref<Texture>& texture) {
    if (!texture) {
        return "NONE";
    }
    // Only the format of a plain texture is known here; for a render texture the report puts
    // question marks.
    const bool isPlain = !std::dynamic_pointer_cast<RenderTexture>(texture);
    return fmt::format("{} {}x{} {}", texture->Name(), texture->Width(), texture->Height(),
                       isPlain ? "fmt=RGBA32 lin=False" : "fmt=? lin=?");
}

std::string SurfaceReport(const Material& material) {
    std::string report = fmt::format("shader={} main={}", material.GetShader()->Name(),
                                     TextureReport(material.MainTexture()));
    if (material.Has(kMainColor)) {
        report += " color=" + Rgba(material.MainColor());
    }
    // `_Metallic` stands for the whole group: the two gloss values are read without a check of
    // their own.
    if (material.Has("_Metallic")) {
        report += fmt::format(
            " metal={} gloss={} glossScale={}", Number(material.GetFloat("_Metallic")),
            Number(material.GetFloat("_Glossiness")), Number(material.GetFloat("_GlossMapScale")));
    }
    return fmt::format("{} kw={} {}", report, Strings::Join(material.Keywords(), ","), kColorSpace);
}

std::string LightReport() {
    std::string report;
    // Lights that are switched off are listed as well, and `on=` tells them apart. They come from
    // the whole scene, not just from the figure's room.
    for (const Handle<Light>& light : FindAll<Light>(Inactive::Include)) {
        report += fmt::format(" | LIGHT {} {} col={} int={} mask={} on={} {}", NameOf(*light),
                              light->kind == LightKind::Point ? "Point" : "Directional",
                              Rgba(light->color), Number(light->intensity),
                              static_cast<int>(light->layers), Format::Bool(light->IsActive()),
                              kTemperature);
    }
    return fmt::format("{} | {} ambSky={} ambEq={} ambGr={} | {}", report, kLightModel,
                       Rgba(Ambient().sky), Rgba(Ambient().equator), Rgba(Ambient().ground),
                       kSurroundings);
}

}  // namespace

std::string DescribeMaterial(const Ref<Material>& material) {
    // Without a material the lights are left out too, and the report is the bare word "null".
    return material ? SurfaceReport(*material) + LightReport() : "null";
}

std::string DescribeNow(const HeroRig& rig) {
    const auto skins = rig.model ? SkinsOf(rig.model) : std::vector<Handle<MeshRenderer>>();
    return DescribeMaterial(skins.empty() ? nullptr : skins.front()->GetMaterial());
}

std::string DumpRT(const HeroRig& rig, FrameSeries& pictures) {
    const Ref<RenderTexture> film = rig.room.Film();
    // The lambda holds its own reference to the film, which therefore lives until the picture is
    // read back. Without a film, or when the series takes no more pictures, the result is empty.
    if (!film || !pictures.Add([film] { return film->ReadBack(); })) {
        return "";
    }
    const Handle<Node> hand = rig.FindT("RightHand");
    // The hand's place in the picture, then the weapon's lag in degrees, as in "0.512,0.430,3.2".
    // A model without a right hand reports 0 for both coordinates.
    const Vec3 seen = hand ? rig.room.GetCamera()->WorldToViewport(hand->Position()) : Vec3(0);
    return fmt::format("{},{},{}", Number(seen.x, "0.000"), Number(seen.y, "0.000"),
                       Number(rig.layers.weaponSpring->InertiaLagDeg(), "0.0"));
}

// ---- Fps

namespace {

constexpr OnWhenGiven LogsFrameRate{"-zarnfpslog"};

}  // namespace

bool Fps::Enabled() {
    return ZARN_Device::TestMode() && LogsFrameRate();
}

void Fps::Frame() {
    constexpr float kReportSeconds = 3;
    // Unscaled time, so that slow motion or a pause in the game does not distort the rate.
    seconds_ += Time::UnscaledDelta();
    ++frames_;
    worst_ = std::max(worst_, Time::UnscaledDelta());
    if (seconds_ < kReportSeconds) {
        return;
    }
    const int figures = Count(ZARN_Char3D::All());
    // The mean is frames over seconds, so 180 frames in 3 s give 60.0. The slowest frame is shown
    // in milliseconds: 0.05 s becomes 50.0.
    Log::Info("[ZARN_FPS] che_do={} | tb {} fps | frame cham nhat {} ms",
              figures > 0 ? fmt::format("3D x{}", figures) : "sprite",
              Format::Number(frames_ / seconds_, "0.0"), Format::Number(worst_ * 1000, "0.0"));
    // Starts a fresh window; otherwise one slow frame would mark every later report.
    seconds_ = 0;
    frames_ = 0;
    worst_ = 0;
}

void ZARN_FpsProbe::Ensure() {
    // Can be called repeatedly, since a probe that already exists is kept and the settings below
    // are then left alone.
    if (Fps::Enabled() && !FindFirst<ZARN_FpsProbe>()) {
        CreatePersistent<ZARN_FpsProbe>("~ZARN_FpsProbe");
        // Waiting for the display would cap the rate that is to be measured.
        Application::verticalSync = false;
        Application::targetFrameRate = -1;
    }
}

}  // namespace Orvessa::Keepwright
