/*
 * Lends sprite renderers from one shared idle list, and plays timed sprites with them. A borrower
 * passes the budget check in `Get`, and the renderer comes from the list or is newly made.
 * `StagedSprites` borrows in `Show`, moves and fades what it holds in `Tick`, and gives each one
 * back when its life is over or on `Clear`. `Active` ties the two halves together: `Get` raises it
 * and `Release` lowers it, so both must be told the same category.
 */
#include "effects/flat/fx_pool.hpp"

#include <numeric>

#include <fmt/format.h>

#include "effects/blocks/layer.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

// Parent of the pooled renderers, made by `Take` on first need and again if it has gone.
Handle<Node> root;
std::vector<Handle<SpriteRenderer>> idle;

/// Sprites that are out when the root ends go with it, and can never be handed back.
class WritesOffLoans : public Component {
    // Without this the lost loans would count against the budget for good, since `Release` returns
    // early on their dead handles.
    void OnDestroyed() override { ZARN_FxPool::Active = {}; }
};

std::size_t IndexOf(FxCat category) {
    return static_cast<std::size_t>(category);
}

// The own cap is tested first, then the total. With 24 sprites out an ambient one is refused even
// if none of the 8 is in use; a secondary one is refused from 36. Hero and contact sprites heed
// only their own caps.
bool IsOverBudget(FxCat category) {
    using Pool = ZARN_FxPool;
    if (category == FxCat::CRITICAL) {
        return false;
    }
    return Pool::Active[IndexOf(category)] >= Pool::CAP[IndexOf(category)] ||
           (category == FxCat::AMBIENT && Pool::Total() >= Pool::SOFT_AMB) ||
           (category == FxCat::SECONDARY && Pool::Total() >= Pool::SOFT);
}

Handle<SpriteRenderer> Take(bool pooled) {
    // Renderers may die while idle, with the root for one. They are dropped first, so that
    // `back()` below is live.
    std::erase_if(idle, [](const Handle<SpriteRenderer>& renderer) { return !renderer; });
    if (pooled && !idle.empty()) {
        const Handle<SpriteRenderer> renderer = idle.back();
        idle.pop_back();
        renderer->GetNode()->SetActive(true);
        ++ZARN_FxPool::Reused;
        return renderer;
    }
    if (!root) {
        root = Node::Create("~ZARN_FxPool");
        root->KeepAcrossScenes();
        root->Add<WritesOffLoans>();
    }
    ++ZARN_FxPool::Created;
    // With the pool off the node has no parent, so the root neither keeps it across scenes nor
    // takes it along.
    return Node::Create("", pooled ? root : nullptr)->Add<SpriteRenderer>();
}

constexpr float kShortestLine = 0.01f;

// Moves the sprite by one step and keeps the new place, speed and angle in its own look. The glide
// adds only the difference between the eased shares of this tick and the last, so the steps add up
// along the curve whatever the frame rate: with a quadratic ease-out, 0.75 of it is covered by
// half the life.
void Fly(StagedSprite& staged, float dt) {
    StagedLook& look = staged.look;
    const Handle<Node> node = staged.sr->GetNode();
    const float slowed = Easing::OutQuad(staged.age / look.life);
    const float slowedBefore = Easing::OutQuad((staged.age - dt) / look.life);
    look.velocity.y -= look.gravity * dt;
    look.at += look.velocity * dt + look.glide * (slowed - slowedBefore);
    look.degrees += look.spin * dt;
    const float grown = look.growth(staged.age / look.life);
    node->SetPosition(look.at);
    node->SetRotation(Euler(0, 0, look.degrees));
    node->SetLocalScale({Lerp(look.size, look.endSize.value_or(look.size), grown), 1});
}

