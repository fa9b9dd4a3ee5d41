/*
 * Turns a tier, named by a launch option or HIGH by default on the web, into `QualitySettings`,
 * and then logs what frames cost. `Apply` stores `Current` first, because `CivScale` and the log
 * lines read it while the settings are being made. The high tier starts from a named level and
 * lays phone limits and then the rescue of killed pages over it; the two lower tiers overwrite
 * fields of whatever is in force. Each of these layers copies the current settings, edits the copy
 * and hands it back through `Quality::Set`, so the order of the layers decides which value wins.
 */
#include "services/quality/web_quality.hpp"

#include "core/format.hpp"
#include "core/unicode.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/hooks.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;
using Tier = ZARN_WebQuality::Tier;

constexpr int kPhoneFps = 30;
constexpr int kFullFps = 60;
constexpr float kCoolCrowds = 0.5f;

/// A page that was killed before comes back with less.
constexpr OnUnlessZero RescuesKilledPage{"-zarniosrescue"};

/// The quality level of the web's high tier: "android" or "ultra".
constexpr TextOption HighTierLevel{"-zarnwebq"};

/// "HIGH", "MEDIUM" or "LOW": the web's tier, on any platform.
constexpr TextOption ForcedTier{"-zarnwebtier"};

/// Phones draw less, so as to stay cool.
constexpr OnUnlessZero KeepsPhonesCool{"-zarncool"};

/// Frames a second, whatever the player has chosen.
constexpr IntegerOption ForcedFrameRate{"-zarnfps"};

// What a tier means outside `QualitySettings`. The defaults are the high tier's values, so NONE
// shows full crowds too.
struct TierFacts {
    std::string_view name;
    float crowds = 1;
    float dprCap = 2;  ///< pixels to the point; the page applies it
};

/// In the order of `Tier`.
constexpr auto kTiers = std::to_array<TierFacts>({
    {.name = "NONE"},
    {.name = "HIGH"},
    {.name = "MEDIUM", .crowds = 0.7f, .dprCap = 1.5f},
    {.name = "LOW", .crowds = 0.5f, .dprCap = 1},
});

// `at` throws if a tier is added to the enum without a row in the table.
const TierFacts& CurrentTier() {
    return kTiers.at(static_cast<std::size_t>(ZARN_WebQuality::Current));
}

// Medium and low differ where `low` is tested and share the rest. Fields not named here, such as
// `pixelLights` and `reflectionProbes`, keep what was in force before.
void ApplyLowerTier(bool low) {
    QualitySettings quality = Quality::Get();
    quality.shadows = low ? ShadowMode::HardOnly : ShadowMode::All;
    quality.shadowResolution = low ? ShadowResolution::Low : ShadowResolution::Medium;
    quality.shadowDistance = low ? 45 : 80;
    quality.shadowCascades = 1;
    quality.lodBias = low ? 1 : 1.5f;
    quality.antiAliasing = 2;
    quality.softParticles = !low;
    quality.particleRaycastBudget = low ? 64 : 256;
    quality.textureMipLimit = 0;
    Quality::Set(quality);
}

void ApplyIOS() {
    // Zero means neither an iOS browser nor an earlier kill. An iPhone whose page was not killed
    // passes with a rescue of 0, which changes no setting but still logs.
    if (ZARN_WebEnv::Flags() == 0) {
        return;
    }
    // The effects add up: 1 limits textures to half size, and 2 turns shadows off as well. Here 3
    // does the same as 2.
    const int rescue = RescuesKilledPage() ? ZARN_WebEnv::Crash() : 0;
    QualitySettings quality = Quality::Get();
    if (rescue >= 1) {
        quality.textureMipLimit = std::max(quality.textureMipLimit, 1);
    }
    if (rescue >= 2) {
        quality.shadows = ShadowMode::Disable;
    }
    Quality::Set(quality);
    Log::Info("[IOS] iphone {} | tu cuu muc {} | texMip {} | bong {} | AA {} | dan x{}",
              Format::Bool(ZARN_WebEnv::IOS()), ZARN_WebEnv::Crash(), quality.textureMipLimit,
              NameOf(quality.shadows), quality.antiAliasing,
              Number(ZARN_WebQuality::CivScale(), "F2"));
}

void ApplyHighTier() {
    // The option outranks the platform, and a text other than "android" picks "Ultra".
    const bool phoneLevel =
        HighTierLevel.Or(Platform().IsMobile() ? "android" : "ultra") == "android";
    // Comes before the edits, since a change of level may replace the settings that they are made
    // on.
    Quality::SetLevel(phoneLevel ? "ANDROID_HD" : "Ultra");
    QualitySettings quality = Quality::Get();
    quality.shadowCascades = phoneLevel ? 2 : quality.shadowCascades;
    quality.textureMipLimit = 0;
    Quality::Set(quality);
    // The rescue must follow the phone limits, which turn shadows on: with a crash level of 2,
    // `ApplyIOS` then has the last word and they end up off.
    ZARN_WebQuality::ApplyPhoneCool();
    ApplyIOS();
}

}  // namespace

