/*
 * Furnishes a tower floor once for each scene root that it meets. Draw waits until the floor, the
 * grid and the root are there, then places the apothecary and the floor's theme: forced weather, a
 * ring of large and small props, and smoke on some floors. The ring takes its random numbers from
 * a generator seeded with the floor's number, so a floor looks the same each time it is built.
 * Large things must be placed before small ones, as both draw from that one sequence.
 */
#include "realtime/tower/floor_scenery.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "home/weather/weather.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

using Names = std::vector<std::string_view>;

// Neither list may be empty: the ring picks from them by index modulo their size.
struct FloorLook {
    WeatherKind weather = WeatherKind::CLEAR;
    bool smokes = false;
    Names large;
    Names small;
};

const Names kCampProps = {"ZARN_W3DKIT/P_BARRELS", "ZARN_W3DKIT/P_CRATE", "ZARN_LIFE/W_RACK",
                          "ZARN_W3DKIT/P_JUG"};
const Names kDrillProps = {"ZARN_LIFE/W_DUMMY", "ZARN_LIFE/W_RACK", "ZARN_W3DKIT/P_CRATE",
                           "ZARN_LIFE/W_FLAG_A"};
const Names kFortress = {"ZARN_W3DKIT/W_TRAIQUAN_L3", "ZARN_W3DKIT/W_TOWER",
                         "ZARN_W3DKIT/W_PALISADE"};
const Names kRocks = {"ZARN_W3DKIT/P_ROCKS"};
const Names kShrineProps = {"ZARN_W3DKIT/P_LANTERN", "ZARN_W3DKIT/P_ROCKS"};

// The first entry is floor 1, so the order is the order of the floors. It is built on the first
// call, when the lists above are copied into it; calling this during static initialisation could
// find them not yet constructed.
const std::vector<FloorLook>& Looks() {
    using enum WeatherKind;
    static const std::vector<FloorLook> looks = {
        {MORNING, false, kRocks, {"ZARN_W3DKIT/P_ROCKS", "ZARN_W3DKIT/P_BASKET"}},
        {CLEAR,
         false,
         {"ZARN_LIFE/W_SCARECROW", "ZARN_W3DKIT/W_FARM"},
         {"ZARN_LIFE/W_RICEMAT", "ZARN_LIFE/W_SACKS", "ZARN_W3DKIT/P_BASKET"}},
        {NIGHT, false, kRocks, kShrineProps},
        {DUSK, false, kRocks, kRocks},
        {CLEAR, true, {"ZARN_W3DKIT/W_PALISADE", "ZARN_W3DKIT/W_TRAIQUAN_L1"}, kCampProps},
        {DUSK, true, {"ZARN_W3DKIT/W_PALISADE", "ZARN_W3DKIT/W_ARCHER_L1"}, kCampProps},
        {MORNING, false, kFortress, kDrillProps},
        {RAIN, false, kFortress, kDrillProps},
        {NIGHT, false, kRocks, kShrineProps},
        {DUSK,
         true,
         {"ZARN_W3DKIT/W_GATE_L8", "ZARN_W3DKIT/W_TOWER"},
         {"ZARN_W3DKIT/P_LANTERN", "ZARN_W3DKIT/P_POT", "ZARN_LIFE/W_FLAG_A"}},
    };
    return looks;
}

struct HeightRule {
    std::string_view part;  ///< of the model's name
    float height = 0.0f;    ///< metres
};
// Searched from the top, and the first part found in the path decides. Put a narrower part before
// a wider one that it contains.
constexpr HeightRule kLargeHeights[] = {
    {"ROCKS", 1.6f}, {"TOWER", 7.0f}, {"GATE", 7.0f}, {"PALISADE", 2.4f}, {"SCARECROW", 2.2f}};
constexpr HeightRule kSmallHeights[] = {
    {"FLAG", 3.2f}, {"LANTERN", 1.4f}, {"DUMMY", 1.7f}, {"RACK", 1.7f}};

