#pragma once

#include <filesystem>

namespace Orvessa::Testing {

/// A new empty folder that is removed with all it holds.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return path_; }
    std::filesystem::path operator/(const std::filesystem::path& name) const {
        return path_ / name;
    }

private:
    std::filesystem::path path_;
};

/// The content that this build generated.
std::filesystem::path ContentFolder();

/// build/<preset>: the programs are in its bin/, and tests leave pictures in its pictures/.
std::filesystem::path BuildFolder();

/// The development server's tables, as the build has copied them.
std::filesystem::path ServerTablesFolder();

/// Databases of past versions of the server, packed with gzip.
std::filesystem::path SavedTownsFolder();

}  // namespace Orvessa::Testing
