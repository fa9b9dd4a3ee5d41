// Buildings on fire in a battle or a replay. See docs/home.md.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/signal.hpp"
#include "launch/option.hpp"
#include "world3d/city/site.hpp"
#include "world3d/fire/fire_audio.hpp"

namespace Orvessa::Keepwright {

/// A building as the fire sees it in one step.
struct BurningBuilding {
    /// Its shorter side, in metres.
    float Span() const { return metresPerCell * std::max(foot.ShortSide(), 1); }

    Handle<Node> model;
    Vec3 center{0.0f};
    std::string_view type;  ///< the model family
    CellRect foot{};
    float health = 1;     ///< 0..1
    Handle<Node> parent;  ///< of its flames
    int layer = 0;
    float metresPerCell = 1;
};

/// It only presents: a building's health is read, and never changed. Buildings are known by their
/// 3D models.
class ZARN_BuildingBurn {
public:
    using State = BurnState;
    using FireAudio = Keepwright::FireAudio;
    enum class Fuel { WOOD, PARTIAL, NONE };

    static constexpr float kTroopBurnSeconds = 1.5f;
    /// A troop's figure stands in a fire: it should flinch, and burn for `kTroopBurnSeconds`.
    static inline Signal<Handle<Node>> troopBurnt;

    /// Hits set buildings on fire.
    static constexpr OnUnlessZero On{"-zarnburn"};
    static Fuel FuelOf(std::string_view type);
    static bool IsWood(std::string_view type) { return FuelOf(type) == Fuel::WOOD; }
    /// Made when there is none. Set `lit` to start a fire.
    static State& Of(Handle<Node> building);
    static const std::map<Handle<Node>, State>& States();
    /// Chosen at the first read, and kept until `Reset`.
    static Vec3 Wind();

    // ---- For what strikes the town, at a point of the 2D world

    static void IgniteAt2D(Vec3 point, float radiusCells);
    static void DouseAt2D(Vec3 point, float radiusCells);
    static void ScorchAt2D(Vec3 point, float radiusCells);

    // ---- For the city

    /// One step, five times a second.
    static void Tick(const BurningBuilding& building);
    /// False when it was not burning, or is ash. `span` is in metres.
    static bool Douse(Handle<Node> building, Vec3 center, float span);
    /// Whether its ruin should look burnt.
    static bool Ash(Handle<Node> building);
    static void BurnTroops(Vec3 center, float radius);
    static void Reset();

    /// One looping flame; none without its sprite sheet.
    static Handle<ParticleSystem> Fire(Handle<Node> parent, int layer, Vec3 position, float size);
    static Handle<ParticleSystem> Torch(Handle<Node> parent, int layer, Vec3 position, float size) {
        return Fire(parent, layer, position, size);
    }

    // ---- For scenarios

    static int LitCount();
    static int VisibleFires(Handle<Node> building);
    static std::string DebugState();
    /// Once a frame: puts the focus out, if a scenario asked for that.
    static void TestTick();

    // Since the start; they also limit the logs.
    static inline int Ignitions = 0;
    static inline int Ashes = 0;
    static inline int Spreads = 0;
    static inline int Burns = 0;

    // In test mode only.
    static inline std::map<Handle<Node>, float> TestHp;  ///< stands in for the real health
    static inline bool NoSpread = false;

    // The first sound wooden building that caught fire: where, and when.
    static inline bool HasFocus = false;
    static inline Vec3 Focus3{0.0f};
    static inline float FocusT = 0;
};

}  // namespace Orvessa::Keepwright
