#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/signal.hpp"

namespace Orvessa {

/// The running program as the game sees it: its words, life and pace. `RunProgram` drives it.
class Application {
public:
    static constexpr std::string_view kName = "Keepwright";
    static std::string_view Version();

    /// The command line, with the program's own path first.
    static const std::vector<std::string>& Arguments();
    static void SetArguments(std::vector<std::string> words);

    /// Ends the program after this frame. A failing code is never replaced by a later one.
    static void Quit(int exitCode = 0);
    static bool IsQuitting();
    static int ExitCode();

    /// The window and tests set these; each change raises its signal.
    static bool HasFocus();
    static void SetFocus(bool focused);
    /// Minimised, or in a phone's background. Frames go on, slowly, so that a session stays alive.
    static bool IsPaused();
    static void SetPaused(bool paused);

    /// Frames a second at most. 0 leaves the pace to the display; below 0, and without the sync,
    /// frames take as long as their work.
    static inline int targetFrameRate = 0;
    static inline bool verticalSync = true;
    /// Stops the display from dimming.
    static inline bool keepScreenAwake = false;

    /// Once each: before the first scene is built, after it is, and after the last frame.
    static inline Signal<> starting;
    static inline Signal<> started;
    static inline Signal<> quitting;

    static inline Signal<bool> focusChanged;
    static inline Signal<bool> pauseChanged;
    static inline Signal<> lowMemory;
};

}  // namespace Orvessa
