// Leaves pictures/hero_attacks.png: for each hero, a row of its attack and a row of a skill.
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "tests/heroes/attack/attack_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

TEST_F(AttackTest, AttacksAndSkillsShowInThePicture) {
    constexpr int kFrames = 8;
    constexpr Vec3 kTarget{4, -1, 0};
    LookAtMeadow(7);
    std::vector<Bitmap> pictures;
    const auto film = [&](Hero hero) {
        for (int frame = 0; frame < kFrames; ++frame) {
            RunFrames(4);
            pictures.push_back(Portrait(hero));
        }
        const auto row = std::span(pictures).last(kFrames);
        EXPECT_FALSE(std::ranges::equal(row[1].Pixels(), row[4].Pixels()));
        RunFor(1.5f);
    };
    const std::pair<const char*, const char*> heroes[] = {
        {"", ""}, {"TV", "TV_53"}, {"NM", "NM_96"}, {"VD", "VD_165"}};
    for (const auto& [code, skill] : heroes) {
        const Hero hero = Deploy(code);
        March(hero, Normalized(Vec2(kTarget)), 0.3f);
        RunFor(0.5f);
        Request(hero);
        film(hero);
        if (hero->Layers().skills->SectPlaySkill(skill, kTarget) == 0) {
            hero->Layers().fixedSkills->PlaySkill(0, {.SkillTarget = kTarget});
        }
        film(hero);
        Remove(hero);
    }
    KeepPicture(Strip(pictures, kFrames), "hero_attacks");
}

}  // namespace
}  // namespace Orvessa::Testing
