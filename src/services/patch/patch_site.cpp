/*
 * Works out where the content lies and brings single bundles from there into the store. Download
 * continues a bundle's part file, Judge sorts the outcome into a result kind, and VerifyAndStore
 * moves a file with the right hash to its final place. The part file is the only state between
 * tries: if kept, the next call resumes at its length, and if deleted, it starts at byte 0. The
 * remaining functions build addresses and turn errors into advice for the player.
 */
#include "services/patch/patch_site.hpp"

#include <memory>

#include <curl/curl.h>

#include "core/digest.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"
#include "services/http_request.hpp"
#include "services/patch/patch_screen.hpp"
#include "services/resources/bundle_table.hpp"

namespace Orvessa::Keepwright::PatchSite {
namespace fs = std::filesystem;
namespace {

using enum DownloadResult::Kind;

constexpr int kFirstRefusal = 400;
constexpr int kRangeNotSatisfiable = 416;
constexpr int kStallSeconds = 20;

DownloadResult Reject(const BundleInfo& bundle) {
    // Wrong bytes cannot be continued, so the next try must start from nothing. WhyText recognises
    // the error below by its first letters, "SHA".
    fs::remove(ContentStore::PartFile(bundle.sha256));
    return {.kind = Corrupt, .error = "SHA-256 sai: " + bundle.name};
}

DownloadResult VerifyAndStore(const BundleInfo& bundle) {
    const fs::path part = ContentStore::PartFile(bundle.sha256);
    // A short file is not hashed but kept, so that the next try can add the rest. The result
    // carries the missing byte count in place of an error text.
    if (const std::int64_t missing = bundle.size - ContentStore::LengthOf(part); missing > 0) {
        return {.kind = Interrupted, .missing = missing};
    }
    if (ToHex(Digest::Sha256OfFile(part)) != bundle.sha256) {
        return Reject(bundle);
    }
    // The final name appears only after the hash matched, so an unfinished download is never found
    // under it.
    fs::rename(part, ContentStore::BundleFile(bundle.sha256));
    return {};
}

DownloadResult Judge(const BundleInfo& bundle, const HttpResponse& response) {
    // Either answer means that the part file does not fit the server's file: too many bytes came,
    // or none exist from the wanted offset. Status 416 has to be caught before the general test
    // for 400 and above, which would keep the part file.
    if (response.refusal == HttpRefusal::TooLong || response.status == kRangeNotSatisfiable) {
        return Reject(bundle);
    }
    // The server would send the file from its beginning, which cannot be appended to a part.
    // Deleting the part makes the next try ask from byte 0, where no range is needed.
    if (response.refusal == HttpRefusal::RangeIgnored) {
        fs::remove(ContentStore::PartFile(bundle.sha256));
        return {.kind = Interrupted, .error = "server khong ho tro Range"};
    }
    if (response.status >= kFirstRefusal) {
        return {.kind = Refused, .error = response.error};
    }
    if (!response.error.empty()) {
        return {.kind = Interrupted, .error = response.error};
    }
    return VerifyAndStore(bundle);
}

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
    // curl allocates the text and curl_free must release it. The temporary owner lives until the
    // returned string has been made from it.
    return std::unique_ptr<char, decltype(&curl_free)>(text, &curl_free).get();
}

/// A secure page may fetch from its own host only, so just the path of the setting is kept.
std::string OnPageHost(const std::string& configured) {
    const std::string& page = Orvessa::Platform().pageAddress;
    if (PartOf(page, CURLUPART_SCHEME) != "https") {
        return configured;
    }
    // Empty unless the page's address names a port, in which case the port is carried over. A
    // configured path "/content/" becomes "/content"; a setting without a path, or none at all,
    // becomes "/cdn".
    const std::string port = PartOf(page, CURLUPART_PORT);
    const std::string path(Strings::TrimEnd(PartOf(configured, CURLUPART_PATH), "/"));
    return "https://" + PartOf(page, CURLUPART_HOST) + (port.empty() ? "" : ":" + port) +
           (path.empty() ? "/cdn" : path);
}

}  // namespace

