/*
 * Shows a boss's strikes as the simulation reports them: marks on the ground while a blow winds
 * up, a burst when it lands, and words over the boss. The callbacks at the end turn simulation
 * points into world points and pass them to `StrikeMarks`, whose helpers describe each sprite as a
 * `Mark` and spawn it through `SpawnFit`. They also raise the counters in
 * `ZARN_SliceBattle::totals`, and those numbers name and limit the pictures taken in test mode. A
 * wind-up and its landing arrive as separate calls and share nothing but these totals.
 */
#include "battle/presentation/boss_warnings.hpp"

#include <filesystem>

#include "base/building/building.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/building.hpp"
#include "effects/flat/fx.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/graphics.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/language/i18n.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What a boss's strikes draw on the ground.
namespace StrikeMarks {

// Values of `zarnSlamKind`. Any other ultimate is a ring of frost round the boss.
constexpr int kCleave = 2;
constexpr int kThunder = 3;

/// Thunder is one of these for each of its three bolts.
struct Ultimate {
    // Only a reference: the building's data must outlive this struct, which `OnUlt` builds and
    // drops within one call.
    const Data::Building& boss;
    Vec3 origin;
    Vec3 aim;
    Vec3 end;  ///< of a cleave
};

// A kind that is neither cleave nor thunder counts as frost here, and `WarnOf`, `Land` and
// `UltName` fall back the same way. A new kind needs a branch in all four, or it will look or be
// named like frost.
Color TintOf(int kind) {
    constexpr Color kBlood{1, 0.1f, 0.08f, 0.95f};
    constexpr Color kGold{1, 0.85f, 0.2f, 0.95f};
    constexpr Color kFrost{0.45f, 0.85f, 1, 0.95f};
    if (kind == kCleave) {
        return kBlood;
    }
    return kind == kThunder ? kGold : kFrost;
}

// The values rise from 760 to 764 in the order written. The safe disc must rank above the plain
// disc that shares its centre, and the art above both, so keep the sequence when adding one.
enum Order { kShockOrder = 760, kGrowingOrder, kDiscOrder, kSafeOrder, kArtOrder };

constexpr float kLinger = 0.1f;  ///< seconds by which a warning outlasts its delay

/// A sprite that lies on the ground.
struct Mark {
    const char* sprite = "zarn_fx_ring";
    Vec3 at{0.0f};
    Color color = kWhite;
    Vec2 width{1};  ///< at its start and its end, in world units
    float life = 0;
    float spin = 0;
    float angle = 0;
    int order = kDiscOrder;
    bool warns = false;  ///< its life is the fight's, as is the delay of the blow
};

// Where the line of a picture lies, as a share of its half width.
constexpr float kRingLine = 0.88f;
constexpr float kSealLine = 0.93f;

/// As a cell's diamond, or the marks would reach too far up and down.
constexpr float kCellFlatness = 0.5f;

/// The width on the screen of a circle that many cells wide: it reaches farther to the sides than a
/// row of cells, which runs aslant.
float InWorld(float cells) {
    // Two cells at a cell size of 1 come out 2.53 units wide. Callers pass a full width, so a
    // radius is doubled either before or after the call.
    constexpr float kAslant = 1.265f;
    return cells * kAslant * ZARN_FX::CellSize();
}

void SpawnFit(const Mark& mark) {
    if (const Ref<Sprite> sprite = ZARN_Art::S(mark.sprite)) {
        // Widths are in world units but the spawner wants a scale, hence the division by the
        // sprite's own width: a mark 3 units wide from a sprite 1.5 wide gets scale 2. The floor
        // of 0.01 keeps a sprite of no width from dividing by zero. A sprite that can't be found
        // draws nothing.
        const Vec2 size = mark.width / std::max(sprite->Size().x, 0.01f);
        ZARN_FxSprite::Spawn(mark.sprite, {.at = mark.at,
                                           .color = mark.color,
                                           .size = {size.x, size.y},
                                           .life = mark.life,
                                           .flat = true,
                                           .flatness = kCellFlatness,
                                           .spin = mark.spin,
                                           .zRot = mark.angle,
                                           .order = mark.order,
                                           .byFight = mark.warns});
    }
}

/// Until the blow lands, and a little longer.
void Warn(Mark mark, float delay) {
    // A blow due in 1.5 seconds is marked for 1.6. This overwrites any life the caller has set.
    mark.life = delay + kLinger;
    mark.warns = true;
    SpawnFit(mark);
}

void UltArt(const char* sprite, Vec3 at, float width, float life, float angle = 0) {
    SpawnFit({.sprite = sprite,
              .at = at,
              .width = Vec2(width),
              .life = life,
              .angle = angle,
              .order = kArtOrder});
}

void Disc(Vec3 at, Color color, float width, float delay, int order = kDiscOrder) {
    // The picture's line lies inside its edge, so the sprite is enlarged until the line itself has
    // the width asked for: 4.4 becomes 5, and 0.88 of that is 4.4 again.
    Warn({.at = at, .color = color, .width = Vec2(width / kRingLine), .order = order}, delay);
}

void Seal(const char* sprite, Vec3 at, float width, float delay) {
    Warn({.sprite = sprite, .at = at, .width = Vec2(width / kSealLine), .order = kArtOrder}, delay);
}

/// A ring that reaches the disc's rim as the blow lands.
void GrowingRing(Vec3 at, Color color, float width, float delay) {
    // Goes round `Warn` because the life must be the bare delay. With the extra linger the ring
    // would still be short of the rim when the blow lands.
    SpawnFit({.at = at,
              .color = color,
              .width = {InWorld(0.3f), width / kRingLine},
              .life = delay,
              .order = kGrowingOrder,
              .warns = true});
}

void Shock(Vec3 at, Color color, float width, float life) {
    // Opens from 40 percent of its width to the whole. `warns` stays false, since the blow has
    // already landed and there is no delay left to keep in step with.
    SpawnFit({.at = at,
              .color = color,
              .width = {0.4f * width, width},
              .life = life,
              .spin = 26,
              .order = kShockOrder});
}

/// The line that a cleave runs along.
struct Lane {
    // Members are initialised in the order they are declared below, not in the order of this list:
    // `way` reads `start`, and `length` reads `way`. Moving the fields would read values not yet
    // set. The third component of `way` is zeroed, so the whole lane keeps the height of its
    // start.
    explicit Lane(const Ultimate& cleave)
        : start(cleave.origin),
          way(Vec2(cleave.end - start), 0),
          length(Length(way)),
          width(InWorld(cleave.boss.zarnSlamWidth)) {}

