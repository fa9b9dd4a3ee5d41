/*
 * Decides at the start whether the client is treated as a phone or a desktop, and then keeps a
 * phone's load down while it runs. Init picks the tier, creates the component where one is needed
 * and applies the phone's settings. Update then sets the 3D render scale, frees assets after a
 * change between town and battle, and may compile shaders once. The adaptive scale comes from
 * RenderScaleControl, which averages GPU times and moves between its steps by how they compare
 * with the frame budget.
 */
#include "services/quality/platform_hd.hpp"

#include <algorithm>
#include <utility>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/parse.hpp"
#include "core/unicode.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/frame_statistics.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/quality/web_quality.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFewestSamples = 10;
// A higher target is budgeted as if it were 45 fps, so the budget does not fall below 22.2 ms.
constexpr int kMostBudgetedFps = 45;
constexpr int kHeavySeconds = 3;
constexpr float kLightSeconds = 3;
// Light means below this share of the budget, such as 16.7 of 22.2 ms. Between the two the current
// step is kept, so a load near the limit does not swing the scale.
constexpr float kLightShare = 0.75f;

using Format::Number;

constexpr float kSmallestScale = 0.5f;
constexpr float kSameScale = 0.001f;
constexpr float kUnloadAfterSeconds = 2;
constexpr float kWarmupAtSeconds = 3;

/// "ANDROID_HD" or "PC_HD_FULL", whatever the machine is.
constexpr TextOption ForcedTier{"-zarnplatform"};

/// Writes the platform's figures to a table on a computer too.
constexpr OnWhenOne LogsFigures{"-zarnplatlog"};

/// How many lights a phone computes for each pixel.
constexpr IntegerOption PixelLights{"-zarnpxl"};

/// A phone's multisampling.
constexpr IntegerOption SamplesPerPixel{"-zarnmsaa"};

/// How sharp the phone draws the 3D world: "off" always fully, "fixed:0.7" always so.
constexpr TextOption RenderScaling{"-zarnrscale"};

/// Compiles every shader three seconds after the start.
constexpr OnWhenOne WarmsShadersUp{"-zarnwarmup"};

// Runs the work at once on the calling thread, so the frame lasts that much longer.
float MillisecondsOf(const std::function<void()>& work) {
    const double began = Clock::MachineSeconds();
    work();
    return static_cast<float>((Clock::MachineSeconds() - began) * 1000);
}

// "fixed:0.7" gives 0.7, "fixed:0.3" is raised to 0.5 and "fixed:2" lowered to 1. Without the
// prefix or a readable number there is no fixed scale.
std::optional<float> FixedScaleIn(std::string_view option) {
    constexpr std::string_view kPrefix = "fixed:";
    const std::optional<float> scale =
        option.starts_with(kPrefix) ? Parse::Float(option.substr(kPrefix.size())) : std::nullopt;
    return scale ? std::optional(Clamp(*scale, kSmallestScale, 1)) : std::nullopt;
}

}  // namespace

float RenderScaleControl::Adapt(float now, float gpuMs, int targetFps) {
    // A frame without a GPU time adds to neither the sum nor the count, so it cannot pull the
    // average down.
    gpuAcc += gpuMs;
    gpuN += gpuMs > 0 ? 1 : 0;
    // Both conditions must hold: at 8 samples a second the decision waits for the tenth, after
    // 1.25 s. The "seconds" that Decide counts can thus be longer than one.
    if (now - tScale >= 1 && gpuN >= kFewestSamples) {
        gpuAvg1s = std::exchange(gpuAcc, 0) / static_cast<float>(std::exchange(gpuN, 0));
        tScale = now;
        Decide(now, 1000.0f / static_cast<float>(std::min(targetFps, kMostBudgetedFps)));
    }
    return STEPS[step];
}

void RenderScaleControl::Decide(float now, float budgetMs) {
    // One average within the budget starts the count again. With a budget of 22.2 ms, three
    // averages of 25 ms in a row take the scale from 1 to 0.95.
    overN = gpuAvg1s > budgetMs ? overN + 1 : 0;
    if (overN >= kHeavySeconds && step + 1 < STEPS.size()) {
        ++step;
        overN = 0;
    }
    if (gpuAvg1s >= kLightShare * budgetMs) {
        lightSince.reset();
    } else if (!lightSince) {
        // The first light average only notes the time; the step up comes with a later one, and the
        // wait then starts afresh.
        lightSince = now;
    } else if (now - *lightSince > kLightSeconds && step > 0) {
        --step;
        lightSince.reset();
    }
}

