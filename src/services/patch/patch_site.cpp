#include "services/patch/patch_site.hpp"

#include <memory>

#include <curl/curl.h>

#include "core/strings.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"
#include "services/resources/bundle_table.hpp"

namespace Orvessa::Keepwright::PatchSite {
namespace {

/// The content site, in place of the text resource "ZARN_PATCH".
constexpr TextOption Site{"-zarnpatchurl"};

/// Empty when the address has no such part, or is no address.
std::string PartOf(const std::string& url, CURLUPart part) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
        curl_url_get(parsed.get(), part, &text, 0) != CURLUE_OK) {
        return "";
    }
    return std::unique_ptr<char, decltype(&curl_free)>(text, &curl_free).get();
}

/// A secure page may fetch from its own host only, so just the path of the setting is kept.
std::string OnPageHost(const std::string& configured) {
    const std::string& page = Orvessa::Platform().pageAddress;
    if (PartOf(page, CURLUPART_SCHEME) != "https") {
        return configured;
    }
    const std::string port = PartOf(page, CURLUPART_PORT);
    const std::string path(Strings::TrimEnd(PartOf(configured, CURLUPART_PATH), "/"));
    return "https://" + PartOf(page, CURLUPART_HOST) + (port.empty() ? "" : ":" + port) +
           (path.empty() ? "/cdn" : path);
}

}  // namespace

std::string Url() {
    std::string base = Site();
    if (base.empty()) {
        const Ref<TextAsset> setting = Resources::Load<TextAsset>("ZARN_PATCH");
        base = setting ? Strings::Trim(setting->text) : "";
        base = Orvessa::Platform().IsWeb() ? OnPageHost(base) : base;
    }
    return std::string(Strings::TrimEnd(base, "/"));
}

std::string Platform() {
    switch (Orvessa::Platform().kind) {
        case PlatformKind::Android:
            return "Android";
        case PlatformKind::Web:
            return "WebGL";
        case PlatformKind::IPhone:
            return "iOS";
        default:
            return "StandaloneWindows64";
    }
}

std::string Combine(const std::string& base, const std::string& platform, const std::string& url) {
    return BundleTable::IsUrl(url) ? url : base + "/" + platform + "/" + url;
}

bool IsOnSameHost(const std::string& url, const std::string& site) {
    // Browsers and libraries disagree on where the host is once these two letters appear.
    const bool plain = url.find_first_of("@\\") == url.npos &&
                       (url.starts_with("http://") || url.starts_with("https://"));
    const std::string host = PartOf(url, CURLUPART_HOST);
    return plain && !host.empty() && Strings::EqualsIgnoreCase(host, PartOf(site, CURLUPART_HOST));
}

}  // namespace Orvessa::Keepwright::PatchSite
