/*
 * Composes short effects such as slashes, dust and rings from single sprites that animate and
 * destroy themselves. The ZARN_FX functions choose pictures, sizes in grid cells, lifetimes and
 * sorting orders, and pass them to ZARN_FxSprite::Spawn. From then on each sprite's Update
 * advances its age, fades, scales, turns and moves it. Drift and Ballistic may be called on a
 * spawned sprite to set it moving.
 */
#include "effects/flat/fx.hpp"

#include "base/home/ui_main.hpp"
#include "core/golden_angle.hpp"
#include "effects/blocks/easing.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "sprites/motion/tweens.hpp"
#include "stage/fight_end.hpp"
#include "stage/fight_time.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A point of the unit circle as it lies on the ground.
Vec3 OnGround(float radians) {
    // Halving the height turns the circle into an ellipse twice as wide as it is high.
    return {std::cos(radians), 0.5f * std::sin(radians), 0};
}

VfxGrowth Cells(float birth, float death) {
    // The cell size is read at the spawn, so a sprite keeps its scale if the grid changes later.
    return {birth * ZARN_FX::CellSize(), death * ZARN_FX::CellSize()};
}

Vec3 Up(float cells) {
    return kUp * (cells * ZARN_FX::CellSize());
}

}  // namespace

Handle<ZARN_FxSprite> ZARN_FxSprite::Spawn(std::string_view sprite, const FxSpriteLook& look) {
    // Without the picture no node is made and the handle is empty, so a caller that goes on to use
    // the effect has to test it.
    Ref<Sprite> picture = ZARN_Art::S(sprite);
    if (!picture) {
        return {};
    }
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~ZARN_FX_" + std::string(sprite)));
    node->SetPosition(look.at);
    const Handle<ZARN_FxSprite> effect = node->Add<ZARN_FxSprite>();
    effect->look_ = look;
    // Starting from the present fight time keeps the first Update from counting all that passed
    // before the spawn.
    effect->fightTime_ = Stage::FightTime();
    effect->sr_ = node->Add<SpriteRenderer>(std::move(picture));
    effect->sr_->sortingOrder = look.order;
    // Hidden until Update fades it in. The wanted alpha stays in `look_`, where Update reads it as
    // the peak.
    effect->sr_->color = look.color.WithAlpha(0);
    effect->Pose(look.size.birth);
    return effect;
}

void ZARN_FxSprite::Drift(Vec3 velocity, float damp) {
    drift_ = velocity;
    // The time in which the speed falls to about 37 percent. A drift of 2 units a second with a
    // damp of 0.5 coasts about 1 unit in all. The lower bound keeps Move from dividing by zero.
    driftDamp_ = std::max(damp, 0.01f);
}

// Takes effect with a gravity above 0; otherwise Move ignores this velocity as well.
void ZARN_FxSprite::Ballistic(Vec3 velocity, float gravity) {
    vel_ = velocity;
    grav_ = gravity;
}

void ZARN_FxSprite::Update() {
    const float fightTime = Stage::FightTime();
    // Stores the new fight time while reading the old one, so `fought` is what passed since the
    // last Update.
    const float fought = fightTime - std::exchange(fightTime_, fightTime);
    const float dt = look_.byFight ? fought : Time::Delta();
    t_ += dt;
    // A life of 0 counts as over, which avoids the division and ends the sprite at its first
    // Update.
    const float share = look_.life > 0 ? Clamp01(t_ / look_.life) : 1;
    sr_->color.a = VfxEasing::Pulse(share, 0, fadeIn, 1) * look_.color.a;
    look_.zRot += look_.spin * dt;
    // Eases out, so most of the growth comes early: from 2 to 4, half the life already gives 3.5.
    Pose(Lerp(look_.size.birth, look_.size.death, VfxEasing::OutQuad(share)));
    Move(dt);
    if (share >= 1) {
        GetNode()->Destroy();
    }
}

void ZARN_FxSprite::Move(float dt) {
    Vec3 step = drift_ * dt;
    // An exponential decay by elapsed time slows the drift equally at high and low frame rates.
    drift_ *= std::exp(-dt / driftDamp_);
    if (grav_ > 0) {
        // Gravity changes the velocity first, and the step then uses the new value.
        vel_ -= kUp * (grav_ * dt);
        step += vel_ * dt;
    }
    GetNode()->SetPosition(GetNode()->Position() + step);
}

void ZARN_FxSprite::Pose(float size) const {
    // A flat sprite is pressed down as if it lay on the ground, by its own flatness where one is
    // set.
    const float height = look_.flat ? look_.flatness.value_or(ISO_SQUASH) : 1;
    GetNode()->SetLocalScale({size, height * size, 1});
    GetNode()->SetRotation(Euler(0, 0, look_.zRot));
}

