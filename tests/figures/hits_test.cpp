/*
 * Tries the effects of a blow: bursts by material, flashes and shoves of sprites, and flipbooks.
 * The bursts pass through a shared budget and counter, which the fixture clears before each test.
 * Most checks step the clock to a chosen moment and then look at colours, places or the number of
 * living objects, since an effect must both show and clean up after itself.
 */
#include "data/building.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/flipbook.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/hits/sprite_reactions.hpp"
#include "sprites/temp_art.hpp"
#include "tests/support/effects/duel_test.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum ZARN_HitMat::Mat;

class Hits : public DuelTest {
protected:
    // Budget and counter are static and would otherwise carry over from the test before.
    Hits() { ZARN_HitMat::Forget(); }

    static Handle<SpriteRenderer> AddPiece(Handle<Node> parent) {
        return Node::Create("piece", parent)->Add<SpriteRenderer>(PlainSprite(kWhite));
    }
};

TEST_F(Hits, TheBudgetAdmitsThirtyASecondAndEachTargetFiveTimes) {
    int admitted = 0;
    // Forty different keys in one moment, so it is the common limit that stops the last ten and
    // not the limit for one target.
    for (int key = 0; key < 40; ++key) {
        admitted += ZARN_HitMat::Budget(key);
    }
    EXPECT_EQ(admitted, 30);

    // Five times a second means 0.2 s between two hits on one target: refused after 0.1 s,
    // admitted after 0.25 s. The refusal in between does not start the wait again.
    RunFor(1.1f);
    EXPECT_TRUE(ZARN_HitMat::Budget(7));
    RunFor(0.1f);
    EXPECT_FALSE(ZARN_HitMat::Budget(7));
    ZARN_HitMat::UnitHit(7, Vec3(0));
    EXPECT_EQ(ZARN_HitMat::Spawned, 1) << "a unit does not share a building's key";
    RunFor(0.15f);
    EXPECT_TRUE(ZARN_HitMat::Budget(7));
}

TEST_F(Hits, AUnitBleedsAtItsChestAndSortsAtItsFeetUnlessSwitchedOff) {
    ZARN_HitMat::UnitHit(1, {1, 2, 0});
    const Handle<Node> effect = Node::FindActive("~ZARN_HitMat_FLESH");
    // The burst sits 0.45 above the feet at y = 2, while the sorting order is worked out from the
    // feet themselves.
    EXPECT_FLOAT_EQ(effect->Position().y, 2.45f);
    EXPECT_EQ(effect->Child(2)->Get<ParticleSystem>()->sortingOrder, ZARN_TempArt::Order(2, 160));

    LaunchWith({"-zarnhitmat", "0"});
    ZARN_HitMat::UnitHit(2, Vec3(0));
    ZARN_HitMat::Play(WOOD, Vec3(0), 0);
    // Number 2 shows that the switched-off unit hit took no number; the first was the flesh burst
    // above. Play itself still runs with the switch off.
    EXPECT_TRUE(logs.Has("[HITMAT] #2 WOOD tai (0.00, 0.00, 0.00) o 1.00 thu tu 0"));

    Data::Building record{.id = Data::BuildingID::cannon};
    EXPECT_EQ(ZARN_HitMat::Of(&record), METAL);
    // The tag outweighs the id: the same cannon record now counts as flesh.
    record.zarnTag = Data::BuildingTag::kDefendingMaster;
    EXPECT_EQ(ZARN_HitMat::Of(&record), FLESH);
}

TEST_F(Hits, EachMaterialShowsAndLeavesNothingBehind) {
    constexpr std::array kMoments{0.06f, 0.16f, 0.3f, 0.5f};
    // Without the two duellists the picture holds the effect and the grass, so counting grass
    // pixels measures the effect.
    caster->GetNode()->SetActive(false);
    target->GetNode()->SetActive(false);
    Camera::Main()->orthographicSize = 1.2f;
    const int living = Object::LivingCount();

    Bitmap sheet(Count(kMoments) * kWidth, 4 * kHeight);
    for (const ZARN_HitMat::Mat material : {WOOD, STONE, FLESH, METAL}) {
        const float started = Time::Now();
        ZARN_HitMat::Play(material, {0, 1, 0}, 0);
        for (int i = 0; i < Count(kMoments); ++i) {
            // Waits are reckoned from the start of the effect and not from the last shot, so time
            // spent on drawing does not add up. The second shot is at 0.16 s, not 0.06 + 0.16.
            RunFor(started + kMoments[i] - Time::Now() - kFrameSeconds);
            const Bitmap picture = Draw();
            // The first two shots must show more than 100 pixels of effect; by the later two it
            // may have faded.
            EXPECT_TRUE(i > 1 || CountPixels(picture, kGrass) < kWidth * kHeight - 100);
            // The enum value picks the row, so the four values have to stay within 0 to 3 for the
            // sheet to hold them.
            sheet.Paste(picture, i * kWidth, (3 - static_cast<int>(material)) * kHeight);
        }
        RunFor(3.2f);
        EXPECT_EQ(Object::LivingCount(), living);
    }
    KeepPicture(sheet, "hit_materials");
}