    // Step 0 is the start and `step == steps` the end, so a loop over both ends draws one mark
    // more than `steps`. `steps` must not be 0.
    Vec3 At(int step, int steps) const {
        return start + way * (static_cast<float>(step) / static_cast<float>(steps));
    }
    Vec3 Middle() const { return At(1, 2); }
    float Angle() const { return DegreesOf(way); }

    Vec3 start;
    Vec3 way;
    float length;
    float width;
};

void WarnOfCleave(const Ultimate& cleave, float delay) {
    const Lane lane(cleave);
    // Longer lanes get more discs so that the row stays dense: 5 cells give 7 steps and 8 discs. A
    // lane of 2 cells would round to 3 steps and is raised to 4.
    const int steps = std::max(RoundToInt(cleave.boss.zarnSlamLen * 1.4f), 4);
    for (int step = 0; step <= steps; ++step) {
        Disc(lane.At(step, steps), TintOf(kCleave), lane.width, delay);
    }
    Warn({.sprite = "ULT_2_WARN",
          .at = lane.Middle(),
          .width = Vec2(lane.length),
          .angle = lane.Angle(),
          .order = kArtOrder},
         delay);
}

void LandCleave(const Lane& lane) {
    constexpr int kSteps = 6;
    // Always seven shocks, however long the lane is; each is wider than the lane by a fifth.
    for (int step = 0; step <= kSteps; ++step) {
        Shock(lane.At(step, kSteps), {1, 0.25f, 0.15f, 1}, 1.2f * lane.width, /*life=*/0.45f);
    }
    UltArt("ULT_2_HIT", lane.Middle(), 1.1f * lane.length, /*life=*/0.55f, lane.Angle());
}

// `radius` is in cells, `delay` the seconds until it lands.

void WarnOfSlam(Vec3 centre, float radius, float delay) {
    Disc(centre, {1, 0.12f, 0.06f, 0.95f}, InWorld(2 * radius), delay);
    // Takes the same width as the disc, so that the ring meets its rim when the slam lands.
    GrowingRing(centre, {1, 0.4f, 0.1f, 0.75f}, InWorld(2 * radius), delay);
}

void LandSlam(Vec3 centre, float radius) {
    Shock(centre, {1, 0.5f, 0.2f, 1}, InWorld(2 * radius), /*life=*/0.6f);
    ZARN_FX::Dust(centre, {0.6f, 0.5f, 0.4f, 1}, /*count=*/10);
}

void WarnOf(const Ultimate& ultimate, float delay) {
    const auto& [boss, origin, aim, end] = ultimate;
    const Color tint = TintOf(boss.zarnSlamKind);
    const float width = InWorld(2 * boss.zarnSlamRadius);
    if (boss.zarnSlamKind == kCleave) {
        WarnOfCleave(ultimate, delay);
    } else if (boss.zarnSlamKind == kThunder) {
        Disc(aim, tint, width, delay);
        GrowingRing(aim, {1, 1, 0.6f, 0.7f}, width, delay);
        Seal("ULT_3_WARN", aim, width, delay);
    } else {
        // Frost ignores the aim and centres everything on the origin. The smaller disc, drawn from
        // `zarnSlamInner`, lies within the reach of the larger one and so needs its own tint and
        // the higher order to be told apart.
        Disc(origin, tint, width, delay);
        Disc(origin, {0.7f, 1, 0.75f, 0.95f}, InWorld(2 * boss.zarnSlamInner), delay, kSafeOrder);
        Seal("ULT_4_WARN", origin, width, delay);
    }
}

void Land(const Ultimate& ultimate) {
    const auto& [boss, origin, aim, end] = ultimate;
    // A half width, unlike the `width` of `WarnOf`: the shocks double it to cover the same ground
    // as the warning.
    const float radius = InWorld(boss.zarnSlamRadius);
    if (boss.zarnSlamKind == kCleave) {
        LandCleave(Lane(ultimate));
    } else if (boss.zarnSlamKind == kThunder) {
        Shock(aim, {1, 0.9f, 0.35f, 1}, 2 * radius, /*life=*/0.55f);
        ZARN_FX::Embers(aim, {0.7f, 0.85f, 1, 1}, /*count=*/10, /*spread=*/1.2f,
                        /*life=*/0.6f);
        // Only the picture is lifted, by 0.8 of a cell; the shock and the embers stay at the point
        // that was hit.
        UltArt("ULT_3_HIT", aim + kUp * InWorld(0.8f), 2.6f * radius, /*life=*/0.5f);
    } else {
        Shock(origin, {0.6f, 0.9f, 1, 1}, 2 * radius, /*life=*/0.7f);
        ZARN_FX::Dust(origin, {0.85f, 0.95f, 1, 1}, /*count=*/14);
        UltArt("ULT_4_HIT", origin, 2.2f * radius, /*life=*/0.7f);
    }
}

}  // namespace StrikeMarks

}  // namespace

