/*
 * Flies a dragon of light along a bowed curve, with a solid model for its head or a drawn lance in
 * its place. DragonTick moves the head and records where it has been; Emit bends two ribbons along
 * that record and passes the neck to ShowHead. The solid heads come from one shared pool with a
 * count of slots in use, so HeadsBegin must run before a frame's Emit calls and HeadsEnd after
 * them.
 */
#include "skills/spear/dash_dragon.hpp"

#include <algorithm>
#include <cmath>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "skills/toolkit/aim.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// The charge's dragon: its width, whether its head is solid, and how the model's face is turned.
constexpr NumberOption Width{"-zarntvdragonw", 2.4f};
constexpr OnUnlessZero HasHead{"-zarntvdragonhead"};
constexpr NumberOption HeadYaw{"-zarntvheadyaw", 180};

constexpr float HeadLenM = 1.4f;  // at the usual width

std::vector<Skills::MA> headPool;
// Both the number of heads shown since HeadsBegin and the index of the next free slot. It never
// exceeds the size of the pool.
int headUsed = 0;

/// Null without a model.
const Skills::MeshDef* HeadReady() {
    // Looked up once, at the first call. A failure is remembered too, so the log gets one line and
    // not one a frame.
    static const Skills::MeshDef* const head = [] {
        const Skills::MeshDef* found = Skills::MeshDef::LoadMesh("TV_DRAGON_HEAD");
        if (found == nullptr) {
            Log::Info("[TVVFX] khong co dau rong 3D -> dung hinh thu tuc");
        } else {
            Log::Info("[TVVFX] dau rong 3D: {} dinh, tex {}", found->mesh->VertexCount(),
                      Format::Bool(found->tex != nullptr));
        }
        return found;
    }();
    return HasHead() ? head : nullptr;
}

Skills::MA& HeadSlot(const Skills::MeshDef& head) {
    // The pool grows only when all its heads are in use: with two made and two used, the third
    // gets the node ending in _2. Growing may move the vector, so a returned reference holds only
    // until the next call.
    if (headUsed == Count(headPool)) {
        const Handle<Node> node = Node::Create(fmt::format("~TVVFX_dragonhead_{}", headUsed),
                                               ZARN_TvVfx3D::Ensure().GetNode());
        headPool.push_back(Skills::MakeMA(node, head, "ZARN_W3DFxDragon"));
    }
    return headPool[headUsed++];
}

using Skills::Bez;
using Skills::Gd;

constexpr float DG_DUR = 0.48f;

/// It gathers itself, and then shoots forward.
float DgEase(float share) {
    constexpr float kGathers = 0.15f;
    constexpr float kCreeps = 0.05f;
    // The two parts meet at 0.05, so there is no jump. Half of the gathering, share 0.075, gives
    // 0.025; share 0.575 leaves half of the shot and gives about 0.81.
    if (share < kGathers) {
        return share / kGathers * kCreeps;
    }
    const float left = 1 - (share - kGathers) / (1 - kGathers);
    return kCreeps + (1 - kCreeps) * (1 - std::pow(left, 2.3f));
}

/// Half of its width from the head (0) to the tail (1), as a share of the dragon's.
float Profile(float place) {
    if (place < 0.07f) {
        return 0.16f;
    }
    // From 0.14 to 0.3 the body stays at its full 0.15; then it narrows to 0.075 at 0.65 and to
    // nothing at the tail.
    return place < 0.14f ? 0.11f : 0.15f * (1 - SmoothStep(0, 1, (place - 0.3f) / 0.7f));
}

struct PathPoint {
    Vec3 at{0};
    // The whole segment, not a vector of length 1.
    Vec3 along{0};
};

float LengthOf(std::span<const Vec3> path) {
    float length = 0;
    for (int i = 1; i < Count(path); ++i) {
        length += Distance(path[i - 1], path[i]);
    }
    return length;
}

// Needs at least two points. With segments of 1 and 2 metres, a distance of 1.5 skips the first
// and lands a quarter of the way along the second. The floor on the divisor covers points that
// coincide.
PathPoint PointAlong(std::span<const Vec3> path, float distance) {
    int i = 1;
    float segment = Distance(path[0], path[1]);
    while (distance > segment && i + 1 < Count(path)) {
        distance -= segment;
        ++i;
        segment = Distance(path[i - 1], path[i]);
    }
    return {.at = Lerp(path[i - 1], path[i], distance / std::max(segment, 0.0001f)),
            .along = path[i] - path[i - 1]};
}

}  // namespace

float DragonHeads::DRAGON_W() {
    const float asked = Width();
    return asked > 0 ? asked : Width.usual;
}

