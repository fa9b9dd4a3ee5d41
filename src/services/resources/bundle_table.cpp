/*
 * Opens bundles by name and remembers the outcome in `open`, failures included. `Open` announces
 * the name, opens what it depends on by recursion, and then lets `OpenAt` look for the bundle
 * itself. For a URL that means the device's stored copy first; without one, listeners are told and
 * a bundle that is already loaded is the last resort. A local file is opened directly, with the
 * same last resort.
 */
#include "services/resources/bundle_table.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A frame cannot wait for a download: such bundles come through `ZARN_Res::FetchAsync`.
std::shared_ptr<Bundle> FetchBundle(const std::string& url) {
    Log::Error("[RES] FetchBundle chi dung tren WebGL: {}", url);
    return nullptr;
}

}  // namespace

void BundleTable::Replace(Locations files, Dependencies dependencies) {
    for (const auto& [name, bundle] : open) {
        if (bundle) {
            bundle->Unload();
        }
    }
    // Remembered failures go as well, so the new version's bundles get a fresh try.
    open.Clear();
    bundleFile = std::move(files);
    bundleDeps = std::move(dependencies);
}

std::shared_ptr<Bundle> BundleTable::Open(const std::string& name) {
    requested.Raise(name);
    const std::string* location = bundleFile.Find(name);
    if (open.Contains(name) || location == nullptr) {
        return open.ValueOr(name);
    }
    // The placeholder is what ends a circle of dependencies.
    open[name] = nullptr;
    // If A needs B and B needs A, opening B meets A's null entry, gets null at once, and B is
    // opened before A.
    for (const std::string& dependency : bundleDeps.ValueOr(name)) {
        Open(dependency);
    }
    return open[name] = OpenAt(*location, name);
}

std::shared_ptr<Bundle> BundleTable::OpenAt(const std::string& location, const std::string& name) {
    if (IsUrl(location)) {
        if (std::shared_ptr<Bundle> stored = openStored ? openStored(name, location) : nullptr) {
            return stored;
        }
        remoteBundleNeeded.Raise(name);
    }
    std::shared_ptr<Bundle> bundle =
        IsUrl(location) ? FetchBundle(location) : Bundle::OpenFile(location);
    if (!bundle) {
        bundle = FindLoaded(name);
    }
    if (!bundle) {
        Log::Error("[RES] khong mo duoc goi {} ({}) -> dung Resources", name, location);
    }
    return bundle;
}

std::shared_ptr<Bundle> BundleTable::FindLoaded(const std::string& name) const {
    if (name.empty()) {
        return nullptr;
    }
    // While `Open` works on this name its entry is the null placeholder, so the search goes on to
    // the bundles open elsewhere.
    if (std::shared_ptr<Bundle> listed = open.ValueOr(name)) {
        return listed;
    }
    const auto found = std::ranges::find(Bundle::AllOpen(), name, &Bundle::Name);
    return found == Bundle::AllOpen().end() ? nullptr : *found;
}

const ContentCatalog::Entries& ContentCatalog::Folder(const std::string& path) {
    const auto [cached, isNew] = folderCache.try_emplace(path);
    Entries& found = cached->second;
    if (isNew) {
        // The slash keeps "ui" from matching "uikit/a".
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
