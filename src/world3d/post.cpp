/*
 * Runs the finished 3D picture through bloom, colour grading and cinematic effects, and through an
 * ink painting if that is switched on. Ensure puts the component on the main camera's node and
 * Disable turns it off. Apply then sets the material's values, builds the bloom from ever smaller
 * copies of the picture, and draws the result to the destination. A flash is shared state of the
 * file: Flash starts it, Update runs it down and SetCinema reads it. The look comes from options,
 * the weather and the current punch-in, which are read anew for each picture.
 */
#include "world3d/post.hpp"

#include "core/log.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "world3d/hooks.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

// The values are handed to Blit as pass numbers, so their order must match the passes in the
// shader.
enum Pass { kThreshold, kDownSample, kUpSample, kComposite, kFilmed };

// Keeps a flash from lasting 0 seconds, which SetCinema would divide by.
constexpr float kShortestFlash = 0.05f;
constexpr float kLeastInk = 0.001f;
constexpr float kBloomKnee = 0.22f;
/// The cheap bloom has a level fewer to add up.
constexpr float kCheapBloomGain = 1.33f;

// The length starts at 1 and not 0, so the share that is left can be worked out before there has
// been a flash.
struct RunningFlash {
    Color color = kWhite;
    float seconds = 1;
    float left = 0;
};
// There is just one, so a new flash replaces one that still runs.
RunningFlash flash;

/// See the shader for what each component means.
struct ColorGrade {
    Vec4 grade;
    Vec4 lift;
    Vec4 gain;
    Vec4 haze;
};
constexpr ColorGrade kNeutralGrade{.grade = {0.2f, 1.1f, 1.12f, -0.2f},
                                   .lift = {0.04f, 0.06f, 0.1f, 0.2f},
                                   .gain = {1, 1, 1, 0},
                                   .haze = {0.7f, 0.78f, 0.86f, 0.34f}};

constexpr NumberOption GradeStrength{"-zarngrade", 0.3f};
constexpr NumberOption Saturation{"-zarnsat", 1.12f};
constexpr NumberOption Exposure{"-zarnexpo", 1};
constexpr NumberOption Haze{"-zarnhaze", 0.22f};
constexpr NumberOption Vignette{"-zarnvig", 0.24f};

/// A punch-in's black bars, and its push towards the focus.
constexpr NumberOption BarHeight{"-zarncinebar", 0.085f};
constexpr NumberOption RushStrength{"-zarncinerush", 0.06f};

constexpr NumberOption BloomStrength{"-zarnbloom", 0.42f};
constexpr NumberOption BloomThreshold{"-zarnbloomth", 0.95f};
/// A bloom of fewer levels, which is usual on phones.
constexpr OnWhenOne HasCheapBloom{"-zarnbloomq"};

/// Redraws the picture as an ink painting, and its lines, paper and fog.
constexpr NumberOption InkStrength{"-zarnink"};
constexpr NumberOption InkLines{"-zarninkline", 1};
constexpr NumberOption InkPaper{"-zarninkpaper", 1};
constexpr NumberOption InkFog{"-zarninkfog", 0.6f};

// The weather scales saturation and exposure but is added to the haze. With a haze of 0.22, a
// weather value of -0.3 would give -0.08, hence the floor at 0.
ColorGrade WeatherGrade() {
    constexpr float kWarmth = 0.35f;
    const WeatherLook& weather = worldWeather;
    return {.grade = {GradeStrength(), Saturation() * weather.Grade.y, Exposure() * weather.Grade.x,
                      kWarmth},
            .lift = weather.Lift,
            .gain = weather.Gain,
            .haze = {weather.HazeCol, std::max(0.0f, Haze() + weather.Grade.z)}};
}

/// A punch-in closes the vignette, strengthens flashes, and brings the bars and the push. Returns
/// whether there is anything of that but the vignette.
bool SetCinema(Material& material) {
    const WorldHooks::CinePunch punch = WorldHooks::cinePunch();
    // At full weight a vignette of 0.24 becomes 0.54, and the clear radius shrinks from 0.55 to
    // 0.35.
    const float vignette = Vignette() + 0.3f * punch.weight;
    const float clearRadius = 0.55f - 0.2f * punch.weight;
    // The third component is the share of the flash still to come, which falls from 1 to 0.
    material.SetVector("_Vig", {vignette, clearRadius, flash.left / flash.seconds, 0});
    material.SetColor("_FlashCol", flash.color.WithAlpha(0.16f + 0.1f * punch.weight));

    const Handle<Camera> main = Camera::Main();
    // Without a main camera the push goes to the middle of the picture. The clamp below keeps a
    // focus outside the view at its edge.
    const Vec2 focus = main ? Vec2(main->WorldToViewport(punch.focus)) : Vec2(0.5f);
    material.SetVector("_Cine", {punch.weight * BarHeight(), punch.rush * RushStrength(),
                                 Clamp01(focus.x), Clamp01(focus.y)});
    // Lets Apply choose the plainer pass when no flash, bars or push are at work.
    return flash.left > 0 || punch.weight > 0 || punch.rush > 0;
}

/// Null when the shader is missing.
Ref<Material> MaterialOf(std::string_view shaderPath, std::string name) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>(shaderPath);
    return shader ? std::make_shared<Material>(shader, std::move(name)) : nullptr;
}

