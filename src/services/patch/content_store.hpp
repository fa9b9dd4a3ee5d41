#pragma once

#include <filesystem>
#include <functional>
#include <optional>

#include "services/patch/manifest.hpp"

/// The content versions on this device. Bundles are files named after their hash, so a version is
/// changed by replacing one manifest, and a kill at any moment leaves a whole one.
namespace Orvessa::Keepwright::ContentStore {

std::filesystem::path Root();
/// The bundles and the "version.json" that came with the app.
std::filesystem::path Builtin();
/// Where a downloaded bundle is kept, and where it grows until it is verified.
std::filesystem::path BundleFile(const std::string& sha);
std::filesystem::path PartFile(const std::string& sha);
/// The bundle's file, downloaded or built in.
std::optional<std::filesystem::path> Have(const std::string& sha);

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

}  // namespace Orvessa::Keepwright::ContentStore