namespace BossWarnings {
namespace {

/// Keeps a picture of the first few strikes of each sort, in the run's output folder.
constexpr OnWhenOne PicturesStrikes{"-zarnslamshot"};

constexpr int kMostShots = 3;
constexpr int kMostBreakShots = 2;

std::string InLanguage(const char* english, const char* vietnamese) {
    return ZARN_I18N::EN() ? english : vietnamese;
}

std::string UltName(int kind) {
    switch (kind) {
        case StrikeMarks::kCleave:
            return InLanguage("BLOOD MOON CLEAVE!", "HUYẾT NGUYỆT TRẢM!");
        case StrikeMarks::kThunder:
            return InLanguage("THUNDER OF VAJRA!", "LÔI ÂM CHẤN THẾ!");
        default:
            return InLanguage("FROST LOTUS PRISON!", "BĂNG LIÊN TỎA ĐỊA!");
    }
}

// The tag is taken by value because the coroutine resumes after the caller's string is gone; a
// reference would dangle.
Steps SlamShot(std::string tag, float seconds) {
    co_await Seconds(seconds);
    if (const std::filesystem::path folder = TestRun::OutputFolder(); !folder.empty()) {
        // The capture waits for the end of the frame, so that it holds a finished picture. Without
        // an output folder nothing is saved or logged.
        co_await EndOfFrame();
        Graphics::CaptureScreen().Save(folder / ("SLAM_" + tag + ".png"));
        Log::Info("[ZARN_SLAM] chup {}", tag);
    }
}

void Photograph(std::string_view sort, int number, float seconds, int most = kMostShots) {
    // `number` is a counter already raised, so it starts at 1 and the first `most` strikes pass.
    // The battle screen runs the coroutine, so without that screen there is no picture.
    if (PicturesStrikes() && number <= most && UI_Battle::instanse) {
        UI_Battle::instanse->Run(SlamShot(fmt::format("{}{}", sort, number), seconds));
    }
}

/// As the simulation measures the line that it strikes.
Sim::BattleVector2 EndOfCleave(Sim::BattleVector2 from, Sim::BattleVector2 to, float cells) {
    const Sim::BattleVector2 aim = to - from;
    constexpr float kLeastAim = 0.0001f;
    // Only the direction of the aim counts, not its distance: from (0, 0) towards (3, 4) the
    // direction is (0.6, 0.8), and 5 cells end at (3, 4) times `kCell`. When both points coincide
    // the division would fail, so the line runs along +y instead.
    const Sim::BattleVector2 direction =
        aim.Length() < kLeastAim ? Sim::BattleVector2{0, 1} : aim / aim.Length();
    return from + direction * (cells * Sim::kCell);
}

void AnnounceUltimate(const Building& boss, float delay) {
    const int kind = boss.data().zarnSlamKind;
    // One counter serves all kinds of ultimate, so the pictures may be named `ult2_1` and then
    // `ult3_2`.
    const int number = ++ZARN_SliceBattle::totals.ultShown;
    ZARN_FloatText::Spawn({.at = VisualCenter(boss) + kUp * 1.9f,
                           .text = UltName(kind),
                           .color = StrikeMarks::TintOf(kind),
                           .size = 3.4f,
                           .scale = 0.4f});
    // A boss without a skin is still announced and counted; only the gesture is left out.
    if (const Handle<ZARN_GuardSkin> skin = boss.GetNode()->Get<ZARN_GuardSkin>()) {
        skin->ds->PlayOnce(SpriteAction::kSecondAttack);
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_ULT] bao kieu {} {} s, boss {}", kind, Format::Number(delay),
                  boss.databaseID);
        // Taken while the warning is still on the ground: with a delay of 2 seconds, after 1.2.
        Photograph(fmt::format("ult{}_", kind), number, 0.6f * delay);
    }
}

