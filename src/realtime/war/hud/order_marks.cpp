/*
 * Draws the golden rings under selected squads, the dashed ways and goal rings of orders, and the
 * mark on an enemy under the mouse. The rings are a pool lent out afresh each frame, while the
 * marks of an order are kept by squad until that order is gone. All rings share one material and
 * all ways another, so moving the dashes once moves them on every way. Furnish must forget the
 * handles when a scene is furnished anew, since Draw would otherwise use nodes of the scene
 * before.
 */
#include "realtime/war/hud/order_marks.hpp"

#include <string>

#include "engine/input/input.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/ground_ring.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "realtime/war/war_commander.hpp"
#include "services/quality/web_env.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The golden ring under what is selected, and the dashes of the way that it was sent.
struct KvSelMats {
    static const KvSelMats& Get();

    Ref<Material> kvRingM;
    Ref<Material> kvLineM;  ///< repeats once for each unit of length
};

constexpr Color kGold{1, 0.86f, 0.35f};
constexpr Color kDash{1, 220 / 255.0f, 110 / 255.0f};

/// A dash of nine pixels, then a gap of seven.
float DashAlpha(Vec2 point) {
    // Across the picture x runs from -1 to 1, so the dash ends at 2 * 9 / 16 - 1 = 0.125.
    constexpr float kEnd = 2 * 9 / 16.0f - 1;
    return point.x < kEnd ? 230 / 255.0f : 0;
}

Ref<Material> MakeDashMaterial() {
    const auto material = std::make_shared<Material>(nullptr, "KV_DASH");
    // It has to repeat, because the tiling and the running offset go far beyond one picture.
    material->SetMainTexture(PaintAlpha({16, 4}, DashAlpha, kDash, {.wrap = TextureWrap::Repeat}));
    return material;
}

const KvSelMats& KvSelMats::Get() {
    // Made on the first call and kept until the program ends, so the references handed out stay
    // valid.
    static const KvSelMats& materials = *new KvSelMats{
        .kvRingM = MakeRingMaterial("KV_RING", kGold), .kvLineM = MakeDashMaterial()};
    return materials;
}

// In metres.
constexpr float kPathHeight = 0.3f;
constexpr float kGoalHeight = 0.3f;
constexpr float kSelectedHeight = 0.25f;
constexpr float kPathWidth = 0.13f;
constexpr float kDashLength = 0.7f;

struct RingPlace {
    MpPoint at;
    float width = 1;
    float height = 0;  ///< over the ground at its middle
};

/// Along the slope, or the ground would cut it.
void LayRing(const MpScene& scene, Handle<Node> ring, const RingPlace& place) {
    MpKit::LayDisc(scene, ring, InRoom(place.at), place.width / 2);
    // Set after LayDisc, so that this height and scale are the ones that hold. LayDisc takes a
    // radius, hence half the width above.
    ring->SetLocalPosition(scene.G(InRoom(place.at) + kUp * place.height));
    ring->SetLocalScale({place.width, place.width, 1});
}

/// Swings between 0 and `length`.
float PingPong(float time, float length) {
    // For a length of 0.6, times 0, 0.6, 0.9 and 1.2 give 0, 0.6, 0.3 and 0. The time must not be
    // negative, or the result leaves the range.
    return length - std::abs(std::fmod(time, 2 * length) - length);
}

}  // namespace

/// The marks have gone with the scene before.
void MpOrderMarks::Furnish() {
    kvRings.clear();
    marks_.clear();
}

void MpOrderMarks::Draw(float /*dt*/) {
    const MpWar& war = *lab.Find<MpWar>();
    if (war.kv && lab.scene.root) {
        MarkSelected(war);
        MarkOrders(war);
    }
}

void MpOrderMarks::MarkSelected(const MpWar& war) {
    // Pulses by 6% either way, between about 2.44 and 2.76 metres, in unscaled time.
    const float width = 2.6f * (1 + 0.06f * std::sin(6 * Time::Unscaled()));
    std::size_t used = 0;
    for (const WarOwnSquad& squad : war.kvSqSmooth.kvSqMine) {
        if (!war.armies.KvSqSelected(squad.sid)) {
            continue;
        }
        // `used` is both the count of rings lent and the index of the next, so it can pass the end
        // by no more than this one new ring.
        if (used == kvRings.size()) {
            kvRings.push_back(KvRingGo(lab.scene.root, fmt::format("kvSelRing{}", used),
                                       KvSelMats::Get().kvRingM));
        }
        const Handle<Node> ring = kvRings[used++];
        ring->SetActive(true);
        LayRing(lab.scene, ring, {.at = squad.at, .width = width, .height = kSelectedHeight});
    }
    // After three squads were selected and one remains, rings 1 and 2 are switched off here and
    // wait to be lent again.
    for (; used < kvRings.size(); ++used) {
        kvRings[used]->SetActive(false);
    }
}

// ---- Ways

