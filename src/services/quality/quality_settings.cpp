/*
 * Keeps the quality settings in force and hands them to the renderer. Changes go through Set,
 * which stores the whole set and writes out the renderer's share, so a caller copies what Get
 * returns, alters the copy and passes it back. SetLevel swaps in a complete preset.
 */
#include "services/quality/quality_settings.hpp"

#include <array>

#include "engine/render/graphics.hpp"

namespace Orvessa::Keepwright {
namespace {

// Fields not named here keep the defaults of QualitySettings.
const QualitySettings kPhoneLevel{.levelName = "ANDROID_HD",
                                  .shadowResolution = ShadowResolution::High,
                                  .shadowDistance = 80,
                                  .shadowCascades = 2,
                                  .lodBias = 1.5f,
                                  .particleRaycastBudget = 256};

QualitySettings current;

/// A map holds one figure, so even the finest is small.
int ShadowMapSide(const QualitySettings& settings) {
    // Indexed by the resolution, so the order must match the enum: High is 2 and gives 768.
    constexpr std::array kSides{384, 512, 768, 1024};
    return settings.shadows == ShadowMode::Disable
               ? 0
               : kSides.at(static_cast<std::size_t>(settings.shadowResolution));
}

}  // namespace

// The array is a temporary, but its literals last for the whole run, so the view stays valid.
std::string_view NameOf(ShadowMode mode) {
    return std::array{"Disable", "HardOnly", "All"}.at(static_cast<std::size_t>(mode));
}

std::string_view NameOf(ShadowResolution resolution) {
    return std::array{"Low", "Medium", "High", "VeryHigh"}.at(static_cast<std::size_t>(resolution));
}

const QualitySettings& Quality::Get() {
    return current;
}

void Quality::Set(const QualitySettings& settings) {
    current = settings;
    // Both 0 and 1 mean a single sample for each pixel.
    Graphics::Settings().screenSamples = std::max(settings.antiAliasing, 1);
    Graphics::Settings().textureMipLimit = settings.textureMipLimit;
    Graphics::Settings().lodBias = settings.lodBias;
    Graphics::Settings().pointLights = settings.pixelLights;
    Graphics::Settings().shadowMapSide = ShadowMapSide(settings);
    Graphics::Settings().softShadows = settings.shadows == ShadowMode::All;
}

void Quality::SetLevel(std::string_view name) {
    // The name in force changes nothing, so values altered since then survive. A name other than
    // the phone's brings the defaults.
    if (name != current.levelName) {
        Set(name == kPhoneLevel.levelName ? kPhoneLevel : QualitySettings());
    }
}

}  // namespace Orvessa::Keepwright
