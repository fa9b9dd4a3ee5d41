/*
 * Takes one census of fire, sparks and smoke: the lit buildings and audible voices come from the
 * fire code's own counters, the rest from a pass over the scene's particle systems. CountIn puts a
 * system into one class at most, and Text prints the totals.
 */
#include "autopilot/scenarios/audits/fire_census.hpp"

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

bool BelongsToTorch(Handle<Node> node) {
    while (node && !node->Name().starts_with("~ZARN_Torch")) {
        node = node->Parent();
    }
    return bool(node);
}

bool IsFlame(const ParticleSystem& particles) {
    const Ref<Material> material = particles.GetMaterial();
    return material && material->Name().starts_with("FIRESIM_BURN");
}

void CountIn(FireCensus& census, const ParticleSystem& particles) {
    const std::string& name = particles.GetNode()->Name();
    // The material decides before the name, so a flame whose name contains "ember" still counts as
    // fire.
    if (IsFlame(particles)) {
        ++(BelongsToTorch(particles.GetNode()) ? census.torchFires : census.houseFires);
    } else if (Strings::Contains(name, "ember")) {
        ++census.sparks;
    } else if (Strings::Contains(Unicode::ToLower(name), "smoke") ||
               Strings::Contains(name, "~LIFE_")) {
        ++census.smokes;
    }
}

}  // namespace

FireCensus FiCount() {
    FireCensus census{.lit = ZARN_BuildingBurn::LitCount(), .voices = FireAudio::Audible};
    for (const Handle<ParticleSystem>& particles : FindAll<ParticleSystem>()) {
        // A system that plays but has no particle at the moment is left out.
        if (particles->IsActive() && particles->IsPlaying() && particles->ParticleCount() > 0) {
            CountIn(census, *particles);
        }
    }
    return census;
}

std::string FireCensus::Text() const {
    // The weather is read when the text is made, not when the count was.
    return fmt::format(
        "nha chay (trang thai) {} | lua dot nha {} | lua duoc dem {} | tia lua lo ren {} | khoi "
        "sinh hoat {} | giong tieng lua {} | thoi tiet {}",
        lit, houseFires, torchFires, sparks, smokes, voices, Data::ToString(worldWeather.Now));
}

}  // namespace Orvessa::Keepwright
