/*
 * Starts the game on the content already stored, then replaces that content if the server offers a
 * newer signed version. Begin launches RunThen, which awaits BringUpToDate and then calls the
 * continuation, whether or not the update worked. The order is fixed: activate the stored version,
 * offer a newer installer, fetch and check the manifest, then stream bundles in a browser or plan,
 * download and install them elsewhere. MakePlan fills plan_, which the download and progress
 * methods read and advance, so it must run before them. NoManifest ends the check with a notice on
 * screen, while other exceptions go up to RunThen.
 */
#include "services/patch/patch.hpp"

#include <map>
#include <string_view>

#include <openssl/core_names.h>
#include <openssl/param_build.h>
#include <pugixml.hpp>

#include "core/bytes.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/json.hpp"
#include "data/record.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/browser.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "services/build_info.hpp"
#include "services/http_request.hpp"
#include "services/patch/openssl.hpp"
#include "services/patch/patch_site.hpp"
#include "services/resources/fetch_ahead.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What comes before its signature is checked, or without one.
constexpr std::int64_t kMostUncheckedBytes = 16 << 20;

// ---- A newer app

/// The newest installer. It is not signed.
struct ApkInfo {
    std::string commit;
    std::string built;  ///< sorts by time
    std::string url;
    std::string note;
};
RECORD(ApkInfo, commit, built, url, note);

// A failed request and an unreadable answer both become an empty offer, which IsNewer turns down
// for its empty commit.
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
    // Either side may hold a shortened commit, so "3fa9" and "3fa9c21" count as the same in either
    // order. An app without a recorded commit matches as well, since every string starts with the
    // empty one, and so gets no offer.
    const bool sameRevision = commit.starts_with(offer.commit) || offer.commit.starts_with(commit);
    return !sameRevision && offer.built > built;
}

/// Offers the web site's installer when it is newer than this app. Any failure skips the offer.
Steps ApkCheck(std::string patchUrl, Handle<PatchScreen> screen) {
    constexpr int kTimeoutSeconds = 8;
    constexpr float kHandOverSeconds = 3;
    // AskEither has no timed answer, so a test run would wait here for a press that does not come.
    if (ZARN_Device::TestMode()) {
        co_return;
    }
    // The installer lies beside the content folder, not inside it: "site/cdn" gives "site", and a
    // base without that ending is used as it is. The test relies on PatchSite::Url having cut
    // trailing slashes.
    const std::string site =
        patchUrl.ends_with("/cdn") ? patchUrl.substr(0, patchUrl.rfind('/')) : patchUrl;
    const ApkInfo offer = ReadOffer(co_await Fetch({.url = site + "/download/apk.json",
                                                    .timeoutSeconds = kTimeoutSeconds,
                                                    .mostBytes = kMostUncheckedBytes}));
    if (!IsNewer(offer)) {
        co_return;
    }
    screen->Say("Có bản mới của game",
                (offer.note.empty() ? "" : offer.note + " — ") +
                    "bấm CẬP NHẬT để tải bản cài mới (giữ nguyên tài khoản)");
    if (co_await screen->AskEither("CẬP NHẬT", "ĐỂ SAU")) {
        Browser::Open(PatchSite::InstallerUrl(offer.url, site));
        screen->Say("Đang tải bản cài mới…",
                    "Tải xong bấm mở tệp ZARN.apk để cài đè. "
                    "Có thể vào game bằng bản hiện tại trong lúc chờ.");
        // Both answers lead on to the content check in the running app; this pause only leaves the
        // hint up long enough to read.
        co_await RealSeconds(kHandOverSeconds);
    }
    screen->Say("Đang kiểm tra phiên bản...");
}

// ---- Fetching ahead

