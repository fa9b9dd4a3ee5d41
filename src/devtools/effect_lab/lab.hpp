// What every program of the effect lab works with.
#pragma once

#include "devtools/effect_lab/lab_recorder.hpp"
#include "devtools/effect_lab/lab_stage.hpp"

namespace Orvessa::Keepwright {

struct Lab {
    /// `owner` runs the steps, and its node holds the stage.
    Lab(Component& owner, std::filesystem::path folder, LabLog opened)
        : owner(owner),
          outDir(std::move(folder)),
          log(std::move(opened)),
          stage(owner.GetNode(), log),
          recorder(stage.Cam(), outDir / "frames", log) {}
    Lab(const Lab&) = delete;
    Lab& operator=(const Lab&) = delete;

    Component& owner;
    const std::filesystem::path outDir;
    LabLog log;
    LabStage stage;
    LabRecorder recorder;
};

/// Those whom the lab stages.
namespace LabCast {
inline constexpr std::string_view kSabreHero = "VYP:a11:h11:w7";
inline constexpr std::string_view kPalmHero = "VYP:a11:h11:w0";
inline constexpr std::string_view kSwordHero = "VYP:a11:h11:w1";
inline constexpr std::string_view kGeneral = "VYP:a14:h14:w7";
inline constexpr std::string_view kSwordsman = "TEMP_TROOP_DAO_01";
inline constexpr std::string_view kArcher = "TEMP_TROOP_ARCHER_01";
}  // namespace LabCast

}  // namespace Orvessa::Keepwright
