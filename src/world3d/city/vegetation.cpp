/*
 * Turns the sprites scattered over the 2D ground into 3D plants, stones and tufts below the city's
 * root. FindGroundProps lists the sprites with their cells and keys, and PlantAll runs them
 * through a Planter, adds a grove for each obstacle and scatters loose grass. At home the planted
 * node is kept together with a signature of the props and obstacles, and ReplaceVeg takes it again
 * while the signature matches. For that, Rescue must detach the node before the old city's root is
 * destroyed. The scattered grass hangs on a node of its own outside the cache and is made anew.
 */
#include "world3d/city/vegetation.hpp"

#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "data/constants.hpp"
#include "engine/scene/registry.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/plants.hpp"
#include "world3d/city/shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

// FindGroundProps cuts the kind out of a name by this prefix's length for both sorts of ground, so
// the two prefixes must stay equally long.
constexpr std::string_view kHomePrefix = "~HS_";
constexpr std::string_view kBattlePrefix = "~VS_";

// Positions are rounded to hundredths, so sprites of one name at x = 1.231 and x = 1.234 both
// count as 123 and share a key.
std::uint64_t KeyOf(const Node& node) {
    const auto hundredths = [](float value) {
        return static_cast<std::uint64_t>(RoundToInt(value * 100));
    };
    const Vec3 at = node.Position();
    return hundredths(at.x) * 73856093 ^ hundredths(at.y) * 19349663 ^
           std::hash<std::string>()(node.Name()) * 83492791;
}

constexpr NumberOption GrassDensity{"-zarngrass", 0.35f};

/// How detailed the plants are: 0 is the most.
constexpr IntegerOption PlantDetail{"-zarnw3dveglod", 1, 0};

/// Keeps the town's plants from one building of the scene to the next.
constexpr OnUnlessZero KeepsPlants{"-zarnvegcache"};

/// The size of a sum that may have wrapped, taken as a signed one.
std::uint32_t Magnitude(std::uint32_t bits) {
    // Subtracting from 0u negates without signed overflow: 0xFFFFFFFF, a wrapped -1, becomes 1.
    return bits >> 31 ? 0u - bits : bits;
}

// Depends on the position alone, so a plant looks the same after each rebuild. Cell (2, 3) scaled
// by (73.1, 41.7) with stride 31 gives 146 * 31 + 125 = 4651.
std::uint32_t SeedAt(Vec2 scaledCell, std::uint32_t stride) {
    return Magnitude(ToInt(scaledCell.x) * stride + ToInt(scaledCell.y));
}

/// Each block of 7 by 7 cells has one of ten zones, so that trees of a kind stand together.
int ZoneAt(Vec2 cell) {
    // Cell (8, 3) falls into block (1, 0), whose hash 73856093 leaves zone 3.
    const Int2 block = CellAt(cell / 7.0f);
    return static_cast<int>(Magnitude(block.x * 73856093u ^ block.y * 19349663u) % 10);
}

std::string SignatureOf(const std::vector<GroundProp>& props, const City& city) {
    // XOR makes the order of the props irrelevant, which matters because they come from a search
    // of the scene. Two equal keys cancel out, so the count is added to tell such lists apart.
    // Props of a battle's ground change neither.
    std::uint64_t hash = 17;
    int count = 0;
    for (const GroundProp& prop : props) {
        hash ^= prop.atHome ? prop.key : 0;
        count += prop.atHome;
    }
    for (const CellRect& foot : city.ObstacleFoot) {
        // Unlike the props, the obstacles are hashed in sequence: the same footprints in another
        // order give another signature and so a replanting.
        hash = hash * 31 + foot.xMin * 7349u + foot.yMin * 1931u + foot.width * 13u + foot.height;
    }
    return fmt::format("{}:{}:{}", hash, count, city.ObstacleFoot.size());
}

/// Makes one city's plants below one node.
class Planter {
public:
    // The root is made from the parameter, because city_ is declared after it and is not yet bound
    // at that point.
    explicit Planter(City& city) : root(AddWorldNode("~W3D_veg", city.cityRoot)), city_(city) {}

    void Replace(const GroundProp& prop) {
        if (!seen_.insert(prop.key).second) {
            ++duplicates;
            return;
        }
        const bool isPlant = prop.kind == "tree" || prop.kind == "bush";
        // Kinds other than tree and bush go to AddSmallProp. A plant that could not be made keeps
        // its sprite in view.
        if (isPlant ? AddPlant(prop) : AddSmallProp(prop)) {
            city_.hidden.Hide(prop.sprite);
        }
    }