/// Fetches and registers the `preload` bundles of the active version, whose bundles are at URLs.
Steps Preload(Manifest manifest, Handle<PatchScreen> screen) {
    if (manifest.preload.empty()) {
        co_return;
    }
    std::map<std::string, std::int64_t> sizes;
    for (const BundleInfo& bundle : manifest.bundles) {
        sizes[bundle.name] = bundle.size;
    }
    // Dependencies need not be listed in `preload`, so the total is summed over this longer list.
    // A name that the manifest lacks counts as 0 bytes, because operator[] adds it to the map with
    // that value.
    const std::vector<std::string> wanted = FetchAhead::WithDependencies(manifest.preload);
    std::int64_t total = 0;
    for (const std::string& name : wanted) {
        total += sizes[name];
    }

    int opened = 0;
    std::int64_t done = 0;
    // The counters are captured by reference because they live in this coroutine's frame, which is
    // kept while it waits on ForEach. The callback copies `name`, a parameter of `fetch`, since
    // `fetch` may have returned by the time the bundle arrives.
    const auto fetch = [&](std::string name) {
        const auto arrived = [&, name](const std::shared_ptr<Bundle>& bundle, std::int64_t) {
            ZARN_Res::Register(name, bundle);
            if (bundle) {
                ++opened;
            } else {
                Log::Warning("[PATCH] preload loi {}", name);
            }
            // A failed bundle counts as done too, or the bar would stop short of the total. With
            // sizes 30 and 10, if the first fails, the bar still reaches 40 while `opened` ends at
            // 1.
            done += sizes[name];
            screen->Progress(done, total, Mb(done) + " / " + Mb(total));
        };
        return ZARN_Res::FetchAsync(ZARN_Res::UrlOf(name).value(), arrived, name);
    };

    constexpr int kFetchesAtOnce = 4;
    const float began = Time::Real();
    screen->Say("Đang tải nội dung làng...", "0 / " + Mb(total));
    co_await FetchAhead::ForEach(screen, wanted, kFetchesAtOnce, fetch);
    Log::Info("[PATCH] preload lang: {}/{} goi {} trong {} s (loi {})", opened, wanted.size(),
              Mb(total), Format::Number(Time::Real() - began, "0.0"), Count(wanted) - opened);
}

// ---- The manifest and its signature

Bytes Decode(std::string_view base64, const std::string& what) {
    const std::optional<Bytes> bytes = FromBase64(base64);
    // Empty bytes are refused along with bad Base64. A missing XML element reads as empty text, so
    // it ends in an exception here and not as the number zero.
    Require(bytes && !bytes->empty(), what + " is not Base64");
    return *bytes;
}

Owned<BIGNUM, BN_free> ReadNumber(const pugi::xml_node& key, const char* name) {
    const Bytes digits = Decode(key.child_value(name), name);
    return Owned<BIGNUM, BN_free>(
        BN_bin2bn(digits.data(), static_cast<int>(digits.size()), nullptr));
}

// Rebuilds an OpenSSL public key from XML that holds the modulus and the exponent as Base64 of
// big-endian bytes. Throws when either is missing or OpenSSL makes no key of them; VerifySig
// catches that.
RsaKey ImportKey(const std::string& xml) {
    pugi::xml_document document;
    document.load_string(xml.c_str());
    const auto modulus = ReadNumber(document.child("RSAKeyValue"), "Modulus");
    const auto exponent = ReadNumber(document.child("RSAKeyValue"), "Exponent");

    const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
    // The builder only refers to these numbers until OSSL_PARAM_BLD_to_param copies them, so both
    // must stay alive up to that call.
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
    const Owned<OSSL_PARAM, OSSL_PARAM_free> numbers(OSSL_PARAM_BLD_to_param(builder.get()));

    const Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    // Stays null when the import fails, which the check below turns into an exception. On success
    // RsaKey takes ownership.
    EVP_PKEY* key = nullptr;
    EVP_PKEY_fromdata_init(context.get());
    EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, numbers.get());
    Require(key != nullptr, "the key is no RSA key");
    return RsaKey(key);
}

