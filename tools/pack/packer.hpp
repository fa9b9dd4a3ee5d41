#pragma once

#include <filesystem>

#include "services/patch/content_store.hpp"

/// Makes content updates for the patcher. Everything throws when it fails.
namespace Orvessa::Keepwright::Packer {

/// Writes a new key pair. The public file is to be shipped as "ZARN_PATCH_PUBKEY.xml".
void MakeKeys(const std::filesystem::path& privateFile, const std::filesystem::path& publicFile);

/// Zips each subfolder of `source` into `site` as a bundle of that name. The same files give the
/// same bytes, so that clients keep the bundles that did not change.
Manifest Pack(const std::filesystem::path& source, const std::filesystem::path& site);

/// Writes "version.json" and its signature into `site`.
void Publish(const Manifest& manifest, const std::filesystem::path& site,
             const std::filesystem::path& privateFile);

}  // namespace Orvessa::Keepwright::Packer
