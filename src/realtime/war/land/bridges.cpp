/*
 * Finds where a war's bridges can stand, builds their timbers, and tells how high a deck lies
 * under a point, also once a part of it has fallen. PlanKvBridges turns each ford into at most one
 * KvBridge, BuildKvBridge hands its span to AddTimberBridge, and DeckAt answers for it later. The
 * timbers and DeckAt both go through TimberDeckAt and BankHeight, so that the drawn deck and the
 * told height agree. Distances along a deck count from its start, which is half a length back from
 * its middle.
 */
#include "realtime/war/land/bridges.hpp"

#include "core/log.hpp"
#include "engine/render/assets/primitives.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPlankStep = 0.55f;
constexpr float kRailFromMiddle = 1.7f;

/// The height of the deck at a share of its length, between banks of those heights.
float TimberDeckAt(float share, Vec2 banks, const DeckArch& arch) {
    // The sine is 0 at both ends and 1 in the middle. Between banks at 1 and 3 m, with the usual
    // arch, the deck starts at 1.2, passes 3.5 in the middle and ends at 3.2.
    return Lerp(banks.x, banks.y, share) + arch.rise * std::sin(kPi * share) + arch.aboveBanks;
}

/// Works in the bridge's own frame: x along the deck from its start, z across it.
class Carpenter {
public:
    // The length must be above zero, as DeckAt divides by the count of planks. The count is
    // rounded up, so the true step is at most kPlankStep: 12 m make 22 steps of 0.545 m.
    Carpenter(Handle<Node> bridge, float length, Vec2 banks, const DeckArch& arch)
        : bridge_(bridge),
          length_(length),
          banks_(banks),
          arch_(arch),
          planks_(CeilToInt(length / kPlankStep)),
          wood_(KitLibrary::KitMaterial("W_PALISADE")) {}

    int Planks() const { return planks_; }

    /// Where the deck is after so many planks.
    Vec3 DeckAt(int plank) const {
        const float share = static_cast<float>(plank) / static_cast<float>(planks_);
        return {length_ * share, TimberDeckAt(share, banks_, arch_), 0};
    }

    void AddPlank(int plank) const {
        // A fixed pattern of 0, 0.8, 1.6, 0.4 and 1.2, over and over, so that a bridge looks the
        // same each time it is built.
        const float crooked = static_cast<float>(7 * plank % 5) * 0.4f;
        Box(DeckAt(plank), {0.48f, 0.12f, 3.6f}, YawTurn(crooked));
    }

    void AddPosts(int plank) const {
        for (const float side : {-kRailFromMiddle, kRailFromMiddle}) {
            Box(DeckAt(plank) + Vec3(0, 0.55f, side), {0.16f, 1.1f, 0.16f});
        }
    }

    void AddPiers(int plank, float foot) const {
        const Vec3 top = DeckAt(plank);
        for (const float side : {-1.5f, 1.5f}) {
            // The foot has to lie below the deck, or the box gets a negative height.
            Box({top.x, (top.y + foot) / 2, side}, {0.32f, top.y - foot, 0.32f});
        }
    }

    void AddRails(int fromPlank, int toPlank) const {
        const Vec3 from = DeckAt(fromPlank);
        const Vec3 along = DeckAt(toPlank) - from;
        for (const float side : {-kRailFromMiddle, kRailFromMiddle}) {
            // A straight beam between two points of the deck, so the rails follow the arch in
            // short pieces. The turn tilts each with the climb, and its length is the slanted one.
            Box(from + along * 0.5f + Vec3(0, 1, side), {Length(along), 0.12f, 0.12f},
                FromToRotation(kRight, along));
        }
    }

private:
    void Box(Vec3 middle, Vec3 size, Quat turn = Quat(1, 0, 0, 0)) const {
        const Handle<Node> timber = AddWorldMesh("TIMBER", bridge_, Primitives::Cube(), wood_);
        timber->SetLocalPose(middle, turn, size);
    }

    Handle<Node> bridge_;
    float length_;
    Vec2 banks_;  ///< their heights
    DeckArch arch_;
    int planks_;
    Ref<Material> wood_;
};

