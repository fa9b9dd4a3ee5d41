/*
 * Turns each requested effect into a StagedLook and hands it to one LooseSprites host shared by
 * all heroes. The public methods turn metres into stage lengths through the rig's M, then take one
 * of three private ways: Show sorts a piece by steps from the hero's picture, Refresh does the
 * same for named pieces that are renewed while they last, and ShowOnGround flattens a piece and
 * sorts it by where it lies. All three pass through Fading before they reach the host. Later runs
 * a callback after a delay with a new Pieces, built from the rig as it is then.
 */
#include "skills/timeline/pieces.hpp"

#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "heroes/figure/char_3d.hpp"
#include "skills/timeline/timeline_sprites.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

constexpr Color kQi{1, 0.8f, 0.45f};

/// Every piece is named, kept and faded alike.
StagedLook Fading(StagedLook look) {
    // Stands in for a fadeIn of zero or less, so a piece that should appear almost at once has to
    // pass a small positive time, as GlowAt does with 0.001.
    constexpr float kUsualFadeIn = 0.03f;
    look.cat = FxCat::CRITICAL;
    // Half way through, 0.5 to the power 1.4 leaves about 0.38 of the opacity. The share spent
    // must not pass 1: a negative base with this exponent gives NaN.
    look.fade = [](float spent) { return std::pow(1 - spent, 1.4f); };
    look.fadeIn = look.fadeIn > 0 ? look.fadeIn : kUsualFadeIn;
    return look;
}

/// The one that plays them all.
Handle<LooseSprites> host;

StagedSprites& Host() {
    // The handle tests false before the first piece and again once its host is gone, so the next
    // piece makes a new one.
    if (!host) {
        host = Stage::EndWithFight(Node::Create("~TLFX"))->Add<LooseSprites>();
    }
    return host->sprites;
}

}  // namespace

// Reads the handle directly instead of calling Host(), so that asking for the count never creates
// a host.
int ActiveFx() {
    return host ? host->sprites.Showing() : 0;
}

// ---- How a piece is placed

void Pieces::Show(int steps, StagedLook look) const {
    // Layer and order are taken from the hero at the moment of showing and replace whatever the
    // look carried. Negative steps put the piece behind the hero's picture, as the dust does with
    // -2.
    look.layer = rig_.card.QuadLayer();
    look.order = rig_.card.QuadOrder() + steps;
    Host().Show(Fading(look));
    // Counted after the piece is handed over, so that it can raise the peak itself. Refresh leaves
    // the peak alone.
    PeakFx = std::max(PeakFx, ActiveFx());
}

void Pieces::Refresh(int steps, StagedLook look) const {
    look.layer = rig_.card.QuadLayer();
    look.order = rig_.card.QuadOrder() + steps;
    // Replaces any life in the look. A caller must come back within 0.12 s, about seven frames at
    // 60 a second, or the piece fades out; stopping the calls is how it ends.
    look.life = 0.12f;
    Host().Refresh(Fading(look));
}

void Pieces::ShowOnGround(StagedLook look) const {
    constexpr int kUnderUnits = -60;
    const Vec2 flat(1, 0.5f);
    // Must come before size is flattened. With a size of 2 by 2 and no endSize, both become 2 by
    // 1; in the other order the end size would be halved twice, to 2 by 0.5.
    look.endSize = look.endSize.value_or(look.size) * flat;
    look.size *= flat;
    look.layer = rig_.card.QuadLayer();
    // Sorted by the piece's own y and not by the hero's card, so a crack at a distant target sorts
    // by the place where it lies.
    look.order = ZARN_TempArt::Order(look.at.y, kUnderUnits);
    Host().Show(Fading(look));
    PeakFx = std::max(PeakFx, ActiveFx());
}

// ---- Light over the hero

void Pieces::Flash(Vec3 at, float width, Color color, float life) const {
    // Opens from half the width to the full width over its life.
    Show(40, {.sprite = TimelineSprites::Dot(),
              .at = at,
              .glow = 1,
              .size = Vec2(Metres(0.5f * width)),
              .endSize = Vec2(Metres(width)),
              .color = color,
              .life = life,
              .fadeIn = 0.005f});
}

