/*
 * Keeps the models, flags, rubble and health bars of a battle's structures in step with the match.
 * Furnish builds a standing model and a flag for each structure, and Draw compares the match's
 * `dead` with the one last shown and swaps model for rubble, or back, only when they differ. The
 * burst at the moment of a fall comes from the event instead, while Burn relights the ruins from
 * the match's state.
 */
#include "realtime/battlefield/scene/structures.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "stage/room.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Without the first model the second takes its place.
struct StructureLook {
    int kind = 0;
    const char* model = nullptr;
    float height = 0.0f;
    const char* standBy = nullptr;
    float standByHeight = 0.0f;
};
// The gate and the hall have no stand-by, so their own model is asked for even when the library
// lacks it.
constexpr StructureLook kLooks[] = {
    {BfCodes::BB_OUTER, "W_ARCHER_L8", 4.4f, "W_TOWER", 4.3f},
    {BfCodes::BB_GATE, "W_GATE_L8", 3.9f},
    {BfCodes::BB_INNER, "W_NOLON_L8", 4.0f, "W_TOWER", 4.0f},
    {BfCodes::BB_HALL, "W_HALL_L8", 5.4f},
};

/// The outer lanes' gates stand in the walls along the field.
bool IsSideGate(const BfB& structure) {
    constexpr int kMiddleLane = 1;
    return structure.kind == BfCodes::BB_GATE && structure.lane != kMiddleLane;
}

/// Structures look toward the enemy.
float YawOf(const BfB& structure) {
    if (IsSideGate(structure)) {
        return 0.0f;
    }
    return structure.team == 0 ? 90.0f : -90.0f;
}

}  // namespace

void MpBfStructures::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) {
        const BfB* structure = lab.Find<MpBattlefield>()->match.StructureOf(event.b);
        // Before the world is ready the burst is skipped; Draw still brings the rubble, as it goes
        // by the match and not by this event.
        if (event.type == BfCodes::BE_BDOWN && structure != nullptr && lab.worldReady) {
            ShowFall(*structure);
        }
    });
}

// ---- Standing

/// The villages of the war have their own houses.
void MpBfStructures::Furnish() {
    // Fresh entries count as standing, so a structure that had already fallen turns to rubble at
    // the next Draw. In a war the list stays empty, and with it Draw shows neither bars nor ruins.
    shown_.clear();
    if (!MpBattlefield::BfActive() || Stage::room.isWar) {
        return;
    }
    for (const auto& [id, structure] : lab.Find<MpBattlefield>()->match.bfB) {
        shown_[id].go = BfStructureModel(structure);
        const float aside = structure.team == 0 ? -1.0f : 1.0f;
        // The pole stands clear of the structure's radius, mirrored in x between the teams: with a
        // radius of 2 m it is 2.6 m along z and 1 m along x.
        const Vec3 pole = InRoom(structure.place) + Vec3(aside, 0.0f, structure.r + 0.6f);
        shown_[id].flag =
            AddBfFlag(lab.scene.root, {.at = lab.scene.G(pole),
                                       .height = structure.kind == BfCodes::BB_HALL ? 4.4f : 3.0f,
                                       .isOwn = structure.team == lab.link.myTeam});
    }
}

// An unknown kind gives an empty handle. Its flag is planted all the same, and SetStanding passes
// over the missing model.
Handle<Node> MpBfStructures::BfStructureModel(const BfB& structure) const {
    const auto* look = std::ranges::find(kLooks, structure.kind, &StructureLook::kind);
    if (look == std::end(kLooks)) {
        return {};
    }
    const bool needsStandBy = look->standBy != nullptr && !KitLibrary::HasKit(look->model);
    const Handle<Node> model =
        MpKit::BfKit(lab.scene.root, {.path = needsStandBy ? look->standBy : look->model,
                                      .height = needsStandBy ? look->standByHeight : look->height,
                                      .at = lab.scene.G(InRoom(structure.place)),
                                      .yaw = YawOf(structure)});
    if (model && structure.kind == BfCodes::BB_GATE) {
        constexpr float kGateLength = 13.5f;  // so that its doorway is as wide as the passage
        // The stretch must follow the wall the gate stands in: along x for a side gate, across the
        // field for the middle one.
        BfStretch(model, kGateLength, /*alongX=*/IsSideGate(structure));
    }
    if (model) {
        model->SetName(fmt::format("bf_{}_{}", BfBldName(structure), structure.team));
    }
    return model;
}