void ZARN_WebQuality::Init() {
    // Upper case lets an option of "low" match too. An unknown name, or "NONE", matches no tier
    // below, and so does an absent option off the web; `Apply` is then not called.
    std::string name = Unicode::ToUpper(ForcedTier());
    if (Platform().IsWeb()) {
        // Set before a tier is applied, because the log line of `ApplyPhoneCool` reports the
        // target rate.
        ApplyFrameRate();
        name = name.empty() ? "HIGH" : name;
    }
    for (const Tier tier : {Tier::HIGH, Tier::MEDIUM, Tier::LOW}) {
        if (name == kTiers[static_cast<std::size_t>(tier)].name) {
            Apply(tier);
        }
    }
}

void ZARN_WebQuality::Apply(Tier tier) {
    Current = tier;
    if (tier == Tier::HIGH) {
        ApplyHighTier();
    } else if (tier != Tier::NONE) {
        ApplyLowerTier(tier == Tier::LOW);
    }
    // Later calls reuse the instance, so a change of tier does not start a second log.
    if (!I) {
        I = CreatePersistent<ZARN_WebQuality>("~ZARN_WebQuality");
    }
    const QualitySettings& quality = Quality::Get();
    Log::Info(
        "[WEBQ] tier {} | shadows {} {} dist {} casc {} | lodBias {} | AA {} | texMip {}"
        " | civ x{} | DPR cap {} (template WebGL)",
        CurrentTier().name, NameOf(quality.shadows), NameOf(quality.shadowResolution),
        quality.shadowDistance, quality.shadowCascades, quality.lodBias, quality.antiAliasing,
        quality.textureMipLimit, Number(CivScale(), "F1"), Number(CurrentTier().dprCap, "F1"));
}

void ZARN_WebQuality::ApplyPhoneCool() {
    if (!PhoneCool()) {
        return;
    }
    QualitySettings quality = Quality::Get();
    quality.shadows = ShadowMode::All;
    quality.shadowResolution = ShadowResolution::Medium;
    quality.shadowDistance = 50;
    quality.shadowCascades = 1;
    // Lowered to 2 at most, so a level with fewer lights keeps its own number; the other fields
    // are set outright.
    quality.pixelLights = std::min(quality.pixelLights, 2);
    quality.antiAliasing = 2;
    quality.softParticles = false;
    quality.particleRaycastBudget = 64;
    quality.reflectionProbes = false;
    quality.textureMipLimit = 0;
    Quality::Set(quality);
    Log::Info("[COOL] dien thoai: bong {} {}m 1 tang | den {} | AA 2 | dan x{} | fps {}",
              NameOf(quality.shadowResolution), quality.shadowDistance, quality.pixelLights,
              Number(CivScale(), "F1"), Application::targetFrameRate);
}

bool ZARN_WebQuality::PhoneCool() {
    return Platform().IsMobile() && KeepsPhonesCool();
}

// The phone's share replaces the tier's instead of multiplying it: a cool phone on the medium tier
// shows 0.5 of the crowds, not 0.7 * 0.5 = 0.35.
float ZARN_WebQuality::CivScale() {
    return PhoneCool() ? kCoolCrowds : CurrentTier().crowds;
}

// An option wins with any positive number, say 45. The stored preference counts if it is exactly
// 30 or 60; a 45 there gives nothing, and the caller chooses.
std::optional<int> ZARN_WebQuality::AskedFps() {
    if (const int asked = ForcedFrameRate(); asked > 0) {
        return asked;
    }
    const int stored = Preferences::GetInt("zarn_fps");
    return stored == kPhoneFps || stored == kFullFps ? std::optional(stored) : std::nullopt;
}

// The fallback looks at the platform alone, so turning phone cooling off does not raise a phone's
// 30.
int ZARN_WebQuality::PhoneAwareFps() {
    return AskedFps().value_or(Platform().IsMobile() ? kPhoneFps : kFullFps);
}

void ZARN_WebQuality::ApplyFrameRate() {
    // With vertical sync on, the display's refresh would pace the frames instead of the target.
    Application::verticalSync = false;
    Application::targetFrameRate = PhoneAwareFps();
}

void ZARN_WebQuality::Update() {
    // Caps the printed rate at 1 / 0.001 = 1000 and keeps a delta of zero from being divided by.
    constexpr float kShortestFrame = 0.001f;
    window_.Add(Time::UnscaledDelta(), GetRenderCounters().lastFrame);
    if (!window_.IsDue()) {
        return;
    }
    // Takes the finished window and leaves an empty one, so the averages cover one window each,
    // while the "fps" figure comes from the latest frame alone.
    const FrameWindow frames = std::exchange(window_, {});
    Log::Info(
        "[WEBQ] {} frame GPU {} ms CPU {} ms | fps {} | RAM {} MB | dan {} | {}x{}"
        " | goi tai {} ({} MB, {} ms) | avg {} 1%low {} max {} ms",
        CurrentTier().name, Number(frames.GpuMs(), "F2"), Number(frames.CpuMs(), "F2"),
        Number(1 / std::max(Time::UnscaledDelta(), kShortestFrame), "F0"),
        ToInt(MemoryUse::Now().allocated), ServicesHooks::civilianCount(), Screen::Width(),
        Screen::Height(), ZARN_Res::FetchedBundles,
        Number(static_cast<double>(ZARN_Res::FetchedBytes) / (1 << 20), "F1"),
        Number(ZARN_Res::FetchMs, "F0"), Number(frames.AverageFps(), "F1"),
        Number(frames.LowFps(), "F1"), Number(frames.SlowestMs(), "F0"));
}

}  // namespace Orvessa::Keepwright
