#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/battle_pieces.hpp"
#include "data/record.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// One picture of a template, with its middle so far above the ground.
struct KitPicture {
    std::string name{};
    std::string path{};
    float width = 0;  ///< in world units; the picture's own when 0
    float height = 0;
};
RECORD(KitPicture, name, path, width, height);

using KitTemplate = std::vector<KitPicture>;

/// What the general's rig test puts on its stage.
struct ZARN_MzrTestKit {
    KitTemplate soldier{};  ///< becomes the general
    KitTemplate targetTower{};
    KitTemplate sideBuilding{};
    KitTemplate mateUnit{};

    /// Nothing when the content has none.
    static std::optional<ZARN_MzrTestKit> Load();
};
RECORD(ZARN_MzrTestKit, soldier, targetTower, sideBuilding, mateUnit);

/// A new node at that place, with the template's pictures below it.
Handle<Node> Instantiate(const KitTemplate& pattern, Vec3 at);

/// A new node that is part of the scenery, sorted so. Of its pictures one facing stays, the first
/// that has a number for a name, and what belongs to neither, but nothing that lies on the ground.
Handle<Node> Prop(const KitTemplate& pattern, Vec3 at, int order);

/// Plays the general's rig by itself, to compare it between builds: he walks across a stage and
/// strikes a tower three times. Every frame is saved, with a table of where his foot and his sword
/// are. Then the program ends.
class ZARN_MzrRigTest : public Component {
public:
    static constexpr int FPS = 60;              ///< frames for each second of the game's time
    static constexpr float WALK_SPEED = 1.68f;  ///< world units a second

    /// Begins the test, if it is asked for.
    static void Boot();

private:
    void Start() override { Run(Play()); }
    /// The whole test.
    Steps Play();

    static Steps AwaitTown();
    static Steps MeasureFrames();
    static void Quiet();
    void SetStage(const ZARN_MzrTestKit& kit);
    void AddGeneral(const KitTemplate& pattern);
    void FindBones();
    static void PlaceCamera();

    Steps Walk();
    Steps Strike(int time);
    /// So many seconds of the game's time.
    Steps Phase(float seconds);
    /// One frame of the film and of the table.
    Steps Cap();
    void SaveTrace() const;

    std::optional<FrameSeries> film_;
    Handle<BattleUnit> hero;
    Handle<Node> tFoot;
    Handle<Node> tSword;
    Handle<Node> tRoot;
    std::string trace;  ///< a row for each frame: its number, then both places seen from the root
};

}  // namespace Orvessa::Keepwright