    /// A pine, and up to two bushes or bamboos beside it.
    void AddGrove(const CellRect& foot) {
        const std::uint32_t seed = Magnitude(foot.xMin * 7349u + foot.yMin * 1931u);
        // One of five offsets from -0.36 to 0.36 cells; a remainder of 3 gives 0.18. The shifts by
        // 3 * i and 3 * i + 1 take other bits of the seed for each plant and axis.
        const auto jitter = [seed](int shift) { return ((seed >> shift) % 5 - 2.0f) * 0.18f; };
        // One plant per cell of the footprint, up to three: a 1 by 1 obstacle gets just the pine,
        // a 2 by 2 one gets three plants.
        for (int i = 0; i < Clamp(foot.width * foot.height, 1, 3); ++i) {
            // The parity alternates, so a grove of three has one bush and one bamboo: with an even
            // seed the bush comes at i = 1, with an odd one at i = 2.
            const bool bush = i > 0 && (seed + i) % 2 == 1;
            const std::string_view tree = i == 0 ? Pine(seed) : kBamboo;
            SpawnVeg(city_, root,
                     {.species = bush ? BUSH[i % 2] : tree,
                      .tree = !bush,
                      .cell = foot.Center() + Vec2(jitter(3 * i), jitter(3 * i + 1)),
                      .seed = seed + 97 * i,
                      .lod = lod});
        }
    }

    const Handle<Node> root;
    const int lod = PlantDetail();
    int duplicates = 0;

private:
    // These two say whether the sprite is done with.

    bool AddPlant(const GroundProp& prop) {
        const bool tree = prop.kind == "tree";
        const std::uint32_t seed = SeedAt(prop.cell * Vec2(73.1f, 41.7f), 31);
        const Plant plant{.species = speciesOf_(tree, ZoneAt(prop.cell), seed),
                          .tree = tree,
                          .cell = prop.cell,
                          .seed = seed,
                          .lod = lod};
        return bool(SpawnVeg(city_, root, plant));
    }

    bool AddSmallProp(const GroundProp& prop) {
        if (smallPropsStay_) {
            return false;
        }
        const std::uint32_t seed = SeedAt(prop.cell * Vec2(91.3f, 57.1f), 17);
        Handle<Node> made;
        if (prop.kind == "rock" || prop.kind == "stone") {
            made = RockGo(root, prop.kind == "rock" ? 0.75f : 0.42f, seed);
        } else if (seed % 1000 < density_ * 1000) {
            // At a density of 0.35, seeds whose remainder is 0 to 349 get a tuft.
            made = GrassGo(root, prop.kind == "flower", seed);
        }
        if (made) {
            made->SetLocalPosition(city_.PointOf(prop.cell));
            ++city_.counts.StatGrass;
        }
        // True even when the density left this one out, so that its flat sprite does not remain
        // between the 3D tufts.
        return true;
    }

    City& city_;
    decltype(&LifeSpecies) speciesOf_ = AmbientLifeOn() ? LifeSpecies : PlainSpecies;
    const bool smallPropsStay_ = GroundStaysFlat();
    const float density_ = GrassDensity();
    std::set<std::uint64_t> seen_;
};

// Keeps one cell clear around each footprint in city.lives, so the buildings must be in the city
// before grass is scattered.
bool IsOpenGround(const City& city, Vec2 point) {
    return !city.IsNearRoad(point) && std::ranges::none_of(city.lives, [point](const Live& live) {
        return live.s.foot.Grown(1).Area().Contains(point);
    });
}

/// Over the open ground in and around the town; at home, only around it.
void ScatterGrass(City& city, Handle<Node> parent) {
    constexpr int kFirstCell = -12;
    constexpr int kLastCell = 57;
    constexpr int kMostTufts = 1400;
    constexpr float kFlowerShare = 0.22f;
    const CellRect homeGrid = CellRect{0, 0, Data::gridSize, Data::gridSize}.Grown(1);
    // With the default density this is 0.07, about 343 hits in the 70 by 70 cells, well below the
    // cap.
    const float chance = GrassDensity() * 0.2f;

    // The fixed seed gives an unchanged town the same grass on each build.
    Random random(7177);
    int placed = 0;
    for (int x = kFirstCell; x <= kLastCell; ++x) {
        for (int y = kFirstCell; y <= kLastCell && placed < kMostTufts; ++y) {
            if (!random.Chance(chance) || (city.Home && homeGrid.Contains({x, y}))) {
                continue;
            }
            // Braces fix the order of the two draws, x before y; as arguments in parentheses they
            // could swap and change the layout.
            const Vec2 point{x + random.Value(), y + random.Value()};
            if (IsOpenGround(city, point)) {
                const bool flower = random.Chance(kFlowerShare);
                GrassGo(parent, flower, random.Range(0, 1000))
                    ->SetLocalPosition(city.PointOf(point));
                ++placed;
            }
        }
    }
    // Added, not assigned, because the Planter has already counted its small props here.
    city.counts.StatGrass += placed;
    Log::Info("[W3DCITY] rai them co 3D: {} khom", placed);
}

