#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/ordered_map.hpp"

namespace Orvessa::Keepwright {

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