void CountLanding(const Building& boss) {
    const int kind = boss.data().zarnSlamKind;
    const int number = ++ZARN_SliceBattle::totals.ultLanded;
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_ULT] dap kieu {}, boss {}", kind, boss.databaseID);
        // Soon enough to catch the burst, whose shocks last between 0.45 and 0.7 seconds.
        Photograph(fmt::format("ulthit{}_", kind), number, 0.12f);
    }
}

}  // namespace

void OnSlam(std::int64_t bossId, float x, float y, float radius, float delay, int phase) {
    const Vec3 centre = Stage::SimToWorld({x, y});
    // Every phase other than the wind-up counts as the landing, and `delay` is not read then.
    if (phase != Sim::SlamPhase::kWindUp) {
        ++ZARN_SliceBattle::totals.slamLanded;
        StrikeMarks::LandSlam(centre, radius);
        if (ZARN_Device::TestMode()) {
            Log::Info("[ZARN_SLAM] dap, boss {}", bossId);
        }
        return;
    }
    const int number = ++ZARN_SliceBattle::totals.slamShown;
    StrikeMarks::WarnOfSlam(centre, radius, delay);
    // Only the words need the boss. The marks come from the arguments alone, so they are drawn
    // even if the building can't be found.
    if (const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId)) {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 1.8f,
                               .text = InLanguage("GROUND SLAM!", "CHẤN ĐỊA!"),
                               .color = {1, 0.35f, 0.25f, 1},
                               .size = 3.2f,
                               .scale = 0.4f});
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_SLAM] bao vong r={} o, {} s, boss {}", Format::Number(radius),
                  Format::Number(delay), bossId);
        Photograph("slam", number, 0.8f);
    }
}

