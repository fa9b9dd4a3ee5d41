/*
 * Reads particle effects from JSON files and plays one. The fixture points Resources at an empty
 * temporary folder, where a helper writes a file and loads it as an asset. The tests then look at
 * the parsed settings, at refusals, and at the picture and lifetime of a player on a stretched
 * node.
 */
#include "engine/particles/particle_asset.hpp"

#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class ParticleFiles : public PixelTest {
protected:
    ParticleFiles() {
        // Has to be loaded before the folder changes, as the temporary one does not contain it.
        Shader::DefaultSprite();  // is kept
        Resources::SetFolder(folder.Path());
    }
    // Runs before the temporary folder is deleted, so Resources does not stay pointed at a folder
    // that is gone.
    ~ParticleFiles() override { Resources::SetFolder(ContentFolder()); }

    // Use a new name for each file of a test, because a loaded asset is shared under its path. A
    // refused file gives null.
    Ref<ParticleAsset> Read(const std::string& name, std::string_view json) const {
        EXPECT_TRUE(Files::WriteText(folder / (name + ".json"), json));
        return Resources::Load<ParticleAsset>(name);
    }

    const TemporaryFolder folder;
};

TEST_F(ParticleFiles, NameTheSettingsOfEachEmitter) {
    // The empty first emitter shows the defaults, among them a burst of one. In the second, a pair
    // is a range from low to high, a single number stands for a fixed value, and the pairs under
    // overLife are keys of time and value.
    const Ref<ParticleAsset> spray = Read("spray", R"([{}, {
        "duration": 2, "space": "World",
        "emission": {"perSecond": 30, "bursts": [{"time": 0.5, "count": 4}]},
        "shape": {"kind": "Cone", "angle": 40, "position": [1, 2, 3]},
        "start": {"life": [0.2, 0.4], "size": 3, "color": ["FF0000", "00FF0080"]},
        "motion": {"velocity": [[-1, 0, 0], [1, 2, 0]], "limit": {"speed": 5}},
        "overLife": {"size": [[0, 0.5], [1, 1]], "color": {"alpha": [[0, 1], [1, 0]]}},
        "look": {"form": "Stretched"}}])");
    ASSERT_TRUE(spray);
    EXPECT_EQ(spray->emitters.at(0).effect.emission.bursts.at(0).count, 1);
    const ParticleEffect& effect = spray->emitters.at(1).effect;
    EXPECT_EQ(effect.space, ParticleSpace::World);
    EXPECT_EQ(effect.emission.bursts.at(0).time, 0.5f);
    EXPECT_EQ(effect.shape.position, Vec3(1, 2, 3));
    EXPECT_EQ(effect.start.life.high, 0.4f);
    EXPECT_EQ(effect.start.size.low, 3);
    EXPECT_EQ(effect.start.color.high.g, 1);
    EXPECT_EQ(effect.motion.velocity.high, Vec3(1, 2, 0));
    EXPECT_EQ(effect.motion.limit->speed, 5);
    EXPECT_EQ(effect.overLife.size.At(0), 0.5f);
    // Halfway between the keys 1 and 0.
    EXPECT_EQ(effect.overLife.color.At(0.5f).a, 0.5f);
    EXPECT_EQ(effect.look.form, ParticleForm::Stretched);
}

TEST_F(ParticleFiles, AreRefusedWithAMistake) {
    // One mistake in one emitter is enough to refuse the whole file: a misspelt name, an unknown
    // choice, a missing texture or a value of the wrong type.
    for (const auto& [name, json] : {std::pair{"typo", R"([{"emision": {}}])"},
                                     {"choice", R"([{"space": "Outer"}])"},
                                     {"picture", R"([{"texture": "nowhere"}])"},
                                     {"type", R"([{"start": {"life": "long"}}])"}}) {
        EXPECT_FALSE(Read(name, json)) << name;
    }
}

TEST_F(ParticleFiles, PlayAsOnePictureThatItsNodeStretches) {
    AddPixelCamera();
    const Ref<ParticleAsset> bar =
        Read("bar", R"([{"start": {"life": 1}}, {"start": {"life": 0.5, "color": "FF0000"}}])");
    const Handle<Node> node = Node::Create("bar");
    // The particles are one unit wide and high, so the node makes a bar of 40 by 4, or 160 pixels,
    // and turns it upright. Pixel (32, 50) is covered only if the turn is applied. The red emitter
    // comes second and must hide the first completely.
    node->SetLocalPose({32, 32, 0}, Euler(0, 0, 90), {40, 4, 1});
    const Handle<ParticlePlayer> player = node->Add<ParticlePlayer>(bar);
    player->SetSortingOrder(10);
    Draw();
    const Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kRed), 160);
    EXPECT_TRUE(Shows(picture, 32, 50, kRed));
    EXPECT_EQ(player->ParticleCount(), 2);

    player->SetSpeed(2);
    // At double speed this is 0.6 seconds of the effect, beyond the red particle's 0.5.
    RunFor(0.3f);
    EXPECT_EQ(player->ParticleCount(), 1);
    RunFor(0.3f);
    // By now 1.2 seconds have played and both particles are dead, upon which the node destroys
    // itself.
    EXPECT_FALSE(node);
}

}  // namespace
}  // namespace Orvessa::Testing