// Divides in whole numbers and keeps at least one pixel: a picture 3 wide divided by 4 would
// otherwise have a width of 0. The caller gets a temporary texture in the same precision, without
// depth.
Ref<RenderTexture> SmallerThan(const RenderTexture& picture, int divisor) {
    return RenderTexture::Temporary(std::max(1, picture.Width() / divisor),
                                    std::max(1, picture.Height() / divisor),
                                    {.depth = false, .halfFloat = picture.Options().halfFloat});
}

}  // namespace

void ZARN_Post::Ensure(Handle<Camera> main) {
    if (!Flag() || !main) {
        return;
    }
    // Looks for the component only at first or when the main camera sits on another node, so
    // repeated calls are cheap and log nothing.
    if (!inst || inst->GetNode() != main->GetNode()) {
        inst = main->GetNode()->GetOrAdd<ZARN_Post>();
        Log::Info("[POST] hau ky bat tren {}", main->GetNode()->Name());
    }
    // Also brings the effect back after Disable, or after Apply has switched it off for want of
    // its shader, which is then looked for again.
    inst->SetEnabled(true);
}

void ZARN_Post::Disable() {
    if (inst) {
        inst->SetEnabled(false);
    }
}

void ZARN_Post::Flash(Color color, float seconds) {
    seconds = std::max(seconds, kShortestFlash);
    flash = {.color = color, .seconds = seconds, .left = seconds};
}

void ZARN_Post::Update() {
    // Unscaled time lets a flash fade at its usual speed in slow motion.
    flash.left = std::max(0.0f, flash.left - Time::UnscaledDelta());
}

void ZARN_Post::Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) {
    // Read before the material is made, because it later decides on the extra first drawing.
    const bool isFirst = !material_;
    if (isFirst) {
        material_ = MaterialOf("ZARN_World3D/ZARN_Post", "ZARN_POST");
    }
    if (!material_) {
        // Without the shader the picture goes through unchanged, and the component switches itself
        // off so as not to repeat this for each picture.
        Graphics::Blit(source, destination);
        SetEnabled(false);
        return;
    }
    // The option decides if it is given, otherwise the platform does.
    const bool cheap = HasCheapBloom.Or(Platform().IsMobile());
    // Comes before Bloom, whose passes draw with this same material and its threshold.
    SetLook(cheap);
    const bool isFilmed = SetCinema(*material_);
    material_->SetTexture("_Bloom", Bloom(source, cheap));
    if (isFirst) {
        // The driver compiles what it first draws: better now, behind the loading cover.
        Composite(source, destination, kFilmed);
    }
    Composite(source, destination, isFilmed ? kFilmed : kComposite);
    // The bloom is a temporary texture, and the material would otherwise hold on to it after this
    // picture.
    material_->SetTexture("_Bloom", nullptr);
}

void ZARN_Post::SetLook(bool cheapBloom) const {
    // Makes up for the missing level: a strength of 0.42 becomes about 0.56.
    const float bloom = BloomStrength() * (cheapBloom ? kCheapBloomGain : 1);
    material_->SetVector("_Thresh", {BloomThreshold(), kBloomKnee, bloom, cheapBloom ? 2 : 0});

    // The neutral grade replaces the weather and the grading options together, while the bloom set
    // above still follows its own options.
    const ColorGrade look = Neutral ? kNeutralGrade : WeatherGrade();
    material_->SetVector("_Grade", look.grade);
    material_->SetVector("_Lift", look.lift);
    material_->SetVector("_Gain", look.gain);
    material_->SetVector("_Haze", look.haze);
}

// A picture of 1920 by 1080 gives levels 960, 480, 240 and 120 wide, or 480, 240 and 120 when
// cheap. The first level is the one returned, and the others are only needed on the way.
Ref<RenderTexture> ZARN_Post::Bloom(const Ref<RenderTexture>& source, bool cheap) const {
    std::vector<Ref<RenderTexture>> levels{SmallerThan(*source, cheap ? 4 : 2)};
    Graphics::Blit(source, levels.front(), material_, kThreshold);
    while (Count(levels) < (cheap ? 3 : 4)) {
        const Ref<RenderTexture> larger = levels.back();
        levels.push_back(SmallerThan(*larger, 2));
        Graphics::Blit(larger, levels.back(), material_, kDownSample);
    }
    // Goes back from the smallest level to the largest, each drawn into the next larger one, so
    // the wide glow of the small levels ends up in the first.
    for (int level = Count(levels) - 1; level > 0; --level) {
        Graphics::Blit(levels[level], levels[level - 1], material_, kUpSample);
    }
    return levels.front();
}

void ZARN_Post::Composite(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination,
                          int pass) {
    const float ink = InkStrength();
    // The ink material is made when it is first needed and then kept, so later pictures go through
    // it with whatever strength is set.
    if (ink > kLeastInk && !ink_) {
        ink_ = MaterialOf("ZARN_World3D/ZARN_InkPost", "ZARN_INK");
    }
    // True while ink has not been wanted, and also when its shader can't be loaded; the graded
    // picture is then the final one.
    if (!ink_) {
        Graphics::Blit(source, destination, material_, pass);
        return;
    }
    // The ink works on the graded picture, so that needs a texture of its own, at full size since
    // the divisor is 1.
    const Ref<RenderTexture> graded = SmallerThan(*source, 1);
    Graphics::Blit(source, graded, material_, pass);
    ink_->SetVector("_Ink", {ink, InkLines(), InkPaper(), InkFog()});
    Graphics::Blit(graded, destination, ink_);
}

}  // namespace Orvessa::Keepwright
