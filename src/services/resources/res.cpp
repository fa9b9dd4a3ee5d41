/*
 * Answers resource loads from the bundles of the active content version and falls back to built-in
 * content when they give nothing. A load makes sure that locally installed content has been tried,
 * finds the path's entries in the catalog, opens their bundles through the bundle table and goes
 * through the memory cache. All of this works on one lazily built `Loader`, which `Activate`
 * refills and `Forget` destroys. Downloads run beside it as a coroutine that checks the hash,
 * opens the bundle and hands it to a callback.
 */
#include "services/resources/res.hpp"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <unordered_set>

#include "core/clock.hpp"
#include "core/digest.hpp"
#include "core/strings.hpp"
#include "engine/assets/resources.hpp"
#include "launch/option.hpp"
#include "services/http_request.hpp"
#include "services/patch/content_store.hpp"
#include "services/resources/memory_trim.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Lists every resource path that a run asks for, once each, in the file that a launch option
/// names.
class PathLog {
public:
    void Seen(const std::string& path);

private:
    std::optional<std::string> seenFile;  ///< read from the option at the first path
    std::unordered_set<std::string> seenAll;
};

/// Appends every resource path that the run asks for to this file.
constexpr TextOption PathsFile{"-zarnresall"};

void PathLog::Seen(const std::string& path) {
    if (!seenFile) {
        seenFile = PathsFile();
    }
    // An empty file name ends the test before the insert, so the set stays empty while logging is
    // off. `second` is true just for a path that was not in the set yet.
    if (!seenFile->empty() && !path.empty() && seenAll.insert(path).second) {
        std::ofstream(*seenFile, std::ios::app) << path << '\n';
    }
}

using Entries = ContentCatalog::Entries;

constexpr int kFetchTimeoutSeconds = 60;

// Called for each bundle that the table reports through `remoteBundleNeeded`. In the battle view a
// name is appended unless it is listed already, which keeps the order of first need; the dirty
// flag rises only when the list has grown.
void LearnIfInBattle(const std::string& bundle) {
    if (Stage::IsShowing(Stage::View::Battle) &&
        std::ranges::count(ZARN_Res::LearnedBattle, bundle) == 0) {
        ZARN_Res::LearnedBattle.push_back(bundle);
        ZARN_Res::LearnedDirty = true;
    }
}

/// "A,B": logs where these paths are loaded from, once content has been activated.
constexpr TextOption TracedPaths{"-zarnrestrace"};

// `memory` holds a reference to `bundles`, so `bundles` must stay declared before it, and a
// `Loader` must not be copied or moved. `emplace` builds it in place, which keeps that reference
// good.
struct Loader {
    Loader() { bundles.remoteBundleNeeded.Connect(&LearnIfInBattle); }

    std::string version;
    std::optional<ContentCatalog> catalog;
    BundleTable bundles;
    MemoryTrim memory{bundles};
    PathLog pathLog;
    std::set<std::string> traced;  ///< the paths whose loads are logged
    bool triedLocal = false;
};

std::optional<Loader> loader;

Loader& TheLoader() {
    return loader ? *loader : loader.emplace();
}

BundleTable& Bundles() {
    return TheLoader().bundles;
}

/// Loads made behind the boot screen, before the patcher has decided, already see the content
/// that was installed last. Null when no catalog is active.
ContentCatalog* EnsureLocal() {
    Loader& state = TheLoader();
    // The flag is raised before the activation starts, so a load made during it does not start
    // another, and a failed attempt is not repeated. `Forget` lowers it again by destroying the
    // loader.
    if (!state.catalog && !std::exchange(state.triedLocal, true)) {
        Guarded(ContentStore::ActivateLocalIfAny);
    }
    // Points into the loader, so it must not be kept across `Activate` or `Forget`.
    return state.catalog ? &*state.catalog : nullptr;
}

/// Null when the path is not listed.
const Entries* ListedEntries(const std::string& path) {
    const ContentCatalog* catalog = EnsureLocal();
    return catalog != nullptr ? catalog->Find(path) : nullptr;
}

bool IsTraced(const std::string& path) {
    return TheLoader().traced.contains(path);
}

// Tries the entries in catalog order and stops at the first bundle that opens and holds the asset.
// With entries in bundles A and B, an A that fails to open or lacks the asset leads on to B; an
// empty list means that none had it.
AssetList FirstInBundles(const ResourceKind& kind, const std::string& path,
                         const Entries& entries) {
    for (const ZARN_Res::Entry& entry : entries) {
        const std::shared_ptr<Bundle> bundle = Bundles().Open(entry.bundle);
        if (Ref<Asset> asset = bundle ? bundle->Load(kind, entry.asset) : nullptr) {
            if (IsTraced(path)) {
                Log::Info("[RES] {} <- goi {} (ban {})", path, entry.bundle, TheLoader().version);
            }
            return {asset};
        }
    }
    return {};
}

AssetList AllInBundles(const ResourceKind& kind, const Entries& entries) {
    AssetList all;
    for (const ZARN_Res::Entry& entry : entries) {
        if (const std::shared_ptr<Bundle> bundle = Bundles().Open(entry.bundle)) {
            std::ranges::copy(bundle->LoadWithParts(kind, entry.asset), std::back_inserter(all));
        }
    }
    return all;
}

}  // namespace

