/*
 * Checks where an asset comes from when downloaded content lies over the built-in one. A catalog
 * gives each path a list of places, each an asset name and a bundle; they are tried in order, and
 * the built-in content is the last resort. The fixture builds two real bundles and activates a
 * catalog with deliberate gaps, and the tests read short texts that tell old from new. The service
 * and the stage keep static state, so the fixture clears both afterwards.
 */
#include "services/resources/res.hpp"

#include <gmock/gmock.h>
#include <httplib.h>

#include "core/digest.hpp"
#include "core/files.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/node.hpp"
#include "stage/stage.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;

class Res : public Testing::SceneTest {
protected:
    Res() { Testing::LaunchWith({}); }
    ~Res() override {
        ZARN_Res::Forget();
        Stage::SetShowing(Stage::View::Battle, false);
    }

    /// Version 7: "one" and "two" need each other, "gone" has no file and "far" is at a URL.
    void ActivatePatch() {
        // The order of the entries and of the places within them matters, since the tests expect
        // results in that order. "one" is listed among its own needs and forms a circle with
        // "two", so opening must not go round for ever.
        ZARN_Res::Activate(
            "7",
            ZARN_Res::Catalog{{"tips/b", {{"b", "gone"}, {"b", "two"}}},
                              {"tips/deep/a", {{"inner/a", "one"}}},
                              {"tips2/x", {{"b", "two"}}},
                              {"motto", {{"absent", "one"}}},
                              {"remote", {{"b", "far"}}}},
            {{"one", one}, {"two", two}, {"gone", content.folder / "gone"}, {"far", "http://h/f"}},
            {{"one", {"one", "two"}}, {"two", {"one"}}});
    }

    // Turns a missing asset into "(null)", so that a failed load shows up as a text in a
    // comparison.
    static std::string Text(std::string_view path) {
        const Ref<TextAsset> asset = ZARN_Res::Load<TextAsset>(path);
        return asset ? asset->text : "(null)";
    }

    static std::vector<std::string> Texts(std::string_view path) {
        std::vector<std::string> texts;
        for (const Ref<TextAsset>& asset : ZARN_Res::LoadAll<TextAsset>(path)) {
            texts.push_back(asset->text);
        }
        return texts;
    }

    // Comes before the bundles because their initializers write into its folder.
    Testing::TemporaryContent content{{{"motto.txt", "built in"}, {"tips/b.txt", "old b"}}};
    std::string one = Testing::WriteBundle(content.folder / "1", "one", {{"inner/a.txt", "new a"}});
    std::string two = Testing::WriteBundle(content.folder / "2", "two", {{"b.txt", "new b"}});
};

TEST_F(Res, WithoutAVersionEverythingIsBuiltIn) {
    EXPECT_EQ(Text("tips/b"), "old b");
    EXPECT_EQ(Text("nothing"), "(null)");
    EXPECT_THAT(Texts("tips"), ElementsAre("old b"));
    // Without a catalog the answer is empty, not false. Built-in assets count as loaded, since
    // there is no bundle to open.
    EXPECT_EQ(ZARN_Res::InCatalog("tips/b"), std::nullopt);
    EXPECT_TRUE(ZARN_Res::Loaded("tips/b"));
}

TEST_F(Res, TheFirstLoadAlreadySeesStoredContent) {
    const Testing::TemporaryFolder device;
    Testing::LaunchWith({"-zarnpatchroot", device.Path().string()});
    // The file names a version but lists no content. The first load reads it without any call to
    // Activate, so the version is 7 while the text still comes from the built-in folder.
    ASSERT_TRUE(Files::WriteText(device / "active.json", R"({"content_version": 7})"));
    EXPECT_EQ(Text("tips/b"), "old b");
    EXPECT_EQ(ZARN_Res::ActiveVersion(), "7");
    EXPECT_EQ(logs.Count("[RES] noi dung BAN VA 7 | 0 duong | 0 goi"), 1);
}

TEST_F(Res, FallsThroughBrokenBundlesAndMissingAssets) {
    ActivatePatch();
    // A catalog exists now, so a folder that is no entry of its own gives false.
    EXPECT_EQ(ZARN_Res::InCatalog("tips"), false);
    EXPECT_FALSE(ZARN_Res::Loaded("tips/deep/a"));
    // The first place is a bundle whose file is missing, so the second one answers. Loading again
    // gives the same text, but the complaint is logged just once.
    EXPECT_EQ(Text("tips/b"), "new b");
    EXPECT_EQ(Text("tips/b"), "new b");
    EXPECT_EQ(logs.Count("[RES] khong mo duoc goi gone"), 1);
    EXPECT_TRUE(ZARN_Res::Loaded("tips/deep/a")) << "opened as a dependency";
    // The bundle opens but has no such asset, and the built-in text takes over.
    EXPECT_EQ(Text("motto"), "built in");
    EXPECT_THAT(Texts("motto"), ElementsAre("built in"));
}

TEST_F(Res, AFolderGivesItsPathsInCatalogOrder) {
    ActivatePatch();
    // The folder includes deeper paths but not "tips2", whose name merely begins alike. The
    // built-in "tips/b" does not appear a second time beside its newer text.
    EXPECT_THAT(Texts("tips"), ElementsAre("new b", "new a"));
    EXPECT_THAT(Texts("tips/"), ElementsAre("new b", "new a"));
    EXPECT_THAT(Texts("tips/b"), ElementsAre("new b"));
}

