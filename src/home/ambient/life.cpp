#include "home/ambient/life.hpp"

#include "engine/scene/registry.hpp"
#include "home/ambient/wind.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

void ZARN_Life::Boot() {
    static Handle<ZARN_Life> inst;
    if (AmbientLifeOn() && !inst) {
        inst = CreatePersistent<ZARN_Life>("~ZARN_Life");
    }
}

int ZARN_Life::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_Life::OnCreated() {
    CityEvents::built.Connect(this, [this] { Build(); });
    CityEvents::clearing.Connect(this, [this] { Clear(); });
}

void ZARN_Life::Update() {
    TickWind();
    props_.TickYard();
    flocks_.TickBirds();
    flags_.Turn();
    smoke_.Drift();
}

void ZARN_Life::Build() {
    flags_.BuildFlags();
    smoke_.BuildSmokes();
    props_.BuildProps();
}

void ZARN_Life::Clear() {
    flags_.Clear();
    smoke_.Clear();
    props_.Clear();
}

}  // namespace Orvessa::Keepwright
