/*
 * Makes a weapon glow by drawing the weapon-only frame again over the host's figure, with an
 * additive material. Play stores the host and the strength, and Tick then chooses in each frame
 * between two looks: DrawWeapon with its halos, trail and sparks, or a plain glow in the hand when
 * WeaponFrames finds nothing. Each branch switches off the sprites of the other, since the choice
 * can change in the middle of a play.
 */
#include "effects/modules/weapon.hpp"

#include "effects/modules/kinds.hpp"
#include "sprites/dir_sprite.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Which way each halo is shifted.
constexpr std::array<Vec3, 4> OFF{{{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}}};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::Weapon(Node& node) {
    return node.Add<ZARN_VfxWeapon>();
}

void ZARN_VfxWeapon::Build() {
    const Ref<Material> glow = ZARN_VfxMat::Sprite(VfxBlend::Add, 1.25f);
    core_ = AddVfxSprite(GetNode(), "core", glow);
    for (int i = 0; i < Count(halo_); ++i) {
        halo_[i] = AddVfxSprite(GetNode(), "halo" + std::to_string(i), glow);
    }
    trail_ = VfxTrail(GetNode(), {.time = 0.16f, .width = 0.09f, .boost = 1.3f});
    sparks_ = PS({.texture = "dot", .max = 40, .boost = 1.4f, .drag = 3, .size = {.death = 0.2f}});
    handGlow_ = L({.texture = "core", .boost = 1.2f});
}

void ZARN_VfxWeapon::Play(VfxProfile profile, Handle<ZARN_VfxHost> host, float duration,
                          float intensity) {
    // The profile is moved away here, so the lines below take their colours from pal and must not
    // read profile.
    Begin(std::move(profile), 1, duration);
    host_ = host;
    // Even an intensity of 0 leaves a faint glow of 0.2.
    inten_ = std::max(intensity, 0.2f);
    trail_.Recolor(A(pal.hot, 0.9f), pal.mid);
    // Starts the trail at the host, so no streak is drawn from where the last play ended.
    trail_.Reset(host ? host->Body() : Vec3(0));
}

void ZARN_VfxWeapon::Tick(float /*dt*/) {
    // The smaller of the fade in and the fade out wins, so a short play may never reach full
    // strength. With dur = 1 and t = 0.9, E01 gets 0.1 / 0.25 = 0.4.
    const float strength = inten_ * std::min(Rising({.over = 0.15f}), E01((dur - t) / 0.25f));
    if (const Ref<FrameSet> weapon = WeaponFrames()) {
        handGlow_.Off();
        DrawWeapon(*weapon, strength);
        return;
    }
    HideWeapon();
    handGlow_.Set({.at = VfxU::Hand(host_, 1),
                   .size = Size(0.35f * strength),
                   .color = A(pal.mid, host_ ? 0.6f * strength : 0),
                   .order = host_ ? host_->Order(6) : 0});
}

Ref<FrameSet> ZARN_VfxWeapon::WeaponFrames() const {
    if (!host_ || !host_->dir) {
        return nullptr;
    }
    const ZARN_DirSprite& driver = *host_->dir;
    const Ref<FrameSet> weapon = ZARN_TempArt::LoadWeaponOnly(driver.visual, driver.Current());
    // DrawWeapon indexes the frames and follows host_ and its dir without checks of its own, so it
    // relies on the tests in this method.
    return weapon && InRange(driver.CurFrameIndex(), weapon->frames) ? weapon : nullptr;
}

void ZARN_VfxWeapon::DrawWeapon(const FrameSet& weapon, float strength) {
    const Node& figure = *host_->dir->GetNode();
    const int frame = host_->dir->CurFrameIndex();
    // The copies count from the body's own order, so they sit just above it: halos at 2, core at
    // 3, trail at 4, sparks at 5.
    const int order = host_->body ? host_->body->sortingOrder : host_->Order(0);
    const auto show = [&](SpriteRenderer& copy, Vec3 shift, Color color, int bias) {
        copy.SetEnabled(color.a > 0.01f);
        copy.sprite = weapon.frames[frame];
        copy.color = color;
        copy.sortingOrder = order + bias;
        copy.GetNode()->SetLocalPose(figure.Position() + shift, figure.Rotation(),
                                     figure.WorldScale());
    };
    const float shimmer = 0.9f + 0.1f * std::sin(47 * t);
    show(*core_, Vec3(0), A(pal.core, 0.85f * strength * shimmer), 3);
    for (std::size_t i = 0; i < halo_.size(); ++i) {
        show(*halo_[i], OFF[i] * (0.022f * S), A(pal.mid, 0.3f * strength), 2);
    }

    const Vec3 body = host_->Body();
    // The tips may cover fewer frames than the pictures do; the trail then follows the body.
    const Vec3 tip =
        InRange(frame, weapon.tips) ? figure.ToWorld(Vec3(weapon.tips[frame], 0)) : body;
    trail_.Move(tip, false, order + 4);
    sparks_.Order(order + 5);
    // The roll is keyed by time in steps of 1/60 s, so frames within one step get the same answer.
    if (strength > 0.3f && Rnd(ToInt(60 * t), 3) < 0.45f) {
        sparks_.Emit({.at = Lerp(body, tip, 0.35f + 0.65f * Rnd(ToInt(97 * t), 5)),
                      .velocity = Up(0.25f),
                      .size = 0.05f * S,
                      .life = 0.25f,
                      .color = A(pal.hot, 0.9f * strength)});
    }
}

void ZARN_VfxWeapon::HideWeapon() {
    core_->SetEnabled(false);
    for (const Handle<SpriteRenderer>& halo : halo_) {
        halo->SetEnabled(false);
    }
}

void ZARN_VfxWeapon::OnRelease() {
    HideWeapon();
    trail_.Reset(GetNode()->Position());
}

}  // namespace Orvessa::Keepwright