// Sprite, place, glow, fade-in and angle are set here and overwrite those in the look; callers
// only choose sizes, colour and life.
void Pieces::Slash(int steps, Vec3 at, Vec2 direction, StagedLook look) const {
    constexpr float kAcross = 20;  // degrees
    look.sprite = TimelineSprites::Streak();
    look.at = at;
    look.glow = 1;
    look.fadeIn = 0.005f;
    // The streak lies 20 degrees off the direction of the blow, so it crosses it instead of
    // running along it.
    look.degrees = DegreesOf(direction) + kAcross;
    Show(steps, look);
}

void Pieces::SlashMark(Vec3 at, Vec2 direction, float length, float life) const {
    const Vec2 size = Vec2(1, 0.09f) * Metres(length);
    // A length of 2 m gives a streak 2 m by 0.18 m, which starts at 0.6 of that size. Step 42
    // keeps it over the wide mark at 41 when both are shown for one blow.
    Slash(42, at, direction, {.size = 0.6f * size, .endSize = size, .color = IVORY, .life = life});
}

void Pieces::SlashMarkWide(Vec3 at, Vec2 direction, float length, float life) const {
    const Vec2 size = Vec2(1, 0.2f) * Metres(length);
    Slash(41, at, direction,
          {.size = 0.7f * size, .endSize = size, .color = GOLD.WithAlpha(0.8f), .life = life});
}

void Pieces::QiMote(Vec3 to, float radius, float life) const {
    const float heading = Random::Shared().Range(0.0f, 2 * kPi);
    // The start lies on an ellipse around the goal, 0.7 as high as it is wide. The velocity is the
    // same offset reversed and divided by life, so the speck arrives just as it ends: from 1 m
    // away with a life of 0.5 s it flies at 2 m/s. Life must be above zero.
    const Vec3 from(std::cos(heading) * Metres(radius), std::sin(heading) * Metres(0.7f * radius),
                    0);
    Show(38, {.sprite = TimelineSprites::Dot(),
              .at = to + from,
              .glow = 1,
              .size = Vec2(Metres(0.28f)),
              .endSize = Vec2(Metres(0.12f)),
              .color = kQi.WithAlpha(0.9f),
              .life = life,
              .fadeIn = 0.4f * life,
              .velocity = -from / life});
}

void Pieces::Embers(Vec3 at, int count) const {
    Random& random = Random::Shared();
    for (int i = 0; i < count; ++i) {
        // Scatters the embers up to 0.5 m sideways and 0.25 m up or down around the point. A count
        // of zero shows none.
        const Vec2 place = RandomInDisc() * Vec2(0.5f, 0.25f);
        Show(30,
             {.sprite = TimelineSprites::Dot(),
              .at = at + Vec3(place * rig_.M, 0),
              .glow = 1,
              .size = Vec2(Metres(0.12f)),
              .endSize = Vec2(Metres(0.05f)),
              .color = {1, 0.78f, 0.4f, 0.9f},
              .life = random.Range(0.6f, 1.1f),
              .fadeIn = 0.05f,
              .velocity = Vec3(random.Range(-0.2f, 0.2f), random.Range(0.4f, 0.9f), 0) * rig_.M});
    }
}

void Pieces::GlowAt(Vec3 at, float width, float alpha) const {
    // The fixed name and the shared host make this one glow that each call renews and moves,
    // instead of a new piece in every frame.
    Refresh(36, {.name = "~TLFX_Glow",
                 .sprite = TimelineSprites::Dot(),
                 .at = at,
                 .glow = 1,
                 .size = Vec2(Metres(width)),
                 .color = {1, 0.78f, 0.4f, alpha},
                 .fadeIn = 0.001f});
}

void Pieces::BladeCharge(Vec3 root, Vec3 tip, float charge) const {
    // One name for each dot, since Refresh restarts a piece of the same name: with a single name
    // the four would replace one another.
    constexpr const char* kSlots[] = {"~TLFX_Blade1", "~TLFX_Blade2", "~TLFX_Blade3",
                                      "~TLFX_Blade4"};
    float along = 0;
    for (const char* slot : kSlots) {
        // Runs through 0.25, 0.5, 0.75 and 1, so the last dot sits on the tip and none on the
        // root.
        along += 0.25f;
        // Dots grow and brighten towards the tip. At full charge the first is 0.595 m wide with
        // alpha 0.595, and the one at the tip 0.7 m with alpha 0.85; at zero charge the tip has
        // 0.45 m and 0.25.
        const float width = (0.45f + 0.25f * charge) * (0.8f + 0.2f * along);
        const float alpha = (0.25f + 0.6f * charge) * (0.6f + 0.4f * along);
        Refresh(37, {.name = slot,
                     .sprite = TimelineSprites::Dot(),
                     .at = Lerp(root, tip, along),
                     .glow = 1,
                     .size = Vec2(Metres(width)),
                     .color = kQi.WithAlpha(alpha),
                     .fadeIn = 0.001f});
    }
}

