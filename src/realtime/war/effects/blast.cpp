// A flaming stone, and where it lands; magic where it strikes.
#include "realtime/war/effects/fire_materials.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

// Both the whole sheet and the flash take their grid from here, so a sheet with another number of
// cells needs no change in this file.
constexpr int kSheetSide = FireMaterials::kSheetSide;
/// All its pictures in one life.
const ParticleSheet kWholeSheet{.columns = kSheetSide, .rows = kSheetSide, .cycles = 1};

// One large sprite that swells from half to full size within the first 0.14 of its life and then
// barely grows.
void Flash(const WarSpot& spot) {
    // The sheet begins with a spark and ends in smoke: only its ball of fire is shown.
    constexpr float kFirst = 7;
    // Kept as floats so that `cycles` is a fraction: 14 cells out of the side squared. On a sheet
    // of 8 by 8 that is 14 / 64, about 0.22 of a pass; whole numbers would give 0.
    constexpr float kLast = 21;
    AddWarEmitter(
        spot.parent, spot.Raised(2.6f), FireMaterials::Get().blastM,
        {.duration = 1.6f,
         .capacity = 2,
         .emission = {.bursts = {{0, 1}}},
         .start = {.life = 1.1f, .size = 8.5f * spot.unit, .color = Color{1, 0.86f, 0.68f}},
         .overLife = {.color = FadeOut(0.85f, 0.65f),
                      .size = Curve::Eased({{0, 0.5f}, {0.14f, 1}, {1, 1.04f}})},
         .sheet = {.columns = kSheetSide,
                   .rows = kSheetSide,
                   .firstCell = kFirst,
                   .cycles = (kLast - kFirst) / (kSheetSide * kSheetSide)}},
        3);
}

// Throws all 34 sparks at once, within the capacity of 40. Gravity pulls them back down.
void Embers(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.6f), FireMaterials::Get().softAdd,
                  {.duration = 1.2f,
                   .capacity = 40,
                   .emission = {.bursts = {{0, 34}}},
                   .shape = Fountain(0.5f * spot.unit),
                   .start = {.life = {0.6f, 1.3f},
                             .speed = spot.Lengths(4, 9),
                             .size = spot.Lengths(0.18f, 0.4f),
                             .color = {{1, 0.6f, 0.2f}, {1, 0.85f, 0.4f}}},
                   .motion = {.gravity = 0.9f}},
                  3);
}

// Starts 0.15 seconds late, so the flash is seen first, and sends a second puff at 0.5. The slight
// negative gravity lets it rise. The last puffs can live until 4.5 seconds, beyond the 3.5 of the
// emitter.
void BlastSmoke(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(2.2f), FireMaterials::Get().softAlpha,
                  {.duration = 3.5f,
                   .capacity = 40,
                   .emission = {.bursts = {{0.15f, 6}, {0.5f, 5}}},
                   .shape = Ball(0.8f * spot.unit),
                   .start = {.life = {2.5f, 4},
                             .speed = spot.Lengths(0.8f, 1.8f),
                             .size = spot.Lengths(1.4f, 2.4f),
                             .color = {{0.42f, 0.38f, 0.33f, 0.38f}, {0.6f, 0.54f, 0.46f, 0.3f}}},
                   .motion = {.gravity = -0.12f},
                   .overLife = {.color = FadeOut(0.8f), .size = Curve::Linear(0.6f, 1.7f)}},
                  8);
}

// Burns in a ring for 5 seconds. At 6 flames a second living up to 1.2 seconds, about 7 burn
// together, so 12 places are enough. Needs `burnM`, which `Blast` checks first.
void GroundFire(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.5f), FireMaterials::Get().burnM,
                  {.duration = 5,
                   .capacity = 12,
                   .emission = {.perSecond = 6},
                   .shape = LevelRing(1.4f * spot.unit),
                   .start = {.life = {0.8f, 1.2f}, .size = spot.Lengths(1.2f, 2)},
                   .sheet = kWholeSheet},
                  7);
}

}  // namespace

// Can be null even when the other materials are ready, so callers have to check it as `Fireball`
// and `Blast` do.
Ref<Material> ZARN_KvFireFx::BurnMat() {
    return FireMaterials::Get().burnM;
}

