/*
 * Saves series of screenshots of effects as JPEG files, for which a folder must be given at
 * launch. Both entry points take a number from NextSeries, which limits the series per effect
 * name, and then run a coroutine on the ParticleBridge that waits for the ends of frames and
 * writes the pictures. The file names carry the effect, series, shot and screen position.
 */
#include "skills/particles/effect_shots.hpp"

#include <filesystem>
#include <map>

#include "core/log.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "launch/option.hpp"
#include "skills/particles/blow_effects.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption ShotFolder{"-zarnefkncshot"};

/// How many series of each effect were taken.
std::map<std::string, int, std::less<>> shots;

/// The number of an effect's next series, unless it has had so many.
std::optional<int> NextSeries(std::string_view name, int most) {
    // A new name starts at 0 and a known one keeps its count. The old value is returned, so a
    // limit of 4 gives the numbers 0 to 3 and then nothing.
    int& taken = shots.try_emplace(std::string(name)).first->second;
    return taken < most ? std::optional(taken++) : std::nullopt;
}

/// Where a series goes: the folder, and the parts of its file names around the shot's own.
struct SeriesFiles {
    // Name "SK24_HIT", series 0 and shot "s003" at (640, 360) give
    // "SK24_HIT_0_s003_x640_y360.jpg".
    SeriesFiles(std::string_view name, int series, Vec2 screen)
        : folder(ShotFolder()),
          start(fmt::format("{}_{}_", name, series)),
          end(fmt::format("_x{}_y{}.jpg", RoundToInt(screen.x), RoundToInt(screen.y))) {}

    /// False when the picture cannot be written, which is logged.
    bool Take(const std::string& shot, int quality) const {
        // The error code keeps a failure from throwing, and a folder that already exists is not
        // one. After a failure no capture is tried.
        std::error_code failure;
        std::filesystem::create_directories(folder, failure);
        const bool saved =
            !failure && Graphics::CaptureScreen().Save(folder / (start + shot + end), quality);
        if (!saved) {
            Log::Warning("[ZARN_VFXSHOT] khong ghi duoc {}{}", start, shot);
        }
        return saved;
    }

    std::filesystem::path folder;
    std::string start;
    std::string end;
};

// Takes the files by value, because the coroutine outlives the call that started it. It waits
// before the first shot too: `every` = 3 captures after 3, 6 and 9 frames. The first failed write
// ends the series.
Steps TakeSeries(SeriesFiles files, int count, int every) {
    constexpr int kQuality = 88;
    for (int shot = 0; shot < count; ++shot) {
        for (int frame = 0; frame < every; ++frame) {
            co_await EndOfFrame();
        }
        if (!files.Take(fmt::format("s{:03}", shot), kQuality)) {
            co_return;
        }
    }
}

Steps TakeMoments(SeriesFiles files) {
    constexpr int kQuality = 90;
    int frame = 0;
    for (const int wanted : {2, 5, 9, 14}) {
        // `frame` carries over between shots, so the waits are 2, 3, 4 and 5 frames.
        for (; frame < wanted; ++frame) {
            co_await EndOfFrame();
        }
        if (!files.Take(fmt::format("f{:02}", wanted), kQuality)) {
            co_return;
        }
    }
}

}  // namespace

void EffectShots::ShotSeq(const EffectHooks::ShotSeq& series) {
    // The folder is checked first, so calls without one do not use up a series number.
    const std::optional<int> number =
        ShotFolder().empty() ? std::nullopt : NextSeries(series.name, series.maxPer);
    if (!number) {
        return;
    }
    const Handle<Camera> camera = Camera::Main();
    // Without a camera the position in the file names is 0, 0.
    const Vec2 screen = camera ? camera->WorldToScreen(series.at) : Vec3(0.0f);
    Log::Info("[ZARN_VFXSHOT] {} #{} screen={},{}", series.name, *number, RoundToInt(screen.x),
              RoundToInt(screen.y));
    ParticleBridge::Ensure().Run(
        TakeSeries({series.name, *number, screen}, series.count, series.every));
}

void EffectShots::ShotAfter(const std::string& name, Vec2 screen) {
    constexpr int kMostSeries = 4;
    if (ShotFolder().empty()) {
        return;
    }
    if (const std::optional<int> number = NextSeries(name, kMostSeries)) {
        ParticleBridge::Ensure().Run(TakeMoments({name, *number, screen}));
    }
}

}  // namespace Orvessa::Keepwright