/// Checks a Base64 RSA signature (PKCS#1 v1.5 over SHA-256) against the built-in text resource
/// "ZARN_PATCH_PUBKEY". A missing or damaged key, or a signature that is no Base64, is logged.
bool VerifySig(std::string_view data, std::string_view signature) {
    const Ref<TextAsset> keyText = Resources::Load<TextAsset>("ZARN_PATCH_PUBKEY");
    if (!keyText) {
        Log::Error("[PATCH] thieu khoa cong khai");
        return false;
    }
    try {
        const RsaKey key = ImportKey(keyText->text);
        const Bytes proof = Decode(signature, "the signature");
        const DigestContext context(EVP_MD_CTX_new());
        // OpenSSL can answer with a negative number for an error, which a plain truth test would
        // take for success; hence the comparisons with 1. A mismatch returns false without a log
        // line here, and FetchManifest then refuses the manifest.
        return EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) ==
                   1 &&
               EVP_DigestVerify(context.get(), proof.data(), proof.size(), AsBytes(data).data(),
                                data.size()) == 1;
    } catch (const std::exception& error) {
        Log::Error("[PATCH] kiem chu ky loi: {}", error.what());
        return false;
    }
}

constexpr int kManifestTimeoutSeconds = 8;
// These pauses keep a last message readable, since RunThen destroys the patcher's node soon after
// BringUpToDate ends.
constexpr float kUncheckedNoticeSeconds = 1.2f;
constexpr float kFailedNoticeSeconds = 1.5f;
constexpr float kDoneNoticeSeconds = 0.6f;
/// At a bundle that the site lacks or has wrong.
constexpr int kMostHopelessTries = 2;

/// Why the server's manifest is not taken; the player is told.
class NoManifest : public std::runtime_error {
    using runtime_error::runtime_error;
};

StepsOf<std::string> Get(std::string url) {
    HttpResponse response = co_await Fetch(
        {.url = url, .timeoutSeconds = kManifestTimeoutSeconds, .mostBytes = kMostUncheckedBytes});
    if (!response.error.empty()) {
        throw NoManifest(url + " : " + response.error);
    }
    co_return std::move(response.body);
}

// Turns a parse failure into NoManifest, so that BringUpToDate tells the player. Any other
// exception type would pass it by and only be logged in RunThen.
Manifest ParseOrRefuse(const std::string& json) {
    try {
        return ParseManifest(json);
    } catch (const std::exception& error) {
        throw NoManifest(std::string("manifest hong: ") + error.what());
    }
}

}  // namespace

void ZARN_Patch::Begin(std::function<void()> continuation) {
    const Handle<ZARN_Patch> patch = CreatePersistent<ZARN_Patch>("~ZARN_Patch");
    patch->Run(patch->RunThen(std::move(continuation)));
}

Steps ZARN_Patch::RunThen(std::function<void()> continuation) {
    try {
        co_await BringUpToDate();
    } catch (...) {
        Log::CurrentException();
        // The failure may have struck at any step, so the stored version is activated afresh. It
        // is read again because active_ still holds the version from before an installation.
        Guarded([] { ContentStore::ActivateLocal(ContentStore::ReadActive()); });
    }
    // Use no member after this line. The continuation is a parameter kept in the coroutine's
    // frame, so it does not depend on the component.
    GetNode()->Destroy();
    continuation();
}

