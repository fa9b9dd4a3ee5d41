/*
 * Decides for each hero of a battle whether a full figure, a plain one or none is shown. Draw
 * ranks the heroes anew every 1.5 seconds and keeps the result in bfFull, which is also the input
 * of the next ranking; in between, each frame applies the last choice to all entities.
 */
#include "realtime/battlefield/scene/heroes.hpp"

#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/figures/plain_heroes.hpp"
#include "realtime/figures/world_heroes.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How many heroes have a full figure, with the own one.
constexpr IntegerOption MostFull{"-zarnbfc3d"};
constexpr int kUsually = 6;
// The own hero takes the only place.
constexpr int kOnPhones = 1;

constexpr MpBfHeroes::Sight kOnField;
/// The player of a war looks down on it from higher up.
constexpr MpBfHeroes::Sight kInWar{.keepsFull = 40.0f, .takesPlain = 140.0f, .keepsPlain = 144.0f};

}  // namespace

// The own hero is in whatever its distance or state. Those in `before` come next, in order of
// number and even when fallen, while there is room; the places left go to the nearest standing
// ones, and equal distances are settled by the lower number.
std::set<int> MpBfHeroes::ChooseFull(const std::map<int, Ent>& heroes, int own, Vec3 centre,
                                     const std::set<int>& before, std::size_t most,
                                     const Sight& sight) {
    std::vector<std::pair<float, int>> near;
    std::set<int> chosen = {own};
    for (const auto& [number, hero] : heroes) {
        const float distance = glm::distance(hero.vis, centre);
        if (before.contains(number) && distance <= sight.keepsFull && chosen.size() < most) {
            chosen.insert(number);
        } else if (!hero.IsDown() && distance <= sight.takesFull) {
            near.emplace_back(distance, number);
        }
    }
    std::ranges::sort(near);
    for (const auto& [distance, number] : near) {
        if (chosen.size() < most) {
            chosen.insert(number);
        }
    }
    return chosen;
}

void MpBfHeroes::Draw(float /*dt*/) {
    constexpr float kGap = 1.5f;  // seconds
    if (!ZARN_MpLab::World || !MpBattlefield::BfActive() || !lab.scene.root) {
        return;
    }
    const Vec3 centre = lab.Find<MpBattlefield>()->ViewPoint().value_or(Vec3(0.0f));
    const Sight& sight = Stage::room.isWar ? kInWar : kOnField;
    // Unscaled time keeps the ranking going when game time is slowed. The first frame ranks at
    // once, as bfRankT starts at zero.
    if (Time::Unscaled() >= bfRankT) {
        bfRankT = Time::Unscaled() + kGap;
        const int most = std::max(1, MostFull.Or(Platform().IsMobile() ? kOnPhones : kUsually));
        bfFull = ChooseFull(lab.entities.ents, lab.link.myEnt, centre, bfFull,
                            static_cast<std::size_t>(most), sight);
    }
    for (auto& [number, entity] : lab.entities.ents) {
        BfHeroVisual(entity, centre, sight);
    }
}

void MpBfHeroes::BfHeroVisual(Ent& entity, Vec3 centre, const Sight& sight) {
    auto* full = lab.Find<MpWorldHeroes>();
    auto* plain = lab.Find<MpPlainHeroes>();
    if (bfFull.contains(entity.ent)) {
        plain->HidePlain(entity.ent);
        full->WorldHero(entity);
        return;
    }
    full->DropFigure(entity);
    // At 32 m on the field a plain figure already shown stays, but a new one does not appear.
    const float reach = plain->ShowsPlain(entity.ent) ? sight.keepsPlain : sight.takesPlain;
    if (glm::distance(entity.vis, centre) <= reach && !entity.sect.empty()) {
        plain->ShowPlain(entity);
    } else {
        plain->HidePlain(entity.ent);
    }
}

}  // namespace Orvessa::Keepwright
