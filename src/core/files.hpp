#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "core/bytes.hpp"

/// Whole files at a time. Failures are results, not exceptions.
namespace Orvessa::Files {

enum class Access { Everyone, OwnerOnly };

std::optional<Bytes> Read(const std::filesystem::path& path);
std::optional<std::string> ReadText(const std::filesystem::path& path);

/// Makes the folders on the way and replaces the file in one step: a reader, or the next run
/// after a kill, finds the old file or the new one.
[[nodiscard]] bool Write(const std::filesystem::path& path, ByteView bytes,
                         Access access = Access::Everyone);
[[nodiscard]] bool WriteText(const std::filesystem::path& path, std::string_view text,
                             Access access = Access::Everyone);

/// `text` as the name of one file: whatever it holds, it stays in its folder.
std::string SafeName(std::string_view text);

}  // namespace Orvessa::Files
