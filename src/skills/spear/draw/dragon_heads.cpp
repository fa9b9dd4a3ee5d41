/*
 * Shows solid dragon heads from a pool of scene nodes and adds a glow and a star to each through
 * the brush. HeadsBegin frees all slots for the frame, ShowHead takes one for each head it draws,
 * and HeadsEnd hides those left over and records the peak. The pool and its counter are shared by
 * all dragons, so the three must run in that order.
 */
#include "skills/spear/draw/dragon_heads.hpp"

#include <cmath>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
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
int headUsed = 0;

/// Null without a model.
const Skills::MeshDef* HeadReady() {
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
    // The switch is asked at each call, so a head turned off looks to callers just like a missing
    // model.
    return HasHead() ? head : nullptr;
}

Skills::MA& HeadSlot(const Skills::MeshDef& head) {
    // Nodes are made on demand and then reused by index; nothing here removes them.
    if (headUsed == Count(headPool)) {
        const Handle<Node> node = Node::Create(fmt::format("~TVVFX_dragonhead_{}", headUsed),
                                               ZARN_TvVfx3D::Ensure().GetNode());
        headPool.push_back(Skills::MakeMA(node, head, "ZARN_W3DFxDragon"));
    }
    return headPool[headUsed++];
}

}  // namespace

float DragonHeads::DRAGON_W() {
    const float asked = Width();
    // Zero or a negative width falls back to 2.4, so nothing is drawn with no size.
    return asked > 0 ? asked : Width.usual;
}

Quat DragonHeads::HeadTurn(Vec3 direction) {
    return LookRotation(Skills::Flat(direction)) * AngleAxis(HeadYaw(), kUp);
}

bool DragonHeads::ShowHead(LightBrush& brush, const Pose& pose) {
    constexpr float kUnseen = 0.01f;
    const Skills::MeshDef* head = HeadReady();
    if (head == nullptr || pose.fade <= kUnseen) {
        return head != nullptr;
    }
    const float width = DRAGON_W() / Width.usual;
    // The size swings by 6 percent either way. All heads read the same clock and so breathe
    // together.
    const float breath = 1 + 0.06f * std::sin(18 * Time::Now());
    const Skills::MA& shown = HeadSlot(*head);
    // The model is placed by its node and not through the brush, so the view's shift is applied
    // here.
    shown.Place({.at = brush.view.Bias(pose.at),
                 .size = breath * HeadLenM * width * pose.size,
                 .rot = HeadTurn(pose.d)});
    shown.Fade(pose.fade);
    counts.catFrame[CAT_HEAD] += head->mesh->VertexCount();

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
    // With three nodes made and one used, the second and third are hidden.
    for (int i = headUsed; i < Count(headPool); ++i) {
        headPool[i].Hide();
    }
    counts.HeadPeak = std::max(counts.HeadPeak, headUsed);
    return headUsed;
}

}  // namespace Orvessa::Keepwright::SpearSect
