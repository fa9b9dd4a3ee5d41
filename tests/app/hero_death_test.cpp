/*
 * Fells the hero in a running raid and photographs the spot where he stood, once before the blow
 * and three times after it. The presence of a HeroCorpse in the scene marks both the start and the
 * end of what is watched.
 */
#include "engine/scene/registry.hpp"
#include "heroes/death.hpp"
#include "heroes/figure/char_3d.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

TEST_F(HeroControl, AFallenHeroLiesOnTheFieldAndThenIsGone) {
    route = "SECT_03_R1";
    TakeTheField();
    View().ZarnSetZoom(4);
    // Read before the blow, so that all four shots frame the same ground whatever becomes of the
    // hero.
    const Vec3 place = ZARN_Char3D::Hero()->Rig().Position();
    std::vector<Bitmap> frames;
    const auto watch = [&](float seconds) {
        View()._root->SetPosition(place);
        RunFor(seconds);
        const Int2 feet(Camera::Main()->WorldToScreen(place));
        frames.push_back(Draw().Cropped({feet.x - 160, feet.y - 90, 320, 320}));
    };
    watch(0.1f);

    Battle& battle = *Stage::RunningBattle();
    // One blow far beyond the health of a hero, so that the fight does not have to wear him down.
    battle._units.at(battle.ZarnHeroIndex()).TakeDamage(1e9f);
    FightUntil([] { return bool(FindFirst<HeroCorpse>()); });
    for (const float seconds : {0.3f, 0.3f, 0.8f}) {
        watch(seconds);
    }
    KeepPicture(Strip(frames, 4), "hero_death_in_raid");
    EXPECT_TRUE(RunUntil([] { return !FindFirst<HeroCorpse>(); }, 4));
}

}  // namespace
}  // namespace Orvessa::Keepwright
