#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

enum class ShadowMode { Disable, HardOnly, All };
enum class ShadowResolution { Low, Medium, High, VeryHigh };

std::string_view NameOf(ShadowMode mode);
std::string_view NameOf(ShadowResolution resolution);

/// How much drawing may cost. The renderer obeys `antiAliasing`, `pixelLights`, `lodBias`,
/// `textureMipLimit`, `shadows` and `shadowResolution`; the rest is only reported. `shadowDistance`
/// would cut nothing, since shadow maps serve figures at most 20 metres from their camera, and
/// every level has `anisotropic` on. As it stands, it is the level "Ultra".
struct QualitySettings {
    std::string levelName = "Ultra";
    ShadowMode shadows = ShadowMode::All;
    ShadowResolution shadowResolution = ShadowResolution::VeryHigh;
    float shadowDistance = 150;
    int shadowCascades = 4;
    int pixelLights = 4;
    float lodBias = 2;
    int antiAliasing = 4;  ///< samples
    bool softParticles = true;
    int particleRaycastBudget = 4096;
    bool reflectionProbes = true;
    int textureMipLimit = 0;  ///< 1 is textures at half size
    bool anisotropic = true;
};

namespace Quality {

const QualitySettings& Get();
void Set(const QualitySettings& settings);
/// Switches to "ANDROID_HD" or "Ultra", unless that is the level already.
void SetLevel(std::string_view name);

}  // namespace Quality

}  // namespace Orvessa::Keepwright
