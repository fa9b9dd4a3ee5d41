/*
 * Finds the entries below a folder by comparing prefixes across the catalog, and caches the result
 * by path.
 */
#include "services/resources/content_catalog.hpp"

#include "core/strings.hpp"

namespace Orvessa::Keepwright {

const ContentCatalog::Entries& ContentCatalog::Folder(const std::string& path) {
    const auto [cached, isNew] = folderCache.try_emplace(path);
    Entries& found = cached->second;
    // An empty result is cached too. References handed out stay valid, as `std::map` does not move
    // its elements.
    if (isNew) {
        const std::string prefix = std::string(Strings::TrimEnd(path, "/")) + '/';
        for (const auto& [listed, entries] : paths_) {
            if (listed.starts_with(prefix)) {
                found.insert(found.end(), entries.begin(), entries.end());
            }
        }
    }
    return found;
}

}  // namespace Orvessa::Keepwright
