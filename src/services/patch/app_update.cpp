/*
 * Asks the patch site for a description of its newest installer and, if that is newer than the
 * installed build, lets the player choose to download it. The download itself is left to the
 * browser, and the start of the game goes on whichever answer is given. A failed request or
 * unreadable reply becomes an empty offer, which ends the check without a message.
 */
#include "services/patch/app_update.hpp"

#include "data/json.hpp"
#include "data/record.hpp"
#include "engine/platform/browser.hpp"
#include "launch/device.hpp"
#include "services/build_info.hpp"
#include "services/http_request.hpp"
#include "services/patch/patch_site.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTimeoutSeconds = 8;
constexpr float kHandOverSeconds = 3;

/// The newest installer. It is not signed.
struct ApkInfo {
    std::string commit;
    std::string built;  ///< sorts by time
    std::string url;
    std::string note;
};
RECORD(ApkInfo, commit, built, url, note);

ApkInfo ReadOffer(const HttpResponse& response) {
    try {
        return response.error.empty() ? Data::FromJson<ApkInfo>(response.body) : ApkInfo();
    } catch (const std::exception&) {
        return {};
    }
}

bool IsNewer(const ApkInfo& offer) {
    if (offer.commit.empty() || offer.built.empty()) {
        return false;
    }
    BuildValues installed = LoadBuildInfo();
    const std::string& commit = installed["commit"];
    const std::string& built = installed["built"];
    Log::Info("[PATCH] APK dang cai {} {} | tren may chu {} {}", commit, built, offer.commit,
              offer.built);
    // Tested both ways because either hash may be shortened: "3f2a91c" and "3f2a91c0d4" are one
    // revision. An empty installed commit is a prefix of any other, so such a build gets no offer.
    const bool sameRevision = commit.starts_with(offer.commit) || offer.commit.starts_with(commit);
    // Compared as text, which needs both times in the same sortable format.
    return !sameRevision && offer.built > built;
}

// A link to another host is logged and replaced by the site's fixed path; an empty one is replaced
// silently.
std::string InstallerUrl(const ApkInfo& offer, const std::string& site) {
    if (PatchSite::IsOnSameHost(offer.url, site)) {
        return offer.url;
    }
    if (!offer.url.empty()) {
        Log::Warning("[PATCH] the installer is not on {}: {}", site, offer.url);
    }
    return site + "/download/ZARN.apk";
}

}  // namespace

Steps ApkCheck(std::string patchUrl, Handle<PatchScreen> screen) {
    if (ZARN_Device::TestMode()) {
        co_return;
    }
    // The download folder lies beside "cdn", not in it, so that last part is cut off.
    const std::string site =
        patchUrl.ends_with("/cdn") ? patchUrl.substr(0, patchUrl.rfind('/')) : patchUrl;
    const ApkInfo offer = ReadOffer(
        co_await Fetch({.url = site + "/download/apk.json", .timeoutSeconds = kTimeoutSeconds}));
    if (!IsNewer(offer)) {
        co_return;
    }
    screen->Say("Có bản mới của game",
                (offer.note.empty() ? "" : offer.note + " — ") +
                    "bấm CẬP NHẬT để tải bản cài mới (giữ nguyên tài khoản)");
    if (co_await screen->AskEither("CẬP NHẬT", "ĐỂ SAU")) {
        Browser::Open(InstallerUrl(offer, site));
        screen->Say("Đang tải bản cài mới…",
                    "Tải xong bấm mở tệp ZARN.apk để cài đè. "
                    "Có thể vào game bằng bản hiện tại trong lúc chờ.");
        // Leaves the instructions readable for a while before the status line below replaces them.
        co_await RealSeconds(kHandOverSeconds);
    }
    screen->Say("Đang kiểm tra phiên bản...");
}

}  // namespace Orvessa::Keepwright
