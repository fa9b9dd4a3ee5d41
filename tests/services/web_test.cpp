/*
 * Checks which content bundles a web build fetches, keeps on file and drops, with a local host
 * that serves packed files and a temporary folder as the browser's store. Serve packs the bundles
 * and activates their manifest, Fetch downloads one and registers it as open, and Open tells which
 * are open now. Serve therefore comes before Fetch, and the launch options before both. The open
 * bundles, their sizes and the learned names are static state of ZARN_Res, which the tests read
 * and change directly.
 */
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/node.hpp"
#include "services/hooks.hpp"
#include "services/patch/content_store.hpp"
#include "services/resources/fetch_ahead.hpp"
#include "services/resources/memory_trim.hpp"
#include "services/resources/res.hpp"
#include "stage/stage.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/services/web_host.hpp"
#include "tools/pack/packer.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::UnorderedElementsAre;

/// A browser, whose bundles each hold one text named like themselves.
class WebBuild : public Testing::SceneTest {
protected:
    WebBuild() {
        Platform().kind = PlatformKind::Web;
        WebFiles::folder = work / "browser";
    }

    /// The first depends on the second.
    void Serve(const std::vector<std::string>& names) {
        for (const std::string& name : names) {
            EXPECT_TRUE(Files::WriteText(work / "source" / name / (name + ".txt"), name));
        }
        Manifest manifest = Packer::Pack(work / "source", work / "www");
        // Takes at least two names, the first of them a packed bundle, since neither is checked
        // here.
        std::ranges::find(manifest.bundles, names[0], &BundleInfo::name)->deps = {names[1]};
        ContentStore::Activate(manifest,
                               [&](const BundleInfo& b) { return host.Url() + "/" + b.url; });
    }

    void Fetch(const std::string& name) {
        // Only this registration makes a bundle count as open; the transfer alone does not.
        const auto opened = [name](auto bundle, auto) { ZARN_Res::Register(name, bundle); };
        // Only Run is wanted of this component, and its steps go on although it is disabled.
        const auto owner = Node::Create("Fetcher")->Add<ZARN_ResTrimmer>();
        owner->SetEnabled(false);
        const RunningSteps fetch =
            owner->Run(ZARN_Res::FetchAsync(*ZARN_Res::UrlOf(name), opened, name));
        Testing::AwaitTransfer([&] { return !fetch.IsRunning(); });
    }

    static std::vector<std::string> Open() {
        std::vector<std::string> names = ZARN_Res::BundleNames();
        std::erase_if(names, std::not_fn(ZARN_Res::Has));
        return names;
    }

    // Declared before host, which is built from a path inside it and so is destroyed first.
    Testing::TemporaryFolder work;
    Testing::WebHost host{work / "www"};
};

TEST_F(WebBuild, AnIPhoneDropsIdleBundlesAndReopensThemFromItsFiles) {
    Testing::LaunchWith({"-zarnios", "1"});
    Serve({"hero", "rig", "sfx", "town"});
    for (const std::string& name : ZARN_Res::BundleNames()) {
        Fetch(name);
    }
    const Ref<TextAsset> hero = ZARN_Res::Load<TextAsset>("hero");
    // Eleven seconds are more than the 10 given to Trim, so hero and town go. The rig and sfx
    // bundles were idle as long and stay, so idle time alone does not decide.
    RunFor(11);
    ZARN_Res::Memory().Trim(10);
    EXPECT_THAT(Open(), UnorderedElementsAre("rig", "sfx"));
    ZARN_ResTrimmer::Boot();
    RunFrames();
    // The text is still held by the variable above, and the same object comes back without its
    // bundle being opened again, as the next check shows.
    EXPECT_EQ(ZARN_Res::Load<TextAsset>("hero"), hero);
    EXPECT_THAT(Open(), UnorderedElementsAre("sfx"));

    EXPECT_EQ(ZARN_Res::Load<TextAsset>("town")->text, "town");
    // Four requests are those of the first four fetches, so town was reopened from its kept file
    // and not downloaded again.
    EXPECT_EQ(host.BundleRequests().size(), 4u);
    const std::filesystem::path rig = WebFiles::WebPath(*ZARN_Res::UrlOf("rig"));
    ASSERT_TRUE(Files::WriteText(rig, "tampered"));
    // The rig bundle is closed by now, so this load has to read the changed file. It is refused
    // and deleted, not opened.
    EXPECT_FALSE(ZARN_Res::Load<TextAsset>("rig"));
    EXPECT_FALSE(std::filesystem::exists(rig));
}