void MpOrderMarks::MarkOrders(const MpWar& war) {
    const std::map<int, KvOrd>& orders = war.orders.kvOrd;
    // The nodes have to be destroyed before the entry goes, as it holds the handles to them. The
    // line is a component, so it goes with its node.
    std::erase_if(marks_, [&](const auto& entry) {
        const bool isOver = !orders.contains(entry.first);
        if (isOver) {
            Destroy(entry.second.line->GetNode());
            Destroy(entry.second.flag);
        }
        return isOver;
    });
    for (const auto& [sid, order] : orders) {
        if (!marks_.contains(sid)) {
            marks_[sid] = NewMarks(sid);
        }
        const Marks& marks = marks_[sid];
        // Marks that are not to be seen are switched off but kept, and their way is not worked
        // out.
        const bool shows = order.Shows(war.armies.KvSqSelected(sid));
        marks.line->GetNode()->SetActive(shows);
        marks.flag->SetActive(shows);
        if (shows) {
            DrawOrder(marks, war, sid);
        }
    }
    // The dashes run towards the goal.
    KvSelMats::Get().kvLineM->SetMainTextureTiling({1 / (kDashLength * lab.scene.U()), 1},
                                                   {-0.8f * Time::Unscaled(), 0});
}

MpOrderMarks::Marks MpOrderMarks::NewMarks(int sid) const {
    const Handle<Node> path = Node::Create(fmt::format("kvPath{}", sid), lab.scene.root);
    path->SetLayer(ZARN_W3DCity::Layer);
    // The line faces along its node's Z axis, so this quarter turn lays the ribbon flat on the
    // ground.
    path->SetLocalRotation(Euler(90, 0, 0));
    const auto line = path->Add<LineRenderer>();
    line->materials = {KvSelMats::Get().kvLineM};
    line->texturing = LineTexturing::Tile;
    line->facing = LineFacing::NodeZ;
    line->startWidth = line->endWidth = kPathWidth * lab.scene.U();
    return {
        .line = line,
        .flag = KvRingGo(lab.scene.root, fmt::format("kvDest{}", sid), KvSelMats::Get().kvRingM)};
}

void MpOrderMarks::DrawOrder(const Marks& marks, const MpWar& war, int sid) {
    // The way starts at the squad's present smoothed place, so it is worked out anew on each frame
    // that shows it. way_ is a member so that its storage can be used again.
    war.orders.PathOf(sid, war.kvSqSmooth.Mine(sid)->at, way_);
    marks.line->points.clear();
    for (const MpPoint& point : way_) {
        marks.line->points.push_back(lab.scene.WP(InRoom(point) + kUp * kPathHeight));
    }
    // The ring at the goal goes from 2.4 to 3.0 metres wide and back in 0.6 seconds.
    const float width = 2.4f + PingPong(2 * Time::Unscaled(), 0.6f);
    LayRing(lab.scene, marks.flag,
            {.at = war.orders.kvOrd.at(sid).to, .width = width, .height = kGoalHeight});
}

// ---- The aim

void MpWarAim::KvAimFlash(MpPoint at) {
    constexpr float kSeconds = 1.2f;
    kvAimFlashAt = at;
    // A later flash replaces the place and the end of an earlier one.
    kvAimFlashT = Time::Unscaled() + kSeconds;
}

void MpWarAim::RefreshHud() {
    constexpr float kFlashRadius = 3.0f;
    constexpr float kIconHeight = 4.0f;
    if (!lab.Find<MpWar>()->kv || !lab.scene.root) {
        return;
    }
    std::optional<AimMark::Aim> aim = Hovered();
    // An enemy under the mouse comes before the flash. With neither, `aim` stays empty and Show is
    // told so.
    if (!aim && Time::Unscaled() < kvAimFlashT) {
        aim = {.at = InRoom(kvAimFlashAt), .radius = kFlashRadius, .iconHeight = kIconHeight};
    }
    mark_.Show(aim);
}

std::optional<AimMark::Aim> MpWarAim::Hovered() const {
    const MpWar& war = *lab.Find<MpWar>();
    const bool isSelected = war.general.kvHeroSel || war.armies.KvSelCount() > 0;
    // With fingers on the screen or on a touch device there is no hovering pointer to go by.
    if (!isSelected || !Input::Touches().empty() || ZARN_WebEnv::Touch()) {
        return std::nullopt;
    }
    const Vec2 mouse = Input::MousePosition();
    const std::optional<MpPoint> ground = lab.Find<MpWarCamera>()->GroundOf(mouse);
    const MpWarCommander& commander = *lab.Find<MpWarCommander>();
    // The mouse may point at no ground, and then no enemy is looked for.
    const std::optional<WarTarget> enemy =
        ground ? commander.KvEnemyAt(commander.PlaceUnder(mouse, *ground)) : std::nullopt;
    return enemy ? std::optional(AimMark::Aim{.at = InRoom(enemy->at),
                                              .radius = enemy->rad,
                                              .icon = mouse + AimMark::kBesidePointer})
                 : std::nullopt;
}

}  // namespace Orvessa::Keepwright
