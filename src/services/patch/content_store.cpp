/*
 * Keeps the content versions on the device: bundle files named by hash, plus one manifest for the
 * active version and one for the version before. At start, `ReadActive` picks the installed or
 * built-in manifest and `ActivateLocal` hands it to the resource loader if all its bundles are
 * present. After an update, `Install` writes the manifests, activates the new version and then
 * prunes bundles. `Install` does not fetch anything, so the bundles must be stored before it is
 * called.
 */
#include "services/patch/content_store.hpp"

#include <set>

#include "core/files.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/json.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/folders.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace fs = std::filesystem;
namespace {

constexpr std::size_t kHashDigits = 64;
constexpr std::size_t kFewestVersionParts = 2;
constexpr std::size_t kMostVersionParts = 4;

/// It becomes a file name, so nothing else may pass.
bool IsHash(std::string_view text) {
    return text.size() == kHashDigits && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::optional<std::vector<int>> ParseVersion(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string& part : Strings::Split(text, '.')) {
        // A part that is no number becomes -1 and is refused like a negative one, so "1.x" is no
        // version.
        if (numbers.emplace_back(Parse::Int(part).value_or(-1)) < 0) {
            return std::nullopt;
        }
    }
    const bool fits = numbers.size() >= kFewestVersionParts && numbers.size() <= kMostVersionParts;
    return fits ? std::optional(numbers) : std::nullopt;
}

}  // namespace

Manifest ParseManifest(std::string_view json) {
    Manifest manifest = Data::FromJson<Manifest>(json);
    // The views point into `manifest.bundles`, which must not change while the set is in use.
    std::set<std::string_view> names;
    for (const BundleInfo& bundle : manifest.bundles) {
        if (!IsHash(bundle.sha256) || bundle.size < 0 || !names.insert(bundle.name).second) {
            throw std::runtime_error("bad hash, size or name of bundle " + bundle.name);
        }
    }
    return manifest;
}

bool VersionLess(std::string_view a, std::string_view b) {
    const auto first = ParseVersion(a);
    const auto second = ParseVersion(b);
    // Compared number by number, so 1.9 is older than 1.10, which a comparison of text would turn
    // round. If one is the beginning of the other, the shorter is older: 1.2 before 1.2.0.
    return first && second && *first < *second;
}

namespace ContentStore {

namespace {

/// Where downloaded content is kept, in place of a folder in the data folder.
constexpr TextOption StoreFolder{"-zarnpatchroot"};

constexpr const char* kActive = "active.json";
constexpr const char* kPrevious = "active.prev.json";

std::optional<Manifest> ReadJson(const fs::path& file) {
    try {
        // A file that cannot be read makes `value()` throw, so it ends in the same empty result as
        // damaged JSON.
        return ParseManifest(Files::ReadText(file).value());
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

// Files are compared by path, so a bundle that both versions share is kept by either one.
void Prune(const Manifest& current, const Manifest& previous) {
    std::set<fs::path> kept;
    for (const Manifest* manifest : {&current, &previous}) {
        for (const BundleInfo& bundle : manifest->bundles) {
            kept.insert(BundleFile(bundle.sha256));
        }
    }
    // Cleaning up is optional: without a store folder there is nothing to visit, and a file that
    // cannot be deleted stays.
    std::error_code ignored;
    for (const fs::directory_entry& file : fs::directory_iterator(Root() / "store", ignored)) {
        if (!kept.contains(file.path())) {
            fs::remove(file.path(), ignored);
        }
    }
}

}  // namespace

fs::path Root() {
    const std::string option = StoreFolder();
    // Absolute, since the loader takes any location that begins "http" for a URL.
    return fs::absolute(option.empty() ? Folders::Data() / "zarn_content" : fs::path(option));
}

fs::path Builtin() {
    return Resources::Folder() / "zarn_store";
}

fs::path BundleFile(const std::string& sha) {
    return Root() / "store" / (sha + ".bundle");
}

fs::path PartFile(const std::string& sha) {
    return Root() / "tmp" / (sha + ".part");
}

std::optional<fs::path> Have(const std::string& sha) {
    // The downloaded file is preferred. The built-in one has the same name in another folder.
    for (const fs::path& file : {BundleFile(sha), Builtin() / BundleFile(sha).filename()}) {
        if (std::error_code ignored; fs::is_regular_file(file, ignored)) {
            return file;
        }
    }
    return std::nullopt;
}

std::int64_t LengthOf(const fs::path& file) {
    std::error_code error;
    const std::uintmax_t length = fs::file_size(file, error);
    return error ? 0 : static_cast<std::int64_t>(length);
}

std::optional<Manifest> ReadActive() {
    const std::optional<Manifest> installed = ReadJson(Root() / kActive);
    const std::optional<Manifest> builtIn = ReadJson(Builtin() / "version.json");
    // On a tie the installed one wins. The built-in one wins when an app update brought newer
    // content than was last downloaded.
    const bool installedWins =
        installed && (!builtIn || installed->content_version >= builtIn->content_version);
    return installedWins ? installed : builtIn;
}

void ActivateLocalIfAny() {
    if (const std::optional<Manifest> manifest = ReadActive()) {
        ActivateLocal(manifest);
    }
}

void ActivateLocal(const std::optional<Manifest>& manifest) {
    const auto isStored = [](const BundleInfo& bundle) { return Have(bundle.sha256).has_value(); };
    // All or nothing: one missing bundle rules out the whole version, since its catalog could
    // point into the gap.
    if (manifest && std::ranges::all_of(manifest->bundles, isStored)) {
        Activate(*manifest, [](const BundleInfo& bundle) { return Have(bundle.sha256).value(); });
        return;
    }
    if (manifest) {
        Log::Warning("[PATCH] ban {} thieu goi -> dung APK", manifest->content_version);
    }
    // An empty version without a catalog leaves the loader with the app's own resources.
    ZARN_Res::Activate("", std::nullopt);
}

// `locate` decides where the bundles come from, so the same code serves files on the device and
// URLs.
void Activate(const Manifest& manifest,
              const std::function<std::string(const BundleInfo&)>& locate) {
    BundleTable::Locations files;
    BundleTable::Dependencies dependencies;
    for (const BundleInfo& bundle : manifest.bundles) {
        files[bundle.name] = locate(bundle);
        dependencies[bundle.name] = bundle.deps;
    }
    ZARN_Res::Catalog catalog;
    for (const CatEntry& entry : manifest.catalog) {
        // Appended, not assigned: several entries may share one resource path, and they keep the
        // manifest's order.
        catalog[entry.res].push_back({.asset = entry.asset, .bundle = entry.bundle});
    }
    ZARN_Res::Activate(std::to_string(manifest.content_version), std::move(catalog),
                       std::move(files), std::move(dependencies));
}

void Install(const Manifest& manifest) {
    const std::optional<Bytes> before = Files::Read(Root() / kActive);
    // The old manifest is saved before the new one overwrites it. If either write fails, the
    // exception comes before anything is activated or deleted.
    if ((before && !Files::Write(Root() / kPrevious, *before)) ||
        !Files::WriteText(Root() / kActive, Data::ToJson(manifest))) {
        throw std::runtime_error("cannot write the manifest in " + Root().string());
    }
    ActivateLocal(manifest);
    // Last, because until the new manifest is written the bundles of the old ones may still be
    // needed. Without a readable previous manifest, an empty one protects no files.
    Prune(manifest, ReadJson(Root() / kPrevious).value_or(Manifest()));
}

}  // namespace ContentStore

}  // namespace Orvessa::Keepwright
