// The sprite pool, one-shot effects, shots and item cells.
#include <gmock/gmock.h>

#include "effects/flat/click_fx.hpp"
#include "effects/flat/frame_fx.hpp"
#include "effects/flat/fx.hpp"
#include "effects/flat/fx_pool.hpp"
#include "effects/flat/heal_fx.hpp"
#include "effects/flat/kim_reflect_fx.hpp"
#include "effects/ground_hit.hpp"
#include "effects/icons/icon_fx.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/numbers/showcase.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "services/audio/audio_mix.hpp"
#include "sprites/temp_art.hpp"
#include "tests/support/effects/duel_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::UnitID;
using testing::ElementsAre;

constexpr Color kAmber{1, 0.7f, 0.25f};

std::vector<std::string> ChildNames(Handle<Node> node) {
    std::vector<std::string> names;
    for (const Handle<Node>& child : node->Children()) {
        names.push_back(child->Name());
    }
    return names;
}

/// Flies to the right for half a second, as a siege engine's shot or as an orb.
class TestShot : public Component {
public:
    // The shot starts at x -2 and moves 6 units a second, so it reaches x 1 after 0.5 s. When
    // Attach gives back nothing, it flies on with just its own sprite.
    static void Fire(UnitID owner) {
        const Handle<Node> node = Node::Create("shot");
        node->SetPosition({-2, 1, 0});
        const Handle<SpriteRenderer> core = node->Add<SpriteRenderer>();
        node->Add<TestShot>()->live_ = ZARN_ProjFx::Attach(node, owner, core);
        if (owner == UnitID::thuatsi) {
            ZARN_ProjFx::AttachOrb(node, core);
        }
    }

private:
    void Update() override {
        const Vec3 at = GetNode()->Position() + kRight * (6 * Time::Delta());
        GetNode()->SetPosition(at);
        if (live_) {
            // Short of x 1 the dressing is ticked each frame; on arrival it is detached at the
            // place of impact, before the node is destroyed below.
            at.x < 1 ? live_->Tick(kRight, 5000) : live_->Detach(at);
        }
        if (at.x >= 1) {
            GetNode()->Destroy();
        }
    }

    std::optional<ZARN_ProjFx::Live> live_;
};

class SmallEffects : public DuelTest {
protected:
    // Moments are seconds after play and must rise, because the test runs the clock forward from
    // one to the next.
    struct Case {
        std::string name;
        std::function<void()> play;
        std::array<float, 3> moments{0.1f, 0.3f, 0.5f};
    };

    static std::vector<Case> Cases(Handle<Node> unit) {
        // At 0.4 s a shot is still in flight, at x 0.4; the other two moments come after its
        // arrival at 0.5 s.
        constexpr std::array kOfShots{0.4f, 0.62f, 0.9f};
        return {
            {"slash",
             [] { ZARN_FX::Slash({-1, 0, 0}, {1, 0.5f, 0}, kAmber); },
             {0.06f, 0.16f, 0.3f}},
            {"dust and embers",
             [] {
                 ZARN_FX::Dust(-kRight, kAmber, 6);
                 ZARN_FX::Embers(kRight, kAmber, 10, 1, 1);
             }},
            {"ring and crack",
             [] {
                 ZARN_FX::Ring(-kRight, kAmber, 1.5f, 0.8f);
                 ZARN_FX::Crack(kRight, kAmber, 1.5f);
             }},
            {"banner", [] { ZARN_FX::Banner(Vec3(0), kAmber); }, {0.2f, 0.6f, 1.1f}},
            {"heal", [=] { ZarnHealFx::Spawn(unit); }},
            {"reflect",
             [] {
                 ZARN_KimReflectFx::Glint(-kRight);
                 ZARN_KimReflectFx::Pulse(kRight, 0.07f);
             },
             {0.02f, 0.08f, 0.12f}},
            {"taps",
             [] {
                 ZARN_ClickFx::Move({100, 100});
                 ZARN_ClickFx::Attack({230, 100});
             },
             {0.04f, 0.16f, 0.3f}},
            {"boulder", [] { TestShot::Fire(UnitID::siegecatapult); }, kOfShots},
            {"bolt", [] { TestShot::Fire(UnitID::siegeballista); }, kOfShots},
            {"orb", [] { TestShot::Fire(UnitID::thuatsi); }, {0.4f, 0.58f, 0.7f}},
            {"plain boulder",
             [] {
                 // The option stays set after this call, so the case stands last; the boulder case
                 // above has to run without it.
                 LaunchWith({"-zarnfiresim", "0"});
                 TestShot::Fire(UnitID::siegecatapult);
             },
             {0.58f, 0.8f, 1.3f}},
        };
    }
};

