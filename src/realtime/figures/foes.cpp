/*
 * Finds whom or where a hero's act can aim at. Monsters come from the layers, enemy heroes from
 * the entities, and Foes joins the two. Within narrows a list to a circle, and FreeAim falls back
 * from the nearest monster to a point ahead of the walk.
 */
#include "realtime/figures/foes.hpp"

#include <algorithm>

#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright::MpFoes {
namespace {

float FloorDistance(Vec3 a, Vec3 b) {
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

/// The modes know only the enemies of the player's own side.
std::vector<MpTarget> Monsters(ZARN_MpLab& lab, const Ent& hero) {
    // A hero of another team gets an empty list here, so for him FreeAim depends on his walk
    // alone.
    std::vector<MpTarget> foes;
    if (hero.team == lab.link.myTeam) {
        lab.EachLayer([&](MpLayer& layer) { layer.AddTargets(foes); });
    }
    return foes;
}

}  // namespace

std::vector<MpTarget> Foes(ZARN_MpLab& lab, const Ent& hero) {
    std::vector<MpTarget> foes = Monsters(lab, hero);
    for (const auto& [number, entity] : lab.entities.ents) {
        if (entity.team != hero.team && !entity.IsDown() && entity.hp >= 1) {
            foes.push_back({.at = entity.vis, .host = entity.host});
        }
    }
    return foes;
}

// Works on its own copy of the list. Height does not count, and a foe exactly at the radius stays.
// The stable sort leaves equally distant foes in the order given, so out of Foes a monster
// precedes a hero.
std::vector<MpTarget> Within(std::vector<MpTarget> foes, Vec3 at, float radius) {
    const auto away = [at](const MpTarget& foe) { return FloorDistance(foe.at, at); };
    std::erase_if(foes, [&](const MpTarget& foe) { return away(foe) > radius; });
    std::ranges::stable_sort(foes, {}, away);
    return foes;
}

std::optional<Vec3> MiddleOf(const std::vector<MpTarget>& foes) {
    Vec3 sum{0.0f};
    for (const MpTarget& foe : foes) {
        // The middle lies on the floor, whatever the heights of the foes.
        sum += Vec3(foe.at.x, 0.0f, foe.at.z);
    }
    return foes.empty() ? std::nullopt : std::optional(sum / static_cast<float>(foes.size()));
}

std::optional<Vec3> WalksToward(const Ent& hero, float stands) {
    const auto& snaps = hero.buf.All();
    if (snaps.size() < 2) {
        return std::nullopt;
    }
    // Needs two snapshots. The division is reached only when the length exceeds the limit, so with
    // a limit of zero or more it never divides by zero.
    const Vec3 way = snaps.back().Place() - snaps[snaps.size() - 2].Place();
    return Length(way) > stands ? std::optional(way / Length(way)) : std::nullopt;
}

// The result is a place, not a direction: for a hero at x 10 who walks toward greater x it is x
// 14.
std::optional<Vec3> FreeAim(ZARN_MpLab& lab, const Ent& hero, float range) {
    constexpr float kAhead = 4.0f;
    if (const auto near = Within(Monsters(lab, hero), hero.vis, range); !near.empty()) {
        return near.front().at;
    }
    const std::optional<Vec3> way = WalksToward(hero);
    return way ? std::optional(hero.vis + *way * kAhead) : std::nullopt;
}

}  // namespace Orvessa::Keepwright::MpFoes
