/*
 * Turns the words of a command line into `Options`, taking them as pairs of a name and a value.
 * The first pair that cannot be used ends the parse with an exception.
 */
#include "server/frame/options.hpp"

#include <cmath>
#include <stdexcept>

#include <fmt/format.h>

#include "core/parse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kHighestPort = 65535;

/// False for an option that does not exist, and for a value that it cannot take.
bool Apply(Options& options, const std::string& name, const std::string& value) {
    if (name == "--port") {
        // Without a parsed number the port becomes -1, which the range check refuses.
        options.port = Parse::Int(value).value_or(-1);
        return options.port >= 0 && options.port <= kHighestPort;
    }
    if (name == "--clock-rate") {
        options.clockRate = Parse::Double(value).value_or(0.0);
        // Infinity is above 0 and needs its own check; NaN already fails the comparison.
        return options.clockRate > 0.0 && std::isfinite(options.clockRate);
    }
    if (name == "--db") {
        options.database = value;
        return true;
    }
    if (name == "--seed") {
        options.seeds.push_back(value);
        return true;
    }
    return false;
}

}  // namespace

Options ParseOptions(std::span<const std::string> words) {
    Options options;
    for (std::size_t i = 0; i < words.size(); i += 2) {
        // A last name without a value gets an empty one and is refused: `--port 80 --db` throws at
        // `--db`.
        const std::string value = i + 1 < words.size() ? words[i + 1] : "";
        if (value.empty() || !Apply(options, words[i], value)) {
            throw std::invalid_argument(fmt::format("cannot use: {} {}", words[i], value));
        }
    }
    if (options.database.empty()) {
        throw std::invalid_argument("--db is needed");
    }
    return options;
}

}  // namespace Orvessa::Keepwright::Server
