/*
 * Builds the sect's sword of qi, runs its rising wind, and ties skill names to the steps that draw
 * them. A QiSword takes its mesh from a loaded model or, without one, from the blade that QiBlade
 * puts together out of corner lists, and which of the two it got decides how it is turned later. A
 * step is called again and again with the same Seq, draws what is due at that time, and returns
 * false when it is done. The table at the end gives each skill its atlas, counter, step and cast
 * options.
 */
#include "skills/doan_thi/doan_thi.hpp"

#include <array>
#include <span>

#include "launch/option.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

/// For a model of the sword that points down.
constexpr NumberOption PointsDown{"-zarnqiflip", 0};

using Triangle = std::array<std::uint32_t, 3>;

void Append(MeshData& mesh, std::span<const Vec3> corners, std::span<const Triangle> triangles) {
    // Triangles number the corners of their own part from 0, so the count of corners already in
    // the mesh is added. After the blade's 9 corners, the guard's triangle {0, 2, 1} is stored as
    // 9, 11, 10. This must be read before the first push.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec3 corner : corners) {
        mesh.positions.push_back(corner);
        // The place along z is also the second texture coordinate. The grip lies below 0 and is
        // clamped, so all of it takes the value for 0.
        mesh.uvs.emplace_back(0.5f, Clamp01(corner.z));
    }
    for (const Triangle& triangle : triangles) {
        for (const std::uint32_t corner : triangle) {
            mesh.indices.push_back(first + corner);
        }
    }
}

/// A point, and two diamonds behind it. The guard covers its open end.
void AppendBlade(MeshData& mesh) {
    constexpr float kShoulder = 0.78f;
    constexpr float kHalfWidth = 0.045f;
    constexpr float kHalfDepth = 0.012f;
    // Corner 0 is the tip, 1 to 4 are the diamond at the shoulder, 5 to 8 the one at z 0. The
    // faces below depend on this order.
    std::vector<Vec3> corners{{0, 0, 1}};
    for (const float z : {kShoulder, 0.0f}) {
        corners.insert(
            corners.end(),
            {{-kHalfWidth, 0, z}, {0, kHalfDepth, z}, {kHalfWidth, 0, z}, {0, -kHalfDepth, z}});
    }
    // Four faces run from the tip to the shoulder, then two for each of the four long sides.
    constexpr Triangle kFaces[] = {{0, 2, 1}, {0, 3, 2}, {0, 4, 3}, {0, 1, 4},
                                   {1, 2, 6}, {1, 6, 5}, {2, 3, 7}, {2, 7, 6},
                                   {3, 4, 8}, {3, 8, 7}, {4, 1, 5}, {4, 5, 8}};
    Append(mesh, corners, kFaces);
}

void AppendBox(MeshData& mesh, Vec3 low, Vec3 high) {
    std::vector<Vec3> corners;
    // Corners 0 to 3 lie at low.z and 4 to 7 at high.z in the same order, so corner n + 4 is
    // corner n moved along z.
    for (const float z : {low.z, high.z}) {
        corners.insert(
            corners.end(),
            {{low.x, low.y, z}, {high.x, low.y, z}, {high.x, high.y, z}, {low.x, high.y, z}});
    }
    constexpr Triangle kFaces[] = {{0, 2, 1}, {0, 3, 2}, {4, 5, 6}, {4, 6, 7},
                                   {0, 1, 5}, {0, 5, 4}, {2, 3, 7}, {2, 7, 6},
                                   {1, 2, 6}, {1, 6, 5}, {3, 0, 4}, {3, 4, 7}};
    Append(mesh, corners, kFaces);
}

}  // namespace

QiSword::QiSword(Seq& fx, const Look& look) : color_(look.color) {
    const MeshDef* model = MeshDef::LoadMesh("DT_QISWORD");
    // PlaceQi needs to know this later: a loaded model is turned from the up axis, the drawn blade
    // from +z.
    pointsUp_ = model != nullptr;
    body_ = MakeMA(fx, pointsUp_ ? *model : QiBlade());
    // All swords have one rim, so that they are drawn together; each has its colour from its tint.
    body_.Set("_Rim", {0.8f, 0.9f, 1, 1});
    if (look.trailWidth > 0) {
        trail_ =
            MakeTrail(fx, look.color.WithAlpha(look.trailAlpha), look.trailWidth, look.trailLength);
    }
}

