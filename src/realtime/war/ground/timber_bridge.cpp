/*
 * Builds an arched wooden bridge out of stretched cubes. AddTimberBridge places a node at the
 * span's start, turns its x axis along the span and walks plank by plank, while Carpenter adds
 * planks, posts, rails and piers in that frame. Their heights come from TimberDeckAt, which
 * KvBridge::DeckAt uses too, so a change of the arch moves the walkers along with the timbers.
 */
#include "realtime/war/ground/timber_bridge.hpp"

#include "engine/render/assets/primitives.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPlankStep = 0.55f;
constexpr int kPlanksToAPost = 4;
constexpr float kRailFromMiddle = 1.7f;

/// Works in the bridge's own frame: x along the deck from its start, z across it.
class Carpenter {
public:
    // The count is rounded up, so the spacing is at most 0.55 m: 12 m give 22 steps of about 0.545
    // m. The length must be above 0, since DeckAt divides by the count.
    Carpenter(Handle<Node> bridge, float length, Vec2 banks)
        : bridge_(bridge),
          length_(length),
          banks_(banks),
          planks_(CeilToInt(length / kPlankStep)),
          wood_(KitLibrary::KitMaterial("W_PALISADE")) {}

    int Planks() const { return planks_; }

    /// Where the deck is after so many planks.
    Vec3 DeckAt(int plank) const {
        const float share = static_cast<float>(plank) / static_cast<float>(planks_);
        return {length_ * share, TimberDeckAt(share, banks_), 0};
    }

    void AddPlank(int plank) const {
        // Turns planks a little out of line in a fixed pattern that repeats after five: 0, 0.8,
        // 1.6, 0.4, 1.2. Without chance in it, a bridge looks the same each time it is built.
        const float crooked = static_cast<float>(7 * plank % 5) * 0.4f;
        // The slope is taken between both neighbours. For the first and last plank one of them
        // lies beyond the deck, where the share is below 0 or above 1.
        const Vec3 onward = DeckAt(plank + 1) - DeckAt(plank - 1);
        Box(DeckAt(plank), {0.52f, 0.12f, 3.6f}, FromToRotation(kRight, onward) * YawTurn(crooked));
    }

    void AddPosts(int plank) const {
        for (const float side : {-kRailFromMiddle, kRailFromMiddle}) {
            // Raised by half its height, so the post stands on the deck's line.
            Box(DeckAt(plank) + Vec3(0, 0.55f, side), {0.16f, 1.1f, 0.16f});
        }
    }

    void AddPiers(int plank, float foot) const {
        const Vec3 top = DeckAt(plank);
        for (const float side : {-1.5f, 1.5f}) {
            // Centred between deck and foot: a top at 2 and a foot at -2 give a box 4 high around
            // 0. The foot must lie below the top.
            Box({top.x, (top.y + foot) / 2, side}, {0.32f, top.y - foot, 0.32f});
        }
    }

    void AddRails(int fromPlank, int toPlank) const {
        const Vec3 from = DeckAt(fromPlank);
        const Vec3 along = DeckAt(toPlank) - from;
        for (const float side : {-kRailFromMiddle, kRailFromMiddle}) {
            // A straight beam from post to post, which cuts the arch's curve into short chords.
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
    int planks_;
    Ref<Material> wood_;
};

}  // namespace

float TimberDeckAt(float share, Vec2 banks) {
    constexpr float kArch = 1.4f;
    constexpr float kAboveBank = 0.25f;
    // The arch adds nothing at the ends and 1.4 m in the middle. Banks at 1 and 2 give 1.25 at the
    // start, 3.15 halfway and 2.25 at the end.
    return Lerp(banks.x, banks.y, share) + kArch * std::sin(kPi * share) + kAboveBank;
}

Handle<Node> AddTimberBridge(Handle<Node> parent, const BridgeSpan& span, float seaLevel,
                             const std::function<float(Vec2)>& groundAt) {
    constexpr float kLowestBank = 0.3f;
    constexpr float kDeepestPier = 1.5f;
    const Vec2 along = span.end - span.start;
    const auto bankAt = [&](Vec2 at) { return std::max(groundAt(at), seaLevel + kLowestBank); };

    const Handle<Node> bridge = AddWorldNode("BRIDGE", parent);
    // Height 0, because the deck's heights already count from the parent's zero.
    bridge->SetLocalPosition({span.start.x, 0, span.start.y});
    bridge->SetLocalRotation(FromToRotation(kRight, {along.x, 0, along.y}));

    const float length = glm::length(along);
    const Carpenter carpenter(bridge, length, {bankAt(span.start), bankAt(span.end)});
    const int planks = carpenter.Planks();
    // Both ends get a plank, so there is one more than there are steps.
    for (int i = 0; i <= planks; ++i) {
        carpenter.AddPlank(i);
        if (i % kPlanksToAPost != 0) {
            continue;
        }
        carpenter.AddPosts(i);
        if (i < planks) {
            // The last rail stops at the deck's end: with 22 steps it runs from 20 to 22.
            carpenter.AddRails(i, std::min(i + kPlanksToAPost, planks));
        }
        const float share = static_cast<float>(i) / static_cast<float>(planks);
        // Piers stand under every second pair of posts, but not near the banks. With 22 steps 4,
        // 12 and 20 come up, and 20 is dropped at a share of 0.91.
        if (i % (2 * kPlanksToAPost) == kPlanksToAPost && share > 0.12f && share < 0.88f) {
            const float bed = groundAt(span.start + along * share);
            // Reaches at least 1.5 m below the sea level, even where the bed is higher.
            carpenter.AddPiers(i, std::min(bed, seaLevel - kDeepestPier));
        }
    }
    return bridge;
}

}  // namespace Orvessa::Keepwright
