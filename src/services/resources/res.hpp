#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <set>

#include "engine/scene/steps.hpp"
#include "services/resources/bundle_table.hpp"

namespace Orvessa::Keepwright {

class MemoryTrim;

/// The one way the game loads a resource: from the active content version when its catalog lists
/// the path, and otherwise, or when that fails, from the built-in content. Main thread only.
///
///     const Ref<Sprite> swords = ZARN_Res::Load<Sprite>("ZARN_UI2/ui2_attack_swords");
class ZARN_Res {
public:
    using Entry = ContentCatalog::Entry;
    using Catalog = ContentCatalog::Table;

    /// Null when nothing has the path as that kind.
    template <Loadable T>
    static Ref<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(Load(ResourceKind::Of<T>(), std::string(path)));
    }

    /// Everything of that kind in a file (the clips of a model) or below a folder.
    template <Loadable T>
    static std::vector<Ref<T>> LoadAll(std::string_view path) {
        return AssetsAs<T>(LoadAll(ResourceKind::Of<T>(), std::string(path)));
    }

    /// Whether the catalog lists the path; no value when no content version is active.
    static std::optional<bool> InCatalog(const std::string& path);
    /// False only for a listed path none of whose bundles is open yet.
    static bool Loaded(const std::string& path);

    // ---- For the patcher and the preloads

    /// Installs a content version; without a catalog, only built-in content is used. Open bundles
    /// are unloaded, and what was taken from them stays alive.
    static void Activate(const std::string& version, std::optional<Catalog> catalog,
                         BundleTable::Locations files = {}, BundleTable::Dependencies deps = {});
    /// Empty when no catalog is active.
    static const std::string& ActiveVersion();

    /// Records an opened bundle in place of whatever the name had.
    static void Register(const std::string& name, std::shared_ptr<Bundle> bundle);
    /// Records it only when the name has no entry, not even a failure.
    static void RegisterOpen(const std::string& name, std::shared_ptr<Bundle> bundle);
    /// The bundle is open.
    static bool Has(const std::string& name);
    /// The bundle is open, or has failed to open.
    static bool IsOpen(const std::string& name);

    /// The bundle's file or URL in the active version.
    static std::optional<std::string> UrlOf(const std::string& name);
    static std::vector<std::string> DepsOf(const std::string& name);
    static std::vector<std::string> BundleNames();

    using FetchDone = std::function<void(std::shared_ptr<Bundle>, std::int64_t bytes)>;

    /// Downloads and opens a bundle whose file name is its SHA-256. A failure is logged and gives
    /// `done(null, 0)`. Registering the bundle is the caller's job.
    static Steps FetchAsync(std::string url, FetchDone done, std::string name);

    static MemoryTrim& Memory();

    /// Totals of the downloads that `FetchAsync` accepted.
    static inline std::int64_t FetchedBytes = 0;
    static inline int FetchedBundles = 0;
    static inline float FetchMs = 0;

    /// The bundles at a URL that battles turned out to need, oldest first, to fetch ahead next
    /// time.
    static inline std::vector<std::string> LearnedBattle;
    /// It has gained a name since it was last stored under the preference `LEARNED_KEY`.
    static inline bool LearnedDirty = false;
    static constexpr const char* LEARNED_KEY = "zarn_web_battle_bundles";

    /// For tests: back to the state before the first use.
    static void Forget();

private:
    static Ref<Asset> Load(const ResourceKind& kind, const std::string& path);
    static AssetList LoadAll(const ResourceKind& kind, const std::string& path);
};

}  // namespace Orvessa::Keepwright
