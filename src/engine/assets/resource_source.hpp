#pragma once

#include <map>
#include <utility>

#include "engine/assets/resource_kind.hpp"

namespace Orvessa {

/// A tree of content files: the content folder or a bundle. Paths use "/" and have no extension;
/// one with "..", a root or a NUL is missing. What was loaded is kept, and so is a miss.
/// Main thread only.
class ResourceSource {
public:
    virtual ~ResourceSource() = default;

    /// The asset of kind `T` at `path`, or null.
    template <Loadable T>
    Ref<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(Load(ResourceKind::Of<T>(), path));
    }
    Ref<Asset> Load(const ResourceKind& kind, std::string_view path);

    /// Every asset of kind `T` in the file at `path`.
    template <Loadable T>
    std::vector<Ref<T>> LoadWithParts(std::string_view path) {
        return AssetsAs<T>(LoadWithParts(ResourceKind::Of<T>(), path));
    }
    const AssetList& LoadWithParts(const ResourceKind& kind, std::string_view path);

    /// Every asset of kind `T` in the file at `path` and in the folder of that name, at any depth,
    /// in the order of their paths.
    template <Loadable T>
    std::vector<Ref<T>> LoadAll(std::string_view path) {
        return AssetsAs<T>(LoadAll(ResourceKind::Of<T>(), path));
    }
    AssetList LoadAll(const ResourceKind& kind, std::string_view path);

    /// The bytes of a file, named with its extension. They are not kept.
    std::optional<std::string> Read(std::string_view fileName) const;
    /// The files in a folder, at any depth, with their extensions and sorted.
    std::vector<std::string> List(std::string_view folder) const;

    /// Lets go of the assets that nothing else holds.
    void UnloadUnused();

protected:
    void ForgetAll() { loaded_.clear(); }

private:
    AssetList ReadAssets(const ResourceKind& kind, std::string_view path);

    /// Both get a path that cannot leave the tree. The prefix is empty or ends in "/".
    virtual std::optional<std::string> ReadFile(const std::string& fileName) const = 0;
    virtual std::vector<std::string> ListFiles(const std::string& prefix) const = 0;

    std::map<std::pair<std::type_index, std::string>, AssetList> loaded_;
};

}  // namespace Orvessa
