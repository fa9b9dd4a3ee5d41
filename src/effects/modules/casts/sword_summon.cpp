/*
 * Hangs a row of swords behind the caster, each of which disappears at its own launch time. Points
 * works out where they float; Play doesn't call it but copies the points that come with the cast.
 * Build makes three layers for each sword, and Tick uses the sword's index and the time to draw or
 * hide them.
 */
#include "effects/modules/casts/sword_summon.hpp"

#include "effects/modules/colors.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {

Handle<ZARN_VfxModule> VfxKinds::CastSword(Node& node) {
    return node.Add<ZARN_VfxCastSword>();
}

// Adds to `points` without clearing it. With no caster, the row is placed around the target with
// the default height.
void ZARN_VfxCastSword::Points(Handle<ZARN_VfxHost> caster, Vec3 target, int count,
                               std::vector<Vec3>& points) {
    const float height = caster ? caster->height : ZARN_Vfx::CharH();
    const Vec3 feet = caster ? caster->Feet() : target;
    for (int i = 0; i < count; ++i) {
        // Runs from -0.5 to 0.5, and the test for a single sword avoids a division by zero. Three
        // swords get -0.5, 0 and 0.5: they hang at 1.12, 1.3 and 1.48 times the caster's height,
        // and the middle one is furthest back, at 0.42 against 0.36.
        const float place =
            count == 1 ? 0 : static_cast<float>(i) / static_cast<float>(count - 1) - 0.5f;
        const float behind = 0.42f - 0.12f * std::abs(place);
        points.push_back(
            feet + height * Vec3(-VfxU::Face(caster, target) * behind, 1.3f + 0.36f * place, 0));
    }
}

void ZARN_VfxCastSword::Build() {
    for (Sword& sword : swords_) {
        sword = {.glow = L({.texture = "swordglow", .boost = 1.2f}),
                 .body = L({.texture = "sword", .blend = VfxBlend::Alpha}),
                 .glint = L({.texture = "spark4", .boost = 1.5f})};
    }
}

void ZARN_VfxCastSword::Play(VfxProfile profile, const VfxCast& cast) {
    castT_ = std::max(cast.time, 0.1f);
    Begin(std::move(profile), cast.scale, castT_);
    // Three staggers separate the first launch from the fourth, so without this the later swords
    // would be cut off when the cast time ends.
    dur += 3 * P_stagger() + 0.02f;
    to_ = cast.to;
    pts_.assign(cast.points.begin(), cast.points.end());
}

void ZARN_VfxCastSword::Tick(float /*dt*/) {
    for (int i = 0; i < Count(swords_); ++i) {
        const float launchAt = castT_ + P_stagger() * static_cast<float>(i);
        // Hides the swords that have been launched, and also those for which the cast brought no
        // point.
        if (InRange(i, pts_) && t < launchAt) {
            DrawSword(i, launchAt);
        } else {
            swords_[i].glow.Off();
            swords_[i].body.Off();
            swords_[i].glint.Off();
        }
    }
}

void ZARN_VfxCastSword::DrawSword(int index, float launchAt) {
    const auto place = static_cast<float>(index);
    // Each sword appears 0.05 s after the one before it, so index 2 starts at 0.1 s.
    const float age = t - 0.05f * place;
    const float shown = E01(age / 0.16f);
    // Carries the effect's scale, so the offsets along it grow with the effect.
    const Vec3 aim = Normalized(to_ - pts_[index]) * S;
    const float turn = VfxU::Ang(aim);
    const float bob = 0.02f * std::sin(9 * (t + 0.3f * place));
    // In the last 0.1 s before launch the sword draws back, against its aim.
    const float drawnBack = Rising({.after = launchAt - 0.1f, .over = 0.1f});
    const Vec3 at = pts_[index] + Up(bob - 0.15f * (1 - shown)) - aim * (0.06f * drawnBack);
    const int order = VfxU::Ord(at.y - 1.2f * S, 30);
    const float glint = Pulse(age, 0.02f, 0.1f, 0.24f);

    Sword& sword = swords_[index];
    sword.glow.Set({.at = at + aim * 0.06f,
                    .size = Size(1.3225f, 0.575f),
                    .turn = turn,
                    .color = A(pal.mid, 0.28f * shown),
                    .order = order});
    sword.body.Set({.at = at,
                    .size = Size(1.15f, 0.2875f),
                    .turn = turn,
                    .color = A(kSteel, shown),
                    .order = order + 1});
    sword.glint.Set({.at = at + aim * 0.46f,
                     .size = Size(0.4f * glint),
                     .color = A(pal.hot, glint),
                     .order = order + 2});
}

}  // namespace Orvessa::Keepwright
