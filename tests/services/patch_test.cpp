/*
 * Runs the content updater from start to finish against a local web server. Publish packs a source
 * folder, signs its manifest and puts both on the server; Begin starts the updater, and Finish
 * waits for the game to start and returns the width of a texture that tells which version is in
 * use. Most tests publish, disturb the server or the device, start again and compare that width.
 * The device's folder outlasts the single starts within a test, so a later start builds on what an
 * earlier one stored. The tests at the top check versions, addresses and messages without a
 * server.
 */
#include "services/patch/patch.hpp"

#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/random.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/browser.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/assets/texture.hpp"
#include "services/http_request.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/patch/content_store.hpp"
#include "services/patch/patch_site.hpp"
#include "services/resources/res.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/net/raw_server.hpp"
#include "tests/support/services/untranslated.hpp"
#include "tests/support/services/web_host.hpp"
#include "tools/pack/packer.hpp"

namespace Orvessa::Keepwright {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;

TEST(Manifest, ComparesVersionsByTheirNumbers) {
    // Parts compare as numbers, so 1.9 comes before 1.10, and an additional part makes a version
    // the greater one even if it is zero. An empty or wordy version is not less than another.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1.9", "1.10", true}, {"1.2", "1.2.0", true}, {"1.2", "1.2", false},
        {"1.2", "", false},    {"abc", "1.0", false},  {"5", "6", false}};
    for (const auto& [a, b, less] : cases) {
        EXPECT_EQ(VersionLess(a, b), less) << a << " < " << b;
    }
}

TEST(PatchSite, ASecurePageKeepsToItsOwnHost) {
    // The blanks, the line break and the last slash around the address have to go, since paths are
    // appended to it.
    const Testing::TemporaryContent content(
        Testing::FileSet{{"ZARN_PATCH.txt", " http://cdn.test/packs/ \n"}});
    Testing::LaunchWith({});
    EXPECT_EQ(PatchSite::Url(), "http://cdn.test/packs");
    // On a web page the host and port come from the page and the path from the file: "/packs"
    // stays, "/game" and the query do not.
    Platform() = {.kind = PlatformKind::Web, .pageAddress = "https://play.test:8443/game?x=1"};
    EXPECT_EQ(PatchSite::Url(), "https://play.test:8443/packs");
}

TEST(PatchSite, AnInstallerMustBeAtAWebAddress) {
    EXPECT_EQ(PatchSite::InstallerUrl("https://other.test/a.apk", "http://site.test"),
              "https://other.test/a.apk");
    // Another scheme, a string that is no address and an empty one all lead to the installer on
    // the site itself.
    for (const char* url : {"ftp://site.test/a", "--help", ""}) {
        EXPECT_EQ(PatchSite::InstallerUrl(url, "http://site.test"),
                  "http://site.test/download/ZARN.apk");
    }
}

TEST(PatchSite, AFullDiskIsAPhonesOnlyOnAPhone) {
    // The amount is 10 MiB and the message asks for about 12 MB, so the player is told to free
    // more than the bare amount. The wording changes from a machine to a phone on Android.
    constexpr std::int64_t kLeft = 10 << 20;
    EXPECT_EQ(PatchSite::WhyText("No space left on device", kLeft),
              "Máy không đủ bộ nhớ trống — cần thêm khoảng 12 MB. "
              "Xoá bớt ảnh / ứng dụng rồi bấm TIẾP TỤC.");
    Platform().kind = PlatformKind::Android;
    EXPECT_THAT(PatchSite::WhyText("No space left on device", kLeft),
                testing::StartsWith("Điện thoại không đủ bộ nhớ trống"));
}

/// A device, and a content server on which a version is a texture as wide as its number.
class Patcher : public Testing::PixelTest {
protected:
    Patcher() : PixelTest(1280, 720) {
        // The temporary content takes the place of the real folder, so what the screen and the
        // engine still need is linked into it.
        for (const char* shared : {"Engine", "Fonts", "ZARN", "ZARN_BOOT"}) {
            fs::create_directory_symlink(Testing::ContentFolder() / shared,
                                         Resources::Folder() / shared);
        }
        // The private key stays in the work folder for Publish; the public one goes where the game
        // looks for it among its content.
        Packer::MakeKeys(work / "key.pem", Resources::Folder() / "ZARN_PATCH_PUBKEY.xml");
        // Possible in the body because the server and folders are members and exist by now.
        Launch("1");
    }

    // With "1" an update runs by itself; with "0" it waits for its button. The device's folder is
    // given here, so a later Launch keeps what was stored.
    void Launch(const char* unattended) {
        Testing::LaunchWith({"-zarnpatchurl", host.Url() + "/cdn/", "-zarnpatchroot",
                             (work / "device").string(), "-zarnpatchauto", unattended, "-zarnlang",
                             "en"});
    }