Ref<Asset> ZARN_Res::Load(const ResourceKind& kind, const std::string& path) {
    TheLoader().pathLog.Seen(path);
    if (const Entries* entries = ListedEntries(path)) {
        const AssetList patched = Memory().Cached(
            kind, path, /*all=*/false, [&] { return FirstInBundles(kind, path, *entries); });
        if (!patched.empty()) {
            return patched.front();
        }
    }
    Ref<Asset> builtIn = Resources::BuiltIn().Load(kind, path);
    if (IsTraced(path)) {
        Log::Info("[RES] {} <- Resources (APK){}", path, builtIn ? "" : " NULL");
    }
    return builtIn;
}

AssetList ZARN_Res::LoadAll(const ResourceKind& kind, const std::string& path) {
    TheLoader().pathLog.Seen(path);
    if (ContentCatalog* catalog = EnsureLocal()) {
        const Entries* exact = catalog->Find(path);
        AssetList patched = Memory().Cached(kind, path, /*all=*/true, [&] {
            // A path with its own entries gives just what those hold; only a path without any is
            // taken as a folder.
            return AllInBundles(kind, exact != nullptr ? *exact : catalog->Folder(path));
        });
        // One patched asset is enough to hide the built-in ones, since the two sets are not
        // merged.
        if (!patched.empty()) {
            return patched;
        }
    }
    return Resources::BuiltIn().LoadAll(kind, path);
}

std::optional<bool> ZARN_Res::InCatalog(const std::string& path) {
    const ContentCatalog* catalog = EnsureLocal();
    return catalog != nullptr ? std::optional(catalog->Find(path) != nullptr) : std::nullopt;
}

// An unlisted path waits for no bundle, hence true. For a listed one, a bundle that failed to open
// does not count, because `Has` wants a non-null pointer.
bool ZARN_Res::Loaded(const std::string& path) {
    const Entries* entries = ListedEntries(path);
    return entries == nullptr || std::ranges::any_of(*entries, &Has, &Entry::bundle);
}

void ZARN_Res::Activate(const std::string& version, std::optional<Catalog> catalog,
                        BundleTable::Locations files, BundleTable::Dependencies deps) {
    Loader& state = TheLoader();
    state.bundles.Replace(std::move(files), std::move(deps));
    const std::vector<std::string> traced = Strings::Words(TracedPaths(), ",");
    state.traced = {traced.begin(), traced.end()};
    if (!catalog) {
        state.catalog.reset();
        state.version.clear();
        Log::Info("[RES] noi dung APK (Resources)");
        return;
    }
    state.catalog.emplace(std::move(*catalog));
    state.version = version;
    Log::Info("[RES] noi dung BAN VA {} | {} duong | {} goi", version, state.catalog->PathCount(),
              state.bundles.bundleFile.size());
}

const std::string& ZARN_Res::ActiveVersion() {
    return TheLoader().version;
}

void ZARN_Res::Register(const std::string& name, std::shared_ptr<Bundle> bundle) {
    if (bundle) {
        Bundles().open[name] = std::move(bundle);
    }
}

void ZARN_Res::RegisterOpen(const std::string& name, std::shared_ptr<Bundle> bundle) {
    if (!IsOpen(name)) {
        Register(name, std::move(bundle));
    }
}

bool ZARN_Res::Has(const std::string& name) {
    return Bundles().open.ValueOr(name) != nullptr;
}

// A failed opening is stored as a null entry: for such a name this gives true while `Has` gives
// false.
bool ZARN_Res::IsOpen(const std::string& name) {
    return Bundles().open.Contains(name);
}

std::optional<std::string> ZARN_Res::UrlOf(const std::string& name) {
    const std::string* location = Bundles().bundleFile.Find(name);
    return location != nullptr ? std::optional(*location) : std::nullopt;
}

std::vector<std::string> ZARN_Res::DepsOf(const std::string& name) {
    return Bundles().bundleDeps.ValueOr(name);
}

std::vector<std::string> ZARN_Res::BundleNames() {
    std::vector<std::string> names;
    for (const auto& [name, location] : Bundles().bundleFile) {
        names.push_back(name);
    }
    return names;
}

// The strings are taken by value because the coroutine can outlive the call that started it.
Steps ZARN_Res::FetchAsync(std::string url, FetchDone done, std::string name) {
    const double began = Clock::MachineSeconds();
    HttpResponse response = co_await Fetch({.url = url, .timeoutSeconds = kFetchTimeoutSeconds});
    if (!response.error.empty()) {
        Log::Warning("[RES] tai nen loi {}: {}", url, response.error);
        co_return done(nullptr, 0);
    }
    // The file name without its extension has to equal the hash as hex text, so a body that was
    // cut short or altered is turned away before it is counted or opened.
    if (ToHex(Digest::Sha256(AsBytes(response.body))) != std::filesystem::path(url).stem()) {
        Log::Error("[RES] SHA-256 sai {}", url);
        co_return done(nullptr, 0);
    }
    const std::int64_t bytes = std::ssize(response.body);
    FetchedBytes += bytes;
    FetchedBundles += 1;
    FetchMs += static_cast<float>((Clock::MachineSeconds() - began) * 1000);
    const std::shared_ptr<Bundle> bundle =
        Memory().OpenFetched(name, url, std::move(response.body));
    done(bundle ? bundle : Bundles().FindLoaded(name), bytes);
}

MemoryTrim& ZARN_Res::Memory() {
    return TheLoader().memory;
}

void ZARN_Res::Forget() {
    // This has to come before the reset, since `Bundles` would build a new loader after it. The
    // totals below are statics outside the loader and must be cleared by hand.
    Bundles().Replace({}, {});
    loader.reset();
    LearnedBattle.clear();
    LearnedDirty = false;
    FetchedBytes = 0;
    FetchedBundles = 0;
    FetchMs = 0;
}

}  // namespace Orvessa::Keepwright
