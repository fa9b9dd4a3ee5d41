// The offline prototype of the war: a field with the player's own town on every plot, and 120
// squads that march and fight. `-zarnkharu 1` opens it once the town is there; Escape leads back.
#pragma once

#include <memory>
#include <optional>
#include <set>

#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_KvTerrain;

class ZARN_KharuProto final : public Component {
public:
    static inline Handle<ZARN_KharuProto> I;  ///< while it is open

    ZARN_KharuProto();
    ~ZARN_KharuProto() override;

    /// Waits for the town and opens it, if the launch option asks for it.
    static void Boot();
    /// Opens it, unless it is open.
    static Handle<ZARN_KharuProto> Open();
    /// Everything is as it was before.
    void Close();

    bool Manual = true;  ///< a person steers the camera

    // ---- For the autopilot. Places are metres on the field.

    struct Built {
        float buildSec = 0;
        int objCount = 0;
        int totalTris = 0;
        int wallPieces = 0;
        int gateCount = 0;
        int rockCount = 0;
        int treeCount = 0;
        int menCount = 0;
    };
    const Built& Counts() const;
    const std::string& ArmyLog() const;
    const ZARN_KvTerrain& T() const;

    void View(Vec3 focus, float height, float yaw);
    void GoHome();
    void ShowBigMap(bool on);
    /// Of the kind that the player has owned for the shortest time.
    void Buy();
    int MineCount() const;
    /// The places that the player's squads take.
    int Used() const;
    Vec3 SelPos() const;
    void OrderSelected(Vec3 place);
    Vec3 StageFight();
    bool HasStagedFight() const;
    /// "trees", "rocks", "terrain", "bases" or "squads".
    void SetGroup(std::string_view group, bool on);

    struct Visible {
        int tris = 0;
        int rends = 0;
    };
    Visible VisibleStats() const;

private:
    struct Parts;

    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;
    /// After the town has chosen its cameras.
    int ExecutionOrder() const override { return 1000; }
    void HideTheGame();
    void TakeTaps();
    /// Looks at a place on the field, from no higher than lets it be seen well.
    void ComeDownTo(Vec3 place);

    std::unique_ptr<Parts> parts_;
    std::set<Handle<Component>> hidden_;  ///< the game's cameras, lights and canvases
    std::optional<Vec2> pressedAt_;       ///< on the field, and not yet dragged
    float oldLodBias_ = 1;
};

}  // namespace Orvessa::Keepwright
