/*
 * Tracks stones that land on bridges and shows the damage. A hit finds the first standing bridge
 * under the point, chars the timbers near it and adds to the bridge's count; until the last hit it
 * also lights a fire there. The last one opens a gap in the deck, puts the fires out and starts a
 * coroutine in which loose timbers fall while the planks beside the gap swing down. The gap is
 * also what KvOnBridge reads to tell where the deck no longer holds.
 */
#include "realtime/war/fights/bridge_hits.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/war.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keeps where a timber began and a random tumble, so each step is worked out from the start and no
// error builds up between frames. The node must exist when this is made, but may be gone by the
// time it sinks.
struct FallingTimber {
    explicit FallingTimber(Handle<Node> timber)
        : node(timber), place(timber->Position()), turn(timber->Rotation()) {
        Random& random = Random::Shared();
        const auto upTo = [&](float degrees) { return random.Range(-degrees, degrees); };
        tumble = Euler(upTo(70), upTo(40), upTo(70));
    }

    /// `share` is that of the time; falling gets faster.
    void Sink(float share, float depth) const {
        if (node) {
            node->SetPosition(place - kUp * (depth * share * share));
            node->SetRotation(Slerp(turn, turn * tumble, share));
        }
    }

    Handle<Node> node;
    Vec3 place;
    Quat turn;
    Quat tumble;
};

/// The planks beside a gap turn about the last one that holds, until their end lies in the river.
class SaggingPlanks {
public:
    // The turn carries the line from the edge to the planks' end onto the line from the edge to
    // their foot. Edge, end and foot are in the bridge's own space, where the deck runs along x.
    SaggingPlanks(const KvBridge& bridge, const HangingPlanks& planks)
        : hinge_(planks.edge, 0),
          turn_(FromToRotation(Vec3(planks.end - planks.edge, 0),
                               Vec3(planks.foot - planks.edge, 0))) {
        constexpr float kThick = 0.4f;  // metres: posts, rails and piers are farther from the deck
        // The planks may lie on either side of the edge, so the two ends are put in order for the
        // range test below.
        const auto [from, to] = std::minmax(planks.edge.x, planks.end.x);
        for (const Handle<Node>& timber : bridge.go->Children()) {
            const Vec3 place = timber->LocalPosition();
            const float share = InverseLerp(planks.edge.x, planks.end.x, place.x);
            // The deck may slope: with the edge at height 2 and the end at 1, a timber midway is
            // measured from 1.5 and belongs to the planks between 1.1 and 1.9.
            const float deck = Lerp(planks.edge.y, planks.end.y, share);
            if (place.x >= from && place.x <= to && std::abs(place.y - deck) < kThick) {
                timbers_.push_back({timber, place, timber->LocalRotation()});
            }
        }
    }

    bool Hold(Handle<Node> timber) const {
        return std::ranges::count(timbers_, timber, &Timber::node) > 0;
    }

    /// `share` is that of the time.
    void Sink(float share) const {
        // The square makes the planks start slowly, like the falling timbers: at half the time a
        // quarter of the turn is done.
        const Quat turn = Slerp(Quat(1, 0, 0, 0), turn_, share * share);
        for (const Timber& timber : timbers_) {
            if (timber.node) {
                // Taking the hinge off before the turn and adding it after keeps the edge still
                // while the far end swings down.
                timber.node->SetLocalPosition(hinge_ + turn * (timber.place - hinge_));
                timber.node->SetLocalRotation(turn * timber.turn);
            }
        }
    }

private:
    struct Timber {
        Handle<Node> node;
        Vec3 place;
        Quat turn;
    };

    Vec3 hinge_;
    Quat turn_;
    std::vector<Timber> timbers_;
};

/// The timbers of a broken bridge tumble into the river, and the planks beside them hang into it.
/// `unit` is world units to a metre.
Steps KvBridgeFall(std::vector<Handle<Node>> timbers, std::vector<SaggingPlanks> hanging,
                   float unit) {
    constexpr float kSeconds = 1.4f;
    constexpr float kDepth = 7.0f;                // metres
    constexpr float kPaces[] = {0.7f, 0.85f, 1};  // not all sink alike
    const std::vector<FallingTimber> falling(timbers.begin(), timbers.end());
    for (float time = 0.0f; time < kSeconds;) {
        time += Time::Delta();
        const float share = std::min(time / kSeconds, 1.0f);
        for (int i = 0; i < Count(falling); ++i) {
            falling[i].Sink(share, kDepth * unit * kPaces[i % 3]);
        }
        for (const SaggingPlanks& planks : hanging) {
            planks.Sink(share);
        }
        co_await NextFrame();
    }
    for (const Handle<Node>& timber : timbers) {
        if (timber) {
            timber->SetActive(false);
        }
    }
}

/// Whether a point is within so many metres of the ends and of the sides.
bool IsOver(const KvBridge& bridge, MpPoint at, float beyondEnds, float fromMiddle) {
    const MpPoint way = at - bridge.middle;
    // The deck's direction turned by a quarter, so this is the distance to the side and its sign
    // tells which side.
    const float across = Dot(way, {-bridge.along.z, bridge.along.x});
    return std::abs(Dot(way, bridge.along)) <= bridge.half + beyondEnds &&
           std::abs(across) <= fromMiddle;
}

/// The timbers whose middle is no farther from there along the deck.
std::vector<Handle<Node>> TimbersNear(const KvBridge& bridge, float along, float metres) {
    std::vector<Handle<Node>> near;
    for (const Handle<Node>& timber : bridge.go->Children()) {
        // Height and side are not looked at, so posts and rails at this part of the deck come
        // along with the planks.
        if (std::abs(timber->LocalPosition().x - along) < metres) {
            near.push_back(timber);
        }
    }
    return near;
}

