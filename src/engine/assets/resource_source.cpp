/*
 * Loads assets by kind and path, and caches them in `loaded_`. `Load` and `LoadAll` both go
 * through `LoadWithParts`, which calls `ReadAssets` only for a key it has not seen. A failed load
 * stays in the cache as an empty list, so it is not tried again until `UnloadUnused` drops it.
 * File access passes through `Read` and `List`, which check the path before they call the source's
 * own `ReadFile` and `ListFiles`.
 */
#include "engine/assets/resource_source.hpp"

#include <algorithm>
#include <filesystem>
#include <set>

#include "core/log.hpp"
#include "core/strings.hpp"

namespace Orvessa {
namespace {

bool StaysInside(std::string_view path) {
    if (path.starts_with('/') || path.find('\0') != std::string_view::npos) {
        return false;
    }
    const std::vector<std::string> parts = Strings::Words(path, "/\\");
    // Only a whole part counts: "a/../b" is refused, while "a..b" passes.
    return std::ranges::find(parts, "..") == parts.end();
}

void NameAfterFile(const AssetList& assets, const ResourceFile& file) {
    for (const Ref<Asset>& asset : assets) {
        if (asset->Name().empty()) {
            asset->SetName(file.Name());
        }
    }
}

}  // namespace

std::string ResourceFile::Name() const {
    return std::filesystem::path(path).filename();
}

std::optional<std::string> ResourceFile::Sidecar(std::string_view suffix) const {
    return source.Read(path + std::string(suffix));
}

std::optional<std::string> ResourceSource::Read(std::string_view fileName) const {
    return StaysInside(fileName) ? ReadFile(std::string(fileName)) : std::nullopt;
}

std::vector<std::string> ResourceSource::List(std::string_view folder) const {
    if (!StaysInside(folder)) {
        return {};
    }
    const std::string trimmed(Strings::TrimEnd(folder, "/"));
    // The slash at the end keeps "ui" from also listing "uikit/plate.png". An empty folder stays
    // empty, as a lone slash would be a different prefix.
    std::vector<std::string> files = ListFiles(trimmed.empty() ? trimmed : trimmed + '/');
    std::ranges::sort(files);
    return files;
}

void ResourceSource::UnloadUnused() {
    const auto isUnused = [](const auto& entry) {
        // A count of 1 is the cache's own share. One asset in use keeps its whole list, while an
        // empty list passes, so failed loads are forgotten as well.
        return std::ranges::all_of(entry.second,
                                   [](const Ref<Asset>& asset) { return asset.use_count() == 1; });
    };
    // Letting go of a model may free its textures in turn.
    while (std::erase_if(loaded_, isUnused) > 0) {
    }
}

Ref<Asset> ResourceSource::Load(const ResourceKind& kind, std::string_view path) {
    const AssetList& assets = LoadWithParts(kind, path);
    return assets.empty() ? nullptr : assets.front();
}

const AssetList& ResourceSource::LoadWithParts(const ResourceKind& kind, std::string_view path) {
    const auto [entry, isNew] = loaded_.try_emplace({kind.type, std::string(path)});
    if (isNew) {
        // The empty entry is already there, so a file that refers to itself finds a miss.
        entry->second = ReadAssets(kind, path);
    }
    return entry->second;
}

AssetList ResourceSource::LoadAll(const ResourceKind& kind, std::string_view path) {
    // The path itself is tried as a file besides being listed as a folder. The set merges files
    // that differ only in extension: "sfx/hit.ogg" and "sfx/hit.wav" load once, as "sfx/hit".
    std::set<std::string> paths{std::string(path)};
    for (const std::string& file : List(path)) {
        for (const std::string_view extension : kind.extensions) {
            if (file.ends_with(extension)) {
                paths.insert(file.substr(0, file.size() - extension.size()));
            }
        }
    }
    AssetList all;
    for (const std::string& found : paths) {
        const AssetList& assets = LoadWithParts(kind, found);
        all.insert(all.end(), assets.begin(), assets.end());
    }
    return all;
}

AssetList ResourceSource::ReadAssets(const ResourceKind& kind, std::string_view path) {
    for (const std::string_view extension : kind.extensions) {
        ResourceFile file{
            .path = std::string(path), .extension = std::string(extension), .source = *this};
        std::optional<std::string> bytes = Read(file.path + file.extension);
        if (!bytes) {
            // An absent file is no error; the next extension gets its turn, as it does after a
            // damaged file or one with nothing of the kind.
            continue;
        }
        file.bytes = std::move(*bytes);
        try {
            AssetList assets = kind.parse(file);
            // A parser may give null for a file without such an asset. Taking nulls out first
            // makes that case an empty list.
            std::erase(assets, nullptr);
            if (!assets.empty()) {
                NameAfterFile(assets, file);
                return assets;
            }
        } catch (const std::exception& error) {
            Log::Warning("[ASSET] {}{} is damaged: {}", path, extension, error.what());
        }
    }
    // A bundle's list may name its files in full.
    for (const std::string_view extension : kind.extensions) {
        if (path.ends_with(extension)) {
            // "ui/plate.png" is read again as "ui/plate", after the full name was tried with each
            // extension added. The path gets shorter each time, so this ends.
            return ReadAssets(kind, path.substr(0, path.size() - extension.size()));
        }
    }
    return {};
}

}  // namespace Orvessa