// For example "ZARN_W3DKIT/P_LANTERN" gets 1.4 from the small rules, while "ZARN_W3DKIT/P_CRATE"
// fits none of them and gets the usual height.
float HeightOf(std::string_view name, std::span<const HeightRule> rules, float usual) {
    const auto rule = std::ranges::find_if(
        rules, [name](const HeightRule& entry) { return Strings::Contains(name, entry.part); });
    return rule != rules.end() ? rule->height : usual;
}

/// Buildings have a texture of their own name; most props have their colours in the model.
std::string TextureOf(const std::string& path) {
    // Rocks are a prop with a texture, so they must be caught before the last line, which gives
    // textures to W_ models only.
    if (path.ends_with("P_ROCKS")) {
        return path + "_01_0";
    }
    // The flag's texture does not follow from the model's name.
    if (path.ends_with("W_FLAG_A")) {
        return "ZARN_LIFE/W_FLAG_SON";
    }
    return path.starts_with("ZARN_W3DKIT/W_") ? path + "_basecolor" : "";
}

/// Gives whether there is such a model.
bool TttKit(Handle<Node> root, std::string_view path, float height, Vec3 at, float yaw) {
    const std::string name(path);
    return bool(MpKit::Kit(
        root, {.path = name, .texture = TextureOf(name), .height = height, .at = at, .yaw = yaw}));
}

/// A ring of a few large things, and small ones among them, at the edge of the fight.
class SceneryRing {
public:
    // The radius is 36% of the grid's side: 20 cells of 1 metre give 7.2. The seed depends on the
    // floor alone, so neighbouring floors get different sequences and one floor keeps its own.
    SceneryRing(Handle<Node> root, const ZarnMpGrid& grid, int floor)
        : root_(root),
          centre_(grid.CX, 0.0f, grid.CZ),
          radius_(grid.Cell * static_cast<float>(grid.N) * 0.36f),
          random_(static_cast<std::uint64_t>(floor) * kSeedStep) {}

    // Gives how many had a model. A missing one leaves its gap in the ring, and the others keep
    // their places because the random numbers are drawn all the same.
    int PlaceLarge(const Names& names) {
        constexpr int kCount = 6;
        int placed = 0;
        for (int i = 0; i < kCount; ++i) {
            // Steps of 60 degrees, each shifted by up to 0.4 radians, about 23 degrees, for draws
            // from 0 to 1. The shift is less than a step, so neighbours cannot change places.
            const float angle = static_cast<float>(i) * 2 * kPi / kCount + 0.4f * random_.Value();
            // The names take turns: with two of them, the six places alternate.
            const std::string_view name = names[i % names.size()];
            // Each axis is stretched on its own, between 0.85 and 1.15 of the radius, so the ring
            // is not a perfect circle.
            const float alongX = 0.85f + 0.3f * random_.Value();
            const float alongZ = 0.85f + 0.3f * random_.Value();
            const Vec3 at = centre_ + Vec3(std::cos(angle) * radius_ * alongX, 0.0f,
                                           std::sin(angle) * radius_ * alongZ);
            placed += TttKit(root_, name, HeightOf(name, kLargeHeights, 4.5f), at,
                             angle * kRadToDeg + 90.0f)
                          ? 1
                          : 0;
        }
        return placed;
    }

    int PlaceSmall(const Names& names) {
        constexpr int kCount = 10;
        int placed = 0;
        for (int i = 0; i < kCount; ++i) {
            // Unlike the large things, these fall at any angle, so some may stand close together.
            const float angle = 2 * kPi * random_.Value();
            // Between 0.7 and 0.95 of the radius: 5.04 to 6.84 metres when it is 7.2.
            const float away = radius_ * (0.7f + 0.25f * random_.Value());
            const std::string_view name = names[i % names.size()];
            const Vec3 at = centre_ + Vec3(std::cos(angle), 0.0f, std::sin(angle)) * away;
            placed += TttKit(root_, name, HeightOf(name, kSmallHeights, 0.9f), at,
                             360.0f * random_.Value())
                          ? 1
                          : 0;
        }
        return placed;
    }

private:
    static constexpr std::uint64_t kSeedStep = 7919;

