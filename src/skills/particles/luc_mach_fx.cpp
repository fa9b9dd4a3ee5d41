/*
 * Throws volleys of blades along curves and flashes where each one lands. `Play` makes the node
 * and starts `Volleys`, which calls `Throw` for every blade and destroys the node after a last
 * wait. `Throw` fixes a blade's path, flight time and sprites once; from then on `LateUpdate` ages
 * it, moves it with `Fly` and ends it with `Land`. Both place it through `PlaceOf`, so position
 * depends on age alone.
 */
#include "skills/particles/luc_mach_fx.hpp"

#include "core/log.hpp"
#include "effects/blocks/layer.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_mix.hpp"
#include "skills/particles/skill_fx_kit.hpp"
#include "skills/toolkit/aim.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::array<Color, 6> MACH{{{1, 0.82f, 0.3f},
                                     {0.88f, 0.92f, 1},
                                     {1, 0.32f, 0.28f},
                                     {0.78f, 0.45f, 1},
                                     {0.35f, 0.7f, 1},
                                     {0.35f, 1, 0.62f}}};
constexpr Color kCoreColor{1, 1, 0.96f, 0.95f};

constexpr float kBladeCells = 0.85f;
// The copies go down from here to 29496, the core lies at 29501 and the landing flash at 29600.
constexpr int kBladeOrder = 29500;

/// A blade that narrows to a tip at the right, near which it is held.
Ref<Sprite> BladeSprite() {
    const auto alphaAt = [](Vec2 at) {
        const float along = (at.x + 1) / 2;
        // Full width up to 0.82 of the length, then a straight taper: 0.525 at 0.91 and 0.05 at
        // the tip. It never reaches 0, by which the next line would divide.
        const float halfWidth = std::max(0.05f, 1 - 0.95f * Clamp01((along - 0.82f) / 0.18f));
        const float aside = at.y / halfWidth;
        return Easing::Smooth(along / 0.82f) *
               (std::exp(-18 * aside * aside) + 0.55f * std::exp(-3.2f * aside * aside));
    };
    return KitSprites::Painted("luc_mach_blade", {128, 16}, alphaAt, {0.92f, 0.5f});
}

/// A dot in a thin ring.
Ref<Sprite> FlashSprite() {
    return KitSprites::Painted("luc_mach_flash", {32, 32}, [](Vec2 at) {
        const float radius = Length(at);
        return std::exp(-6 * radius * radius) + 0.4f * Clamp01(1 - 8 * std::abs(radius - 0.6f));
    });
}

Handle<SpriteRenderer> AddBlade(std::string name, Handle<Node> parent, Vec2 size, Color color,
                                int order) {
    const auto blade = Node::Create(std::move(name), parent)->Add<SpriteRenderer>(BladeSprite());
    blade->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Add));
    blade->GetNode()->SetLocalScale({size, 1});
    blade->color = color;
    blade->sortingOrder = order;
    return blade;
}

}  // namespace

void ZARN_LucMachFx::Play(const Aim& aim, float castTime) {
    Log::Info("[LUCMACH] play from {} to {} cell {}", Format::Vector(aim.from),
              Format::Vector(aim.to), aim.cell);
    ++Plays;
    const auto effect = Stage::EndWithFight(Node::Create("~LucMach"))->Add<ZARN_LucMachFx>(aim);
    // The volleys take 0.8 of the cast, within limits: a cast of 1 s gives 0.8 s, one of 0.5 s
    // gives 0.6 s and one of 2 s gives 1.2 s.
    effect->Run(effect->Volleys(std::clamp(0.8f * castTime, 0.6f, 1.2f)));
}

Steps ZARN_LucMachFx::Volleys(float span) {
    constexpr float kLongestFlight = 1.2f;
    for (int volley = 0; volley < VOLLEYS; ++volley) {
        for (int number = 0; number < PER; ++number) {
            Throw(volley, number);
        }
        ZARN_AudioMix::Event("sl_swing_light", aim_.from, ZarnPrio::PlayerAction, 0.35f);
        co_await Seconds(span / VOLLEYS);
    }
    // The node carries the blades and this component ticks the flashes, so it must outlive both. A
    // flight takes at most 0.42 * 1.08 = 0.45 s and a flash 0.22 s, well within this wait.
    co_await Seconds(kLongestFlight);
    GetNode()->Destroy();
}

/// A target that is too near gets a ring of blades around the hero, or blades that fly past it.
Vec3 ZARN_LucMachFx::EndOf(int volley, int blade) const {
    constexpr float kRing = 2;  // cells
    constexpr float kShortest = 3;
    const Vec2 way = aim_.to - aim_.from;
    // With a cell of 1, a target 1.5 away gets the ring: blades 60 degrees apart, each volley
    // turned 17 degrees further, 3 to the sides and 2.25 up and down. A target at 2.5 is overshot
    // to 3. A distance of zero ends up in the ring too, so `Normalized` below never gets a zero
    // vector.
    if (Length(way) < kRing * aim_.cell) {
        const float heading = (60 * blade + 17 * volley) * kDegToRad;
        return aim_.from +
               Vec3(std::cos(heading), 0.75f * std::sin(heading), 0) * (kShortest * aim_.cell);
    }
    if (Length(way) < kShortest * aim_.cell) {
        return aim_.from + Vec3(Normalized(way) * (kShortest * aim_.cell), 0);
    }
    return aim_.to;
}

