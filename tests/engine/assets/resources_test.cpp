/*
 * Checks that a content folder and a bundle written from the same files answer loads and listings
 * alike, that neither gives out a file from outside its root, and how long a loaded asset lives.
 * Both sources run through one shared set of expectations. An open bundle stays registered under
 * its name, so the tests unload theirs before they end.
 */
#include "engine/assets/resources.hpp"

#include <gmock/gmock.h>

#include "core/files.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/assets/text_asset.hpp"
#include "tests/support/engine/content_files.hpp"

namespace Orvessa {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;

// The byte order mark must be gone from the loaded text. The tips2 entry catches a folder match by
// bare prefix, and the last entry lies outside the root.
const Testing::FileSet kFiles{{"tips.txt", "\xEF\xBB\xBFtop"}, {"tips/b.json", "b"},
                              {"tips/a/deep.txt", "deep"},     {"tips/c.png", "other kind"},
                              {"tips2/d.txt", "neighbour"},    {"../secret.txt", "secret"}};

void ExpectTheFiles(ResourceSource& source, const std::string& root) {
    std::vector<std::string> found;
    for (const Ref<TextAsset>& asset : source.LoadAll<TextAsset>("tips")) {
        found.push_back(asset->Name() + "=" + asset->text);
    }
    EXPECT_THAT(found, ElementsAre("tips=top", "deep=deep", "b=b"));
    EXPECT_THAT(source.List("tips/"), ElementsAre("tips/a/deep.txt", "tips/b.json", "tips/c.png"));
    // tips/c exists, but only as a picture. The s suffix keeps the NUL inside the string; a plain
    // literal would end there and ask for tips.txt, which exists.
    for (const std::string& path :
         {"../secret"s, "tips/../../secret"s, root + "/secret", "tips.txt\0"s, "tips/c"s, ""s}) {
        EXPECT_EQ(source.Load<TextAsset>(path), nullptr) << path;
    }
    EXPECT_THAT(source.List(".."), testing::IsEmpty());
    EXPECT_EQ(source.Load<TextAsset>("tips/b.json")->Name(), "b") << "named in full";
}

TEST(Resources, FolderAndBundleAnswerAlikeAndNoPathLeavesThem) {
    const Testing::TemporaryContent content(kFiles);
    ExpectTheFiles(Resources::BuiltIn(), content.folder.Path());
    const auto bundle = Bundle::OpenFile(Testing::WriteBundle(content.folder / "z", "z", kFiles));
    ExpectTheFiles(*bundle, content.folder.Path());
    bundle->Unload();
}

TEST(Resources, AnAssetIsSharedUntilNothingHoldsIt) {
    const Testing::TemporaryContent content(kFiles);
    const Ref<TextAsset> held = Resources::Load<TextAsset>("tips");
    const std::weak_ptr<TextAsset> loose = Resources::Load<TextAsset>("tips/b");
    EXPECT_FALSE(loose.expired());
    // Until this call Resources itself keeps tips/b alive, as the test has only a weak pointer to
    // it. The asset in held has an owner outside and survives.
    Resources::UnloadUnused();
    EXPECT_TRUE(loose.expired());
    EXPECT_EQ(Resources::Load<TextAsset>("tips"), held);
}

TEST(Bundle, RefusesRubbishAndASecondOfItsName) {
    const Testing::TemporaryFolder folder;
    const std::string bytes = *Files::ReadText(Testing::WriteBundle(folder / "z", "pack", kFiles));
    EXPECT_EQ(Bundle::OpenBytes(""), nullptr);
    EXPECT_EQ(Bundle::OpenBytes(bytes.substr(0, bytes.size() / 2)), nullptr);
    EXPECT_EQ(Bundle::OpenFile(folder / "absent"), nullptr);

    const std::shared_ptr<Bundle> bundle = Bundle::OpenBytes(bytes);
    EXPECT_EQ(bundle->Name(), "pack");
    // The file holds the same bytes as the open bundle, so it is refused for its name, pack.
    EXPECT_EQ(Bundle::OpenFile(folder / "z"), nullptr);
    bundle->Unload();
    EXPECT_EQ(bundle->Load<TextAsset>("tips"), nullptr);
    EXPECT_TRUE(Bundle::AllOpen().empty());
}

}  // namespace
}  // namespace Orvessa