Quat DragonHeads::HeadTurn(Vec3 direction) {
    return LookRotation(Skills::Flat(direction)) * AngleAxis(HeadYaw(), kUp);
}

bool DragonHeads::ShowHead(LightBrush& brush, const Pose& pose) {
    constexpr float kUnseen = 0.01f;
    const Skills::MeshDef* head = HeadReady();
    // A head that has faded out takes no slot but still answers true if the model exists, so the
    // caller doesn't draw the substitute.
    if (head == nullptr || pose.fade <= kUnseen) {
        return head != nullptr;
    }
    const float width = DRAGON_W() / Width.usual;
    const float breath = 1 + 0.06f * std::sin(18 * Time::Now());
    const Skills::MA& shown = HeadSlot(*head);
    shown.Place({.at = brush.view.Bias(pose.at),
                 .size = breath * HeadLenM * width * pose.size,
                 .rot = HeadTurn(pose.d)});
    shown.Fade(pose.fade);
    // The model is not part of the brush's batches, so its vertices are added by hand.
    counts.catFrame[CAT_HEAD] += head->mesh->VertexCount();

    // The category stays set after the return; whoever draws next must set its own.
    brush.emitCat = CAT_HEAD;
    brush.Bill(pose.at, 0.8f * width, 0, GLOW, {1, 0.72f, 0.3f, 0.35f * pose.fade});
    brush.Bill(pose.at + pose.d * 0.35f, 0.25f, 300 * Time::Now(), STAR,
               {1, 0.95f, 0.8f, 0.6f * pose.fade});
    return true;
}

void DragonHeads::HeadsBegin() {
    headUsed = 0;
}

int DragonHeads::HeadsEnd() {
    // Slots from earlier frames that nobody took this time would otherwise stay visible where they
    // last were.
    for (int i = headUsed; i < Count(headPool); ++i) {
        headPool[i].Hide();
    }
    counts.HeadPeak = std::max(counts.HeadPeak, headUsed);
    return headUsed;
}

DashDragon::DashDragon(Vec3 from, Vec3 to, bool full)
    : dgFrom(Gd(from, DG_H)), dgTo(Gd(to, DG_H)), dgHead(dgFrom), full_(full) {
    constexpr float kBow = 0.3f;  // metres
    const Vec3 way = dgTo - dgFrom;
    const float side = Random::Shared().Chance(0.5f) ? kBow : -kBow;
    // The middle point is pushed 0.3 metres sideways, to the left or right by chance, which gives
    // the curve its bow.
    dgMid = Lerp(dgFrom, dgTo, 0.5f) + Normalized(Cross(way, kUp)) * side;
    dgDir = Skills::Flat(way);
}

void DashDragon::DragonTick(float seconds) {
    constexpr float kMemory = 0.6f;  // seconds
    constexpr float kShrink = 28;    // a second
    t_ += seconds;
    const float share = Clamp01(t_ / DG_DUR);
    const float gone = DgEase(share);
    // A point slightly further on gives the heading. The added 0.01 keeps it ahead where the
    // easing is nearly flat: at share 0 the eased value is only about 0.007, so 0.01 is used.
    const float next = std::max(DgEase(std::min(share + 0.02f, 1.0f)), gone + 0.01f);
    dgHead = Bez(dgFrom, dgMid, dgTo, gone);
    const Vec3 ahead = Bez(dgFrom, dgMid, dgTo, next) - dgHead;
    // After arrival, or when the two points nearly coincide, the last heading is kept, as a vector
    // close to zero has no usable direction.
    if (share < 1 && LengthSquared(ahead) > 1e-8f) {
        // The sum of two unit vectors points halfway between them, so the head turns smoothly and
        // not at once.
        dgDir = Normalized(dgDir + Normalized(ahead));
    }
    dgHist.push_front({dgHead, t_});
    for (Moment& moment : dgHist) {
        moment.at = collapses_ ? Lerp(moment.at, dgHead, kShrink * seconds) : moment.at;
    }
    // Two moments are kept however old they are, because Emit draws nothing with fewer.
    while (dgHist.size() > 2 && t_ - dgHist.back().time > kMemory) {
        dgHist.pop_back();
    }
}

