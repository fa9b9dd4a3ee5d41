/*
 * Reads files whole and replaces them by way of a draft. The text functions share the paths of the
 * byte ones. `Write` fills a draft beside the target and renames it only when all bytes are down
 * and the file has closed.
 */
#include "core/files.hpp"

#include <algorithm>
#include <fstream>

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

namespace Orvessa::Files {
namespace {

bool WriteAll(int file, ByteView bytes) {
    while (!bytes.empty()) {
        // A call may take fewer bytes than it is offered, so the loop goes on with the rest.
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written <= 0) {
            return false;
        }
        bytes = bytes.subspan(static_cast<std::size_t>(written));
    }
    return true;
}

template <class Buffer>
std::optional<Buffer> ReadWhole(const std::filesystem::path& path) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    if (error) {
        return std::nullopt;
    }
    Buffer bytes(size, 0);
    std::ifstream file(path, std::ios::binary);
    // A file that has shrunk since it was measured fails here. An empty one gives an empty buffer,
    // not nullopt.
    if (!file.read(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes))) {
        return std::nullopt;
    }
    return bytes;
}

}  // namespace

std::optional<Bytes> Read(const std::filesystem::path& path) {
    return ReadWhole<Bytes>(path);
}

std::optional<std::string> ReadText(const std::filesystem::path& path) {
    return ReadWhole<std::string>(path);
}

bool Write(const std::filesystem::path& path, ByteView bytes, Access access) {
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);

    // The thread's id keeps drafts of the same file apart. Lying in the same folder keeps the
    // rename within one file system.
    const std::string draft = fmt::format("{}.{}.new", path.string(), gettid());
    const mode_t mode = access == Access::OwnerOnly ? 0600 : 0644;
    // A draft left by a killed run would make `O_EXCL` refuse, and a new file is needed for `mode`
    // to apply.
    std::filesystem::remove(draft, error);
    const int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    if (file < 0) {
        return false;
    }
    const bool written = WriteAll(file, bytes);
    // Closing comes first so that the descriptor is freed even when writing failed.
    if (close(file) == 0 && written && rename(draft.c_str(), path.c_str()) == 0) {
        return true;
    }
    std::filesystem::remove(draft, error);
    return false;
}

bool WriteText(const std::filesystem::path& path, std::string_view text, Access access) {
    return Write(path, AsBytes(text), access);
}

std::string SafeName(std::string_view text) {
    std::string name(text);
    std::ranges::replace_if(
        name, [](char letter) { return letter == '/' || letter == '\\' || letter == '\0'; }, '_');
    return name == "." || name == ".." ? "_" + name : name;
}

}  // namespace Orvessa::Files
