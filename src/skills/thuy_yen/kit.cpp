/*
 * Draws the ice looks that several skills share, and works out which marks a moving front has just
 * passed. The drawing functions hand one picture each to the Seq and keep no state; Passed only
 * reads the times of the last frame and this one.
 */
#include "skills/thuy_yen/kit.hpp"

namespace Orvessa::Keepwright::Skills {

void TyBurst(Seq& fx, Vec3 at, float size, Color color) {
    constexpr Color kColder{0.55f, 0.8f, 1, 0.45f};
    fx.Bill(kIceBurstFilm.Film(), {.at = at,
                                   .life = 0.55f,
                                   .size = {0.48f * size, 0.6f * size},
                                   .color = color * kColder,
                                   .fin = 0.01f,
                                   .hold = 0.85f,
                                   .rot = {-20, 20}});
}

void TySlash(Seq& fx, Vec3 at, const SlashLook& look) {
    fx.Bill(kIceSlashFilm.Film(), {.at = at,
                                   .life = look.life,
                                   .size = {look.size, 1.05f * look.size},
                                   .color = look.color,
                                   .fin = 0.01f,
                                   .hold = 0.9f,
                                   .rot = look.rot});
}

void Freeze(Seq& fx, Vec3 at, const FrozenPatch& patch) {
    // The point is put on the ground here, so callers may pass one that floats, such as the middle
    // of a cut.
    fx.Ground(YD_CRATER, {.at = Gd(at),
                          .life = patch.life,
                          .size = patch.size,
                          .color = {0.55f, 0.8f, 1, patch.alpha},
                          .alpha = true,
                          .fin = 0.04f,
                          .hold = 0.6f,
                          .rot = kAnyAngle});
}

std::ranges::iota_view<int, int> Passed(const Seq& fx, int marks,
                                        const std::function<float(float time)>& front) {
    const auto count = [&](float time) {
        return std::clamp(FloorToInt(front(time) * marks) + 1, 0, marks);
    };
    // In the first frame the count starts from 0. Otherwise a front that begins at share 0 would
    // count mark 0 as already passed and skip it.
    return {fx.First() ? 0 : count(fx.t0), count(fx.t)};
}

}  // namespace Orvessa::Keepwright::Skills
