/*
 * Reads the "--" options of the command line with one table, `kOptions`, which also makes the help
 * text. `PlatformOptions::Parse` looks each such word up, takes the next word as its value where
 * the table asks for one, and calls the row's reader. A reader stores the value and then tells
 * whether it is acceptable; on false `Parse` throws, so a half-filled result does not reach the
 * caller.
 */
#include "engine/platform/platform_options.hpp"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa {
namespace {

constexpr int kLongestSide = 8192;
constexpr double kFastestClock = 1000;

// "1280x720" splits into two sides; "1280" and "1280x720x2" are refused before anything is stored.
// A side that is no number becomes 0, which the range check refuses.
bool ReadSize(PlatformOptions& options, const std::string& value) {
    const std::vector<std::string> sides = Strings::Split(value, 'x');
    if (sides.size() != 2) {
        return false;
    }
    options.width = Parse::Int(sides[0]).value_or(0);
    options.height = Parse::Int(sides[1]).value_or(0);
    options.hasSize = true;
    return std::min(options.width, options.height) > 0 &&
           std::max(options.width, options.height) <= kLongestSide;
}

bool ReadDraw(PlatformOptions& options, const std::string& value) {
    options.drawOnDemand = value == "on-demand";
    // "always" leaves the flag false and is still a good value; other words are refused.
    return options.drawOnDemand || value == "always";
}

bool ReadClockRate(PlatformOptions& options, const std::string& value) {
    options.clockRate = Parse::Double(value).value_or(0);
    // Written so that a NaN is refused too: no such comparison with it holds.
    return options.clockRate > 0 && options.clockRate <= kFastestClock;
}

bool ReadFrameStep(PlatformOptions& options, const std::string& value) {
    options.frameStep = Parse::Float(value).value_or(0);
    return options.frameStep > 0 && options.frameStep <= 1;
}

bool ReadSeriesEvery(PlatformOptions& options, const std::string& value) {
    options.seriesEvery = Parse::Int(value).value_or(0);
    return options.seriesEvery > 0;
}

bool ReadQuitAfter(PlatformOptions& options, const std::string& value) {
    options.quitAfter = Parse::Double(value);
    // 0 is allowed here, and differs from an absent option, which leaves the optional empty.
    return options.quitAfter && *options.quitAfter >= 0;
}

// One instance for each flag in the table, since `Option::read` is a plain function pointer and
// cannot carry the member along.
template <bool PlatformOptions::* kFlag>
bool ReadFlag(PlatformOptions& options, const std::string&) {
    options.*kFlag = true;
    return true;
}

template <std::filesystem::path PlatformOptions::* kPath>
bool ReadPath(PlatformOptions& options, const std::string& value) {
    options.*kPath = value;
    return !value.empty();
}

struct Option {
    std::string_view name;
    std::string_view value;  ///< how its value is written; empty for a flag
    std::string_view meaning;
    bool (*read)(PlatformOptions&, const std::string& value);  ///< false for a bad value
};

// The limits named in these texts repeat those of the readers and must change with them.
constexpr auto kOptions = std::to_array<Option>({
    {"--headless", "", "no window and no sound device; draws off screen",
     &ReadFlag<&PlatformOptions::headless>},
    {"--size", "WxH", "size of the window, at most 8192 a side", &ReadSize},
    {"--data-dir", "DIR", "where preferences, the log and downloads are kept",
     &ReadPath<&PlatformOptions::dataFolder>},
    {"--content-dir", "DIR", "where art, sound and tables are read from",
     &ReadPath<&PlatformOptions::contentFolder>},
    {"--draw", "always|on-demand", "on-demand makes pixels only for a capture", &ReadDraw},
    {"--clock-rate", "N", "runs every clock N times as fast, above 0 and up to 1000",
     &ReadClockRate},
    {"--frame-step", "SECONDS", "game time advances by exactly this much a frame, at most 1",
     &ReadFrameStep},
    {"--series-every", "N", "draws and saves only each Nth frame of a series of pictures",
     &ReadSeriesEvery},
    {"--quit-after", "SECONDS", "quits by itself after that long", &ReadQuitAfter},
    {"--screenshot", "FILE", "saves the last frame as a picture",
     &ReadPath<&PlatformOptions::screenshot>},
    {"--help", "", "prints this text", &ReadFlag<&PlatformOptions::help>},
    {"--version", "", "prints the version", &ReadFlag<&PlatformOptions::version>},
});

const Option& FindOption(const std::string& name) {
    // The whole word must match, so "--size=800x600" is an unknown option.
    const auto* option = std::ranges::find(kOptions, name, &Option::name);
    if (option == kOptions.end()) {
        throw OptionError(fmt::format("unknown option {}; --help lists the options", name));
    }
    return *option;
}

}  // namespace

PlatformOptions PlatformOptions::Parse(std::span<const std::string> words) {
    PlatformOptions options;
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (!word->starts_with("--")) {
            continue;
        }
        const Option& option = FindOption(*word);
        const bool takesValue = !option.value.empty();
        if (takesValue) {
            ++word;
        }
        // The end is tested first, as `*word` may not be read there. "--size --headless" is a
        // missing value, while "-5" goes on to the reader.
        if (takesValue && (word == words.end() || word->starts_with("--"))) {
            throw OptionError(fmt::format("{} needs a value: {}", option.name, option.value));
        }
        // For a flag `*word` is still its own name, which `ReadFlag` ignores. A repeated option
        // overwrites the earlier value.
        if (!option.read(options, *word)) {
            throw OptionError(fmt::format("bad value '{}' for {} {}: {}", *word, option.name,
                                          option.value, option.meaning));
        }
    }
    return options;
}

std::string PlatformOptions::Usage() {
    std::string usage = "Usage: keepwright [OPTION]... [-zarnNAME VALUE]...\n\n";
    for (const Option& option : kOptions) {
        const std::string form = fmt::format("{} {}", option.name, option.value);
        // The longest form, "--draw always|on-demand", has 23 characters, so 25 keeps the column
        // straight.
        usage += fmt::format("  {:<25}{}\n", form, option.meaning);
    }
    return usage + "\nThe game's own options begin with -zarn; see docs/launch.md.\n";
}

}  // namespace Orvessa