void ZARN_PlatformHD::Init() {
    const PlatformFacts& platform = Platform();
    // Capitals do not matter, and a text other than the two names leaves the choice to the
    // platform.
    const std::string forced = Unicode::ToUpper(ForcedTier());
    const bool phone = forced == "ANDROID_HD" || (forced != "PC_HD_FULL" && platform.IsPhoneApp());
    const bool logAsked = LogsFigures();
    Current = phone ? Tier::ANDROID_HD : Tier::PC_HD_FULL;
    WebMobile = platform.IsWeb() && platform.IsMobile();
    // The tier is already set here, so TierName and RenderScale give right answers without an
    // instance.
    if (!phone && !logAsked && !WebMobile) {
        return;
    }
    I = CreatePersistent<ZARN_PlatformHD>("~ZARN_PlatformHD");
    // A phone's browser gets its instance for Residency, and the figures only when they are asked
    // for.
    if (logAsked || !WebMobile) {
        I->GetNode()->Add<PlatformStatistics>();
    }
    if (phone) {
        I->ApplyAndroid();
    }
    Log::Info(
        "[PLATHD] tier {} | {} | {} {} | GPU {} | RAM {} MB | VRAM {} MB | {}x{} | q {}"
        " | dynres {}",
        TierName(), platform.deviceModel, platform.graphicsInterface, platform.graphicsVersion,
        platform.graphicsDevice, platform.memoryMb, platform.graphicsMemoryMb, Screen::Width(),
        Screen::Height(), Quality::Get().levelName, Format::Bool(I->dynRes));
}

std::string_view ZARN_PlatformHD::TierName() {
    return Current == Tier::ANDROID_HD ? "ANDROID_HD" : "PC_HD_FULL";
}

float ZARN_PlatformHD::RenderScale() {
    return I ? I->scale : 1;
}

void ZARN_PlatformHD::ApplyAndroid() {
    // The level comes first, since it can replace all settings. The options below are laid over a
    // copy of what is then in force, and Set passes the result on to the renderer.
    Quality::SetLevel("ANDROID_HD");
    ZARN_WebQuality::ApplyFrameRate();
    ZARN_WebQuality::ApplyPhoneCool();
    Application::keepScreenAwake = true;

    QualitySettings quality = Quality::Get();
    quality.pixelLights = PixelLights.Or(quality.pixelLights);
    quality.antiAliasing = SamplesPerPixel.Or(quality.antiAliasing);
    Quality::Set(quality);

    const std::string scaling = RenderScaling();
    // A fixed scale also leaves dynRes true on Vulkan, but Update looks at fixedScale first. With
    // "off" neither is set, so the scale stays at 1.
    dynRes = scaling != "off" && Platform().graphicsInterface == "Vulkan";
    fixedScale = FixedScaleIn(scaling);
}

void ZARN_PlatformHD::Update() {
    if (fixedScale) {
        SetScale(*fixedScale);
    } else if (dynRes) {
        const auto gpuMs = static_cast<float>(GetRenderCounters().lastFrame.deviceMilliseconds);
        SetScale(control_.Adapt(Time::Unscaled(), gpuMs, ZARN_WebQuality::PhoneAwareFps()));
    }
    if (Current == Tier::ANDROID_HD || WebMobile) {
        Residency();
    }
    if (Current == Tier::ANDROID_HD) {
        Warmup();
    }
}

void ZARN_PlatformHD::SetScale(float wanted) {
    // Update can call this in every frame; an unchanged scale neither writes the setting nor fills
    // the log.
    if (std::abs(wanted - scale) >= kSameScale) {
        scale = wanted;
        Graphics::Settings().renderScale = scale;
        Log::Info("[PLATHD] render scale 3D -> {} (GPU {} ms)", Number(scale, "F2"),
                  Number(control_.gpuAvg1s, "F1"));
    }
}

/// Town and battle share few assets, so each switch leaves many unused.
void ZARN_PlatformHD::Residency() {
    const bool inBattle = Stage::IsShowing(Stage::View::Battle);
    // Each switch restarts the wait, so going back within two seconds leads to one unload and not
    // two.
    if (std::exchange(lastBattle, inBattle) != inBattle) {
        switchAt = Time::Unscaled();
    }
    if (!switchAt || Time::Unscaled() - *switchAt <= kUnloadAfterSeconds) {
        return;
    }
    // Without this the unload would run again in every frame.
    switchAt.reset();
    LastUnloadMs = MillisecondsOf(Resources::UnloadUnused);
    ++Unloads;
    const MemoryUse memory = MemoryUse::Now();
    Log::Info("[PLATHD] residency: nha asset khong dung ({}) {} ms | tex {} MB | reserved {} MB",
              inBattle ? "vao tran" : "ve lang", Number(LastUnloadMs, "F0"), ToInt(memory.textures),
              ToInt(memory.reserved));
}

void ZARN_PlatformHD::Warmup() {
    // The order matters: in the first three seconds the flag stays untouched, and the first call
    // after that sets it whether or not the option is on. So the work runs at most once.
    if (Time::Real() < kWarmupAtSeconds || std::exchange(warmed, true) || !WarmsShadersUp()) {
        return;
    }
    WarmupMs = MillisecondsOf([this] {
        warmShaders_ = Resources::LoadAll<Shader>("");
        for (const Ref<Shader>& shader : warmShaders_) {
            shader->IsSupported();  // which compiles it
        }
    });
    Log::Info("[PLATHD] warmup shader {} ms (1 lan, luc dang nhap)", Number(WarmupMs, "F0"));
}

}  // namespace Orvessa::Keepwright
