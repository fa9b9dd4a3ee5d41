// Traps: small and low, but for those that guard the air.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// The patch of turned earth that a trap is set in.
Builder Bed(const Builder& site, const Style& style, float radius) {
    // The result starts on top of the earth, so whatever a trap places through it needs no
    // allowance for the bed's 0.07.
    site.Lathe({.profile = {{radius, 0}, {radius * 0.86f, 0.07f}}, .finish = style.plinth});
    return site.Above(0.07f);
}

// The far end is given in the bed's space and is not tied to what hangs there: whoever moves the
// pot or the kite must move this point too.
void Tether(const Builder& bed, glm::vec3 to) {
    bed.Lathe({.profile = {{0.07f, 0}, {0.07f, 0.16f}}, .sides = 4, .finish = kWood});
    bed.Bar({0, 0.1f, 0}, to, 0.02f, kCanvas);
}

}  // namespace

void PotTrap(const Builder& site, const Style& style) {
    // The stage picks the finish by index, here and in the other traps, so it has to be 1, 2 or 3;
    // the array does not check.
    const Finish pot = std::array{kClay, kIron, kLacquer}[style.stage - 1];
    FirePot(Bed(site, style, 0.44f).At({.scale = 1.3f}), pot);
}

void KegTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.92f);
    FirePot(bed.At({.at = {0.1f, 0, 0.1f}, .scale = 2.1f + 0.15f * style.stage}), kIron);
    // Stage + 1 barrels, from 2 to 4. Steps of 44 degrees at 0.58 put neighbours about 0.43 apart,
    // a little more than the 0.37 width of a barrel at this scale.
    for (int i = 0; i <= style.stage; ++i) {
        Barrel(bed.At({.at = OnCircle(245.0f + 44 * i, 0.58f), .scale = 0.85f}));
    }
}

void SpikeTrap(const Builder& site, const Style& style) {
    site.Box({.size = {0.8f, 0.1f, 0.8f}, .finish = kBoards});
    for (int i = 0; i < 9; ++i) {
        // Nine spikes in a centred 3 by 3 grid: i = 5 gives row 1 and column 2, so x = 0.25 and z
        // = 0. They start at 0.1, the top of the boards.
        const int row = i / 3;
        site.Lathe({.at = {0.25f * (i % 3 - 1), 0.1f, 0.25f * (row - 1)},
                    .profile = {{0.075f, 0}, {0, 0.34f}},
                    .sides = 4,
                    .finish = std::array{kSeedling, kSteel, kGilt}[style.stage - 1]});
    }
}

void SkyLanternTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.36f);
    Tether(bed, {0, 0.45f, 0});
    // Scaled by 0.55, the body fills 0.28 to 0.5 and so hides the tether's end at 0.45, and the
    // tip of the fuse comes to 0.58, the foot of the lantern above.
    FirePot(bed.At({.at = {0, 0.28f, 0}, .scale = 0.55f}), kIron);
    bed.Lathe({.profile = {{0.15f, 0.58f}, {0.29f, 0.95f}, {0.22f, 1.14f}, {0, 1.22f}},
               .smooth = true,
               .finish = std::array{kCanvas, kSaffron, kRedCloth}[style.stage - 1]});
}

void KiteTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.36f);
    Tether(bed, {0, 0.9f, 0.05f});
    // Turning happens about the kite's own origin, which therefore stays beside the end of the
    // tether whatever the angles are.
    const Builder kite = bed.At({.at = {0, 0.9f, 0}, .yaw = 35, .pitch = 15, .roll = 14});
    const Finish paper = std::array{kIndigo, kViolet, kLacquer}[style.stage - 1];
    // Two mirrored triangles share the spine at x = 0, and their outer tips lie 0.08 back, so the
    // kite is folded and not flat.
    for (const float side : {-1.0f, 1.0f}) {
        kite.Sheet({{0, -0.36f, 0}, {0, 0.32f, 0}, {0.42f * side, 0.1f, 0.08f}}, paper);
    }
    FirePot(kite.At({.at = {0, -0.14f, -0.1f}, .scale = 0.55f}), kIron);
}

void GraveTrap(const Builder& site, const Style& style) {
    const Builder bed = Bed(site, style, 0.46f);
    bed.Box({.at = {0, 0, 0.16f}, .size = {0.42f, 0.56f, 0.13f}, .finish = kRock});
    bed.Box({.at = {0, 0.56f, 0.16f},
             .size = {0.54f, 0.12f, 0.24f},
             .taper = 0.5f,
             .finish = style.roof});
    // The stone's front is at 0.16 - 0.065 = 0.095. The panel lies 0.01 before it so as not to
    // sink into it.
    bed.Panel({0, 0.16f, 0.085f}, {0.13f, 0.34f}, kSaffron);
    // The centre is 0.12 up and the radius 0.14, so the skull sinks slightly into the earth. The
    // eyes are placed in its own space and turn with it.
    const Builder skull = bed.At({.at = {-0.08f, 0.12f, -0.17f}, .yaw = 35});
    skull.Blob({.radii = glm::vec3(0.14f), .smooth = true, .finish = kLime});
    for (const float x : {-0.045f, 0.045f}) {
        skull.Panel({x, 0, -0.128f}, {0.05f, 0.06f}, kGloom);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