void OnUlt(std::int64_t bossId, float x, float y, float fromX, float fromY, float delay, int phase,
           int index) {
    const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId);
    // Kind, radius and width all come from the boss's data, so unlike a slam, an ultimate without
    // its boss draws nothing and is not counted.
    if (!boss) {
        return;
    }
    const Sim::BattleVector2 from{fromX, fromY};
    const Sim::BattleVector2 to{x, y};
    // `end` is worked out for every kind, though only a cleave's lane reads it.
    const StrikeMarks::Ultimate ultimate{
        .boss = boss->data(),
        .origin = Stage::SimToWorld(from),
        .aim = Stage::SimToWorld(to),
        .end = Stage::SimToWorld(EndOfCleave(from, to, boss->data().zarnSlamLen))};
    if (phase == Sim::SlamPhase::kWindUp) {
        StrikeMarks::WarnOf(ultimate, delay);
        // Thunder calls once for each bolt. Marks are drawn for all of them, but only bolt 0
        // announces and counts, so three bolts make one ultimate in the totals.
        if (index == 0) {
            AnnounceUltimate(*boss, delay);
        }
    } else {
        StrikeMarks::Land(ultimate);
        if (index == 0) {
            CountLanding(*boss);
        }
    }
}

void OnCan(std::int64_t unitId, std::int64_t bossId, bool broke) {
    RaidTotals& totals = ZARN_SliceBattle::totals;
    // Counted before the boss is looked up, so the totals include calls that show no words.
    ++totals.canShown;
    totals.canBreakShown += broke ? 1 : 0;
    const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId);
    if (!boss) {
        return;
    }
    if (broke) {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 2.3f,
                               .text = InLanguage("SLAM BROKEN!", "PHÁ CHIÊU!"),
                               .color = {1, 0.9f, 0.35f, 1},
                               .size = 3.2f,
                               .scale = 0.35f});
    } else {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 1.5f,
                               .text = InLanguage("STAGGER", "CẢN!"),
                               .color = {0.85f, 0.85f, 0.85f, 1},
                               .size = 2.2f,
                               .scale = 0.35f});
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_CAN] thuong binh {} -> boss {}{}", unitId, bossId,
                  broke ? " PHA CHIEU" : " khung");
        if (broke) {
            // Numbered by breaks alone, so plain staggers do not use up the two pictures.
            Photograph("can", totals.canBreakShown, 0.1f, kMostBreakShots);
        }
    }
}

}  // namespace BossWarnings

}  // namespace Orvessa::Keepwright
