#pragma once

#include <string>

#include "engine/scene/steps.hpp"
#include "services/patch/content_store.hpp"

/// The content server: its addresses, and downloads of bundles from it.
namespace Orvessa::Keepwright::PatchSite {

/// The base address, without a final "/". Empty when this client does not patch.
std::string Url();
/// The name of this platform's folder there.
std::string Platform();
/// Where a bundle with the `url` of its manifest is downloaded.
std::string Combine(const std::string& base, const std::string& platform, const std::string& url);
/// The offered address of a new app, or the site's own when that is no http or https address.
std::string InstallerUrl(const std::string& offered, const std::string& site);

/// How one try at a bundle ended.
struct DownloadResult {
    enum class Kind {
        Stored,
        Interrupted,  ///< what arrived is kept for the next try
        Corrupt,      ///< not the file that the manifest describes
        Refused,      ///< the site lacks the file, or answers with another error
    };

    Kind kind = Kind::Stored;
    std::string error{};
    std::int64_t missing = 0;  ///< bytes, of a file that ended too early without an error
};

/// Continues the bundle's part file and, once it is whole and its hash is right, moves it into the
/// store. `progress` hears the length of the part file in every frame.
StepsOf<DownloadResult> Download(BundleInfo bundle, std::string url,
                                 std::function<void(std::int64_t)> progress);

/// What to tell the player about an error, with `left` bytes still to come.
std::string WhyText(const std::string& error, std::int64_t left);

}  // namespace Orvessa::Keepwright::PatchSite
