#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/platform/screen.hpp"

namespace Orvessa {

/// An unknown option or a bad value. The message is one line.
class OptionError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The options that begin with "--". Every other word on the command line is the game's.
struct PlatformOptions {
    bool headless = false;
    int width = Screen::kDefaultWidth;
    int height = Screen::kDefaultHeight;
    bool hasSize = false;                 ///< asked for, and not the default one
    std::filesystem::path dataFolder;     ///< empty: the user's
    std::filesystem::path contentFolder;  ///< empty: the program's
    bool drawOnDemand = false;
    double clockRate = 1;
    float frameStep = 0;              ///< seconds of game time a frame; 0 follows the clock
    int seriesEvery = 1;              ///< of a series of pictures, only each so-many-th is saved
    std::optional<double> quitAfter;  ///< seconds on the game's clock, from the first frame
    std::filesystem::path screenshot;
    bool help = false;
    bool version = false;

    /// Reads a command line. Throws `OptionError`.
    static PlatformOptions Parse(std::span<const std::string> words);

    /// What `--help` prints.
    static std::string Usage();
};

}  // namespace Orvessa
