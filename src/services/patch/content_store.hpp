#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/record.hpp"

namespace Orvessa::Keepwright {

struct BundleInfo {
    std::string name;
    std::string sha256;  ///< 64 lower-case digits; also the name of its file on the device
    std::int64_t size = 0;
    std::string url;  ///< whole, or from the platform's folder on the content server
    std::vector<std::string> deps{};
};
RECORD(BundleInfo, name, sha256, size, url, deps);

/// Where one resource path lives.
struct CatEntry {
    std::string res;
    std::string asset;
    std::string bundle;
};
RECORD(CatEntry, res, asset, bundle);

/// One version of the content: "version.json" on the server, "active.json" on the device.
struct Manifest {
    std::string client_version;
    int content_version = 0;
    std::string minimum_apk_version;  ///< the oldest app that may use it
    std::string platform;
    std::string built;
    std::vector<BundleInfo> bundles;
    std::vector<CatEntry> catalog;
    std::vector<std::string> preload;  ///< bundles that a browser fetches ahead
};
RECORD(Manifest, client_version, content_version, minimum_apk_version, platform, built, bundles,
       catalog, preload);

/// Throws for damaged JSON, a hash that is none, a negative size or a repeated bundle name.
Manifest ParseManifest(std::string_view json);

/// Version `a` is older than `b`. False unless both are two to four numbers with dots between.
bool VersionLess(std::string_view a, std::string_view b);

/// The content versions on this device. Bundles are files named after their hash, so a version is
/// changed by replacing one manifest, and a kill at any moment leaves a whole one.
namespace ContentStore {

std::filesystem::path Root();
/// The bundles and the "version.json" that came with the app.
std::filesystem::path Builtin();
/// Where a downloaded bundle is kept, and where it grows until it is verified.
std::filesystem::path BundleFile(const std::string& sha);
std::filesystem::path PartFile(const std::string& sha);
/// The bundle's file, downloaded or built in.
std::optional<std::filesystem::path> Have(const std::string& sha);
/// In bytes; 0 without such a file.
std::int64_t LengthOf(const std::filesystem::path& file);

/// The newer of the installed and the built-in manifest. A damaged one counts as absent.
std::optional<Manifest> ReadActive();
void ActivateLocalIfAny();
/// Without a manifest, or with a bundle missing, only built-in resources are used.
void ActivateLocal(const std::optional<Manifest>& manifest);
/// Hands a version to the loader, with each bundle at the file or URL that `locate` gives.
void Activate(const Manifest& manifest,
              const std::function<std::string(const BundleInfo&)>& locate);

/// Makes a version whose bundles are all stored the active one, and deletes the bundles that
/// neither it nor the one before uses. Throws when the manifest cannot be written.
void Install(const Manifest& manifest);

}  // namespace ContentStore

}  // namespace Orvessa::Keepwright