// Both emitters hang on the rock and loop, so flame and smoke have no end of their own.
void ZARN_KvFireFx::Fireball(Handle<Node> rock, float unit) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready() || !rock) {
        return;
    }
    const WarSpot spot{rock, rock->Position(), unit};
    // Without the flame pictures the soft glow stands in. It must then use the plain sheet, as it
    // has no grid of pictures to run through.
    const bool hasSheet = materials.burnM != nullptr;
    AddWarEmitter(rock, spot.at, hasSheet ? materials.burnM : materials.softAdd,
                  {.loops = true,
                   .capacity = 30,
                   .emission = {.perSecond = 26},
                   .start = {.life = 0.35f, .size = spot.Lengths(0.9f, 1.3f), .rotation = {0, 360}},
                   .sheet = hasSheet ? kWholeSheet : ParticleSheet{}},
                  std::nullopt);
    // At 40 a second and at most 1.1 seconds of life, about 44 puffs trail behind, well under the
    // 120 allowed. Each grows from 0.7 to 2.4 times its size.
    AddWarEmitter(rock, spot.at, materials.softAlpha,
                  {.loops = true,
                   .capacity = 120,
                   .emission = {.perSecond = 40},
                   .start = {.life = {0.6f, 1.1f},
                             .size = spot.Lengths(0.5f, 0.9f),
                             .color = {{0.25f, 0.22f, 0.2f, 0.55f}, {0.4f, 0.36f, 0.32f, 0.45f}}},
                   .overLife = {.color = FadeOut(0.9f), .size = Curve::Linear(0.7f, 2.4f)}},
                  std::nullopt);
}

void ZARN_KvFireFx::Blast(const WarSpot& place, float scale) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready()) {
        return;
    }
    // Scaled once here and handed on to every part, `Crater` included, so the parts must not apply
    // `scale` again.
    const WarSpot spot = place.Scaled(scale);
    Flash(spot);
    Embers(spot);
    BlastSmoke(spot);
    if (materials.burnM) {
        GroundFire(spot);
    }
    Crater(spot);
    // The scorch is wider than the crater, 6 against 3.6 units, and lies a little lower, 0.28
    // against 0.32, so the crater shows on top. It is gone after 14 seconds, while the crater
    // stays for 40.
    AddFadingMark(spot.parent, spot.Raised(0.28f), 6 * spot.unit, materials.scorchM, /*life=*/14,
                  /*alpha=*/0.85f);
}

// Also usable without a blast. The mark is laid before the check, so only the flying earth depends
// on `Ready()`.
void ZARN_KvFireFx::Crater(const WarSpot& spot) {
    const FireMaterials& materials = FireMaterials::Get();
    AddFadingMark(spot.parent, spot.Raised(0.32f), 3.6f * spot.unit, materials.craterM, /*life=*/40,
                  /*alpha=*/0.85f);
    if (!materials.Ready()) {
        return;
    }
    // 22 clods leave at once. Their gravity of 1.6 is stronger than the 0.9 of the embers, so
    // earth drops back sooner than sparks of the same speed.
    AddWarEmitter(spot.parent, spot.Raised(0.4f), materials.softAlpha,
                  {.duration = 1.5f,
                   .capacity = 30,
                   .emission = {.bursts = {{0, 22}}},
                   .shape = Fountain(0.6f * spot.unit),
                   .start = {.life = {0.7f, 1.2f},
                             .speed = spot.Lengths(3, 7),
                             .size = spot.Lengths(0.25f, 0.55f),
                             .color = {{0.28f, 0.21f, 0.14f}, {0.42f, 0.33f, 0.22f}}},
                   .motion = {.gravity = 1.6f}},
                  2.5f);
}

// Healing and harm share one shape and differ in two things: healing is green and its sparks rise,
// harm is violet and its sparks sink.
void ZARN_KvFireFx::MagicHit(const WarSpot& spot, bool heal) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready()) {
        return;
    }
    const Color color = heal ? Color{0.45f, 1, 0.6f} : Color{0.95f, 0.55f, 1};
    AddWarEmitter(spot.parent, spot.Raised(0.8f), materials.softAdd,
                  {.duration = 0.5f,
                   .capacity = 20,
                   .emission = {.bursts = {{0, 14}}},
                   .shape = Ball(0.4f * spot.unit),
                   .start = {.life = {0.3f, 0.6f},
                             .speed = spot.Lengths(1.5f, 4),
                             .size = spot.Lengths(0.25f, 0.5f),
                             .color = color},
                   .motion = {.gravity = heal ? -0.4f : 0.3f}},
                  1.5f);
    // A single still glow behind the sparks, in the same colour but slightly transparent. It lasts
    // 0.3 seconds, as long as the shortest-lived spark, so the sparks outlast it.
    AddWarEmitter(
        spot.parent, spot.Raised(0.8f), materials.softAdd,
        {.duration = 0.4f,
         .capacity = 2,
         .emission = {.bursts = {{0, 1}}},
         .start = {.life = 0.3f, .size = 2.4f * spot.unit, .color = color.WithAlpha(0.8f)}},
        1);
}

}  // namespace Orvessa::Keepwright
