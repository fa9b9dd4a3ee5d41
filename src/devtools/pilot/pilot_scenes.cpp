/*
 * Defines two benchmark scenes that differ only in their label and their rows of scenery. Both go
 * through the same Build, which lays out the ground and the rows, then adds light and camera, and
 * at last a director that gets the four figures and the camera in its plan. A model that does not
 * load is left out, and the rest of the scene still stands.
 */
#include "devtools/pilot/pilot_scenes.hpp"

#include <algorithm>

#include "devtools/pilot/pilot_director.hpp"
#include "engine/audio/audio_listener.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/model.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/scenes.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Part of the scenery, of which copies stand in a row.
struct Row {
    const char* model;
    Vec3 first;
    // Added once for each copy after the first: the banyans start at z = -15 and step by 5, so
    // they stand at -15, -10, -5 and 0.
    Vec3 step;
    int count = 1;
    float scale = 1;
    float turn = 0;  ///< degrees
};

constexpr Row kMeadow[] = {
    {"ZARN_W3DKIT/VEG/W_TREE_BANYAN_A", {-7, 0, -15}, {0, 0, 5}, 4},
    {"ZARN_W3DKIT/VEG/W_TREE_ARECA_A", {7, 0, -14}, {0, 0, 2.5f}, 7},
    {"ZARN_W3DKIT/VEG/W_BAMBOO_A", {-4, 0, 3}, {2.2f, 0, 0}, 6},
    {"ZARN_W3DKIT/VEG/W_SHRUB_A", {3, 0, -12}, {0, 0, 3}, 4},
};

constexpr Row kVillage[] = {
    {"ZARN_W3DKIT/W_HOUSE_L8", {-6, 0, -14}, {0, 0, 5}, 4, 1, 90},
    {"ZARN_W3DKIT/W_GRANARY_L4", {8, 0, -14}, {0, 0, 5}, 3, 1, -90},
    {"ZARN_W3DKIT/W_HALL_L8", {1, 0, 5}, {0, 0, 0}, 1, 1, 180},
    {"ZARN_W3DKIT/P_BARRELS", {4, 0, -12}, {0, 0, 4}, 3},
};

Handle<Node> Place(const char* path, Vec3 at, float scale, float turn) {
    const auto model = ZARN_Res::Load<Model>(path);
    if (!model) {
        return {};
    }
    const Handle<Node> node = model->Instantiate();
    node->SetPosition(at);
    node->SetLocalScale(scale);
    node->SetRotation(Euler(0, turn, 0));
    return node;
}

void AddGround() {
    constexpr Color kGrass{0.42f, 0.52f, 0.26f, 1};
    constexpr float kSide = 120;
    const auto ground = Node::Create("Ground")->Add<MeshRenderer>(
        Primitives::Quad(), std::make_shared<Material>(ZARN_Res::Load<Shader>("Engine/Lit")));
    ground->color = kGrass;
    // The quad stands upright until this quarter turn about x lays it flat.
    ground->GetNode()->SetRotation(Euler(90, 0, 0));
    ground->GetNode()->SetLocalScale(kSide);
}

PilotActor AddActor(const std::string& kind, Vec3 at) {
    constexpr float kScale = 1.8f;
    const std::string path = "ZARN_3D/NPC/NPC_" + kind;
    const auto model = ZARN_Res::Load<Model>(path);
    if (!model) {
        return {};
    }
    const auto clip = [&](std::string_view name) {
        // Looks the clip up by its exact name; a model without it yields null, and the actor is
        // still made.
        const auto found = std::ranges::find(model->clips, name, &Asset::Name);
        return found == model->clips.end() ? nullptr : *found;
    };
    return {Place(path.c_str(), at, kScale, 0), {.move = clip("WALK"), .attack = clip("ATTACK")}};
}

void Build(const std::string& label, std::span<const Row> scenery) {
    AddGround();
    for (const Row& row : scenery) {
        for (int i = 0; i < row.count; ++i) {
            Place(row.model, row.first + row.step * static_cast<float>(i), row.scale, row.turn);
        }
    }
    AddDirectionalLight(
        "Sun", {}, {.color = {1, 0.95f, 0.85f}, .angles = {50, -30, 0}, .shadowStrength = 0.6f});
    const Handle<Node> node = Node::Create("Main Camera");
    node->Add<AudioListener>();
    const auto camera = node->Add<Camera>();
    camera->isMain = true;
    camera->background = {0.62f, 0.75f, 0.85f, 1};
    // Created after the camera, whose handle goes into the plan. Soldier and bandit stand 1.2
    // units apart, to the side of the hero, who starts at z = -13.
    Node::Create("Pilot")->Add<ZARN_PilotDirector>(
        ZARN_PilotDirector::Plan{.sceneLabel = label,
                                 .hero = AddActor("DAITUONG", {1.2f, 0, -13}),
                                 .soldier = AddActor("SOLDIER", {-1.6f, 0, -6}),
                                 .bandit = AddActor("BANDIT", {-0.4f, 0, -6}),
                                 .archer = AddActor("ARCHER", {-2.5f, 0, -10}),
                                 .cam = camera,
                                 .ambient = {.sky = {0.45f, 0.48f, 0.52f, 1},
                                             .equator = {0.32f, 0.32f, 0.3f, 1},
                                             .ground = {0.18f, 0.17f, 0.14f, 1}}});
}

}  // namespace

void DefinePilotScenes(int first) {
    // The scenes take two indices in a row: if `first` is 7, the village is 8. The lambdas need no
    // capture, as the row tables have static storage.
    Scenes::Define(first, "PilotMeadow", [] { Build("MEADOW", kMeadow); });
    Scenes::Define(first + 1, "PilotVillage", [] { Build("VILLAGE", kVillage); });
}

}  // namespace Orvessa::Keepwright