void Char(const std::vector<Handle<Node>>& timbers) {
    constexpr Color kCharred{0.16f, 0.13f, 0.11f};
    for (const Handle<Node>& timber : timbers) {
        timber->Get<Renderer>()->color = kCharred;
    }
}

void Burn(const MpScene& scene, KvBridge& bridge, Vec3 at) {
    constexpr float kSeconds = 6;
    ZARN_W3DFx::Dust(at, 2 * scene.U());
    // Kept with the bridge so that Break can put the fire out before its six seconds are over.
    bridge.flames.push_back(ZARN_W3DFx::Fire(at, 0.9f * scene.U(), kSeconds));
    ZARN_W3DFx::Smoke(at, kSeconds);
}

/// What falls when a bridge breaks there: the deck's ends stay on their banks.
DeckGap GapAt(const KvBridge& bridge, float along) {
    constexpr float kBroken = 7.0f;  // metres to each side
    constexpr float kOnBank = 3.0f;
    // A short bridge gets a smaller gap. With half = 20, a hit at 2 gives reach 7, the middle
    // moves to 10 and the gap is 3 to 17; with half = 8 the reach is 5 and the gap is 3 to 13
    // wherever the hit was.
    const float reach = std::min(kBroken, bridge.half - kOnBank);
    const float middle = Clamp(along, kOnBank + reach, 2 * bridge.half - kOnBank - reach);
    return {middle - reach, middle + reach};
}

void Break(ZARN_MpLab& lab, KvBridge& bridge, MpPoint at) {
    const MpScene& scene = lab.scene;
    const ZARN_KvGround& ground = *lab.Find<MpWar>()->land.kvG;
    // The point is turned into metres along the deck first; from here on KvOnBridge refuses points
    // inside the gap.
    const DeckGap gap = bridge.gap.emplace(GapAt(bridge, bridge.OnwardOf(at)));
    Log::Info("[KV] cau sap o {:.0f},{:.0f}", bridge.middle.x, bridge.middle.z);
    ZARN_KvFireFx::Splash({.parent = scene.root,
                           .at = scene.root->ToWorld({at.x, ground.SeaLevel, at.z}),
                           .unit = scene.U()},
                          /*scale=*/1, /*steam=*/true);

    for (const Handle<Node>& fire : bridge.flames) {
        LetDieOut(fire, /*seconds=*/1);
    }

    std::vector<SaggingPlanks> hanging;
    for (const HangingPlanks& planks : bridge.Hanging(ground)) {
        hanging.emplace_back(bridge, planks);
    }
    std::vector<Handle<Node>> falling =
        TimbersNear(bridge, (gap.from + gap.to) / 2, (gap.to - gap.from) / 2);
    // Planks that swing must not fall as well, or two motions would set the same node in each
    // frame.
    std::erase_if(falling, [&](Handle<Node> timber) {
        return std::ranges::any_of(
            hanging, [&](const SaggingPlanks& planks) { return planks.Hold(timber); });
    });
    // Both lists are moved into the coroutine, which runs on over later frames when the locals
    // here are gone.
    lab.Run(KvBridgeFall(std::move(falling), std::move(hanging), scene.U()));
}

}  // namespace

bool KvOnBridge(const std::vector<KvBridge>& bridges, MpPoint at) {
    constexpr float kHalfWidth = 2.5f;
    return std::ranges::any_of(bridges, [at](const KvBridge& bridge) {
        const float onward = bridge.OnwardOf(at);
        // The edges of the gap still hold: with a gap of 3 to 17, a point at 3 is on the deck and
        // one at 3.1 is not.
        const bool isInGap = bridge.gap && onward > bridge.gap->from && onward < bridge.gap->to;
        return !isInGap && IsOver(bridge, at, 0, kHalfWidth);
    });
}

bool KvBridgeHit(ZARN_MpLab& lab, std::vector<KvBridge>& bridges, MpPoint at) {
    constexpr float kBeyondEnds = 1.0f;
    constexpr float kFromMiddle = 4.0f;
    constexpr float kScorched = 2.6f;  // metres along the deck
    // A broken bridge takes no more hits, so a stone on its remains counts as a miss unless
    // another bridge lies there.
    const auto struck = std::ranges::find_if(bridges, [at](const KvBridge& bridge) {
        return bridge.go && !bridge.IsBroken() && IsOver(bridge, at, kBeyondEnds, kFromMiddle);
    });
    if (struck == bridges.end()) {
        return false;
    }
    const float along = struck->OnwardOf(at);  // the deck's own x
    const std::vector<Handle<Node>> scorched = TimbersNear(*struck, along, kScorched);
    Char(scorched);
    // With six hits to bring it down, stones one to five char and burn, and the sixth charrs and
    // breaks. The test is for equality, so Break runs once for a bridge.
    if (++struck->hits == KV_BRIDGE_HITS) {
        Break(lab, *struck, at);
    } else if (!scorched.empty()) {
        // The fire sits on a real timber, the one nearest to the deck's middle line at the struck
        // place. The list was found not to be empty, so there is one to take.
        const Handle<Node> nearest =
            *std::ranges::min_element(scorched, {}, [along](Handle<Node> timber) {
                return glm::distance(Level(timber->LocalPosition()), {along, 0, 0});
            });
        Burn(lab.scene, *struck, nearest->Position());
    }
    return true;
}

}  // namespace Orvessa::Keepwright