    Handle<Node> root_;
    Vec3 centre_;
    float radius_;
    Random random_;
};

void Smoke(const MpScene& scene, Vec3 centre) {
    constexpr float kAway = 3.8f;
    constexpr float kLife = 30.0f;  // seconds
    for (int i = 0; i < 4; ++i) {
        // Four columns a quarter turn apart. The first is at 0.5 radians, which puts it 3.33 along
        // x and 1.82 along z from the centre.
        const float angle = static_cast<float>(i) * kPi / 2 + 0.5f;
        ZARN_W3DFx::Smoke(
            scene.WP(centre + Vec3(std::cos(angle) * kAway, 0.6f, std::sin(angle) * kAway)), kLife);
    }
}

}  // namespace

// Called again and again, but does its work only when the root differs from the one furnished
// last. A scene that is built anew has a new root and is furnished again.
void MpFloorScenery::Draw(float /*dt*/) {
    const auto& ttt = lab.Find<MpTowerFloor>()->ttt;
    if (!ttt || ttt->tttFloor < 1 || !lab.grid || !lab.scene.root || furnished_ == lab.scene.root) {
        return;
    }
    // Set before anything is placed, so that missing models are not tried again at every frame.
    furnished_ = lab.scene.root;
    TttDuocSu();
    const int placed = TttTheme(ttt->tttFloor);
    // After the placing, so that the new pieces are in the tree when it gets its layer.
    lab.scene.root->SetLayerOfTree(ZARN_W3DCity::Layer);
    Log::Info("[TTT] tang {}: khong khi {} | dao cu {}", ttt->tttFloor,
              Data::ToString(worldWeather.Now), placed);
}

// The floor must be 1 or more, which Draw has checked; with 0 the index would be out of range and
// at() would throw.
int MpFloorScenery::TttTheme(int floor) {
    // Floor 3 takes the entry at index 2. Floors beyond the last look keep that look: with ten
    // looks, floor 13 takes index 9.
    const FloorLook& look = Looks().at(std::min(floor, Count(Looks())) - 1);
    ZARN_Weather::Force(look.weather);
    SceneryRing ring(lab.scene.root, *lab.grid, floor);
    const int large = ring.PlaceLarge(look.large);
    const int small = ring.PlaceSmall(look.small);
    // Floors that only borrow the last look get no smoke: floor 10 has it, floor 11 does not.
    if (look.smokes && floor <= Count(Looks())) {
        Smoke(lab.scene, {lab.grid->CX, 0.0f, lab.grid->CZ});
    }
    return large + small;
}

/// The apothecary, beside the sacks.
void MpFloorScenery::TttDuocSu() {
    const Vec3 centre(lab.grid->CX, 0.0f, lab.grid->CZ);
    const Handle<Node> root = lab.scene.root;
    MpKit::BfLife(root, {.asset = "W_SACKS", .height = 0.7f, .at = centre + Vec3(1.6f, 0, 1.2f)});
    MpKit::Kit(root, {.path = "ZARN_3D/CIV/CIV_MALE",
                      .texture = "ZARN_3D/CIV/CIV_MALE_basecolor",
                      .height = 1.8f,
                      .at = centre + InRoom(TowerCodes::kApothecary),
                      .yaw = 200.0f});
    // Lies 0.04 above the ground, so that the two surfaces do not flicker through each other.
    MpKit::GlowDisc(root, {.name = "tttDuocSuRing",
                           .width = 2.6f,
                           .color = {0.3f, 1.0f, 0.5f},
                           .at = centre + Vec3(1.2f, 0.04f, 1.5f)});
}

}  // namespace Orvessa::Keepwright
