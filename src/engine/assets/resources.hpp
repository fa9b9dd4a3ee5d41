#pragma once

#include <filesystem>

#include "engine/assets/resource_source.hpp"

namespace Orvessa {

/// The content folder. Game code asks `ZARN_Res`, which looks in downloaded bundles first.
class Resources {
public:
    template <Loadable T>
    static Ref<T> Load(std::string_view path) {
        return BuiltIn().Load<T>(path);
    }

    template <Loadable T>
    static std::vector<Ref<T>> LoadAll(std::string_view path) {
        return BuiltIn().LoadAll<T>(path);
    }

    static ResourceSource& BuiltIn();

    /// It is `../content` from the program's own folder until it is set.
    static const std::filesystem::path& Folder();
    /// Also forgets everything that was loaded.
    static void SetFolder(std::filesystem::path folder);

    /// Lets go of the assets that nothing else holds, here and in every open bundle.
    static void UnloadUnused();
};

}  // namespace Orvessa
