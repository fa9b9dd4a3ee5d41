// Where the generator's files go.
#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <string_view>

#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content {

/// Where a family writes its files. Safe on any thread.
class Output {
public:
    explicit Output(std::filesystem::path root) : root_(std::move(root)) {}

    /// `path` is the resource path with its extension. Throws when the file cannot be written,
    /// or was written before: two recipes for one path is a mistake in a table.
    void Write(const std::string& path, ByteView bytes);
    void WriteText(const std::string& path, std::string_view text) { Write(path, AsBytes(text)); }

    /// Every path written so far, sorted.
    const std::set<std::string>& Paths() const { return paths_; }

private:
    std::filesystem::path root_;
    std::mutex mutex_;
    std::set<std::string> paths_;
};

/// Runs `job(0)` to `job(count - 1)` on several cores, and passes on the first exception.
void ForEachInParallel(std::size_t count, const std::function<void(std::size_t)>& job);

/// A PNG file of pixels given as red, green, blue and straight alpha bytes, top row first.
Bytes PngOf(int width, int height, ByteView pixels);

}  // namespace Orvessa::Keepwright::Content