float ZARN_FX::CellSize() {
    // Falls back to 1 while there is no main object or no grid, so effects still get a usable
    // size.
    return UI_Main::instanse && UI_Main::instanse->_grid ? UI_Main::instanse->_grid->cellSize : 1;
}

void ZARN_FX::Slash(Vec3 from, Vec3 to, Color color) {
    const float heading = DegreesOf(to - from);
    // Set 62 percent of the way to the target and a little above the ground, so the stroke lies
    // nearer to the one struck. Its order of 820 puts it behind the impact's 830.
    ZARN_FxSprite::Spawn("zarn_fx_slash", {.at = Lerp(from, to, 0.62f) + Up(0.35f),
                                           .color = color.WithAlpha(0.95f),
                                           .size = Cells(2, 4.2f),
                                           .life = 0.46f,
                                           .zRot = heading - 40,
                                           .order = 820});
    ZARN_FxSprite::Spawn("zarn_fx_impact", {.at = to + Up(0.3f),
                                            .color = {1, 0.94f, 0.78f, 0.85f},
                                            .size = Cells(0.7f, 2.6f),
                                            .life = 0.4f,
                                            .spin = 90,
                                            .order = 830});
}

void ZARN_FX::Dust(Vec3 at, Color color, int count) {
    // Puffs stand evenly around the point, 45 degrees apart when there are 8, and each lasts 0.03
    // seconds longer than the one before. A count of 0 skips the loop and with it the division by
    // `count`.
    for (int i = 0; i < count; ++i) {
        ZARN_FxSprite::Spawn("zarn_fx_dust",
                             {.at = at + OnGround(2 * kPi * i / count) * (0.45f * CellSize()),
                              .color = color.WithAlpha(0.45f),
                              .size = Cells(0.25f, 1),
                              .life = 0.55f + 0.03f * i,
                              .order = 790});
    }
}

void ZARN_FX::Ring(Vec3 at, Color color, float toCells, float life) {
    ZARN_FxSprite::Spawn("zarn_fx_ring", {.at = at,
                                          .color = color.WithAlpha(0.95f),
                                          .size = Cells(0.4f, toCells),
                                          .life = life,
                                          .flat = true,
                                          .spin = 26,
                                          .order = 760});
    // A paler ring below the first, turning the other way. For 3 cells and 0.8 seconds, it grows
    // to 2.16 cells and lasts 1 second.
    ZARN_FxSprite::Spawn("zarn_fx_ring", {.at = at,
                                          .color = {1, 0.92f, 0.72f, 0.5f},
                                          .size = Cells(0.2f, 0.72f * toCells),
                                          .life = 1.25f * life,
                                          .flat = true,
                                          .spin = -18,
                                          .order = 755});
}

void ZARN_FX::Embers(Vec3 at, Color color, int count, float spread, float life) {
    for (int i = 0; i < count; ++i) {
        // Radii step through fifths of the spread, while the golden angle keeps turning the
        // direction, so embers do not line up in spokes. Radius, life and speed repeat after 5, 4
        // and 3 embers, so the same mix of the three returns after 60.
        const float radius = CellSize() * spread * (i % 5 + 1) / 5;
        const Handle<ZARN_FxSprite> ember =
            ZARN_FxSprite::Spawn("zarn_fx_ember", {.at = at + OnGround(kGoldenAngle * i) * radius,
                                                   .color = color.WithAlpha(0.9f),
                                                   .size = Cells(0.1f, 0.02f),
                                                   .life = life * (0.7f + 0.12f * (i % 4)),
                                                   .order = 810});
        // The handle is empty when the picture is missing.
        if (ember) {
            // Rises at 0.7, 1.05 or 1.4 cells a second in turn, which pulls the embers apart.
            ember->GetNode()->Add<ZARN_Rise>()->speed = CellSize() * (0.7f + 0.35f * (i % 3));
        }
    }
}

void ZARN_FX::Banner(Vec3 at, Color color) {
    ZARN_FxSprite::Spawn("zarn_fx_banner",
                         {.at = at + Up(1.1f), .size = Cells(0.3f, 2), .life = 1.6f, .order = 845});
    // The glow sits behind the banner, at 840 against 845, and is gone 0.4 seconds earlier.
    ZARN_FxSprite::Spawn("zarn_fx_glow", {.at = at + Up(1),
                                          .color = color.WithAlpha(0.7f),
                                          .size = Cells(0.5f, 3.4f),
                                          .life = 1.2f,
                                          .order = 840});
}

void ZARN_FX::Crack(Vec3 at, Color color, float cells) {
    // Has the lowest order of the effects here, so that dust, rings and strokes are drawn over it.
    ZARN_FxSprite::Spawn("zarn_fx_crack", {.at = at,
                                           .color = color.WithAlpha(0.85f),
                                           .size = Cells(0.3f, cells),
                                           .life = 1.1f,
                                           .flat = true,
                                           .order = 750});
}

}  // namespace Orvessa::Keepwright