TEST_F(Hits, OverlappingReactionsNeverPileUpOrUndoLaterChanges) {
    const Handle<Node> struck = Node::Create("struck");
    struck->SetLocalScale(2);
    const Handle<SpriteRenderer> piece = AddPiece(struck);
    const Handle<SpriteRenderer> doomed = AddPiece(struck);
    AddPiece(struck)->SetEnabled(false);
    const auto strike = [&] {
        HitFlash::Run(struck);
        ZarnSpriteHitReact::Run(struck, {.dir = {1, 0}, .hold = -1, .amp = 1, .soft = true});
        ZarnSpriteAddFlash::Run(struck);
    };

    // The second round gives the piece another colour and place. The reactions must return to
    // these and not to what they saw in the first round.
    for (const Color own : {kBlue, kGreen}) {
        const Vec3 place(own.g, 0, 0);
        piece->color = own;
        piece->GetNode()->SetLocalPosition(place);
        strike();
        RunFrames(2);
        // This strike comes while the piece is already shoved and tinted; taking that for its rest
        // would make the blows add up.
        strike();
        // One piece is lost in the middle of a reaction, which must go on for the others.
        Destroy<Node>(doomed);
        RunFrames(2);
        EXPECT_GT(piece->color.r, 0.9f);
        // 0.5 under a parent scaled by 2 is 1 in the world, the amp asked for.
        EXPECT_NEAR(piece->GetNode()->LocalPosition().x, place.x + 0.5f, 0.02f);
        EXPECT_NEAR(piece->GetNode()->LocalScale().y, 0.95f, 0.002f);
        // The node itself, the two pieces left and the copy; the switched-off piece gets none.
        // Once the flash is over, three remain.
        EXPECT_EQ(Count(struck->Tree()), 4) << "one copy, of the piece that shows";
        EXPECT_EQ(piece->GetNode()->Find<SpriteRenderer>("~MXFLASH")->sprite, piece->sprite);

        RunFor(0.25f);
        EXPECT_EQ(piece->color, own);
        EXPECT_EQ(piece->GetNode()->LocalPosition(), place);
        EXPECT_EQ(piece->GetNode()->LocalScale(), Vec3(1));
        EXPECT_EQ(Count(struck->Tree()), 3);
    }
}

TEST_F(Hits, WithoutTheAdditiveShaderAFlareIsATint) {
    // Puts empty content in place of the real one, so the shader cannot be found.
    const TemporaryContent nothing({});
    const Handle<Node> struck = Node::Create("struck");
    const Handle<SpriteRenderer> piece = AddPiece(struck);
    ZarnSpriteAddFlash::Run(struck);
    RunFrames();
    EXPECT_LT(piece->color.b, 0.9f);
    EXPECT_FALSE(piece->GetNode()->Find("~MXFLASH"));
}

TEST_F(Hits, AFlipbookPlaysOnceOrLoopsUntilItFades) {
    EXPECT_FALSE(ZARN_Flipbook::Spawn(ZARN_Flipbook::Load("absent", {}), {}));
    EXPECT_TRUE(logs.Has("[VFX3D] thieu absent"));

    const TemporaryContent files(FileSet{{"ZARN_VFX3D/sheet.png", Bitmap(64, 64).EncodePng()}});
    const auto frames = ZARN_Flipbook::Load("sheet", {.columns = 4, .rows = 4, .count = 12});
    ASSERT_TRUE(frames);
    // Frames run from the top left while rects are measured from the bottom. Cells are 64 / 4 = 16
    // wide, and frame 9 is column 1 of row 2, so it spans 16 to 32 both ways.
    EXPECT_EQ(frames->at(9)->rect, Rect::Between({16, 16}, {32, 32}));
    // The same sheet is loaded once; the second call gets the first frames although its layout
    // differs.
    EXPECT_EQ(ZARN_Flipbook::Load("sheet", {}), frames);

    const auto once = ZARN_Flipbook::Spawn(frames, {});
    const auto looping = ZARN_Flipbook::Spawn(frames, {.loop = true});
    RunFor(0.56f);
    EXPECT_TRUE(once);
    RunFor(0.12f);
    EXPECT_FALSE(once);
    const auto sprite = looping->GetNode()->Get<SpriteRenderer>();
    // Past its twelfth frame, the looping one has begun again and is at its second.
    EXPECT_EQ(sprite->sprite, frames->at(1));
    looping->Fade(0.08f);
    // Two frames are half of the 0.08 s, hence an alpha of 0.5; after three more the fade is over
    // and the flipbook is gone.
    RunFrames(2);
    EXPECT_NEAR(sprite->color.a, 0.5f, 0.01f);
    RunFrames(3);
    EXPECT_FALSE(looping);
}

}  // namespace
}  // namespace Orvessa::Testing
