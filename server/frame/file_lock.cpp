/*
 * Opens a file, making it if need be, and keeps an exclusive lock on it until the object is
 * destroyed.
 */
#include "server/frame/file_lock.hpp"

#include <stdexcept>
#include <system_error>

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

namespace Orvessa::Keepwright::Server {

FileLock::FileLock(const std::filesystem::path& file) {
    std::error_code ignored;  // opening the file reports what matters
    std::filesystem::create_directories(file.parent_path(), ignored);
    descriptor_ = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (descriptor_ < 0) {
        throw std::system_error(errno, std::generic_category(), "cannot open " + file.string());
    }
    // LOCK_NB makes a taken file fail at once instead of waiting for its holder.
    if (flock(descriptor_, LOCK_EX | LOCK_NB) != 0) {
        close(descriptor_);
        throw std::runtime_error(fmt::format("{} is in use by another server", file.string()));
    }
}

FileLock::~FileLock() {
    // The lock belongs to the open descriptor, so closing it is the release.
    close(descriptor_);
}

}  // namespace Orvessa::Keepwright::Server
