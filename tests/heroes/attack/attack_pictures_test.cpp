// Leaves pictures/hero_attacks.png: for each hero, a row of it standing, attacking and casting.
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "tests/heroes/attack/attack_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Sums the three colour differences and ignores alpha. A sum of exactly 40, say 15 + 15 + 10, does
// not count yet.
bool Differs(Color32 one, Color32 other) {
    constexpr int kClearly = 40;
    return std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) >
           kClearly;
}

/// How many pixels change between the first picture and the one that differs most from it.
int Motion(std::span<const Bitmap> film) {
    // The first picture is compared with itself too, which adds nothing. The pictures must all
    // have the size of the first, as they share one pixel index.
    int most = 0;
    for (const Bitmap& picture : film) {
        int changed = 0;
        for (std::size_t i = 0; i < picture.Pixels().size(); ++i) {
            changed += Differs(film.front().Pixels()[i], picture.Pixels()[i]) ? 1 : 0;
        }
        most = std::max(most, changed);
    }
    return most;
}

TEST_F(AttackTest, AttacksAndSkillsShowInThePicture) {
    constexpr int kFrames = 8;
    constexpr Vec3 kTarget{4, -1, 0};
    LookAtMeadow(7);
    std::vector<Bitmap> pictures;
    // Takes eight portraits, four frames apart, then waits 1.5 s so that the action can run out
    // before the next film. The result rates only these eight, though the pictures are all kept: 4
    // heroes * 3 films * 8 make 96 for the strip.
    const auto film = [&](Hero hero) {
        for (int frame = 0; frame < kFrames; ++frame) {
            RunFrames(4);
            pictures.push_back(Portrait(hero));
        }
        RunFor(1.5f);
        return Motion(std::span(pictures).last(kFrames));
    };
    const std::pair<const char*, const char*> heroes[] = {
        {"", ""}, {"TV", "TV_53"}, {"NM", "NM_96"}, {"VD", "VD_165"}};
    for (const auto& [code, skill] : heroes) {
        const Hero hero = Deploy(code);
        March(hero, Normalized(Vec2(kTarget)), 0.3f);
        RunFor(0.5f);
        // Even a standing hero moves a little, so an action must change more than twice as many
        // pixels as this.
        const int breath = film(hero);
        Request(hero);
        EXPECT_GT(film(hero), 2 * breath) << code << " does not attack";
        // A result of 0 hands the cast to fixed skill 0 instead.
        if (hero->Layers().skills->SectPlaySkill(skill, kTarget) == 0) {
            hero->Layers().fixedSkills->PlaySkill(0, {.SkillTarget = kTarget});
        }
        EXPECT_GT(film(hero), 2 * breath) << code << " does not cast";
        Remove(hero);
    }
    KeepPicture(Strip(pictures, kFrames), "hero_attacks");
}

}  // namespace
}  // namespace Orvessa::Testing