Steps ZARN_Patch::BringUpToDate() {
    base_ = PatchSite::Url();
    active_ = ContentStore::ReadActive();
    // From here on, every way out but an installation leaves this version in place.
    ContentStore::ActivateLocal(active_);
    if (base_.empty()) {
        co_return;
    }
    screen_ = Node::Create("PatchCanvas", GetNode())->Add<PatchScreen>();
    screen_->Say("Đang kiểm tra phiên bản...");
    co_await ApkCheck(base_, screen_);

    const float began = Time::Real();
    std::optional<Manifest> remote;
    try {
        remote = co_await FetchManifest();
    } catch (const NoManifest& reason) {
        screen_->Say("Không kiểm tra được bản cập nhật",
                     fmt::format("{} — vào game với nội dung hiện có", reason.what()));
    }
    // Empty after a NoManifest. The pause for its notice stands here because C++ allows no
    // co_await inside a catch handler.
    if (!remote) {
        co_await RealSeconds(kUncheckedNoticeSeconds);
    } else if (VersionLess(Application::Version(), remote->minimum_apk_version)) {
        screen_->Say("Cần cài bản APK mới",
                     fmt::format("Bản {} < tối thiểu {} — tải tại trang cài đặt",
                                 Application::Version(), remote->minimum_apk_version));
        co_await screen_->Ask("TIẾP TỤC");
    } else if (Platform().IsWeb()) {
        co_await StreamFromWeb(*remote);
    } else {
        co_await UpdateTo(*remote, began);
    }
}

StepsOf<Manifest> ZARN_Patch::FetchManifest() {
    const std::string folder = base_ + "/" + PatchSite::Platform();
    const std::string json = co_await Get(folder + "/version.json");
    // The signature covers the exact text received, so it is checked before parsing, and nothing
    // in the manifest is acted on until it holds.
    if (!VerifySig(json, co_await Get(folder + "/version.json.sig"))) {
        throw NoManifest("chu ky manifest SAI");
    }
    Manifest remote = ParseOrRefuse(json);
    // A valid signature does not make an old version acceptable: with 7 active, 6 is refused. An
    // equal 7 passes, which lets bundles missing from the store be fetched again.
    if (active_ && remote.content_version < active_->content_version) {
        throw NoManifest(fmt::format("manifest cu hon ban dang chay ({} < {}) - tu choi",
                                     remote.content_version, active_->content_version));
    }
    // The signature does not cover the folder, so a manifest signed for another platform would
    // pass every check before this one.
    if (remote.platform != PatchSite::Platform()) {
        throw NoManifest("manifest sai nen tang " + remote.platform);
    }
    co_return remote;
}

/// A browser keeps no store: the bundles stay on the server until they are wanted.
Steps ZARN_Patch::StreamFromWeb(Manifest remote) {
    // Must come before Preload, which asks ZARN_Res for each bundle's URL and does not build it
    // from the manifest.
    ContentStore::Activate(remote, [&](const BundleInfo& bundle) {
        return PatchSite::Combine(base_, remote.platform, bundle.url);
    });
    co_await Preload(remote, screen_);
}

Steps ZARN_Patch::UpdateTo(Manifest remote, float began) {
    MakePlan(remote);
    // Installation waits until every needed bundle is stored. If the download is given up, the
    // version activated at the start stays in use. With nothing to download, the new version is
    // installed without a question.
    if (!plan_.needed.empty() && !co_await DownloadAll()) {
        co_await RealSeconds(kFailedNoticeSeconds);
        co_return;
    }
    ContentStore::Install(remote);
    // `began` dates from before the manifest request, so this time includes the player's wait at
    // the question. The time logged in DownloadAll starts after the first press.
    const float seconds = Time::Real() - began;
    screen_->Say(fmt::format("Đã cập nhật nội dung bản {}", remote.content_version),
                 fmt::format("Dùng lại {} gói · tải {} gói ({}) · {} s", plan_.reused,
                             plan_.needed.size(), Mb(plan_.total), Format::Number(seconds, "0.0")));
    Log::Info("[PATCH] RESULT content {} | tai {} goi {} B | dung lai {} | {} s",
              remote.content_version, plan_.needed.size(), plan_.total, plan_.reused,
              Format::Number(seconds, "0.00"));
    co_await RealSeconds(kDoneNoticeSeconds);
}