void QiSword::PlaceQi(Vec3 at, float size, Vec3 direction) const {
    const Vec3 along = Normalized(direction);
    if (along == Vec3(0)) {
        return;
    }
    // The option turns a loaded model over. It has no effect on the drawn blade, whose branch
    // below does not use this axis.
    const Vec3 own = PointsDown() > 0.5f ? -kUp : kUp;
    body_.Place({.at = at,
                 .size = size,
                 .rot = pointsUp_ ? FromToRotation(own, along) : LookRotation(along)});
}

void QiSword::Shine(float alpha, float glow) const {
    // The glow changes the colour and not the alpha: the default of 0.8 shades it by 0.7 + 0.12 =
    // 0.82.
    body_.Tint(color_.Shaded(0.7f + 0.15f * glow).WithAlpha(alpha));
}

const MeshDef& QiBlade() {
    // Built on the first call and kept from then on, so the reference stays valid for later
    // swords.
    static const MeshDef def = [] {
        MeshData blade;
        AppendBlade(blade);
        AppendBox(blade, {-0.11f, -0.02f, -0.015f}, {0.11f, 0.02f, 0.015f});  // the guard
        AppendBox(blade, {-0.018f, -0.018f, -0.2f}, {0.018f, 0.018f, 0});     // the grip
        // This comes after all three parts, since Append writes no normals.
        blade.RecalculateNormals();
        // From the grip's end at -0.2 to the tip at 1.
        constexpr float kLength = 1.2f;
        return MeshDef{.mesh = std::make_shared<Mesh>(std::move(blade), "DT_BLADE"),
                       .size = kLength};
    }();
    return def;
}

// ---- The sect's small effects, and its table

namespace {

// ---- A rising wind around the hero, for as long as the skill lasts

/// The cast is sized by the seconds for which the wind lasts.
bool DtThienNam(Seq& fx) {
    constexpr Color kWind{0.7f, 1, 0.95f};
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    fx.aim.StayWithHero();
    const Vec3 at = Gd(fx.aim.from, 0);
    if (fx.First()) {
        fx.Sound("dt_wind_step",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from});
        fx.Bill(K_PILLAR, {.at = at + kUp * 0.3f,
                           .life = 0.6f,
                           .size = {0.15f, 0.4f},
                           .color = kWind.WithAlpha(0.7f),
                           .alpha = true,
                           .fin = 0.05f});
    }
    // Rises over the first 0.2 seconds and falls over the last 0.4. With 6 seconds it is 0.5 at
    // 0.1 and again at 5.8. Each picture keeps the strength of the moment it was made, so those
    // that outlive the step are already faint.
    const float strength = Clamp01(fx.t / 0.2f) * Clamp01((seconds - fx.t) / 0.4f);
    if (fx.Every(0.14f)) {
        fx.Ground(K_RIPPLE, {.at = Gd(at, 0.04f),
                             .life = 0.6f,
                             .size = {0.08f, 0.22f},
                             .color = {0.6f, 1, 0.9f, 0.35f * strength},
                             .fin = 0.1f});
    }
    if (fx.Every(0.1f)) {
        fx.Bill(K_SPIRAL, {.at = at + InBall() * 0.35f + kUp * 0.4f,
                           .life = 0.6f,
                           .size = {0.06f, 0.14f},
                           .color = kWind.WithAlpha(0.4f * strength),
                           .alpha = true,
                           .fin = 0.1f,
                           .spin = 200,
                           .v = kUp * 0.5f});
    }
    return fx.t < seconds;
}

}  // namespace

// Entries written with brackets call a maker, which returns a step that can carry its own state;
// those without are plain functions that work from the Seq alone.
SectSkills DoanThiSkills() {
    return {
        {"SKILL_DT_213", {&DT_ATLAS, &SkillCounts::DtvdCasts, DtThanChi}, {.seconds = 0.9f}},
        {"SKILL_DT_216",
         {&DT_ATLAS, &SkillCounts::NdCasts, DtNhatDuong(), TickGroup::Stance},
         {.route = Route::Special}},
        {"SKILL_DT_223",
         {&DT_ATLAS, &SkillCounts::DtvdCasts, DtCanDuong},
         {.seconds = 2.3f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DT_226",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtPhongVan()},
         {.seconds = 1.2f, .size = {5.2f}}},
        {"SKILL_DT_229",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtKimNgoc()},
         {.seconds = 2, .size = ByRadius(1.8f)}},
        {"SKILL_DT_230",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtThienNam},
         {.seconds = 1.2f, .size = {6}}},
        {"SKILL_DT_232",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtLucMach()},
         {.seconds = 3.4f, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