TEST_F(Res, AnActivationUnloadsBundlesButNotWhatCameFromThem) {
    ActivatePatch();
    const Ref<TextAsset> held = ZARN_Res::Load<TextAsset>("tips/b");
    // Activating without a catalog goes back to the built-in content, and the version passed along
    // is not kept. A text loaded earlier stays valid although its bundle is closed.
    ZARN_Res::Activate("8", std::nullopt);
    EXPECT_TRUE(Bundle::AllOpen().empty());
    EXPECT_EQ(held->text, "new b");
    EXPECT_EQ(Text("tips/b"), "old b");
    EXPECT_EQ(ZARN_Res::ActiveVersion(), "");
    EXPECT_EQ(ZARN_Res::UrlOf("one"), std::nullopt);
}

TEST_F(Res, ARemoteBundleIsLearnedInBattleAndItsFailureYieldsOnlyToRegister) {
    ActivatePatch();
    // Outside a battle a missing remote bundle is not noted.
    Text("remote");
    EXPECT_TRUE(ZARN_Res::LearnedBattle.empty());
    Stage::SetShowing(Stage::View::Battle, true);
    // A fresh activation lets "far" be tried again, this time during a battle, where its name is
    // noted for later.
    ActivatePatch();
    EXPECT_EQ(Text("remote"), "(null)");
    EXPECT_THAT(ZARN_Res::LearnedBattle, ElementsAre("far"));
    EXPECT_TRUE(ZARN_Res::LearnedDirty);

    const std::shared_ptr<Bundle> fetched = Bundle::OpenFile(two);
    // This marks the bundle as open but does not make it available to loads; that takes the
    // Register below, after which the path that failed before yields its text.
    ZARN_Res::RegisterOpen("far", fetched);
    EXPECT_TRUE(ZARN_Res::IsOpen("far"));
    EXPECT_FALSE(ZARN_Res::Has("far"));
    ZARN_Res::Register("far", fetched);
    EXPECT_EQ(Text("remote"), "new b");
    EXPECT_EQ(Text("tips2/x"), "new b") << "found among the loaded bundles by its own name";
}

TEST_F(Res, ListsEveryPathOnceAndTracesOnlyThoseAskedFor) {
    const std::string list = content.folder / "paths.txt";
    // The list gets each path once, in the order of first request, so the second "motto" adds
    // nothing. The trace names two paths, and just these two leave a line with an arrow.
    Testing::LaunchWith({"-zarnresall", list, "-zarnrestrace", "tips/b,nothing"});
    ActivatePatch();
    for (const char* path : {"tips/b", "motto", "nothing", "motto"}) {
        Text(path);
    }
    Texts("tips");
    EXPECT_EQ(Files::ReadText(list), "tips/b\nmotto\nnothing\ntips\n");
    EXPECT_TRUE(logs.Has("[RES] tips/b <- goi two (ban 7)"));
    EXPECT_TRUE(logs.Has("[RES] nothing <- Resources (APK) NULL"));
    EXPECT_EQ(logs.Count(" <- "), 2);
}

TEST_F(Res, FetchAcceptsOnlyABundleNamedAfterItsDigest) {
    const std::string bytes = Files::ReadText(two).value();
    const std::string digest = ToHex(Digest::Sha256(AsBytes(bytes)));
    httplib::Server host;
    // The same bytes are served under any name below "/b/", so the digest in the address alone
    // decides whether they are accepted.
    host.Get("/b/.*", [&](const auto&, auto& answer) { answer.set_content(bytes, "a/b"); });
    // Bound before the thread starts, so that the port is known and connections find an open
    // socket.
    const int port = host.bind_to_any_port("127.0.0.1");
    const std::jthread serving([&] { host.listen_after_bind(); });

    const struct {
        std::string path;
        std::string logged;
    } cases[] = {
        {"lost/" + digest, "[RES] tai nen loi"},
        {"b/" + std::string(64, '0'), "[RES] SHA-256 sai"},
        {"b/" + digest, ""},
        {"b/" + digest, ""},  // already loaded by now
    };
    // Steps need a component to run them, and this one adds nothing else.
    struct Runner : Component {};
    const Handle<Runner> runner = Node::Create("runner")->Add<Runner>();
    for (const auto& c : cases) {
        const bool accepted = c.logged.empty();
        int calls = 0;
        // Called once per fetch, on failure too. A refusal brings no bundle and a count of zero; a
        // success, even a repeated one, brings the full number of bytes.
        const auto done = [&](const std::shared_ptr<Bundle>& bundle, std::int64_t count) {
            ++calls;
            EXPECT_EQ(bundle != nullptr, accepted) << c.path;
            EXPECT_EQ(count, accepted ? std::ssize(bytes) : 0) << c.path;
        };
        const std::string url = fmt::format("http://127.0.0.1:{}/{}.bundle", port, c.path);
        const RunningSteps fetch = runner->Run(ZARN_Res::FetchAsync(url, done, "two"));
        // The fetch advances with the frames, so they have to run until it is finished.
        while (fetch.IsRunning()) {
            RunFrames();
        }
        EXPECT_EQ(calls, 1);
        EXPECT_TRUE(accepted || logs.Has(c.logged + " " + url));
    }
    // The thread's destructor waits for it to end, which it does only after the server has stopped
    // listening.
    host.stop();
    // Fetching opens the bundle but does not enter it under a name; the caller has to register it.
    EXPECT_FALSE(ZARN_Res::IsOpen("two"));
    ZARN_Res::Register("two", Bundle::AllOpen().at(0));
}

}  // namespace
}  // namespace Orvessa::Keepwright