std::string Url() {
    // An address from the option is used as given, apart from trailing slashes; only the built-in
    // setting is moved to the page's host.
    std::string base = Site();
    if (base.empty()) {
        const Ref<TextAsset> setting = Resources::Load<TextAsset>("ZARN_PATCH");
        base = setting ? Strings::Trim(setting->text) : "";
        base = Orvessa::Platform().IsWeb() ? OnPageHost(base) : base;
    }
    return std::string(Strings::TrimEnd(base, "/"));
}

std::string Platform() {
    // These names serve as server folders and must equal the manifest's `platform`, or
    // FetchManifest refuses it. The namespace is spelled out because plain Platform() would mean
    // this function.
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

std::string InstallerUrl(const std::string& offered, const std::string& site) {
    // An empty or relative offer, or one with another scheme, falls back to the site's own
    // installer.
    const bool isWebAddress = offered.starts_with("http://") || offered.starts_with("https://");
    return isWebAddress ? offered : site + "/download/ZARN.apk";
}

StepsOf<DownloadResult> Download(BundleInfo bundle, std::string url,
                                 std::function<void(std::int64_t)> progress) {
    const fs::path part = ContentStore::PartFile(bundle.sha256);
    fs::create_directories(part.parent_path());
    fs::create_directories(ContentStore::BundleFile(bundle.sha256).parent_path());
    if (ContentStore::LengthOf(part) > bundle.size) {
        fs::remove(part);
    }
    const std::int64_t from = ContentStore::LengthOf(part);
    // All bytes were already there, perhaps from a run that ended before the rename, so only the
    // check is left.
    if (from == bundle.size) {
        co_return VerifyAndStore(bundle);
    }
    if (from > 0) {
        Log::Info("[PATCH] tiep tuc {} tu byte {}", part.filename().string(), from);
    }
    // Asks just for the rest: with 40 of 100 bytes stored, it starts at byte 40 and accepts at
    // most 60. A large bundle may take long, so the limit is on 20 seconds of stalling.
    HttpRequest request({.url = url,
                         .timeoutSeconds = 0,
                         .stallSeconds = kStallSeconds,
                         .appendTo = part,
                         .from = from,
                         .mostBytes = bundle.size - from});
    co_await Until([&] {
        // Read before the byte count, so that the round which ends the wait still reports the
        // final count.
        const bool done = request.IsDone();
        progress(from + request.Received());
        return done;
    });
    co_return Judge(bundle, request.Response());
}

std::string WhyText(const std::string& error, std::int64_t left) {
    using Strings::ContainsAny;
    const std::string lower = Unicode::ToLower(error);
    // First, since this one quotes a bundle's name, which may hold any of the other words.
    if (error.starts_with("SHA")) {
        return "Tệp tải về bị lỗi — bấm TIẾP TỤC để tải lại.";
    }
    if (ContainsAny(lower, {"space", "disk", "write", "storage", "enospc"})) {
        // Asks for a fifth more than what is left: 50 MB still to come gives "60 MB".
        return std::string(Orvessa::Platform().IsMobile() ? "Điện thoại" : "Máy") +
               " không đủ bộ nhớ trống — cần thêm khoảng " + Mb(left + left / 5) +
               ". Xoá bớt ảnh / ứng dụng rồi bấm TIẾP TỤC.";
    }
    if (ContainsAny(lower, {"resolve", "host", "network", "connect", "timeout", "timed out"})) {
        return "Mạng yếu hoặc mất mạng — kiểm tra Wi-Fi / 4G rồi bấm TIẾP TỤC "
               "(phần đã tải được giữ lại).";
    }
    return "Kết nối bị ngắt — bấm TIẾP TỤC để tải tiếp (phần đã tải được giữ lại)." +
           (error.empty() ? "" : "  [" + error + "]");
}

}  // namespace Orvessa::Keepwright::PatchSite
