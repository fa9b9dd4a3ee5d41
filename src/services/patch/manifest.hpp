#pragma once

#include <cstdint>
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

}  // namespace Orvessa::Keepwright
