/*
 * Plans the bridges over a map's fords, builds them and tells how high their decks are.
 * PlanKvBridges tries PlanAt at each ford, which measures the way to both banks in several
 * directions and keeps the shortest span. BuildKvBridge then turns a plan into timbers, and DeckAt
 * answers for points on it. Planning, building and DeckAt must agree on middle, along and half,
 * and on the bank heights, or walkers would leave the planks that are seen.
 */
#include "realtime/war/ground/kv_bridge.hpp"

#include "core/log.hpp"
#include "realtime/war/ground/timber_bridge.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongestHalf = 22.0f;  // metres
constexpr float kShortestHalf = 6.0f;

/// How far the bank is from a point in the water, or nothing.
std::optional<float> BankFrom(const ZARN_KvGround& ground, MpPoint ford, MpPoint way) {
    constexpr float kFarthest = 24.0f;
    constexpr float kStep = 0.5f;
    // Looks every half metre, so a bank is found up to 0.5 m late. A ford that is itself dry gives
    // 0.
    for (float distance = 0.0f; distance <= kFarthest; distance += kStep) {
        if (!ground.KvWet(ford + way * distance)) {
            return distance;
        }
    }
    return std::nullopt;
}

bool HasWater(const ZARN_KvGround& ground, MpPoint ford) {
    constexpr MpPoint kAround[] = {{0, 0}, {2, 0}, {-2, 0}, {0, 2}, {0, -2}};
    return std::ranges::any_of(kAround,
                               [&](MpPoint beside) { return ground.KvWet(ford + beside); });
}

/// Over the shortest way across.
std::optional<KvBridge> PlanAt(const ZARN_KvGround& ground, MpPoint ford) {
    constexpr int kDirections = 12;
    constexpr float kOntoTheBank = 3.0f;
    constexpr float kWorthIt = 5.0f;
    std::optional<KvBridge> best;
    for (int i = 0; i < kDirections; ++i) {
        // Twelve directions 15 degrees apart cover half a turn; looking both ways along each
        // covers the rest.
        const float angle = kPi * static_cast<float>(i) / kDirections;
        const MpPoint along{std::cos(angle), std::sin(angle)};
        const auto back = BankFrom(ground, ford, along * -1.0f);
        const auto front = BankFrom(ground, ford, along);
        if (back && front) {
            // The bridge is centred on the ford, so the farther bank decides. Banks 4 m and 7.5 m
            // away give a half of 10.5 m, a bridge of 21 m.
            const float half = std::max(*back, *front) + kOntoTheBank;
            if (!best || half < best->half) {
                best = KvBridge{.middle = ford, .along = along, .half = half};
            }
        }
    }
    // Judged before the clamp. A farther bank at 1.5 m gives 4.5 and no bridge; one at 2 m gives
    // 5, which is then lengthened to 6.
    if (!best || best->half < kWorthIt || !HasWater(ground, ford)) {
        return std::nullopt;
    }
    best->half = Clamp(best->half, kShortestHalf, kLongestHalf);
    return best;
}

/// As `AddTimberBridge` lays it.
float BankAt(const ZARN_KvGround& ground, MpPoint at) {
    constexpr float kLowest = 0.3f;
    return std::max(ground.HeightAt(at.x, at.z), ground.SeaLevel + kLowest);
}

}  // namespace

std::optional<float> KvBridge::DeckAt(MpPoint at, const ZARN_KvGround& ground) const {
    // Half of a plank's 3.6 m.
    constexpr float kHalfWidth = 1.8f;
    const MpPoint way = at - middle;
    const float onward = Dot(way, along);
    const float aside = std::abs(Dot(way, {-along.z, along.x}));
    if (fallen || std::abs(onward) > half || aside > kHalfWidth) {
        return std::nullopt;
    }
    // Turns -half..half into a share of 0..1: with a half of 10, 5 m past the middle is 0.75. The
    // banks go in the order start, end, as BuildKvBridge lays them. Half must be above 0, which
    // PlanAt's clamp ensures.
    return TimberDeckAt((onward / half + 1) / 2, {BankAt(ground, middle - along * half),
                                                  BankAt(ground, middle + along * half)});
}

std::vector<KvBridge> PlanKvBridges(const ZARN_KvGround& ground) {
    std::vector<KvBridge> bridges;
    for (const MpPoint& ford : ground.Fords) {
        if (const std::optional<KvBridge> bridge = PlanAt(ground, ford)) {
            bridges.push_back(*bridge);
        } else {
            // Also logged when the span is too short to be worth a bridge. A ford that is left out
            // leaves no gap, so a bridge's index need not be its ford's.
            Log::Info("[KV] bo cau o ben ({:.0f},{:.0f}): khong co nuoc / khong thay 2 bo", ford.x,
                      ford.z);
        }
    }
    const int fords = Count(ground.Fords);
    const int built = Count(bridges);
    Log::Info("[KV] cau: dung {} | bo {} / ben {}", built, fords - built, fords);
    return bridges;
}

void BuildKvBridge(KvBridge& bridge, Handle<Node> root, const ZARN_KvGround& ground) {
    const MpPoint start = bridge.middle - bridge.along * bridge.half;
    const MpPoint end = bridge.middle + bridge.along * bridge.half;
    bridge.go = AddTimberBridge(root, {{start.x, start.z}, {end.x, end.z}}, ground.SeaLevel,
                                [&](Vec2 at) { return ground.HeightAt(at.x, at.y); });
    bridge.go->SetName("~kv_bridge");
}

}  // namespace Orvessa::Keepwright