void AddGrass(City& city) {
    const Handle<Node> grass = AddWorldNode("~W3D_grass", city.cityRoot);
    if (ZARN_W3DShadow::Flag()) {
        ScatterGrass(city, grass);
    }
}

Handle<Node> PlantAll(City& city, const std::vector<GroundProp>& props) {
    Planter planter(city);
    for (const GroundProp& prop : props) {
        planter.Replace(prop);
    }
    for (const CellRect& foot : city.ObstacleFoot) {
        planter.AddGrove(foot);
    }
    AddGrass(city);
    Log::Info("[W3DCITY] cay/bui 3D: {} ({} tris, LOD{}) | co/hoa/da {} | bo {} trung",
              city.counts.StatVeg, city.counts.StatVegTris, planter.lod, city.counts.StatGrass,
              planter.duplicates);
    return planter.root;
}

}  // namespace

std::optional<std::vector<GroundProp>> FindGroundProps() {
    // No value differs from an empty list: ReplaceVeg then leaves the city and the cache as they
    // are.
    if (!UI_Main::instanse || !UI_Main::instanse->_grid) {
        return std::nullopt;
    }
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    const Vec2 origin = grid.CellToWorld(0, 0);
    // The columns are the world steps for one cell in x and in y, so the inverse turns a world
    // offset into cells. With steps (1, 0.5) and (-1, 0.5), the offset (0, 1) is cell (1, 1).
    const glm::mat2 steps(Vec2(grid.CellToWorld(1, 0)) - origin,
                          Vec2(grid.CellToWorld(0, 1)) - origin);
    // Steps that are zero or parallel have no inverse.
    if (std::abs(glm::determinant(steps)) < 1e-6f) {
        return std::nullopt;
    }

    const glm::mat2 toCells = glm::inverse(steps);
    std::vector<GroundProp> props;
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>(Inactive::Include)) {
        const Node& node = *sprite->GetNode();
        const bool atHome = node.Name().starts_with(kHomePrefix);
        const bool counts = atHome || (node.Name().starts_with(kBattlePrefix) && sprite->Enabled());
        if (counts && node.ActiveInHierarchy()) {
            props.push_back({.sprite = sprite,
                             .kind = node.Name().substr(kHomePrefix.size()),
                             .atHome = atHome,
                             .cell = toCells * (Vec2(node.Position()) - origin),
                             .key = KeyOf(node)});
        }
    }
    return props;
}

void Vegetation::ReplaceVeg(City& city) {
    const std::optional<std::vector<GroundProp>> props = FindGroundProps();
    if (!props) {
        return;
    }
    if (!city.Home || !KeepsPlants()) {
        PlantAll(city, *props);
        return;
    }

    const std::string signature = SignatureOf(*props, city);
    if (vegCache && signature == vegCacheSig) {
        for (const GroundProp& prop : *props) {
            // No Planter runs on this path, so the sprites have to be hidden here.
            city.hidden.Hide(prop.sprite);
        }
        Reuse(city);
        return;
    }
    // The handle is overwritten next, and the old plants, detached by Rescue, would otherwise stay
    // behind with no owner.
    HideAndDestroy(vegCache);
    vegCache = PlantAll(city, *props);
    vegCacheSig = signature;
    // Each build starts with a fresh City, so Reuse needs this copy to give the list back.
    vegCacheGos = city.VegGos;
}

void Vegetation::Reuse(City& city) const {
    // Undoes what Rescue did: the node was left inactive and without a parent.
    vegCache->SetParent(city.cityRoot);
    vegCache->SetActive(true);
    city.VegGos = vegCacheGos;
    AddGrass(city);
    Log::Info("[W3DCITY] dung lai cay da co: {} cay/bui", vegCacheGos.size());
}

void Vegetation::Rescue(const City& city) const {
    // The parent test leaves the cache alone when the departing city does not hold it. Without the
    // test of cityRoot, the empty parent of a detached node would equal an empty root.
    if (vegCache && city.cityRoot && vegCache->Parent() == city.cityRoot) {
        vegCache->SetActive(false);
        vegCache->SetParent({});
        vegCache->KeepAcrossScenes();
    }
}

}  // namespace Orvessa::Keepwright
