/*
 * Settles where a run's films go and collects a line for each shot in the run's `shotCsv`, which
 * `FlushShots` saves beside them.
 */
#include "autopilot/recording/shot_log.hpp"

#include "core/files.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The folder of the films.
constexpr TextOption FilmFolder{"-zarnrecdir"};

}  // namespace

std::filesystem::path RecDir(const Autopilot& run) {
    const std::string chosen = FilmFolder();
    return chosen.empty() ? run.outDir / "rec" : std::filesystem::path(chosen);
}

std::filesystem::path FilmFile(const Autopilot& run, std::string_view name) {
    return RecDir(run) / (Files::SafeName(name) + ".mkv");
}

void ShotLog(Autopilot& run, std::string_view file, float t, std::string_view kind, float zoom) {
    // The name goes through `SafeName` as in `FilmFile`, so that the row and the film's file
    // agree.
    run.shotCsv += fmt::format("{},{},{},{}\n", Files::SafeName(file), Format::Number(t, "0.00"),
                               kind, Format::Number(zoom, "0.00"));
}

void FlushShots(const Autopilot& run, std::string_view tag) {
    const std::string name = Files::SafeName(fmt::format("shots_{}.csv", tag));
    // The rows stay in `shotCsv`, so a later call passes them on again along with the new ones. A
    // false result is only logged, and the caller does not learn of it.
    if (!Files::WriteText(RecDir(run) / name, run.shotCsv)) {
        Log::Error("[CONTENT] khong ghi duoc shots csv ({}) — Web / Android khong co duong dan PC",
                   name);
    }
}

}  // namespace Orvessa::Keepwright