// The near end stays at `look.at` while the tip travels, so the sprite sits midway and is
// stretched to the distance. Dividing by the picture's size turns world units into a scale: 3
// units with a picture 2 wide gives 1.5. The angle is the one that `Show` set.
void Lengthen(const StagedSprite& staged, const SpriteReveal& reveal) {
    const StagedLook& look = staged.look;
    const Handle<Node> node = staged.sr->GetNode();
    const float share = reveal.seconds > 0 ? staged.age / reveal.seconds : 1;
    const Vec3 tip = Lerp(look.at, reveal.to, look.growth(share));
    node->SetPosition((look.at + tip) / 2.0f);
    const Vec2 size{std::max(Distance(look.at, tip), kShortestLine), look.size.y};
    node->SetLocalScale({size / look.sprite->Size(), 1});
}

void Advance(StagedSprite& staged, float dt) {
    const StagedLook& look = staged.look;
    staged.age += dt;
    // Tested before any division by `look.life`, so a life of 0 ends on the first tick. The handle
    // is emptied as it is handed back, which marks the entry for `Tick` to erase.
    if (staged.age >= look.life) {
        ZARN_FxPool::Release(std::exchange(staged.sr, {}), look.cat);
        return;
    }
    if (look.reveal) {
        Lengthen(staged, *look.reveal);
    } else {
        Fly(staged, dt);
    }
    // Fade-in and fade multiply. With a peak of 0.8, a linear fade over 1 s and a fade-in of 0.2
    // s, the alpha at 0.1 s is 0.8 * 0.9 * 0.5 = 0.36.
    const float shown = look.fadeIn > 0 ? Clamp01(staged.age / look.fadeIn) : 1;
    staged.sr->color =
        look.color.WithAlpha(look.color.a * look.fade(staged.age / look.life) * shown);
}

}  // namespace

Handle<SpriteRenderer> ZARN_FxPool::Get(FxCat category, std::string name) {
    const bool pooled = ON();
    if (pooled && IsOverBudget(category)) {
        ++Denied[IndexOf(category)];
        return {};
    }
    const Handle<SpriteRenderer> renderer = Take(pooled);
    renderer->GetNode()->SetName(std::move(name));
    // A reused renderer still has its last borrower's pose and flips. Picture, material, colour
    // and sorting are not reset, so the borrower must set them, as `Show` does.
    renderer->GetNode()->SetRotation(Quat());
    renderer->GetNode()->SetLocalScale(1);
    renderer->flipX = false;
    renderer->flipY = false;
    ++Active[IndexOf(category)];
    ++Spawned[IndexOf(category)];
    Peak = std::max(Peak, Total());
    return renderer;
}

void ZARN_FxPool::Release(Handle<SpriteRenderer> renderer, FxCat category) {
    if (!renderer) {
        return;
    }
    int& active = Active[IndexOf(category)];
    // Kept from going below 0: sprites taken with the pool off outlive the root, whose end clears
    // the counts.
    active = std::max(active - 1, 0);
    if (ON()) {
        renderer->GetNode()->SetActive(false);
        idle.push_back(renderer);
    } else {
        renderer->GetNode()->Destroy();
        ++Destroyed;
    }
}

// Takes them all before giving any back, or each turn would get the same renderer again. Idle ones
// are used first, so 8 asked for with 5 idle makes 3.
void ZARN_FxPool::Prewarm(int count) {
    std::vector<Handle<SpriteRenderer>> taken;
    for (int i = 0; ON() && i < count; ++i) {
        taken.push_back(Get(FxCat::CRITICAL, "~FX"));
    }
    for (const Handle<SpriteRenderer>& renderer : taken) {
        Release(renderer, FxCat::CRITICAL);
    }
    // Warming up is not counted as spawning, though it does show in `Created`, `Reused` and
    // `Peak`.
    Spawned[IndexOf(FxCat::CRITICAL)] -= Count(taken);
}

int ZARN_FxPool::Total() {
    return std::accumulate(Active.begin(), Active.end(), 0);
}

std::string ZARN_FxPool::Stats() {
    return fmt::format(
        "peak {} | spawn C{} H{} K{} S{} A{} | deny H{} K{} S{} A{} | created {} reused {} "
        "destroyed {}",
        Peak, Spawned[0], Spawned[1], Spawned[2], Spawned[3], Spawned[4], Denied[1], Denied[2],
        Denied[3], Denied[4], Created, Reused, Destroyed);
}