void ZARN_LucMachFx::Throw(int volley, int number) {
    const Vec3 end = EndOf(volley, number);
    const Vec2 way = end - aim_.from;
    const float length = std::max(0.5f * aim_.cell, Length(way));
    const Vec2 along = way / length;
    const bool isClose = Length(Vec2(aim_.to - aim_.from)) < 2 * aim_.cell;
    // -1..1 across the volley; every other volley curves to the other side.
    const float lane = isClose ? -1 : (number - 2.5f) / 2.5f;
    // Sideways from the flight, scaled by the lane: -1, -0.6, -0.2, 0.2, 0.6 and 1 for the six
    // blades, so none flies quite straight. Close up all have -1, and the whole ring curls the
    // same way.
    const Vec3 aside(Vec2(-along.y, along.x) * lane, 0);
    // Over 5 cells the outermost blades get a bending point 1.6 cells off the straight line.
    const float bend = 0.32f * length * (volley % 2 == 0 ? 1 : -1);

    // Each volley shifts the colours by one. There are as many colours as blades in a volley, so
    // none repeats within it.
    Blade blade{.color = MACH.at((number + volley) % MACH.size())};
    blade.path = {aim_.from + aside * (0.12f * aim_.cell),
                  aim_.from + Vec3(along * (0.45f * length), 0) + aside * bend,
                  end + aside * (0.1f * aim_.cell) + Vec3(RandomInDisc() * (0.08f * aim_.cell), 0)};
    // From 0.28 s for short flights up to 0.42 s at 8 cells and beyond; 4 cells take 0.35 s. The
    // random factor of up to 8% either way keeps a volley from landing all at once.
    blade.seconds =
        (0.28f + 0.14f * Clamp01(length / (8 * aim_.cell))) * Random::Shared().Range(0.92f, 1.08f);
    for (int copy = 0; copy <= TRAIL; ++copy) {
        // The opacity falls from 0.336 for the first copy to 0.084 for the fourth. The 5 is
        // `TRAIL` + 1: a longer trail needs a larger divisor, or its last copies get an opacity of
        // 0 or less.
        const float faint = copy == 0 ? 1 : 0.42f * (1 - copy / 5.0f);
        const Vec2 size = copy == 0 ? Vec2(1) : Vec2(0.9f, 0.75f);
        blade.sprites.at(copy) = AddBlade("~lm", GetNode(), size * (kBladeCells * aim_.cell),
                                          blade.color.WithAlpha(faint), kBladeOrder - copy);
    }
    // A child of the blade's own node, so it flies and turns with it, and its size is a share of
    // the blade's.
    AddBlade("~lmcore", blade.sprites.front()->GetNode(), {1, 0.32f}, kCoreColor, kBladeOrder + 1);
    blades_.push_back(std::move(blade));
    ++Swords;
}

void ZARN_LucMachFx::LateUpdate() {
    for (Blade& blade : blades_) {
        blade.age += Time::Delta();
        Fly(blade);
        if (blade.age >= blade.seconds) {
            Land(blade);
        }
    }
    // The same test as for `Land` above. A landed blade has lost its sprites, so it must leave the
    // list before the next `Fly`.
    std::erase_if(blades_, [](const Blade& blade) { return blade.age >= blade.seconds; });
    flashes_.Tick(Time::Delta());
}

Vec3 ZARN_LucMachFx::PlaceOf(const Blade& blade, float age) const {
    constexpr float kNearer = 2;
    // Fast at first, then slowing: at half the time the blade has done 67% of the curve parameter.
    // The clamp holds copies whose age is still negative at the start, and a late frame at the
    // end.
    const float eased = 1 - std::pow(1 - Clamp01(age / blade.seconds), 1.6f);
    const auto& [start, bend, end] = blade.path;
    // The depth of the path is dropped; all blades fly in one plane, 2 nearer than the hero's
    // point.
    return {Vec2(Skills::Bez(start, bend, end, eased)), aim_.from.z - kNearer};
}

void ZARN_LucMachFx::Fly(const Blade& blade) const {
    constexpr float kApart = 1.0f / 30;  // seconds from one copy to the next
    // The direction comes from the last 1/60 s of the curve, not from the last frame, so it
    // doesn't depend on the frame rate. Where the blade hasn't moved, the nodes keep the rotation
    // they have.
    const Vec2 moved = PlaceOf(blade, blade.age) - PlaceOf(blade, blade.age - kApart / 2);
    for (int copy = 0; copy <= TRAIL; ++copy) {
        const Handle<Node> node = blade.sprites.at(copy)->GetNode();
        // The last copy shows where the blade was 4/30 = 0.13 s ago.
        node->SetPosition(PlaceOf(blade, blade.age - kApart * copy));
        if (LengthSquared(moved) > 1e-10f) {
            node->SetRotation(Euler(0, 0, DegreesOf(moved)));
        }
    }
}

void ZARN_LucMachFx::Land(const Blade& blade) {
    flashes_.Show({.name = "~lmhit",
                   .sprite = FlashSprite(),
                   .at = PlaceOf(blade, blade.age),
                   .order = 29600,
                   .glow = 1,
                   .cat = FxCat::CRITICAL,
                   .size = Vec2(0.18f * aim_.cell),
                   .endSize = Vec2(0.55f * aim_.cell),
                   .growth = [](float spent) { return Clamp01(spent); },
                   .color = blade.color,
                   .life = 0.22f});
    // The core has no handle here; it hangs on the first sprite's node.
    for (const Handle<SpriteRenderer>& sprite : blade.sprites) {
        sprite->GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