// Each effect is played alone, drawn at its three moments and then given time to end. One that
// leaves even a single object behind changes the living count and fails under its own name.
TEST_F(SmallEffects, EachShowsAndLeavesNothingBehind) {
    // The mixer and the markers' canvas are made once, and stay.
    ZARN_AudioMix::Init();
    // A tap at x -5 must leave no marker. It comes before the living count so that the canvas is
    // already part of it.
    ZARN_ClickFx::Move({-5, 5});
    EXPECT_FALSE(FindFirst<ZARN_ClickFx>());
    caster->GetNode()->SetActive(false);
    target->GetNode()->SetActive(false);
    // The unit for the heal is made before the count below, so it belongs to the objects that
    // stay.
    const std::vector<Case> cases = Cases(Node::Create("unit"));
    const int living = Object::LivingCount();

    // Six pictures fill a row, two effects of three moments each. An odd count rounds up: 11
    // effects give (11 + 1) / 2 = 6 rows.
    Bitmap sheet(6 * kWidth, (Count(cases) + 1) / 2 * kHeight);
    int shots = 0;
    for (const Case& effect : cases) {
        const float started = Time::Now();
        effect.play();
        for (const float moment : effect.moments) {
            // The wait is reckoned from the start, so frame rounding does not pile up from moment
            // to moment. One frame less is run, which leaves it for Draw.
            RunFor(started + moment - Time::Now() - kFrameSeconds);
            const Bitmap picture = Draw();
            if (moment < effect.moments.back()) {
                EXPECT_LT(CountPixels(picture, kGrass), kWidth * kHeight - 20) << effect.name;
            }
            // Rows fill from the highest y down: with 6 rows, shots 7 lands in column 1 at y 4 *
            // kHeight.
            sheet.Paste(picture, shots % 6 * kWidth, sheet.Height() - (shots / 6 + 1) * kHeight);
            ++shots;
        }
        RunFor(3.2f);
        EXPECT_EQ(Object::LivingCount(), living) << effect.name;
    }
    KeepPicture(sheet, "small_effects");
}

TEST_F(SmallEffects, ThePoolRefusesTheLeastImportantFirst) {
    // The counters belong to the pool as a whole, so earlier use is wiped before exact numbers are
    // expected.
    ZARN_FxPool::ResetStats();
    ZARN_FxPool::Prewarm(3);
    EXPECT_EQ(ZARN_FxPool::Created, 3);

    // Refused requests are kept too, as empty handles. Releasing those 44 must not disturb the
    // total.
    std::vector<std::pair<Handle<SpriteRenderer>, FxCat>> lent;
    // Nothing is released between the rows, so each category meets the sprites already lent:
    // ambient asks with 24 out and gets none, secondary then still gets 12, and critical gets all
    // 20 with 36 out.
    const struct {
        FxCat category;
        int given;
    } requests[] = {{FxCat::CONTACT, 14},
                    {FxCat::HERO, 10},
                    {FxCat::AMBIENT, 0},
                    {FxCat::SECONDARY, 12},
                    {FxCat::CRITICAL, 20}};
    for (const auto& [category, given] : requests) {
        for (int i = 0; i < 20; ++i) {
            lent.emplace_back(ZARN_FxPool::Get(category, "fx"), category);
            EXPECT_EQ(static_cast<bool>(lent.back().first), i < given);
        }
    }
    for (const auto& [renderer, category] : lent) {
        ZARN_FxPool::Release(renderer, category);
    }
    EXPECT_EQ(ZARN_FxPool::Total(), 0);
    // The peak is 14 + 10 + 12 + 20 = 56. The 3 prewarmed sprites count as created and later as
    // reused, so 53 more were made on demand.
    EXPECT_EQ(ZARN_FxPool::Stats(),
              "peak 56 | spawn C20 H10 K14 S12 A0 | deny H10 K6 S8 A20 | created 56 reused 3 "
              "destroyed 0");
}