// Matches bundles by hash, so one with a new name or URL but the same content is reused. It adds
// to plan_ without clearing it, and so relies on running once per component.
void ZARN_Patch::MakePlan(const Manifest& remote) {
    for (const BundleInfo& bundle : remote.bundles) {
        // After a power cut, a file can be there without its end.
        const std::optional<std::filesystem::path> stored = ContentStore::Have(bundle.sha256);
        if (stored && ContentStore::LengthOf(*stored) == bundle.size) {
            ++plan_.reused;
        } else {
            plan_.needed.push_back(bundle);
            plan_.total += bundle.size;
        }
    }
    Log::Info("[PATCH] ban {} -> {} | goi {} | can tai {} ({}) | dung lai {}",
              active_ ? std::to_string(active_->content_version) : "APK", remote.content_version,
              remote.bundles.size(), plan_.needed.size(), Mb(plan_.total), plan_.reused);
}

StepsOf<bool> ZARN_Patch::DownloadAll() {
    screen_->Say("Có bản cập nhật: " + Mb(plan_.total),
                 fmt::format("{} gói mới · {} gói giữ nguyên", plan_.needed.size(), plan_.reused));
    co_await screen_->Ask("CẬP NHẬT");
    const float began = Time::Real();
    for (const BundleInfo& bundle : plan_.needed) {
        if (!co_await DownloadUntilStored(bundle)) {
            co_return false;
        }
        // Grows only once a bundle is stored; until then ShowProgress adds the bytes of the
        // current part file on top.
        plan_.finished += bundle.size;
    }
    Log::Info("[PATCH] tai xong {} trong {} s", Mb(plan_.total),
              Format::Number(Time::Real() - began, "0.0"));
    co_return true;
}

StepsOf<bool> ZARN_Patch::DownloadUntilStored(BundleInfo bundle) {
    using enum PatchSite::DownloadResult::Kind;
    const std::string url = PatchSite::Combine(base_, PatchSite::Platform(), bundle.url);
    // An interrupted download can be retried without limit, as the player decides each time.
    // `tries` counts every kind of failure: an interruption followed by a refusal gives up on the
    // second try, while a refusal on the first try still leads to a question.
    for (int tries = 1;; ++tries) {
        const PatchSite::DownloadResult result = co_await PatchSite::Download(
            bundle, url, [this](std::int64_t bytes) { ShowProgress(bytes); });
        if (result.kind == Stored) {
            co_return true;
        }
        Log::Warning(
            "[PATCH] goi {} loi: {} | lan {}", bundle.name,
            result.error.empty() ? fmt::format("thieu {} byte", result.missing) : result.error,
            tries);
        if (tries >= kMostHopelessTries && result.kind != Interrupted) {
            screen_->Say(result.kind == Refused ? "Chưa tải được bản cập nhật"
                                                : "Bản cập nhật bị lỗi kiểm tra",
                         "Giữ bản đang chạy — vào game");
            co_return false;
        }
        // Includes the current part file: with 60 MB finished, 15 MB in the part and a total of
        // 100 MB, the player sees 75 MB and WhyText gets the remaining 25 MB.
        const std::int64_t arrived =
            plan_.finished + ContentStore::LengthOf(ContentStore::PartFile(bundle.sha256));
        screen_->Say("Tải xuống bị gián đoạn. Tiếp tục?",
                     Mb(arrived) + " / " + Mb(plan_.total) + "\n" +
                         PatchSite::WhyText(result.error, plan_.total - arrived));
        co_await screen_->Ask("TIẾP TỤC");
        screen_->Say("Có bản cập nhật: " + Mb(plan_.total));
    }
}

void ZARN_Patch::ShowProgress(std::int64_t partBytes) {
    const std::int64_t done = plan_.finished + partBytes;
    // The lower bound of 1 prevents a division by zero when the needed bundles are all empty. The
    // division cuts off, so 25 of 60 bytes shows 41%, and 100% appears only when everything has
    // arrived.
    const std::int64_t percent = done * 100 / std::max<std::int64_t>(plan_.total, 1);
    screen_->Progress(done, plan_.total,
                      fmt::format("{} / {}  ·  {}%", Mb(done), Mb(plan_.total), percent));
}

}  // namespace Orvessa::Keepwright
