#include "realtime/battlefield/minimap.hpp"

#include "combat/view/widgets.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap_picture.hpp"
#include "realtime/chat/team_chat.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How a thing is marked for friend and foe.
struct Mark {
    float size = 0;
    Color own;
    Color foe;
};

constexpr Color kOwnStructure{0.35f, 0.75f, 1};
constexpr Color kFoeStructure{1, 0.4f, 0.3f};
constexpr Mark kHall{14, kOwnStructure, kFoeStructure};
constexpr Mark kGate{9, kOwnStructure, kFoeStructure};
constexpr Mark kTower{8, kOwnStructure, kFoeStructure};
constexpr Mark kHero{7, {0.6f, 0.85f, 1}, {1, 0.55f, 0.45f}};
constexpr Mark kCart{11, {1, 0.82f, 0.3f}, {1, 0.82f, 0.3f}};
constexpr Mark kGeneral{10, {0.5f, 0.6f, 1}, {0.9f, 0.3f, 0.9f}};
constexpr Mark kFront{5, {0.4f, 0.8f, 1, 0.8f}, {1, 0.45f, 0.35f, 0.8f}};

constexpr float kOwnSize = 11;
constexpr Color kOwn{0.5f, 1, 0.5f};
constexpr float kSackSize = 6;
constexpr Color kSack{1, 0.9f, 0.4f};

const Mark& MarkOf(const BfB& structure) {
    return structure.kind == BfCodes::BB_HALL   ? kHall
           : structure.kind == BfCodes::BB_GATE ? kGate
                                                : kTower;
}

}  // namespace

const BfMatch& MpMinimap::Match() const {
    return lab.Find<MpBattlefield>()->match;
}

std::optional<MpPoint> MpMinimap::PlaceAt(Vec2 screen) const {
    if (!bfMini || !Combat::InRect(bfMini, screen)) {
        return std::nullopt;
    }
    const BfMap& map = Match().map;
    const Rect& area = bfMini->LocalRect();
    const Vec2 share = (bfMini->ToLocal(screen) - area.Min()) / area.Size();
    return MpPoint{share.x * map.bfL, share.y * map.bfW};
}

/// A press there neither walks nor aims.
MpButton MpMinimap::PressButtonAt(Vec2 point) {
    const bool isHit = bfMini && Combat::InRect(bfMini, point);
    return {.kind = isHit ? MpButton::Other : MpButton::None};
}

void MpMinimap::RefreshHud() {
    if (!lab.Find<MpBattlefield>()->bf) {
        return;
    }
    if (!bfMini) {
        Build();
    }
    if (paintedFor_ != lab.link.myTeam) {
        PaintGround();
    }
    used_ = 0;
    MarkStructures();
    MarkHeroes();
    MarkSoldiers();
    modeMarks.Raise();
    MarkFronts();
    HideRest();
}

void MpMinimap::Build() {
    constexpr float kWidth = 300;
    const BfMap& map = Match().map;
    ground_ =
        AddWidget<Image>(lab.Find<MpHud>()->safe, "mini",
                         Placement::At(Anchor::kTopLeft, {20, -330},
                                       {kWidth, kWidth * map.bfW / map.bfL}, Anchor::kBottomLeft));
    ground_->catchesPointer = false;
    bfMini = ground_->GetRect();
    lab.Find<MpTeamChat>()->barUp = 120.0f;  // below the map
}

void MpMinimap::PaintGround() {
    paintedFor_ = lab.link.myTeam;
    ground_->sprite = std::make_shared<Sprite>(
        std::make_shared<Texture>(BfMiniTexture(Match().map, lab.Grid(), paintedFor_)));
}

// ---- The marks

void MpMinimap::MarkStructures() {
    for (const auto& [id, structure] : Match().bfB) {
        // The war's map shows its villages by itself.
        const bool isVillage = Stage::room.isWar && structure.kind == BfCodes::BB_HALL;
        if (!structure.dead && !isVillage) {
            const Mark& mark = MarkOf(structure);
            const bool isOwn = structure.team == lab.link.myTeam;
            BfPlaceDot({structure.place, mark.size, isOwn ? mark.own : mark.foe});
        }
    }
}

void MpMinimap::MarkHeroes() {
    constexpr float kSeesFoes = 34.0f;  // metres
    const Vec3 own = InRoom(lab.hero.pred.Place());
    for (const auto& [number, hero] : lab.entities.ents) {
        const bool isMate = hero.team == lab.link.myTeam;
        if (hero.IsDown() || (!isMate && glm::distance(hero.vis, own) >= kSeesFoes)) {
            continue;
        }
        if (number == lab.link.myEnt) {
            BfPlaceDot({OnFloor(hero.vis), kOwnSize, kOwn});
        } else {
            BfPlaceDot({OnFloor(hero.vis), kHero.size, isMate ? kHero.own : kHero.foe});
        }
    }
}

void MpMinimap::MarkSoldiers() {
    for (const auto& [id, npc] : Match().bfN) {
        if (npc.kind == BfCodes::BK_CART || npc.kind == BfCodes::BK_GEN) {
            const Mark& mark = npc.kind == BfCodes::BK_CART ? kCart : kGeneral;
            const bool isOwn = npc.team == lab.link.myTeam;
            BfPlaceDot({OnFloor(npc.vis), mark.size, isOwn ? mark.own : mark.foe});
        }
    }
    for (const BfSack& sack : Match().bfSacks) {
        BfPlaceDot({{FromBfUnits(sack.x), FromBfUnits(sack.z)}, kSackSize, kSack});
    }
}

void MpMinimap::MarkFronts() {
    const BfMatch& match = Match();
    for (int lane = 0; lane < Count(match.bfFront); ++lane) {
        const BfRoute& route = match.map.bfLanes[lane];
        if (match.bfFront[lane] && !route.empty()) {
            const bool isOwn = lane / kBfLanes == lab.link.myTeam;
            BfPlaceDot({BfLaneAtX(route, *match.bfFront[lane]), kFront.size,
                        isOwn ? kFront.own : kFront.foe});
        }
    }
}

// ---- The dots

Handle<Image> MpMinimap::BfDot() {
    if (used_ == Count(bfDots)) {
        bfDots.push_back(
            Combat::Img(bfMini, fmt::format("d{}", used_), {.sprite = Combat::Disc()}));
    }
    const Handle<Image> dot = bfDots[used_++];
    dot->GetNode()->SetActive(true);
    return dot;
}

void MpMinimap::BfPlaceDot(const Dot& dot) {
    const Handle<Image> image = BfDot();
    image->color = dot.color;
    image->GetRect()->Place(Placement::At(ShareOf(dot.at), {}, Vec2(dot.size)));
}

Vec2 MpMinimap::ShareOf(MpPoint at) const {
    return {at.x / Match().map.bfL, at.z / Match().map.bfW};
}

void MpMinimap::HideRest() {
    for (int i = used_; i < Count(bfDots); ++i) {
        bfDots[i]->GetNode()->SetActive(false);
    }
}

}  // namespace Orvessa::Keepwright