TEST_F(SmallEffects, ATravellingFrameSetArrivesAndPlaysThreeCycles) {
    EXPECT_FALSE(ZARN_Fx::Play("NOTHING", "fly", {}));
    const float cycle = ZARN_TempArt::Load("ORIG_TL_QUORIL", "wlk")->fpd / 16.0f;
    const auto effect = ZARN_Fx::Play("ORIG_TL_QUORIL", "wlk", {.moveTo = kRight, .travel = 0.25f});
    // This stops 0.04 s short of the end of the third cycle: the effect must still live, as its
    // node is read next, and the 0.25 s journey must be over.
    RunFor(3 * cycle - 0.04f);
    EXPECT_EQ(effect->GetNode()->Position(), kRight);
    // Now the time is 0.04 s past the end, where the handle has to read as empty.
    RunFor(0.08f);
    EXPECT_FALSE(effect);
}

TEST_F(SmallEffects, ShotsThatAreNotDressedKeepTheirOwnSprite) {
    const Handle<SpriteRenderer> core = Node::Create("shot")->Add<SpriteRenderer>();
    // An archer's shot gets no dressing at all; the siege catapult's is refused below because of
    // the option.
    EXPECT_FALSE(ZARN_ProjFx::Attach(core, UnitID::archer, core));
    LaunchWith({"-zarnprojfx", "0"});
    EXPECT_FALSE(ZARN_ProjFx::Attach(core, UnitID::siegecatapult, core));
    EXPECT_FALSE(ZARN_ProjFx::AttachOrb(core, core));
    EXPECT_TRUE(core->Enabled());
    EXPECT_FALSE(ZARN_ProjFx::Tile(9) || ZARN_ProjFx::Tile(-1));
}

TEST_F(SmallEffects, GroundHitsShareTheirSystemsAndPebblesStayAboveGround) {
    const Handle<Node> eye = Camera::Main();
    eye->SetPosition({0, 6, -8});
    eye->LookAt({0, 0.5f, 0});
    AddDirectionalLight("sun", {}, {.angles = {50, 30, 0}});
    ZARN_GroundHit::Hit(Vec3(0), 1.6f);
    const auto rocks = Node::FindActive("~GH_rocks")->Get<ParticleSystem>();
    Bitmap sheet(3 * kWidth, kHeight);
    for (int shot = 0; shot < 3; ++shot) {
        // Waits of 0.15, 0.45 and 0.75 s put the pictures about 0.15, 0.6 and 1.35 s after the
        // hit.
        RunFor(0.15f + 0.3f * shot);
        sheet.Paste(Draw(), shot * kWidth, 0);
        for (const Particle& pebble : rocks->Particles()) {
            EXPECT_GE(pebble.position.y, 0);
        }
    }
    KeepPicture(sheet, "ground_hit");

    // Counted after the first hit, when the shared systems exist, so 80 more hits may not add a
    // single object.
    const int living = Object::LivingCount();
    for (int i = 0; i < 80; ++i) {
        ZARN_GroundHit::Hit(kRight, 0);
    }
    EXPECT_EQ(Object::LivingCount(), living);
    // 81 hits have been made by now, yet no more than 64 craters are kept.
    EXPECT_EQ(Node::FindActive("~GH_crater")->Get<ParticleSystem>()->ParticleCount(), 64);
    EXPECT_EQ(CraterTex()->Pixels().At(0, 64).a, 0);
    EXPECT_NEAR(CraterTex()->Pixels().At(64, 64).a, 161, 8);
}

