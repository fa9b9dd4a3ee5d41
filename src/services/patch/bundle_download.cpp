/*
 * Downloads one bundle into a part file, resuming where an earlier try stopped, and moves it to
 * its final place once its length and SHA-256 are right. `Download` runs the request, `Judge`
 * sorts the outcome into a kind of result, and `VerifyAndStore` has the last word on the bytes.
 * What the part file holds decides where the next try begins, so it is deleted when its content
 * cannot be continued and kept when the transfer merely broke off. `WhyText` turns an error into
 * advice for the player.
 */
#include "services/patch/bundle_download.hpp"

#include "core/digest.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "services/http_request.hpp"
#include "services/patch/content_store.hpp"
#include "services/patch/patch_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

namespace fs = std::filesystem;
using enum DownloadResult::Kind;

constexpr int kNotFound = 404;
constexpr int kRangeNotSatisfiable = 416;
constexpr int kStallSeconds = 20;

std::int64_t LengthOf(const fs::path& file) {
    std::error_code error;
    const std::uintmax_t length = fs::file_size(file, error);
    return error ? 0 : static_cast<std::int64_t>(length);
}

// The part file has to go: a retry would otherwise continue from the same wrong bytes and fail
// again.
DownloadResult Reject(const BundleInfo& bundle) {
    fs::remove(ContentStore::PartFile(bundle.sha256));
    return {.kind = Corrupt, .error = "SHA-256 sai: " + bundle.name};
}

DownloadResult VerifyAndStore(const BundleInfo& bundle) {
    const fs::path part = ContentStore::PartFile(bundle.sha256);
    // Length before hash: with 900 of 1000 bytes the file is unfinished, not corrupt, and must
    // stay for resuming.
    if (const std::int64_t missing = bundle.size - LengthOf(part); missing > 0) {
        return {.kind = Interrupted, .error = fmt::format("thieu {} byte", missing)};
    }
    if (ToHex(Digest::Sha256OfFile(part)) != bundle.sha256) {
        return Reject(bundle);
    }
    // Moved after the check, so a download never appears under its final name unverified.
    fs::rename(part, ContentStore::BundleFile(bundle.sha256));
    return {};
}

DownloadResult Judge(const BundleInfo& bundle, const HttpResponse& response) {
    // Both mean that the kept bytes do not fit this bundle. These special cases come before the
    // general error test, which would keep the part file.
    if (response.refusal == HttpRefusal::TooLong || response.status == kRangeNotSatisfiable) {
        return Reject(bundle);
    }
    // The server would send the bundle from its start, which must not be appended to the part.
    // Without the file, the next try begins at 0.
    if (response.refusal == HttpRefusal::RangeIgnored) {
        fs::remove(ContentStore::PartFile(bundle.sha256));
        return {.kind = Interrupted, .error = "server khong ho tro Range"};
    }
    if (response.status == kNotFound) {
        return {.kind = NotFound, .error = response.error};
    }
    if (!response.error.empty()) {
        const bool diskFull = response.refusal == HttpRefusal::CannotWrite;
        return {.kind = diskFull ? NoRoom : Interrupted, .error = response.error};
    }
    return VerifyAndStore(bundle);
}

}  // namespace

StepsOf<DownloadResult> Download(BundleInfo bundle, std::string url,
                                 std::function<void(std::int64_t)> progress) {
    const fs::path part = ContentStore::PartFile(bundle.sha256);
    fs::create_directories(part.parent_path());
    fs::create_directories(ContentStore::BundleFile(bundle.sha256).parent_path());
    // Longer than the bundle can be, so it cannot be continued.
    if (LengthOf(part) > bundle.size) {
        fs::remove(part);
    }
    const std::int64_t from = LengthOf(part);
    // All bytes arrived earlier but were not yet moved. A request from here would ask for a range
    // past the end.
    if (from == bundle.size) {
        co_return VerifyAndStore(bundle);
    }
    if (from > 0) {
        Log::Info("[PATCH] tiep tuc {} tu byte {}", part.filename().string(), from);
    }
    // With 400 of 1000 bytes present, it starts at 400 and accepts at most 600 more.
    HttpRequest request({.url = url,
                         .timeoutSeconds = 0,
                         .stallSeconds = kStallSeconds,
                         .appendTo = part,
                         .from = from,
                         .mostBytes = bundle.size - from});
    co_await Until([&] {
        // Read before the byte count, so the last report, made once this is true, has the final
        // number.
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
        // A fifth is added as a margin: 50 MB left asks for about 60 MB.
        return "Điện thoại không đủ bộ nhớ trống — cần thêm khoảng " + Mb(left + left / 5) +
               ". Xoá bớt ảnh / ứng dụng rồi bấm TIẾP TỤC.";
    }
    if (ContainsAny(lower, {"resolve", "host", "network", "connect", "timeout", "timed out"})) {
        return "Mạng yếu hoặc mất mạng — kiểm tra Wi-Fi / 4G rồi bấm TIẾP TỤC "
               "(phần đã tải được giữ lại).";
    }
    // An error that matched no group is shown in brackets, so that the player can pass it on.
    return "Kết nối bị ngắt — bấm TIẾP TỤC để tải tiếp (phần đã tải được giữ lại)." +
           (error.empty() ? "" : "  [" + error + "]");
}

}  // namespace Orvessa::Keepwright
