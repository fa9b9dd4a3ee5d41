/*
 * Checks generated content against what the build left on disk. Both parameterised tests run once
 * per entry of Families(), and BuiltFiles gives them the paths that the build listed for that
 * family. One test generates the family again in a temporary folder and compares bytes, the other
 * loads the built files through the engine, and the last test looks for a path that is listed
 * twice. The build must have run first, since its lists and content folder are the reference.
 */
#include "content/generator/families.hpp"

#include <map>

#include <gtest/gtest.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/audio/audio_clip.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/text/font.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

/// The files that the build wrote for a family.
std::vector<std::string> BuiltFiles(const Family& family) {
    const auto list =
        Testing::BuildFolder() / "content-lists" / (std::string(family.name) + ".txt");
    return Strings::Words(Files::ReadText(list).value(), "\n");
}

// Gives each asset kind a function of the same signature, so that one map can hold them as plain
// function pointers.
template <typename Kind>
bool LoadsAs(const std::string& path) {
    return Resources::Load<Kind>(path) != nullptr;
}

class FamilyTest : public Testing::PixelTest, public testing::WithParamInterface<Family> {};

TEST_P(FamilyTest, ASecondRunGivesTheBytesOfTheBuild) {
    const Testing::TemporaryFolder folder;
    Output output(folder.Path());
    GetParam().generate(output);

    // Order counts as well as content: the generator must report its paths in the sequence of the
    // build's list.
    EXPECT_TRUE(std::ranges::equal(output.Paths(), BuiltFiles(GetParam())));
    for (const std::string& file : output.Paths()) {
        const bool same =
            Files::ReadText(folder / file) == Files::ReadText(Testing::ContentFolder() / file);
        EXPECT_TRUE(same) << file;
    }
}

TEST_P(FamilyTest, TheEngineLoadsEveryFile) {
    const std::map<std::string, bool (*)(const std::string&)> loaders = {
        {".glb", LoadsAs<Model>},     {".png", LoadsAs<Sprite>},      {".wav", LoadsAs<AudioClip>},
        {".ttf", LoadsAs<Font>},      {".font", LoadsAs<Font>},       {".json", LoadsAs<TextAsset>},
        {".txt", LoadsAs<TextAsset>}, {".bytes", LoadsAs<TextAsset>},
    };
    Resources::SetFolder(Testing::ContentFolder());
    const std::vector<std::string> files = BuiltFiles(GetParam());
    ASSERT_FALSE(files.empty());
    for (const std::string& file : files) {
        // Splits at the last dot: "a/b.png" looks up ".png" and loads "a/b", since the engine
        // takes paths without their ending.
        const std::size_t dot = file.rfind('.');
        const auto loader = loaders.find(file.substr(dot));
        ASSERT_NE(loader, loaders.end()) << file << " is of a kind that this test does not know";
        EXPECT_TRUE(loader->second(file.substr(0, dot))) << file;
        Resources::UnloadUnused();
    }
}

// GoogleTest needs these names to be unique and made of letters, digits and underscores, so family
// names must be too.
INSTANTIATE_TEST_SUITE_P(Content, FamilyTest, testing::ValuesIn(Families()),
                         [](const auto& test) { return std::string(test.param.name); });

TEST(Families, NeverWriteOverEachOther) {
    std::set<std::string> seen;
    for (const Family& family : Families()) {
        for (const std::string& file : BuiltFiles(family)) {
            // The set outlives the loop over families, so a path repeated within one list fails as
            // well.
            EXPECT_TRUE(seen.insert(file).second) << file << " again in " << family.name;
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content
