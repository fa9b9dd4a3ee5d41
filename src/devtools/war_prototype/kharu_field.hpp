// Everything that stands on the prototype's field, apart from the squads.
#pragma once

#include "core/random.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "realtime/war/land/kv_village.hpp"

namespace Orvessa::Keepwright {

/// A player's plot, with a copy of the player's own town on it.
struct KharuBase {
    int team = 0;
    Vec3 c{0};
    Handle<Node> node;
    std::string owner;
    std::vector<ZARN_KvVillage::Bld> blds;
};

struct KharuField {
    /// Builds all of it, and counts what it has built.
    static KharuField Build(const KharuScene& scene, std::span<const Data::Building> town,
                            Random& random);

    /// "trees", "rocks", "terrain" or "bases"; nothing for any other word.
    std::vector<Handle<Node>> Group(std::string_view name) const;

    std::vector<KharuBase> bases;  ///< the player's own first
    std::vector<ZARN_KvVillage::Lod> lods;
    std::vector<Handle<Node>> gTerrain;
    std::vector<Handle<Node>> gTrees;
    std::vector<Handle<Node>> gRocks;
    ZARN_KvVillage::WallCount walls;
    int objCount = 0;
    int totalTris = 0;

private:
    void BuildGround(const KharuScene& scene);
    void BuildBases(const KharuScene& scene, std::span<const Data::Building> town);
    void BuildBridges(const KharuScene& scene);
    void PlantTrees(const KharuScene& scene, Random& random);
    void LayRocks(const KharuScene& scene, Random& random);
    void BuildHamlets(const KharuScene& scene);
    void Count(Handle<Node> node);
};

}  // namespace Orvessa::Keepwright