// `Active` stays, as it counts sprites still out, and the new peak starts from them.
void ZARN_FxPool::ResetStats() {
    Denied = {};
    Spawned = {};
    Created = 0;
    Reused = 0;
    Destroyed = 0;
    Peak = Total();
}

float SpriteFade::Linear(float spent) {
    return 1 - spent;
}

float SpriteFade::Quick(float spent) {
    return (1 - spent) * (1 - spent);
}

float SpriteFade::Lingering(float spent) {
    return 1 - Easing::Smooth(InverseLerp(0.15f, 1, spent));
}

// At 0.45 of the life it is down to 1/e, about 0.37. It ends near 0.02, not at 0, so the last
// trace is cut off.
float SpriteFade::Cooling(float spent) {
    return std::exp(-5 * std::max(spent - 0.25f, 0.0f));
}

float SpriteFade::Stain(float spent) {
    return Easing::Smooth(spent / 0.25f) * (1 - Easing::Smooth(InverseLerp(0.55f, 1, spent)));
}

// `Tick` does not age a held sprite, so its new life starts from the age it had when held. Place
// and size are read from the node, because the holder may have moved it without touching the look.
void StagedSprite::LetGo(float seconds, float alpha, float growth) {
    look.isHeld = false;
    look.fade = SpriteFade::Lingering;
    look.life = seconds;
    look.color.a = alpha;
    look.at = sr->GetNode()->Position();
    look.size = Vec2(sr->GetNode()->LocalScale());
    look.endSize = look.size * growth;
}

bool StagedSprites::Show(const StagedLook& look) {
    const Handle<SpriteRenderer> renderer = ZARN_FxPool::Get(look.cat, look.name);
    if (!renderer) {
        return false;
    }
    renderer->sprite = look.sprite;
    renderer->SetMaterial(look.glow > 0 ? ZARN_VfxMat::Sprite(VfxBlend::Add, look.glow)
                                        : ZARN_VfxMat::Sprite(VfxBlend::Alpha));
    renderer->sortingLayer = look.layer;
    renderer->sortingOrder = look.order;
    // Clear until `Advance` sets the alpha. A held sprite is passed over there, so its holder must
    // colour it.
    renderer->color = look.color.WithAlpha(0);
    renderer->GetNode()->SetLocalPose(look.at, Euler(0, 0, look.degrees), {look.size, 1});
    sprites_.push_back({.look = look, .sr = renderer});
    return true;
}

// Names are compared by their text. A match restarts without borrowing again, so the budget cannot
// refuse it, but the renderer keeps the picture, material and sorting from `Show`: looks that
// share a name should share these and the category.
void StagedSprites::Refresh(const StagedLook& look) {
    const auto shown = std::ranges::find_if(sprites_, [&](const StagedSprite& staged) {
        return staged.sr && std::string_view(staged.look.name) == look.name;
    });
    if (shown == sprites_.end()) {
        Show(look);
    } else {
        shown->look = look;
        shown->age = 0;
    }
}

StagedSprite* StagedSprites::Held() {
    const auto held = std::ranges::find_if(
        sprites_, [](const StagedSprite& staged) { return staged.sr && staged.look.isHeld; });
    return held != sprites_.end() ? &*held : nullptr;
}

void StagedSprites::Tick(float dt) {
    for (StagedSprite& staged : sprites_) {
        if (staged.sr && !staged.look.isHeld) {
            Advance(staged, dt);
        }
    }
    // Erased after the loop, so that the references in it stay good. This also drops sprites whose
    // renderer died elsewhere.
    std::erase_if(sprites_, [](const StagedSprite& staged) { return !staged.sr; });
}

void StagedSprites::Clear() {
    for (const StagedSprite& staged : std::exchange(sprites_, {})) {
        ZARN_FxPool::Release(staged.sr, staged.look.cat);
    }
}

void LooseSprites::LateUpdate() {
    sprites.Tick(Time::Delta());
}

}  // namespace Orvessa::Keepwright