TEST_F(WebBuild, OneByteOverTheBudgetDropsTheLeastRecentlyUsed) {
    Testing::LaunchWith({"-zarnios", "1"});
    Serve({"a", "b", "c", "d"});
    for (const char* name : {"b", "c", "d"}) {
        Fetch(name);
    }
    RunFrames();  // the clock stands still within a frame
    MemoryTrim& memory = ZARN_Res::Memory();
    // Makes the open bytes equal the budget exactly, which is still allowed: the load of b drops
    // nothing.
    memory.sizeOf["c"] += MemoryTrim::IOS_BUDGET - memory.OpenBytes();
    ZARN_Res::Load<TextAsset>("b");
    EXPECT_EQ(memory.Trimmed, 0);
    // One byte too many. Since b was used a frame later than the others and d is being loaded, c
    // is the least recently used and goes.
    ++memory.sizeOf["c"];
    ZARN_Res::Load<TextAsset>("d");
    EXPECT_THAT(Open(), UnorderedElementsAre("b", "d"));
}

TEST_F(WebBuild, KeptFilesOverTheirBudgetGoOldestFirst) {
    Testing::LaunchWith({"-zarnwebcrash", "1"});
    WebFiles files;
    for (const char* url : {"http://x/a", "http://x/b", "http://x/a", "http://x/c"}) {
        ASSERT_TRUE(Files::WriteText(WebFiles::WebPath(url), ""));
        // 12 << 20 is 12 MiB, so a, b and c make 36 MiB, which is over the budget. Keeping a a
        // second time makes b the oldest, so b is the one dropped.
        std::filesystem::resize_file(WebFiles::WebPath(url), 12 << 20);
        files.Keep(url);
    }
    EXPECT_TRUE(std::filesystem::exists(work / "browser/a"));
    EXPECT_FALSE(std::filesystem::exists(work / "browser/b"));
}

TEST_F(WebBuild, AtHomeItFetchesWhatBattlesNeed) {
    Testing::LaunchWith({});
    Serve({"zarn_3d__npc__npc_archer1", "rig", "zarn_3d__sect__sect_nm_run",
           "zarn_3d__sect__sect_nm_csidle", "zarn_3d__sect__sect_dm_run", "boss"});
    // With the code NM, three of the six bundles are wanted: the archer, the rig it depends on and
    // the NM run bundle. The NM csidle bundle, the dm one and boss are left out.
    ServicesHooks::heroSectCode.Fill([] { return "NM"; });
    ZARN_WebBattlePreload::Boot();
    Stage::SetShowing(Stage::View::Home, true);
    Testing::AwaitTransfer([&] { return logs.Has("tai nen goi tran: 3/3"); });
    EXPECT_THAT(Open(), UnorderedElementsAre("zarn_3d__npc__npc_archer1", "rig",
                                             "zarn_3d__sect__sect_nm_run"));

    Stage::SetShowing(Stage::View::Battle, true);
    // The list is full before boss is learned in battle, so an old name must give way: the length
    // stays at CAP and boss comes last.
    ZARN_Res::LearnedBattle.assign(ZARN_WebBattlePreload::CAP, "gone");
    ZARN_Res::Load<TextAsset>("boss");
    RunFrames();
    EXPECT_EQ(Count(ZARN_WebBattlePreload::Saved()), ZARN_WebBattlePreload::CAP);
    EXPECT_EQ(ZARN_WebBattlePreload::Saved().back(), "boss");

    Serve({"boss", "rig"});
    // Leaving the battle starts the next round, which follows the learned names: boss and the rig
    // it now depends on make 2. The name "gone" belongs to no bundle and is not counted.
    Stage::SetShowing(Stage::View::Battle, false);
    Testing::AwaitTransfer([&] { return logs.Has("tai nen goi tran: 2/2"); });
    EXPECT_THAT(Open(), UnorderedElementsAre("boss", "rig"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