constexpr float kLongestHalf = 22.0f;  // metres
constexpr float kShortestHalf = 6.0f;

/// How far the bank is from a point in the water, or nothing.
std::optional<float> BankFrom(const ZARN_KvGround& ground, MpPoint ford, MpPoint way) {
    constexpr float kFarthest = 24.0f;
    constexpr float kStep = 0.5f;
    // Looks every half metre, up to and including 24 m. A ford that is itself dry gives 0 at once,
    // so a result does not prove that there is water; HasWater tests that.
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

/// A bridge over the shortest way across. Nothing without water or a second bank.
std::optional<KvBridge> PlanAt(const ZARN_KvGround& ground, MpPoint ford) {
    constexpr int kDirections = 12;
    constexpr float kOntoTheBank = 3.0f;
    constexpr float kWorthIt = 5.0f;
    std::optional<KvBridge> best;
    for (int i = 0; i < kDirections; ++i) {
        // Twelve lines, 15 degrees apart, cover the half circle. That is enough, as each line is
        // searched both ways.
        const float angle = kPi * static_cast<float>(i) / kDirections;
        const MpPoint along{std::cos(angle), std::sin(angle)};
        const auto back = BankFrom(ground, ford, along * -1.0f);
        const auto front = BankFrom(ground, ford, along);
        if (back && front) {
            // The farther bank sets both halves, which keeps the ford in the middle: banks at 4
            // and 7 m give a half of 10 and a deck of 20 m. Of two equal halves the first found
            // stays.
            const float half = std::max(*back, *front) + kOntoTheBank;
            if (!best || half < best->half) {
                best = KvBridge{.middle = ford, .along = along, .half = half};
            }
        }
    }
    if (!best || best->half < kWorthIt || !HasWater(ground, ford)) {
        return std::nullopt;
    }
    // Clamped only after the choice and the test above, which need the measured halves: 5 becomes
    // 6, and 27 becomes 22.
    best->half = Clamp(best->half, kShortestHalf, kLongestHalf);
    return best;
}

/// Where a bridge leaves its bank: clear of the water, however low that is.
float BankHeight(float ground, float seaLevel) {
    constexpr float kLowest = 0.3f;
    return std::max(ground, seaLevel + kLowest);
}

}  // namespace

Handle<Node> AddTimberBridge(Handle<Node> parent, const BridgeSpan& span, float seaLevel,
                             const std::function<float(Vec2)>& groundAt) {
    constexpr int kPlanksToAPost = 4;
    constexpr float kDeepestPier = 1.5f;
    const Vec2 along = span.end - span.start;
    const auto bankAt = [&](Vec2 at) { return BankHeight(groundAt(at), seaLevel); };

    const Handle<Node> bridge = AddWorldNode("BRIDGE", parent);
    // At a y of 0, heights inside the bridge are the same as in its parent.
    bridge->SetLocalPosition({span.start.x, 0, span.start.y});
    // Both vectors are level, so the deck only turns about the upright axis. PlanAt's directions
    // stay below 180 degrees, so its bridges never point straight against kRight, where the axis
    // of this turn would be undefined.
    bridge->SetLocalRotation(FromToRotation(kRight, {along.x, 0, along.y}));

    const float length = glm::length(along);
    const Carpenter carpenter(bridge, length, {bankAt(span.start), bankAt(span.end)}, span.arch);
    const int planks = carpenter.Planks();
    // Runs up to and including the last, so both ends get a board. With 22 planks, posts stand at
    // 0, 4 and so on to 20, and the last rails are cut short, from 20 to 22.
    for (int i = 0; i <= planks; ++i) {
        carpenter.AddPlank(i);
        if (i % kPlanksToAPost != 0) {
            continue;
        }
        carpenter.AddPosts(i);
        if (i < planks) {
            carpenter.AddRails(i, std::min(i + kPlanksToAPost, planks));
        }
        const float share = static_cast<float>(i) / static_cast<float>(planks);
        // Every second pair of posts gets piers, but not close to the banks. Of 22 planks, 4 and
        // 12 get them, while 20 is at a share of 0.91 and gets none.
        if (i % (2 * kPlanksToAPost) == kPlanksToAPost && share > 0.12f && share < 0.88f) {
            const float bed = groundAt(span.start + along * share);
            // The piers go at least 1.5 m below the sea level, even where the ground is higher.
            carpenter.AddPiers(i, std::min(bed, seaLevel - kDeepestPier));
        }
    }
    return bridge;
}

