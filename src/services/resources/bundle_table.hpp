#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/ordered_map.hpp"
#include "core/signal.hpp"
#include "engine/assets/bundle.hpp"

namespace Orvessa::Keepwright {

/// The bundles of the active content version: where each is, what it needs, and which are open.
class BundleTable {
public:
    /// Bundle name to a local file, or to a URL.
    using Locations = OrderedMap<std::string, std::string>;
    using Dependencies = OrderedMap<std::string, std::vector<std::string>>;

    /// Unloads what is open, and takes up another version's bundles.
    void Replace(Locations files, Dependencies dependencies);

    /// Opens a bundle after its dependencies, at most once. Null for a failure, which is logged
    /// once and remembered.
    std::shared_ptr<Bundle> Open(const std::string& name);

    /// A bundle of that name that is already loaded, whether or not it is in this table.
    std::shared_ptr<Bundle> FindLoaded(const std::string& name) const;

    static bool IsUrl(std::string_view location) { return location.starts_with("http"); }

    Locations bundleFile;
    Dependencies bundleDeps;
    /// Null records a failure, or a bundle whose dependencies are being opened.
    OrderedMap<std::string, std::shared_ptr<Bundle>> open;

    /// Raised with its name when a load needs a bundle that is at a URL and was not fetched ahead.
    Signal<const std::string&> remoteBundleNeeded;
    /// Raised with its name whenever a bundle is asked for, open or not.
    Signal<const std::string&> requested;
    /// Opens the copy that this device may have of a bundle at a URL.
    std::function<std::shared_ptr<Bundle>(const std::string& name, const std::string& url)>
        openStored;

private:
    std::shared_ptr<Bundle> OpenAt(const std::string& location, const std::string& name);
};

/// Where one content version keeps each resource path.
class ContentCatalog {
public:
    struct Entry {
        std::string asset;  ///< its path inside the bundle, without extension
        std::string bundle;
    };
    using Entries = std::vector<Entry>;
    using Table = OrderedMap<std::string, Entries>;

    explicit ContentCatalog(Table paths) : paths_(std::move(paths)) {}

    std::size_t PathCount() const { return paths_.size(); }

    /// Null when the path is not listed.
    const Entries* Find(const std::string& path) const { return paths_.Find(path); }

    /// The entries of every path below a folder, in catalog order. Each folder is searched once.
    const Entries& Folder(const std::string& path);

private:
    Table paths_;
    std::map<std::string, Entries> folderCache;
};

}  // namespace Orvessa::Keepwright
