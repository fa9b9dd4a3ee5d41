// What the scenario driver and the account driver share: a phase, its files and its verdict.
#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include <fmt/format.h>

#include "core/clock.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// While it lives, a clock that runs fast has this rate instead. Any other is left alone.
class SlowedClock {
public:
    explicit SlowedClock(double rate) { Clock::SetRate(before_ > 1 ? rate : before_); }
    ~SlowedClock() { Clock::SetRate(before_); }
    SlowedClock(const SlowedClock&) = delete;
    SlowedClock& operator=(const SlowedClock&) = delete;

private:
    const double before_ = Clock::Rate();
};

/// Plays one phase, and ends the process.
class Driver : public Component {
public:
    /// Thrown to end a phase early, from any depth. The verdict follows.
    struct Stop {};

    /// The phases of the account driver begin so.
    static constexpr std::string_view kAccountPrefix = "auth_";

    /// Only in test mode; otherwise empty.
    static std::string ChosenPhase();
    /// The game scene holds a synced town, whatever covers it.
    static bool InGame();
    /// A limit on something that has to happen, as seconds of the game's clock. A faster clock
    /// does not make the machine any faster, so the limit grows with its rate.
    static float Patience(float seconds);

    /// A line of the run log and of the program's log.
    template <class... Args>
    void L(fmt::format_string<Args...> pattern, Args&&... args) {
        Write(fmt::vformat(pattern, fmt::make_format_args(args...)));
    }
    /// Logs why the run has failed; the phase goes on.
    template <class... Args>
    void Fail(fmt::format_string<Args...> pattern, Args&&... args) {
        failed = true;
        Write(fmt::vformat(pattern, fmt::make_format_args(args...)));
    }
    /// Logs why the run has failed, and ends the phase.
    template <class... Args>
    [[noreturn]] void Abort(fmt::format_string<Args...> pattern, Args&&... args) {
        Fail(pattern, std::forward<Args>(args)...);
        throw Stop();
    }

    /// An option that has to be a number: anything else aborts the phase.
    float NumberOption(std::string_view key, float fallback);

    /// A file or folder in the output folder. Whatever `name` holds, it stays one name.
    std::filesystem::path PathFor(std::string_view name) const;
    /// Saves the last frame, as PNG or JPEG by the file's ending. A failure aborts the phase.
    void Capture(const std::filesystem::path& file);
    /// Saves the last frame, or another picture, as the next of a series.
    void Capture(FrameSeries& series);
    void Capture(FrameSeries& series, const std::function<Bitmap()>& makePicture);
    /// Saves a table or a log in place of any older one. A failure aborts the phase.
    void Save(const std::filesystem::path& file, std::string_view text);

    /// Logs the verdict and starts quitting. The driver does it when the phase returns.
    void Finish();

    const std::string phase;
    std::filesystem::path outDir;
    bool failed = false;  ///< never cleared

protected:
    explicit Driver(std::string name) : phase(std::move(name)) {}

    /// The phase from start to end. False leaves the verdict to the phase itself.
    virtual StepsOf<bool> Play() = 0;
    /// What the program's log gets for a text, which the run log has as `stamped`.
    virtual std::string Echo(std::string_view text, std::string_view stamped) const = 0;
    /// Between the verdict and the end of the process.
    virtual Steps Linger() = 0;

private:
    void Start() final { Run(PlayToVerdict()); }
    Steps PlayToVerdict();
    /// Plays the phase, whatever it throws or leaves behind.
    StepsOf<bool> PlayGuarded();
    Steps QuitSoon();
    void OpenLog();
    void Write(std::string_view text);

    std::ofstream log;
    bool finished_ = false;
};

}  // namespace Orvessa::Keepwright