float KvBridge::HeightAt(float onward, const ZARN_KvGround& ground) const {
    const auto bankAt = [&](MpPoint end) {
        return BankHeight(ground.HeightAt(end.x, end.z), ground.SeaLevel);
    };
    // BuildKvBridge leaves its span's arch at the default too. The two must stay the same, or this
    // height parts from the timbers.
    return TimberDeckAt(onward / (2 * half),
                        {bankAt(middle - along * half), bankAt(middle + along * half)}, DeckArch());
}

// Only for a broken bridge, as it reads the gap without a test. In a gap from 8 to 14, the planks
// touch the ground at 10.5 and 11.5.
std::array<HangingPlanks, 2> KvBridge::Hanging(const ZARN_KvGround& ground) const {
    constexpr float kReach = 2.5f;  // metres over the river
    const auto hang = [&](float at, float way) {
        const MpPoint below = middle + along * (at + way * kReach - half);
        const Vec2 edge(at, HeightAt(at, ground));
        const Vec2 foot(at + way * kReach, ground.HeightAt(below.x, below.z));
        // The slanted length, laid out level, gives where the planks once ended. With an edge at 8
        // and its foot 4 m lower, that is 4.72 m on, at 12.72.
        const float end = at + way * glm::distance(edge, foot);
        return HangingPlanks{.edge = edge, .end = {end, HeightAt(end, ground)}, .foot = foot};
    };
    return {hang(gap->from, 1), hang(gap->to, -1)};
}

std::optional<float> KvBridge::DeckAt(MpPoint at, const ZARN_KvGround& ground) const {
    constexpr float kHalfWidth = 1.8f;
    const float onward = OnwardOf(at);
    // How far the point is from the middle line, since `along` has length 1. The limit of 1.8 m is
    // half of a plank's 3.6 m.
    const float aside = std::abs(Dot(at - middle, {-along.z, along.x}));
    if (onward < 0 || onward > 2 * half || aside > kHalfWidth) {
        return std::nullopt;
    }
    if (!gap || onward <= gap->from || onward >= gap->to) {
        return HeightAt(onward, ground);
    }
    for (const auto& [edge, end, foot] : Hanging(ground)) {
        // It is 0 at the edge and 1 at the foot on both sides, as the sign cancels out. In a gap
        // from 8 to 14, a point at 9 is 40% down the first planks; one at 11 gets 1.2 from both
        // sides, and so has no deck.
        const float share = (onward - edge.x) / (foot.x - edge.x);
        if (share < 1) {
            // Where the ground stands higher than the hanging planks, the ground counts.
            return std::max(Lerp(edge.y, foot.y, share), ground.HeightAt(at.x, at.z));
        }
    }
    return std::nullopt;
}

std::vector<KvBridge> PlanKvBridges(const ZARN_KvGround& ground) {
    std::vector<KvBridge> bridges;
    for (const MpPoint& ford : ground.Fords) {
        // A ford without a bridge leaves no empty place, so an index into the bridges is not one
        // into the fords.
        if (const std::optional<KvBridge> bridge = PlanAt(ground, ford)) {
            bridges.push_back(*bridge);
        } else {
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
    // This must be the end at which OnwardOf gives 0. Then a timber's x below the bridge's node is
    // also its distance onward.
    const MpPoint start = bridge.middle - bridge.along * bridge.half;
    const MpPoint end = bridge.middle + bridge.along * bridge.half;
    bridge.go = AddTimberBridge(root, {{start.x, start.z}, {end.x, end.z}}, ground.SeaLevel,
                                [&](Vec2 at) { return ground.HeightAt(at.x, at.y); });
    bridge.go->SetName("~kv_bridge");
}

}  // namespace Orvessa::Keepwright