    fs::path Site() const { return work / "www/cdn" / PatchSite::Platform(); }

    void Publish(int version, const std::function<void(Manifest&)>& edit = [](Manifest&) {}) {
        // The version is the seed, so its bytes are the same in every run but differ between
        // versions. Noise hardly compresses, which keeps the bundle large enough to be cut off at
        // 120,000 bytes.
        Random noise(version);
        std::string ballast(300'000, ' ');
        std::ranges::generate(ballast, [&] { return static_cast<char>(noise.Next()); });
        EXPECT_TRUE(Files::WriteText(work / "source/art/ballast.bytes", ballast));
        EXPECT_TRUE(Files::WriteText(work / "source/art/flag.png", Bitmap(version, 1).EncodePng()));
        // The same text in all versions, so its bundle does not change and is fetched just once.
        EXPECT_TRUE(Files::WriteText(work / "source/texts/motto.txt", "hold fast"));
        manifest = Packer::Pack(work / "source", Site());
        manifest.content_version = version;
        manifest.platform = PatchSite::Platform();
        // The edit comes before the signing, so a manipulated manifest still has a valid signature
        // and must be refused for its content.
        edit(manifest);
        Packer::Publish(manifest, Site(), work / "key.pem");
    }

    // The bundle that changes with the version. It is the first one because "art" is packed before
    // "texts".
    const BundleInfo& Art() const { return manifest.bundles.at(0); }

    // Forgets what is loaded so that the next start reads the device again, as a new process
    // would, and counts the callbacks of this run alone.
    void Begin() {
        ZARN_Res::Forget();
        starts = 0;
        ZARN_Patch::Begin([this] { ++starts; });
    }

    static Handle<Node> AwaitButton() {
        // Gives a button that was just clicked time to go, so that it is not found again in place
        // of the next one.
        RunFrames(2);
        Testing::AwaitTransfer(
            [] { return static_cast<bool>(Node::FindActive("PatchCanvas/btn")); });
        RunFrames();
        return Node::FindActive("PatchCanvas/btn");
    }

    /// The version of the texture that the game starts with; 100 is the built-in one.
    int Finish() {
        Testing::AwaitTransfer([this] { return starts > 0; });
        // Two more frames after the first callback would let a second one show up; the updater's
        // own node must be gone as well.
        RunFrames(2);
        EXPECT_EQ(starts, 1);
        EXPECT_FALSE(Node::FindActive("~ZARN_Patch"));
        return ZARN_Res::Load<Texture>("flag")->Width();
    }

    int StartGame() {
        Begin();
        return Finish();
    }

    // The built-in texture is wider than any published version, so a width of 100 can only mean
    // that no update is in use.
    Testing::TemporaryContent content{{{"flag.png", Bitmap(100, 1).EncodePng()},
                                       {"ZARN_BUILD_INFO.txt", "commit=abc123\nbuilt=2026-01"}}};
    Testing::TemporaryFolder work;
    // Declared after the work folder, since members are built in this order and the server needs
    // its path.
    Testing::WebHost host{work / "www"};
    Manifest manifest;
    int starts = 0;
};

TEST_F(Patcher, DownloadsWhatChangedAndKeepsTwoVersions) {
    for (const int version : {1, 2, 3}) {
        Publish(version);
        EXPECT_EQ(StartGame(), version);
    }
    // The first version fetches both bundles and the next two just the art, 2 + 1 + 1 = 4. The
    // store then holds three files: the text and the art of versions 2 and 3.
    EXPECT_EQ(host.BundleRequests().size(), 4u);
    EXPECT_EQ(std::distance(fs::directory_iterator(work / "device/store"), {}), 3);

    // Without an address the game starts from what is stored. If a bundle of that version is
    // missing, it falls back to the built-in content.
    Testing::LaunchWith({"-zarnpatchroot", (work / "device").string()});
    EXPECT_EQ(StartGame(), 3);
    fs::remove(ContentStore::BundleFile(Art().sha256));
    EXPECT_EQ(StartGame(), 100);

    Publish(4);
    // A version that comes with the game's own content is used without any server.
    fs::copy(Site(), ContentStore::Builtin());
    EXPECT_EQ(StartGame(), 4);
}

TEST_F(Patcher, ACutDownloadResumesBehindItsScreen) {
    Launch("0");
    ZARN_I18NRunner::Boot();
    Publish(1);
    host.cutAfter = 120'000;
    Begin();
    const Handle<Node> update = AwaitButton();
    EXPECT_THAT(Testing::UntranslatedTexts(), ElementsAre());
    Testing::Click(update);
    const Handle<Node> resume = AwaitButton();
    Testing::KeepPicture(Draw(), "patch_interrupted");
    EXPECT_THAT(Testing::UntranslatedTexts(), ElementsAre());
    Testing::Click(resume);
    // The result is logged before the game starts, which leaves time to check the texts of the
    // last screen too.
    Testing::AwaitTransfer([this] { return logs.Has("RESULT"); });
    EXPECT_THAT(Testing::UntranslatedTexts(), ElementsAre());
    EXPECT_EQ(Finish(), 1);
    // The art bundle breaks off after 120,000 bytes and continues from there; the second "whole"
    // is the text bundle.
    EXPECT_THAT(host.BundleRequests(), ElementsAre("whole", "bytes=120000-", "whole"));
}

TEST_F(Patcher, LeftoverPartFilesAreUsedOrStartedAgain) {
    Publish(1);
    const auto leave = [this](const std::string& bytes) {
        EXPECT_TRUE(Files::WriteText(ContentStore::PartFile(Art().sha256), bytes));
    };
    // A part file that is already complete needs no request, so the one request is for the text
    // bundle.
    leave(Files::ReadText(Site() / Art().url).value());
    EXPECT_EQ(StartGame(), 1);
    EXPECT_THAT(host.BundleRequests(), ElementsAre("whole"));

    Publish(2);
    // One byte too many cannot be continued, so the art is fetched from the start.
    leave(std::string(Art().size + 1, 'x'));
    EXPECT_EQ(StartGame(), 2);

    Publish(3);
    // Two bytes are left, so the rest is asked for from byte 2. The server ignores the range, and
    // the updater asks again for the whole file and does not append the answer.
    leave("PK");
    host.ignoresRange = true;
    EXPECT_EQ(StartGame(), 3);
    EXPECT_THAT(host.BundleRequests(), ElementsAre("whole", "whole", "bytes=2-", "whole"));
    EXPECT_TRUE(logs.Has("server khong ho tro Range"));
}

TEST_F(Patcher, AStoredBundleWithoutItsEndIsFetchedAnew) {
    Publish(1);
    ASSERT_EQ(StartGame(), 1);
    // The file keeps its name but not its length. That is enough for the next start to fetch it
    // again: two requests at first and one more now.
    fs::resize_file(ContentStore::BundleFile(Art().sha256), 1000);
    EXPECT_EQ(StartGame(), 1);
    EXPECT_EQ(host.BundleRequests().size(), 3u);
    EXPECT_EQ(ContentStore::LengthOf(ContentStore::BundleFile(Art().sha256)), Art().size);
}

TEST_F(Patcher, EveryBadUpdateLeavesTheOldContentAndStartsTheGame) {
    Publish(5);
    ASSERT_EQ(StartGame(), 5);
    // Changes a file on the server after the signing, in contrast to the edits below, which are
    // signed with the manifest.
    const auto overwrite = [this](const fs::path& file, const std::string& bytes) {
        EXPECT_TRUE(Files::WriteText(Site() / file, bytes));
    };
    const auto republish = [this](const std::function<void(Manifest&)>& edit) {
        // The edit is copied, because the returned function runs long after the argument is gone.
        return [this, edit] { Publish(6, edit); };
    };
    // Pairs of a text the log must contain and the fault that causes it. The "../" keeps the
    // digest's length but is not hexadecimal, so the manifest counts as broken. Faults in a
    // download are tried twice before giving up. The last fault puts a file where the device needs
    // a folder; it stays last because nothing repairs it for a further case.
    const std::pair<const char*, std::function<void()>> faults[] = {
        {"chu ky manifest SAI", [&] { overwrite("version.json", R"({"content_version": 9})"); }},
        {"kiem chu ky loi", [&] { overwrite("version.json.sig", "?"); }},
        {"version.json.sig : HTTP 404", [&] { fs::remove(Site() / "version.json.sig"); }},
        {"cu hon ban dang chay (4 < 5)", [&] { Publish(4); }},
        {"sai nen tang iOS", republish([](Manifest& m) { m.platform = "iOS"; })},
        {"manifest hong", republish([](Manifest& m) { m.bundles[0].sha256.replace(0, 3, "../"); })},
        {"Cần cài bản APK mới", republish([](Manifest& m) { m.minimum_apk_version = "99.0"; })},
        {"SHA-256 sai: art | lan 2", [&] { overwrite(Art().url, std::string(Art().size, 'x')); }},
        {"SHA-256 sai: art | lan 2",
         [&] {
             host.cutAfter = 1000;  // an interruption is a failure, too
             overwrite(Art().url, std::string(Art().size, 'x'));
         }},
        {"HTTP 404 | lan 2", [&] { fs::remove(Site() / Art().url); }},
        {"SHA-256 sai: art | lan 2", republish([](Manifest& m) { m.bundles[0].size -= 1000; })},
        {"HTTP 503 | lan 2", [&] { host.refusal = 503; }},
        {"filesystem error",
         [&] {
             fs::remove_all(work / "device/tmp");
             EXPECT_TRUE(Files::WriteText(work / "device/tmp", "no folder"));
             ++expectedExceptions;
         }},
    };
    for (const auto& [complaint, spoil] : faults) {
        // A log of its own for each fault, so that a complaint from an earlier one cannot pass for
        // this one.
        const Testing::LogCapture run;
        // Publishing a sound version first replaces the files that the previous fault spoiled.
        Publish(6);
        spoil();
        EXPECT_EQ(StartGame(), 5) << complaint;
        EXPECT_TRUE(run.Has(complaint)) << complaint;
        EXPECT_EQ(ContentStore::ReadActive()->content_version, 5);
    }
}

TEST_F(Patcher, AFullDiskIsAskedAboutUntilThereIsRoom) {
    Publish(1);
    const fs::path part = ContentStore::PartFile(Art().sha256);
    fs::create_directories(part.parent_path());
    // Linux refuses every write to /dev/full for lack of space, which gives a full disk without
    // filling one. Reaching a third attempt shows that this failure does not end after two like
    // the others; with the link gone the next attempt succeeds.
    fs::create_symlink("/dev/full", part);
    Begin();
    Testing::AwaitTransfer([this] { return logs.Has("| lan 3"); });
    EXPECT_TRUE(logs.Has("Máy không đủ bộ nhớ"));
    fs::remove(part);
    EXPECT_EQ(Finish(), 1);
}

TEST_F(Patcher, ASilentServerIsGivenUp) {
    const Testing::RawServer silent;
    // The server accepts and stays silent. With no limit on the whole transfer, the one second
    // allowed without progress has to end the request.
    const HttpRequest request({.url = "http://127.0.0.1:" + std::to_string(silent.Port()),
                               .timeoutSeconds = 0,
                               .stallSeconds = 1});
    Testing::AwaitTransfer([&] { return request.IsDone(); });
}

TEST_F(Patcher, AnUpdateThatDiesHalfWayChangesNothing) {
    Publish(1);
    ASSERT_EQ(StartGame(), 1);
    Publish(2);
    host.cutAfter = 1000;
    Begin();
    Testing::AwaitTransfer([this] { return logs.Has("gián đoạn"); });
    // Takes the updater away in the middle of a download, as if the game had been closed.
    Node::FindActive("~ZARN_Patch")->DestroyNow();

    // The new version becomes active only once it is complete, so the old texture still loads. The
    // next start goes on from the 1000 bytes already there.
    ZARN_Res::Forget();
    EXPECT_EQ(ZARN_Res::Load<Texture>("flag")->Width(), 1);
    EXPECT_EQ(StartGame(), 2);
    EXPECT_EQ(host.BundleRequests().back(), "bytes=1000-");
}

TEST_F(Patcher, OffersOnlyANewerInstallerAndOpensItsAddress) {
    std::vector<std::string> opened;
    // Notes the address and reports success: the string just added is not empty, so the result is
    // true.
    Browser::SetOpener([&](const std::string& url) { return !opened.emplace_back(url).empty(); });
    const auto offer = [this](const char* commit, const char* built) {
        EXPECT_TRUE(Files::WriteText(
            work / "www/download/apk.json",
            fmt::format(R"({{"commit":"{}","built":"{}","url":"http://other.test/a"}})", commit,
                        built)));
    };
    // The commit begins with the built-in "abc123" and so is the same build, whatever its date.
    // The second offer is another commit but not a later one. Neither shows a button, or Finish
    // would wait in vain.
    offer("abc123def", "2026-09");
    StartGame();
    offer("fff", "2026-01");
    StartGame();

    offer("fff", "2026-02");
    Begin();
    // Declining starts the game but is not remembered: the next start offers the installer again,
    // and just that second answer opens an address.
    Testing::Click(AwaitButton()->Parent()->Find("later"));
    Finish();
    Begin();
    const Handle<Node> update = AwaitButton();
    Testing::KeepPicture(Draw(), "patch_new_app");
    Testing::Click(update);
    Finish();
    EXPECT_THAT(opened, ElementsAre("http://other.test/a"));
}

TEST_F(Patcher, ABrowserPreloadsBundlesWithTheirDependencies) {
    Platform().kind = PlatformKind::Web;
    // The unknown name is skipped, and the text bundle asks for the art, which is also listed by
    // itself. That makes two bundles, and each is fetched once.
    Publish(7, [](Manifest& m) {
        m.preload = {"unknown", "texts", "art"};
        m.bundles[1].deps = {"art"};
    });
    EXPECT_EQ(StartGame(), 7);
    EXPECT_TRUE(logs.Has("preload lang: 2/2"));
    EXPECT_EQ(host.BundleRequests().size(), 2u);
}

}  // namespace
}  // namespace Orvessa::Keepwright
