#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/assets/asset.hpp"

namespace Orvessa {

class ResourceSource;

/// The file that was found for a resource path.
struct ResourceFile {
    std::string path;       ///< as it was asked for, without extension
    std::string extension;  ///< with its dot
    std::string bytes;
    ResourceSource& source;  ///< to load what the file refers to

    /// The last part of the path. An asset that has no name of its own gets this one.
    std::string Name() const;
    /// A file beside this one: for "ui/plate.png", the suffix ".json" reads "ui/plate.json".
    std::optional<std::string> Sidecar(std::string_view suffix) const;
};

/// An asset type makes itself loadable in its own header:
///
///     static constexpr std::array kExtensions{".ogg", ".wav"};  // tried in this order
///     static Ref<AudioClip> FromFile(const ResourceFile& file);
///
/// `FromFile` throws for a damaged file, which is logged, and gives null for a file that holds
/// nothing of the kind. Where a file holds many (the clips of a model), the type supplies
/// `static std::vector<Ref<T>> AllFromFile(const ResourceFile&)` instead.
template <class T>
concept Loadable = std::derived_from<T, Asset> && requires { T::kExtensions; };

using AssetList = std::vector<Ref<Asset>>;

/// A loadable type as a value, so that loaders need not be templates.
struct ResourceKind {
    std::type_index type;
    std::vector<std::string_view> extensions;
    AssetList (*parse)(const ResourceFile&);

    template <Loadable T>
    static const ResourceKind& Of() {
        static const ResourceKind kind{.type = typeid(T),
                                       .extensions = std::vector<std::string_view>(
                                           std::begin(T::kExtensions), std::end(T::kExtensions)),
                                       .parse = &ParseAs<T>};
        return kind;
    }

private:
    template <class T>
    static AssetList ParseAs(const ResourceFile& file) {
        if constexpr (requires { T::AllFromFile(file); }) {
            const std::vector<Ref<T>> all = T::AllFromFile(file);
            return AssetList(all.begin(), all.end());
        } else {
            return AssetList{T::FromFile(file)};
        }
    }
};

/// What was loaded as kind `T`, with its type back.
template <Loadable T>
std::vector<Ref<T>> AssetsAs(const AssetList& assets) {
    std::vector<Ref<T>> typed;
    for (const Ref<Asset>& asset : assets) {
        typed.push_back(std::static_pointer_cast<T>(asset));
    }
    return typed;
}

}  // namespace Orvessa
