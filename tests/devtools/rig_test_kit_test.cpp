/*
 * Builds a prop from a list of named pictures and checks which of them stay enabled. The parts are
 * all made, and the choice between them lies in the enabled flag of each renderer, so the test
 * reads the pictures in the order of its cases.
 */
#include "devtools/mzr_rig_test.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

TEST_F(SceneTest, APropShowsOneFacingAndItsFirstNumberedPicture) {
    Resources::SetFolder(ContentFolder());
    const struct {
        const char* name;
        // The order of the cases matters: "Front" is the facing that is kept and the later "front"
        // is hidden, just as "2" hides "13". A number of three digits does not count among these,
        // so "100" stays.
        bool shown;
    } cases[] = {{"Grass_tile", false}, {"left", false}, {"Front", true},   {"front", false},
                 {"2", true},           {"13", false},   {"100", true},     {"ab", true},
                 {"shadow2", false},    {"back", false}, {"banner2", true}, {"missing", false}};
    KitTemplate pattern;
    for (const auto& c : cases) {
        const bool hasArt = std::string_view(c.name) != "missing";
        pattern.push_back({.name = c.name, .path = hasArt ? "Town/base" : "Town/nothing"});
    }
    const Handle<Node> prop = Prop(pattern, {1, 2, 0}, /*order=*/300);
    // Hidden parts must be included, or the pictures would not line up with the cases.
    const auto pictures = prop->GetAllInTree<SpriteRenderer>(Inactive::Include);
    ASSERT_EQ(pictures.size(), std::size(cases));
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        EXPECT_EQ(pictures[i]->Enabled(), cases[i].shown) << cases[i].name;
        EXPECT_EQ(pictures[i]->sortingOrder, 300);
    }
    // An empty pattern gives no node at all.
    EXPECT_FALSE(Prop({}, {}, 0));
}

}  // namespace
}  // namespace Orvessa::Testing