// ---- On the ground

void Pieces::Ring(Vec3 at, const Growth& width, Color color, float life) const {
    // The alpha of the given colour is replaced by 0.9. Both widths are measured across the whole
    // picture, before it is flattened.
    ShowOnGround({.sprite = TimelineSprites::Ring(),
                  .at = at,
                  .glow = 1,
                  .size = Vec2(Metres(width.from)),
                  .endSize = Vec2(Metres(width.to)),
                  .color = color.WithAlpha(0.9f),
                  .life = life});
}

void Pieces::Wheel(Vec3 at, float width, float life) const {
    ShowOnGround({.sprite = TimelineSprites::Wheel(),
                  .at = at,
                  .glow = 1,
                  .size = Vec2(Metres(0.85f * width)),
                  .endSize = Vec2(Metres(width)),
                  .color = BRONZE.WithAlpha(0.55f),
                  .life = life,
                  .fadeIn = 0.06f,
                  .spin = 25});
}

void Pieces::StanceRing(Vec3 feet, float life, float alpha) const {
    // Shrinks from 2.2 m to 1.3 m and brightens for 70 percent of its life, so with a life of 0.5
    // s it is at its clearest after 0.35 s, when it has nearly closed.
    ShowOnGround({.sprite = TimelineSprites::Ring(),
                  .at = feet,
                  .glow = 1,
                  .size = Vec2(Metres(2.2f)),
                  .endSize = Vec2(Metres(1.3f)),
                  .color = GOLD.WithAlpha(alpha),
                  .life = life,
                  .fadeIn = 0.7f * life});
}

void Pieces::Crack(Vec3 at, Vec2 direction, Vec2 size, float life) const {
    // ShowOnGround halves the height, so twice the height is passed: {0.8, 0.12} goes in as 0.8 by
    // 0.24 and lies there as 0.8 by 0.12.
    ShowOnGround({.sprite = TimelineSprites::Streak(),
                  .at = at,
                  .size = Vec2(size.x, 2 * size.y) * rig_.M,  // it is told as it lies there
                  .color = {0.18f, 0.13f, 0.09f, 0.7f},
                  .life = life,
                  .fadeIn = 0.02f,
                  .degrees = DegreesOf(direction)});
}

void Pieces::CrackStar(Vec3 at, float width, float life) const {
    // There is one painted star, so a random turn keeps neighbouring cracks from looking alike.
    ShowOnGround({.sprite = TimelineSprites::CrackStar(),
                  .at = at,
                  .size = Vec2(Metres(width)),
                  .endSize = Vec2(Metres(1.02f * width)),
                  .color = {0.16f, 0.12f, 0.08f, 0.8f},
                  .life = life,
                  .fadeIn = 0.02f,
                  .degrees = Random::Shared().Range(0.0f, 360.0f)});
}

void Pieces::GroundGlow(Vec3 at, float width, float alpha, float life) const {
    ShowOnGround({.sprite = TimelineSprites::Dot(),
                  .at = at,
                  .glow = 1,
                  .size = Vec2(Metres(width)),
                  .endSize = Vec2(Metres(1.05f * width)),
                  .color = {1, 0.66f, 0.3f, alpha},
                  .life = life,
                  .fadeIn = 0.001f});
}

void Pieces::GroundScorch(Vec3 from, Vec3 to, float seconds) const {
    constexpr float kLinger = 0.9f;
    // Taken between two stage positions, so it is already in stage units and must not go through
    // Metres.
    const float length = Distance(from, to);
    // Brightens for as long as the shock travels and then fades for kLinger: 0.4 s of travel gives
    // a life of 1.3 s.
    ShowOnGround({.sprite = TimelineSprites::Streak(),
                  .at = (from + to) / 2.0f,
                  .glow = 1,
                  .size = Vec2(1, 0.12f) * length,
                  .color = {1, 0.7f, 0.35f, 0.55f},
                  .life = seconds + kLinger,
                  .fadeIn = seconds,
                  .degrees = DegreesOf(to - from)});
}

// ---- Dust and chips

