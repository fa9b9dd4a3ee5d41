#pragma once

#include <optional>

#include "base/pieces/battle_unit.hpp"
#include "devtools/rig_test/mzr_test_kit.hpp"
#include "engine/render/frame_series.hpp"

namespace Orvessa::Keepwright {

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
