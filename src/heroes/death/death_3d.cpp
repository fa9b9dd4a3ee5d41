/*
 * Starts the death of a unit with a 3D figure and animates the simpler of its two forms. TrySpawn
 * prefers a HeroCorpse, which takes the figure's room; if that is refused, DropSnapshot freezes
 * the current film on a new quad, and Update tips, darkens and fades it. The snapshot's node is
 * independent of the unit, so it can outlast it, and ends by timer or when the battle closes.
 */
#include "heroes/death/death_3d.hpp"

#include "core/random.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/death/hero_corpse.hpp"
#include "heroes/figure/char_3d.hpp"
#include "services/audio/audio_mix.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLyingDegrees = 82;
constexpr float kReboundDegrees = 4;
constexpr float kReboundSeconds = 0.2f;
constexpr float kDarkenSeconds = 0.85f;
// Has to exceed FALL + HOLD + FADE, here 2.85 s, or the picture would vanish before it has faded
// out.
constexpr float kLifeSeconds = 2.95f;

Ref<Material> StillOf(const Ref<RenderTexture>& film) {
    const auto copy = std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                                      RenderTextureOptions{.depth = false});
    copy->SetName("DEATH3D_RT");
    Graphics::Blit(film, copy);
    const auto material = std::make_shared<Material>(Shader::DefaultSprite(), "DEATH3D");
    material->SetMainTexture(copy);
    return material;
}

bool DropSnapshot(const HeroRig& rig) {
    const Handle<MeshRenderer> quad = rig.card.Quad();
    // Without a visible quad and a film there is no picture to freeze, and the caller is told so.
    if (!quad || !quad->Enabled() || !rig.room.Film()) {
        return false;
    }
    const Handle<Node> from = quad->GetNode();
    const Handle<Node> node = Node::Create("~ZARN_Death3D");
    node->SetLayer(from->Layer());
    // World values serve as the local pose because the node is created without a parent.
    node->SetLocalPose(from->Position(), from->Rotation(), from->WorldScale());
    const Handle<MeshRenderer> still =
        node->Add<MeshRenderer>(quad->mesh, StillOf(rig.room.Film()));
    still->sortingLayer = quad->sortingLayer;
    still->sortingOrder = quad->sortingOrder;
    node->Add<ZARN_Death3D>(still);
    node->DestroyAfter(kLifeSeconds);
    // Covers a battle that closes before the timer has run out.
    Stage::battleClosed.Connect(node.Get(), [node] { node->Destroy(); });
    return true;
}

}  // namespace

bool ZARN_Death3D::TrySpawn(Handle<Node> unit) {
    const Handle<ZARN_Char3D> figure = unit->Get<ZARN_Char3D>();
    if (!figure) {
        return false;
    }
    figure->Layers().fixedSkills->Interrupt();
    if (!HeroCorpse::PlayDeathAndDetach(figure->Rig()) && !DropSnapshot(figure->Rig())) {
        return false;
    }
    ++Spawned;
    ZARN_AudioMix::Event("elem_tho", unit->Position(), ZarnPrio::Nearby, /*volume=*/0.5f,
                         /*delay=*/0.3f);
    return true;
}

ZARN_Death3D::ZARN_Death3D(Handle<MeshRenderer> still)
    : still_(still),
      start_(still->GetNode()->Position()),
      upright_(still->GetNode()->Rotation()),
      side_(Random::Shared().Chance(0.5f) ? 1 : -1) {
    const Bounds bounds = still->WorldBounds();
    pivot_ = {bounds.center.x, bounds.Min().y + 0.08f * bounds.Size().y, start_.z};
}

void ZARN_Death3D::Update() {
    age_ += Time::Delta();
    const float rebound = std::sin(kPi * InverseLerp(FALL, FALL + kReboundSeconds, age_));
    const float degrees = SmoothStep(0, kLyingDegrees, age_ / FALL) + kReboundDegrees * rebound;
    const Quat turn = Euler(0, 0, side_ * degrees);
    GetNode()->SetPosition(pivot_ + turn * (start_ - pivot_));
    // The turn is applied on the left, so it tilts about the world's Z axis whatever rotation the
    // quad already had.
    GetNode()->SetRotation(turn * upright_);

    const float light = Lerp(1, 0.55f, age_ / kDarkenSeconds);
    // Opaque until 1.55 s, half gone at 2.2 s, and transparent at 2.85 s.
    const float alpha = 1 - Clamp01((age_ - FALL - HOLD) / FADE);
    still_->color = Color{1, 0.95f, 0.92f, alpha}.Shaded(light);
}

}  // namespace Orvessa::Keepwright
