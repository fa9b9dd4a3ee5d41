/*
 * Leaves fading, drifting pictures of a hero behind. Each takes a copy of what the hero's film
 * shows at that moment, puts it on a quad of its own, and hides itself when its life is over.
 * Hidden ones are reused from a small pool, so showing one must reset all that the last use left
 * behind.
 */
#include "skills/doan_thi/after_images.hpp"

#include <algorithm>

#include "engine/render/graphics.hpp"
#include "engine/render/render_texture.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/layer/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// One picture, which is used again and again.
class Ghost : public Component {
public:
    void Show(const MeshRenderer& quad, const Ref<RenderTexture>& film, const AfterImage& look);

private:
    void Update() override;
    void OnCreated() override { mr = GetNode()->Add<MeshRenderer>(); }
    /// Keeps what the hero's film shows now.
    void Freeze(const Ref<RenderTexture>& film);

    Handle<MeshRenderer> mr;
    // Its own texture, kept from one showing to the next.
    Ref<RenderTexture> rt;
    AfterImage look_;
    float t = 0;
    Vec3 s0{1};
    Vec3 p0{0};
    Vec3 drift{0};
};

void Ghost::Show(const MeshRenderer& quad, const Ref<RenderTexture>& film, const AfterImage& look) {
    // Comes before the material is set up, because it may replace the texture that the material is
    // given.
    Freeze(film);
    look_ = look;
    t = 0;
    const Handle<Node> hero = quad.GetNode();
    s0 = hero->WorldScale();
    p0 = hero->Position();
    // Sideways as the hero faces, and scaled with the hero's width.
    drift = hero->Rotation() * kRight * (look.drift * s0.x);

    mr->mesh = quad.mesh;
    // A clone, so that changing the texture doesn't change the hero's own material.
    mr->SetMaterial(quad.GetMaterial()->Clone());
    mr->GetMaterial()->SetMainTexture(rt);
    mr->sortingLayer = quad.sortingLayer;
    // One step behind the hero's quad.
    mr->sortingOrder = quad.sortingOrder - 1;
    GetNode()->SetLayer(hero->Layer());
    GetNode()->SetActive(true);
    GetNode()->SetLocalPose(p0, hero->Rotation(), s0);
    // Sets colour, size and place at once, rather than leaving those of the last use until the
    // next update. It also adds the current frame's time to the age.
    Update();
}

void Ghost::Freeze(const Ref<RenderTexture>& film) {
    // A new texture is made only on first use or when the film has changed its size.
    if (!rt || rt->Width() != film->Width() || rt->Height() != film->Height()) {
        rt = std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                             RenderTextureOptions{.depth = false});
        rt->SetName("DT_GHOST_RT");
    }
    // The film may go on changing, so the picture needs its own copy of the pixels.
    Graphics::Blit(film, rt);
}

void Ghost::Update() {
    t += Time::Delta();
    const float share = t / look_.life;
    // Hiding the node is also what gives it back to the pool. Returning here keeps the power below
    // from getting a negative base.
    if (share >= 1) {
        GetNode()->SetActive(false);
        return;
    }
    mr->color = {0.55f, 0.9f, 1, std::pow(1 - share, 1.5f) * look_.alpha};
    GetNode()->SetLocalScale(s0 * (1 + look_.grow * share));
    // The root makes it dart off and then slow down: after a quarter of its life it has gone half
    // its way.
    GetNode()->SetPosition(p0 + drift * std::sqrt(share));
}

/// One that does not show. Empty when all are in use.
Handle<Ghost> IdleGhost() {
    constexpr int kMost = 10;
    static std::vector<Handle<Ghost>> ghosts;
    // Must come first, since the search below looks into each handle and an emptied one has no
    // node.
    std::erase_if(ghosts, [](const Handle<Ghost>& ghost) { return !ghost; });
    const auto idle = std::ranges::find_if(
        ghosts, [](const Handle<Ghost>& ghost) { return !ghost->GetNode()->ActiveSelf(); });
    if (idle != ghosts.end()) {
        return *idle;
    }
    // At ten showing at once, a further one is left out instead of cutting an older one short.
    if (Count(ghosts) == kMost) {
        return {};
    }
    ghosts.push_back(CreatePersistent<Ghost>(fmt::format("~DT_ghost_{}", ghosts.size())));
    return ghosts.back();
}

}  // namespace

void SpawnGhost(ZARN_Char3D& hero, const AfterImage& look) {
    const HeroAnchors anchors(hero.Rig());
    const Handle<MeshRenderer> quad = anchors.GhostQuad();
    const Ref<RenderTexture> film = anchors.GhostRT();
    // Without a visible quad and a film there is nothing to copy.
    if (!quad || !film || !quad->Enabled() || quad->forcedOff) {
        return;
    }
    if (const Handle<Ghost> ghost = IdleGhost()) {
        ghost->Show(*quad, film, look);
        ++ZARN_SkillBench::counts.LbGhosts;
    }
}

}  // namespace Orvessa::Keepwright::Skills
