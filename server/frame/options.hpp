// The server's command line.
#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Orvessa::Keepwright::Server {

inline constexpr std::string_view kUsage =
    "usage: keepwright-server --db FILE [--port N] [--clock-rate N] [--seed NAME]...";

struct Options {
    int port = 5555;  ///< 0 takes any free one
    std::filesystem::path database;
    std::filesystem::path tables;  ///< the folder of the JSON tables
    double clockRate = 1.0;
    std::vector<std::string> seeds;
};

/// Throws `std::invalid_argument`, with a sentence for the user.
Options ParseOptions(std::span<const std::string> words);

}  // namespace Orvessa::Keepwright::Server
