#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/platform_facts.hpp"

/// Lists of launch words: how they are searched, and where they come from besides the command line.
namespace Orvessa::Keepwright {

using Words = std::vector<std::string>;

/// The word after the first, or the last, occurrence of `key` that has a word after it.
std::optional<std::string> WordAfterFirst(const Words& words, std::string_view key);
std::optional<std::string> WordAfterLast(const Words& words, std::string_view key);

/// The words of a web address's `zarn=` parameter: "?zarn=-zarnnpc3d+0" gives two.
Words WordsOfPageAddress(std::string_view address);

/// The words of an arguments file. A tab does not part words.
Words WordsOfArgumentsFile(std::string_view text);

/// A web build's address words, or the file `zarn_args.txt` of an Android test build.
Words WordsOfPlatform(const PlatformFacts& platform, const std::filesystem::path& dataFolder);

}  // namespace Orvessa::Keepwright
