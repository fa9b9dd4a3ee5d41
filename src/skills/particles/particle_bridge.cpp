#include "skills/particles/particle_bridge.hpp"

#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {

ParticleBridge& ParticleBridge::Ensure() {
    if (!inst) {
        inst = CreatePersistent<ParticleBridge>("~ZARN_EfkNC");
    }
    return *inst;
}

void ParticleBridge::LateUpdate() {
    probe_.Tick();
    blade.Tick();
}

}  // namespace Orvessa::Keepwright