TEST_F(SmallEffects, ItemCellsAreDecoratedByRarityAndPlus) {
    Screen::SetSize(1280, 720);
    Camera::Main()->background = Color::Hex(0x221813);
    const Handle<Node> canvas = Kit::MakeCanvas("bag", 0);
    // An empty sibling name means that the slot may hold just its cell and icon. At plus 6 nothing
    // is added, at 7 a PlusGlow with 1 part, at 12 a PlusFire with 18.
    const struct {
        std::string_view rarity;
        int plus;
        int frameParts;
        std::string_view sibling;
        int siblingParts;
    } items[] = {{"trang", 6, 0, "", 0},         {"xanh", 7, 4, "PlusGlow", 1},
                 {"trang", 9, 0, "PlusGlow", 5}, {"vang", 0, 5, "", 0},
                 {"tim", 11, 7, "PlusGlow", 7},  {"cam", 12, 7, "PlusFire", 18}};
    // Declared outside the loop because the last slot, the one with plus 12, is examined again
    // below.
    Handle<Node> slot;
    for (const auto& item : items) {
        // ChildCount is read before the new slot joins the canvas, so x runs 200, 440, 680 and on.
        slot =
            AddRect(canvas, "slot",
                    Placement::At(Anchor::kLeft, {200 + 240 * canvas->ChildCount(), 0}, Vec2(150)));
        const Handle<Node> cell = AddWidget<Image>(slot, "cell", {}, Color::Hex(0x3a2c24));
        AddRect(slot, "icon");
        const Handle<Node> frame = ZARN_IconRarityFx::Attach(cell, item.rarity);
        ZARN_IconPlusFire::Attach(cell, item.plus, item.rarity);
        EXPECT_EQ(frame ? frame->ChildCount() : 0, item.frameParts) << item.rarity;
        EXPECT_EQ(
            item.sibling.empty() ? slot->ChildCount() - 2 : slot->Find(item.sibling)->ChildCount(),
            item.siblingParts)
            << item.plus;
    }
    KeepPicture(Draw().Cropped({.y = 270, .width = 1280, .height = 180}), "item_cells");

    EXPECT_THAT(ChildNames(slot), ElementsAre("cell", "PlusFire", "icon", "PlusFireEdge"));
    // PlusFire alone is destroyed by hand; PlusFireEdge has to follow by itself within two frames.
    Destroy(slot->Find("PlusFire"));
    RunFrames(2);
    EXPECT_THAT(ChildNames(slot), ElementsAre("cell", "icon"));
}

TEST_F(SmallEffects, TheBoardShowsEveryElementInTestModeOnly) {
    Screen::SetSize(1280, 720);
    Camera::Main()->orthographicSize = 4.5f;
    // One option is not enough: without -zarnslice as well, no board may appear.
    LaunchWith({"-zarnelemboard", "1"});
    ZARN_ElemBoard::Ensure(caster);
    EXPECT_FALSE(FindFirst<ZARN_ElemBoard>());

    LaunchWith({"-zarnelemboard", "1", "-zarnslice", "x"});
    ZARN_ElemBoard::Ensure(caster);
    ASSERT_TRUE(RunUntil([] { return ZARN_FloatText::Live > 0; }));
    EXPECT_EQ(ZARN_FloatText::Live, 23);

    using enum ZARN_FloatText::Kind;
    Node::Create("caption")->Add<ZARN_DfCaption>();
    ZARN_DfCaption::Title = "numbers";
    for (const auto& [kind, name] :
         {std::pair(Small, "small"), {Crit, "crit"}, {Dot, "poison"}, {Reflect, "reflect"}}) {
        // Items grows by one each turn, so x runs -3, -1, 1, 3. The place must be worked out
        // before push_back.
        const Vec3 at{-3 + 2 * Count(ZARN_DfCaption::Items), -2, 0};
        ZARN_FloatText::Num({.kind = kind, .at = at, .text = "-240"});
        ZARN_DfCaption::Items.push_back({at, name});
    }
    RunFor(0.2f);
    KeepPicture(Draw(), "numbers");
    // Items and Title are static and would otherwise carry over into later tests.
    ZARN_DfCaption::Items.clear();
    ZARN_DfCaption::Title.clear();
}

}  // namespace
}  // namespace Orvessa::Testing
