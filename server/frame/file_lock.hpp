// Keeps a second server off the file of the first.
#pragma once

#include <filesystem>

namespace Orvessa::Keepwright::Server {

/// Holds a file for this process while it lives; the system lets go of it when the process is
/// killed. Only other locks are kept out, so a developer's SQL shell still opens the file.
class FileLock {
public:
    /// Makes the file, readable by its owner only, when there is none. Throws when it cannot, and
    /// when the file is taken.
    explicit FileLock(const std::filesystem::path& file);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    int descriptor_ = -1;
};

}  // namespace Orvessa::Keepwright::Server