void Pieces::Puff(Vec3 at, float width, float life, float alpha) const {
    const Vec2 size = Vec2(1, 0.8f) * Metres(width);
    Show(-2, {.sprite = TimelineSprites::Puff(),
              .at = at,
              .size = 0.5f * size,
              .endSize = size,
              .color = DUST.WithAlpha(alpha),
              .life = life,
              .spin = Random::Shared().Range(-40.0f, 40.0f),
              .velocity = kUp * Metres(0.25f)});
}

void Pieces::DustKick(Vec3 at, Vec3 back, float life) const {
    constexpr int kPuffs = 6;
    const Vec2 size = Vec2(1, 0.8f) * rig_.M;
    for (int i = 0; i < kPuffs; ++i) {
        // The scatter of up to 0.6 is added before normalizing, so back should be about one unit
        // long; a much longer vector would squeeze the puffs into a single line.
        const Vec3 away = Normalized(back + Vec3(RandomInDisc() * 0.6f, 0));
        Show(-2, {.sprite = TimelineSprites::Puff(),
                  .at = at,
                  .size = 0.25f * size,
                  .endSize = 0.7f * size,
                  .color = DUST.WithAlpha(0.45f),
                  .life = life * Random::Shared().Range(0.7f, 1.1f),
                  .velocity = away * Metres(1.4f) + kUp * Metres(0.3f)});
    }
}

void Pieces::DustRing(Vec3 at, float radius, int count, float life) const {
    Random& random = Random::Shared();
    const Vec2 size = Vec2(1, 0.8f) * Metres(radius);
    for (int i = 0; i < count; ++i) {
        // Each puff has its own slice of the circle and strays over at most half of it. With 10
        // puffs the slices are 36 degrees, so neighbours stay at least 18 degrees apart before the
        // flattening. A count of zero skips the loop, and with it the division.
        const float heading = 2 * kPi * (i + random.Range(0.0f, 0.5f)) / count;
        const Vec3 outward = Vec3(std::cos(heading), 0.5f * std::sin(heading), 0) * Metres(radius);
        // The half of the ring higher up in the view passes behind the hero, the other half in
        // front.
        const bool isBehind = outward.y > 0;
        // Starts at 0.2 of the offset and would travel 1.6 of it in the nominal life. As each life
        // varies from 0.8 to 1.2 of that, the puffs end between 1.48 and 2.12 of it, which
        // roughens the outer edge. Life must not be zero.
        Show(isBehind ? -3 : 3, {.sprite = TimelineSprites::Puff(),
                                 .at = at + 0.2f * outward,
                                 .size = 0.35f * size,
                                 .endSize = 0.75f * size,
                                 .color = DUST.WithAlpha(0.5f),
                                 .life = life * random.Range(0.8f, 1.2f),
                                 .spin = random.Range(-60.0f, 60.0f),
                                 .velocity = outward * (1.6f / life) + kUp * Metres(0.2f)});
    }
}

void Pieces::Debris(Vec3 at, int count) const {
    Random& random = Random::Shared();
    for (int i = 0; i < count; ++i) {
        const Vec2 aside = Normalized(RandomInDisc());
        const float speed = random.Range(1.2f, 2.6f);
        // The upward share is 0.5 * aside.y + 1.4, between 0.9 and 1.9, so chips start upwards
        // whichever way they fly, until gravity bends the path.
        Show(12, {.sprite = TimelineSprites::Dot(),
                  .at = at,
                  .size = Vec2(Metres(0.09f)),
                  .endSize = Vec2(Metres(0.07f)),
                  .color = {0.25f, 0.2f, 0.14f},
                  .life = random.Range(0.45f, 0.75f),
                  .fadeIn = 0.01f,
                  .velocity = Vec3(aside.x, 0.5f * aside.y + 1.4f, 0) * Metres(speed),
                  .gravity = Metres(7)});
    }
}

// The Pieces given to show is a temporary that refers to the rig, so the callback must use it at
// once and not keep it.
void Later(const HeroRig& rig, float seconds, std::function<void(const Pieces&)> show) {
    if (seconds <= 0) {
        show(Pieces(rig));
        return;
    }
    // Keeps a handle to the hero instead of the rig reference, which may be gone when the delay is
    // over. The handle is tested before the rig is read.
    Runner::After(seconds, [hero = rig.figure.As<ZARN_Char3D>(), show = std::move(show)] {
        if (hero && hero->Rig().IsAlive()) {
            show(Pieces(hero->Rig()));
        }
    });
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
