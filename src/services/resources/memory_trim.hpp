#pragma once

#include <filesystem>
#include <map>
#include <memory>

#include "core/ordered_map.hpp"
#include "core/periodic.hpp"
#include "engine/scene/component.hpp"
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

/// The loader's thrift in an iPhone's browser, which kills a page that takes too much memory:
/// bundles that are idle, or over the budget, are closed, and what came from them is cached.
class MemoryTrim {
public:
    static constexpr std::int64_t IOS_BUDGET = 96 << 20;

    /// Outside this mode, nothing here does anything.
    static bool IosTrim();

    explicit MemoryTrim(BundleTable& bundles);

    /// What `load` gives for this path and kind, asked only until it gives something.
    AssetList Cached(const ResourceKind& kind, const std::string& path, bool all,
                     const std::function<AssetList()>& load);
    /// Opens a downloaded bundle: in this mode through a file, which outlives a drop.
    std::shared_ptr<Bundle> OpenFetched(const std::string& name, const std::string& url,
                                        std::string bytes);

    /// Drops the bundles that nothing has asked for in that long.
    void Trim(float idleSeconds);
    std::int64_t OpenBytes() const;

    std::map<std::string, std::int64_t> sizeOf;  ///< only bundles with a size count as open bytes
    int Trimmed = 0;
    std::int64_t TrimmedBytes = 0;

private:
    void Touch(const std::string& name);
    void TrimBudget();
    void DropBundle(const std::string& name);
    std::shared_ptr<Bundle> OpenStored(const std::string& name, const std::string& url);
    std::vector<std::string> Droppable() const;

    BundleTable& bundles_;
    WebFiles files_;
    std::map<std::string, float> lastUse;
    std::map<std::string, AssetList> objCache;
    std::map<std::string, AssetList> allCache;
};

/// Trims idle bundles every so often.
class ZARN_ResTrimmer : public Component {
public:
    static void Boot();

private:
    void Update() override;

    Periodic trim_{.seconds = 1.5f};
};

}  // namespace Orvessa::Keepwright
