/*
 * Keeps finished modules in one stack per key and builds a new one only when that stack has none
 * to give. A module leaves its stack in `Take` and comes back through `Put`, while `all` keeps a
 * handle to each one made, for counting and for ending runs.
 */
#include "effects/playback/pool.hpp"

#include "effects/playback/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

using Modules = std::vector<Handle<ZARN_VfxModule>>;

std::map<std::string, Modules, std::less<>> waiting;
Modules all;
Handle<Node> root;

Modules Playing() {
    Modules playing;
    std::ranges::copy_if(all, std::back_inserter(playing),
                         [](const auto& module) { return module && module->Alive(); });
    return playing;
}

}  // namespace

Handle<ZARN_VfxModule> ZARN_VfxPool::Take(std::string_view key) {
    const auto stack = waiting.find(key);
    // Handles whose module no longer exists are dropped on the way to a live one.
    while (stack != waiting.end() && !stack->second.empty()) {
        const Handle<ZARN_VfxModule> top = stack->second.back();
        stack->second.pop_back();
        if (top) {
            ++reused;
            return top;
        }
    }
    return Create(key);
}

Handle<ZARN_VfxModule> ZARN_VfxPool::Create(std::string_view key) {
    const auto kinds = ZARN_VfxModules::Kinds();
    const auto kind = std::ranges::find(kinds, key, &VfxKind::key);
    if (kind == kinds.end()) {
        return {};
    }
    if (!root) {
        root = Node::Create("~ZARN_VFX_POOL");
        root->KeepAcrossScenes();
    }
    const Handle<Node> node = Node::Create("~VFX_" + std::string(key), root);
    const Handle<ZARN_VfxModule> made = kind->add(*node);
    // The key must be set before the module can reach `Put`, which files it by that key.
    made->key_ = key;
    made->Build();
    node->SetActive(false);
    all.push_back(made);
    ++created;
    return made;
}

void ZARN_VfxPool::Put(Handle<ZARN_VfxModule> module) {
    waiting[module->Key()].push_back(module);
}

void ZARN_VfxPool::Warm() {
    for (const VfxKind& kind : ZARN_VfxModules::Kinds()) {
        if (kind.warm) {
            // Taking first means that a repeated call reuses the waiting module instead of adding
            // another.
            Put(Take(kind.key));
        }
    }
}

void ZARN_VfxPool::ReleaseAll() {
    // `Playing` returns a copy, so releases that alter the pool's lists do not disturb this loop.
    for (const auto& playing : Playing()) {
        playing->Release();
    }
}

int ZARN_VfxPool::Objects() {
    return Count(all);
}

int ZARN_VfxPool::ActiveCount() {
    return Count(Playing());
}

int ZARN_VfxPool::Particles() {
    int count = 0;
    for (const auto& playing : Playing()) {
        count += playing->ParticleCount();
    }
    return count;
}

}  // namespace Orvessa::Keepwright
