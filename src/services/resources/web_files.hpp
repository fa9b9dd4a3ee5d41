#pragma once

#include <filesystem>
#include <memory>

#include "core/ordered_map.hpp"
#include "services/resources/bundle_table.hpp"

namespace Orvessa::Keepwright {

/// Bundles kept as files in a browser's file system, so that one that was dropped to save memory
/// opens again without a download.
class WebFiles {
public:
    /// Off for good once such a file has failed to open.
    static inline bool WebFileMode = true;
    static inline std::filesystem::path folder = "/zarnb";

    static std::filesystem::path WebPath(const std::string& url);

    /// Null when there is no file for the URL, or a bad one. `loaded` stands in for a bundle that
    /// will not open because it is open already.
    std::shared_ptr<Bundle> OpenWebFile(const std::string& url, std::shared_ptr<Bundle> loaded);
    /// Keeps the file of a dropped bundle, at the cost of the oldest ones. Gives its length.
    std::int64_t Keep(const std::string& url);

private:
    void KeepBudget();

    OrderedMap<std::string, std::int64_t> kept;  ///< the lengths of files, oldest first
};

}  // namespace Orvessa::Keepwright