std::vector<Vec3> DashDragon::BodyPath() const {
    constexpr float kMemory = 0.32f;  // seconds
    constexpr float kLeastLength = 0.25f;
    std::vector<Vec3> dp;
    for (const Moment& moment : dgHist) {
        // The body covers the last 0.32 seconds of flight, but an older moment is still taken if
        // there are not yet two points.
        if (t_ - moment.time > kMemory && dp.size() >= 2) {
            break;
        }
        // Points on the same spot would make segments without a direction, and Bend needs one to
        // find the side.
        if (dp.empty() || Distance(dp.back(), moment.at) > 0.001f) {
            dp.push_back(moment.at);
        }
    }
    if (dp.size() < 2) {
        dp.push_back(dgHead - dgDir * 0.05f);
    }
    // A dragon at rest has one point, gets a second 0.05 behind it and then a third 0.2 further
    // back. The path thus has the two points that PointAlong needs and a visible length.
    if (const float missing = kLeastLength - LengthOf(dp); missing > 0) {
        dp.push_back(dp.back() - dgDir * missing);
    }
    return dp;
}

DashDragon::Body DashDragon::Bend(const LightBrush& brush, float fade) const {
    const std::vector<Vec3> path = BodyPath();
    const float length = LengthOf(path);
    const int last = full_ ? 25 : 13;
    Body body;
    for (int j = 0; j <= last; ++j) {
        const float place = static_cast<float>(j) / static_cast<float>(last);
        const float distance = length * place;
        const PathPoint base = PointAlong(path, distance);
        // A wave runs down it, but the head keeps to its way.
        const float swing = std::sin(2 * kPi * distance / 1.25f - 14 * t_) *
                            SmoothStep(0, 1, place / 0.22f) * (1 - 0.45f * place) * 0.22f;
        // The swing is zero at the head and has its full strength from 0.22 of the length on, then
        // weakens towards the tail: at the middle it reaches about 0.17 metres to either side.
        const Vec3 at = base.at + brush.view.SideOf(base.along) * swing;
        const float width = Profile(place) * DragonHeads::DRAGON_W();
        body.skin.push_back(
            {.at = at, .w = width, .c = {1, 0.64f, 0.2f, 0.75f * fade * (1 - 0.5f * place)}});
        body.core.push_back({.at = at,
                             .w = 0.38f * width,
                             .c = {1, 0.95f, 0.8f, 0.92f * fade * (1 - 0.6f * place)}});
    }
    return body;
}

void DashDragon::Emit(LightBrush& brush, float fade) const {
    if (dgHist.size() < 2) {
        return;
    }
    const Body body = Bend(brush, fade);
    brush.emitCat = CAT_BODY;
    brush.Ribbon(body.skin);
    brush.Ribbon(body.core);
    // Seven glows, on knots 3 to 21. The test of full_ also guards the index, since the lesser
    // body has just 14 knots.
    for (int j = 3; full_ && j <= 21; j += 3) {
        const Knot& scale = body.core[j];
        brush.Bill(scale.at, 3.2f * scale.w, 0, GLOW, {1, 0.75f, 0.35f, 0.3f * fade});
    }
    EmitHead(brush, body.skin.front().at, fade);
    if (full_) {
        EmitWhiskers(brush, fade);
        brush.emitCat = CAT_POOL;
        brush.GQuad(Gd(dgHead, 0.035f), 1.6f, 0, GLOW, {1, 0.7f, 0.3f, 0.2f * fade});
    }
}

void DashDragon::EmitHead(LightBrush& brush, Vec3 neck, float fade) const {
    // During its first 0.08 seconds the head grows from 0.35 of its size to the whole; halfway, at
    // 0.04, it is at 0.675.
    const float grown = SmoothStep(0, 1, t_ / 0.08f);
    const DragonHeads::Pose pose{
        .at = neck, .d = dgDir, .fade = fade * grown, .size = 0.35f + 0.65f * grown};
    if (!DragonHeads::ShowHead(brush, pose)) {
        brush.Lance(neck - dgDir * 0.55f, dgDir, 0.95f, 0.13f * DragonHeads::DRAGON_W(), fade);
    }
}

void DashDragon::EmitWhiskers(LightBrush& brush, float fade) const {
    constexpr int kLast = 5;
    brush.emitCat = CAT_HEAD;
    const Vec3 aside = brush.view.SideOf(dgDir);
    for (const float side : {-1.0f, 1.0f}) {
        std::vector<Knot> whisker;
        for (int i = 0; i <= kLast; ++i) {
            const float place = static_cast<float>(i) / kLast;
            const float sway = 0.06f * std::sin(20 * t_ + 3 * place);
            // The sideways distance grows with the square of the place, so the whiskers leave the
            // head nearly straight and then spread: 0.08 at the root, 0.15 at the middle, 0.36 at
            // the end.
            whisker.push_back({.at = dgHead - dgDir * (0.55f * place) +
                                     aside * (side * (0.08f + 0.28f * place * place)) + kUp * sway,
                               .w = 0.016f * (1 - 0.7f * place),
                               .c = {1, 0.9f, 0.6f, 0.8f * fade * (1 - place)}});
        }
        brush.Ribbon(whisker);
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
