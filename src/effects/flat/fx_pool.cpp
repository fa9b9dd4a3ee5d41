#include "effects/flat/fx_pool.hpp"

#include <numeric>

#include <fmt/format.h>

namespace Orvessa::Keepwright {
namespace {

Handle<Node> root;
std::vector<Handle<SpriteRenderer>> idle;

/// Sprites that are out when the root ends go with it, and can never be handed back.
class WritesOffLoans : public Component {
    void OnDestroyed() override { ZARN_FxPool::Active = {}; }
};

std::size_t IndexOf(FxCat category) {
    return static_cast<std::size_t>(category);
}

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
    return Node::Create("", pooled ? root : nullptr)->Add<SpriteRenderer>();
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
    active = std::max(active - 1, 0);
    if (ON()) {
        renderer->GetNode()->SetActive(false);
        idle.push_back(renderer);
    } else {
        renderer->GetNode()->Destroy();
        ++Destroyed;
    }
}

void ZARN_FxPool::Prewarm(int count) {
    std::vector<Handle<SpriteRenderer>> taken;
    for (int i = 0; ON() && i < count; ++i) {
        taken.push_back(Get(FxCat::CRITICAL, "~FX"));
    }
    for (const Handle<SpriteRenderer>& renderer : taken) {
        Release(renderer, FxCat::CRITICAL);
    }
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

void ZARN_FxPool::ResetStats() {
    Denied = {};
    Spawned = {};
    Created = 0;
    Reused = 0;
    Destroyed = 0;
    Peak = Total();
}

}  // namespace Orvessa::Keepwright