void MpBfStructures::ShowHealth(const BfB& structure) const {
    constexpr float kOver = 3.2f;  // metres above a small one
    // The bar goes by the same code that StructureOf takes, the id counted from CODE_BLD. A radius
    // of 2 m puts it 0.9 * 2 + 3.2 = 5 m up.
    lab.Find<MpOverheadBars>()->OBarAt({.code = BfCodes::CODE_BLD + structure.id,
                                        .at = InRoom(structure.place),
                                        .up = 0.9f * structure.r + kOver,
                                        .health = structure.Health(),
                                        .ally = structure.team == lab.link.myTeam,
                                        .rank = MpOverheadBars::Rank::Elite});
}

// ---- Fallen

void MpBfStructures::Draw(float /*dt*/) {
    for (auto& [id, shown] : shown_) {
        const BfB* structure = lab.Find<MpBattlefield>()->match.StructureOf(BfCodes::CODE_BLD + id);
        // Acting only on a change keeps one heap of rubble to a fall. A structure the match no
        // longer has keeps its last look, without a bar.
        if (structure != nullptr && structure->dead != shown.dead) {
            shown.dead = structure->dead;
            shown.dead ? BfStructureDown(*structure, shown) : BfStructureUp(shown);
        }
        if (structure != nullptr && !structure->dead) {
            ShowHealth(*structure);
        }
    }
    Burn();
}

// The parts are hidden and not destroyed, so that BfStructureUp can bring them back.
void MpBfStructures::Shown::SetStanding(bool isStanding) const {
    for (const Handle<Node>& part : {go, flag}) {
        if (part) {
            part->SetActive(isStanding);
        }
    }
}

void MpBfStructures::BfStructureDown(const BfB& structure, Shown& shown) const {
    constexpr float kLarger = 2.2f;
    const bool isLow = structure.kind == BfCodes::BB_GATE;  // one walks over what is left of it
    shown.SetStanding(false);
    // The yaw comes from the id, so heaps lie differently from one another, yet each lies the same
    // way whenever it is made.
    shown.rubble = MpKit::Kit(lab.scene.root, {.path = "ZARN_W3DKIT/P_ROCKS",
                                               .texture = "ZARN_W3DKIT/P_ROCKS_01_0",
                                               .height = isLow ? 0.3f : 0.9f,
                                               .at = lab.scene.G(InRoom(structure.place)),
                                               .yaw = 47.0f * static_cast<float>(structure.id)});
    if (shown.rubble) {
        // The factor is multiplied onto the scale the kit gave. A gate's heap is widened but not
        // raised, so it stays low enough to walk over.
        shown.rubble->SetLocalScale(shown.rubble->LocalScale() *
                                    Vec3(kLarger, isLow ? 1 : kLarger, kLarger));
    }
}

void MpBfStructures::BfStructureUp(Shown& shown) {
    shown.SetStanding(true);
    // The exchange empties the handle, so the entry holds no destroyed node and is ready for
    // another fall.
    Destroy(std::exchange(shown.rubble, {}));
}

void MpBfStructures::ShowFall(const BfB& structure) const {
    const Vec3 at = InRoom(structure.place);
    MpFx::Fire(lab, at + kUp * 0.5f, 2.4f, 6);
    ZARN_W3DFx::Smoke(lab.scene.WP(at + kUp), 9);
    MpFx::Dust(lab, at, 6);
    ZARN_Post::Flash({1, 0.8f, 0.5f, 0.25f}, 0.2f);
}

void MpBfStructures::Burn() {
    if (!burnT.IsDue(Time::Unscaled())) {
        return;
    }
    // Ruins without an entry in shown_ are passed over, which leaves a war's villages without
    // these fires. Smoke rises on about half of the rounds, so the ruins do not all look alike.
    for (const auto& [id, structure] : lab.Find<MpBattlefield>()->match.bfB) {
        if (!structure.dead || !shown_.contains(id)) {
            continue;
        }
        const Vec3 at = InRoom(structure.place);
        MpFx::Fire(lab, at + kUp * 0.3f, 1.4f, 2.6f);
        if (Random::Shared().Chance(0.5f)) {
            ZARN_W3DFx::Smoke(lab.scene.WP(at + kUp), 4);
        }
    }
}

}  // namespace Orvessa::Keepwright
