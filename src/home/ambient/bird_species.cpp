/*
 * Chooses the kind of bird for a flock and provides its mesh and material. ChooseSpecies goes by
 * launch option first, then by weather and the caller's draw. ModelOf loads a species on first use
 * and shares the result with later calls, keyed by mesh name.
 */
#include "home/ambient/bird_species.hpp"

#include <map>

#include "core/unicode.hpp"
#include "engine/render/model.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Every flock is of this kind: "crane", "bird" or "sparrow".
constexpr TextOption OnlyBird{"-zarnbird"};

// The order matters, because ChooseSpecies takes crane, bird and sparrow by index. The mesh names
// matter too: their endings are matched against the launch option, and Load compares one of them
// to set the detail.
constexpr Species SPECIES[] = {{.mesh = "W_BIRD_CRANE",
                                .c1 = {0.86f, 0.85f, 0.82f},
                                .c2 = {0.08f, 0.08f, 0.09f},
                                .size = 1.4f,
                                .speed = 2.6f,
                                .altMin = 9,
                                .altMax = 13,
                                .flapF = 4.5f,
                                .flapA = 0.16f,
                                .glideA = 0.01f,
                                .flapChance = 0.12f,
                                .spread = 1.3f,
                                .life = 55,
                                .nMin = 3,
                                .nMax = 5,
                                .vee = true},
                               {.mesh = "W_BIRD",
                                .c1 = {0.13f, 0.12f, 0.12f},
                                .c2 = {0.05f, 0.05f, 0.06f},
                                .size = 2.9f,
                                .speed = 4.2f,
                                .altMin = 7,
                                .altMax = 11,
                                .flapF = 10,
                                .flapA = 0.13f,
                                .glideA = 0.015f,
                                .flapChance = 0.25f,
                                .spread = 0.9f,
                                .life = 40,
                                .nMin = 4,
                                .nMax = 7,
                                .vee = true},
                               {.mesh = "W_BIRD_SPARROW",
                                .c1 = {0.45f, 0.33f, 0.22f},
                                .c2 = {0.82f, 0.74f, 0.6f},
                                .size = 4.2f,
                                .speed = 6,
                                .altMin = 4.5f,
                                .altMax = 7,
                                .flapF = 18,
                                .flapA = 0.14f,
                                .glideA = 0.03f,
                                .flapChance = 0.8f,
                                .spread = 1.4f,
                                .life = 25,
                                .nMin = 6,
                                .nMax = 9}};

BirdModel Load(const Species& species) {
    const auto model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(species.mesh));
    const auto hasMesh = [](const ModelNode& node) { return node.mesh != nullptr; };
    // A model without a single mesh counts as missing and gives an empty BirdModel, so callers
    // must be ready for a null mesh and material.
    if (!model || std::ranges::none_of(model->nodes, hasMesh)) {
        return {};
    }
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DBird"), "LIFE_" + std::string(species.mesh));
    material->SetMainColor(species.c1);
    material->SetColor("_Color2", species.c2);
    material->SetFloat("_Detail", species.mesh == "W_BIRD_CRANE" ? 1 : 0);
    // The first node with a mesh supplies the whole bird, and meshes on later nodes are not used.
    // The search cannot fail here, as the test above has found at least one.
    return {.mesh = std::ranges::find_if(model->nodes, hasMesh)->mesh, .material = material};
}

}  // namespace

const Species& ChooseSpecies(float draw) {
    const std::string wanted = Unicode::ToUpper(OnlyBird());
    // Matching by ending keeps the kinds apart: "bird" becomes "BIRD", which ends "W_BIRD" but
    // neither of the longer names.
    const auto isWanted = [&](const Species& one) { return one.mesh.ends_with(wanted); };
    if (const auto* const found = std::ranges::find_if(SPECIES, isWanted);
        !wanted.empty() && found != std::end(SPECIES)) {
        return *found;
    }
    const WeatherLook& weather = worldWeather;
    const bool isDusk = weather.Active && weather.Now == WeatherKind::DUSK;
    // Rain brings cranes whatever the draw. Otherwise, for an even draw from 0 to 1, cranes get
    // 28%, birds 37% and sparrows 35%. Dusk raises cranes to 45% at the cost of birds, which keep
    // 20%: a draw of 0.4 is a crane at dusk and a bird at other times.
    if (weather.Raining || draw < (isDusk ? 0.45f : 0.28f)) {
        return SPECIES[0];
    }
    return SPECIES[draw < 0.65f ? 1 : 2];
}

const BirdModel& ModelOf(const Species& species) {
    static std::map<std::string_view, BirdModel> models;
    BirdModel& model = models[species.mesh];
    // An entry without a mesh is loaded again on the next call, so a failure is not kept for good.
    if (!model.mesh) {
        model = Load(species);
    }
    return model;
}

}  // namespace Orvessa::Keepwright
