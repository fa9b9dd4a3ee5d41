#include "realtime/battlefield/objective.hpp"

#include <algorithm>
#include <utility>

#include "realtime/battlefield/texts.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeesSack = 25.0f;  // metres
constexpr float kSeesCart = 40.0f;
constexpr float kStays = 12.0f;  ///< so much nearer must another goal be

/// The rules by which the goal is chosen, the weightiest first.
class Adviser {
public:
    Adviser(const BfMatch& match, const BfSeeker& seeker)
        : match_(match), seeker_(seeker), foe_(1 - seeker.team) {}

    /// Nothing else tells him where; that a hall is open, its bar says, too.
    std::optional<BfGoal> DeliverSack() const {
        if (!seeker_.carries) {
            return std::nullopt;
        }
        const BfCamp& camp = match_.map.camps.at(seeker_.team);
        const bool isDepotNearer = Away(camp.bfDepot) < Away(camp.bfKho);
        return BfGoal{BfGoal::Deliver, InRoom(isDepotNearer ? camp.bfDepot : camp.bfKho),
                      "GIAO LƯƠNG"};
    }

    std::optional<BfGoal> PickUpSack() const {
        for (const BfSack& sack : match_.bfSacks) {
            if (sack.carrier == BfSack::kNobody && Away(sack.Place()) < kSeesSack) {
                return BfGoal{BfGoal::PickUp, InRoom(sack.Place()), "NHẶT BAO LƯƠNG"};
            }
        }
        return std::nullopt;
    }

    std::optional<BfGoal> RaidCart() const {
        const BfN* cart = FirstFoe(BfCodes::BK_CART, kSeesCart);
        return cart != nullptr ? std::optional(BfGoal{BfGoal::Cart, cart->vis, "PHÁ XE LƯƠNG"})
                               : std::nullopt;
    }

    /// A hall that falls ends the match. When both can, he goes to the nearer.
    std::optional<BfGoal> MindHalls() const {
        const BfB* own = OpenHall(seeker_.team);
        const BfB* foes = OpenHall(foe_);
        const bool isThreatened = own != nullptr && IsThreatened(*own);
        const float stays = seeker_.guards ? kStays : 0.0f;
        if (own != nullptr && (isThreatened || seeker_.guards) &&
            (foes == nullptr || Away(own->place) < Away(foes->place) + stays)) {
            return BfGoal{.kind = BfGoal::Defend,
                          .at = InRoom(own->place),
                          .lbl = "GIỮ NHÀ CHÍNH",
                          .isPressing = isThreatened};
        }
        return foes != nullptr
                   ? std::optional(BfGoal{BfGoal::Hall, InRoom(foes->place), "PHÁ NHÀ CHÍNH"})
                   : std::nullopt;
    }

    std::optional<BfGoal> FellGeneral() const {
        constexpr int kSeconds = 60;  // to fell him, and then the hall
        if (match_.state.bfLeft < kSeconds) {
            return std::nullopt;
        }
        const bool isGateBroken = std::ranges::any_of(match_.bfB, [this](const auto& entry) {
            const BfB& structure = entry.second;
            return structure.team == foe_ && structure.kind == BfCodes::BB_GATE && structure.dead;
        });
        const BfN* general = isGateBroken ? FirstFoe(BfCodes::BK_GEN) : nullptr;
        return general != nullptr
                   ? std::optional(BfGoal{BfGoal::General, general->vis, "HẠ ĐẠI TƯỚNG"})
                   : std::nullopt;
    }

    std::optional<BfGoal> BreakStructure() const {
        const BfB* best = nullptr;
        const auto effort = [this](const BfB& structure) {
            return std::pair(AwayFromLane(structure.lane), Away(structure.place));
        };
        for (const auto& [id, structure] : match_.bfB) {
            const bool isOpen = structure.team == foe_ && structure.attackable && !structure.dead;
            if (isOpen && (best == nullptr || effort(structure) < effort(*best))) {
                best = &structure;
            }
        }
        if (best == nullptr) {
            return std::nullopt;
        }
        const std::string_view name =
            best->kind == BfCodes::BB_HALL ? "NHÀ CHÍNH ĐỊCH" : BfBldName(*best);
        return BfGoal{BfGoal::Structure, InRoom(best->place), std::string(name), best->lane};
    }

private:
    float Away(MpPoint place) const { return Distance(seeker_.place, place); }

    /// From the road on which his soldiers march there. He leaves the lane he is in only for one
    /// that is much nearer.
    float AwayFromLane(int lane) const {
        float away = kRoomLimit;
        if (lane < kBfLanes) {
            const BfRoute& road = match_.map.bfLanes.at(BfMap::LaneOf(seeker_.team, lane));
            for (std::size_t i = 1; i < road.size(); ++i) {
                away = std::min(away, DistToSegmentXZ(road[i - 1], road[i], seeker_.place));
            }
        }
        return lane == seeker_.lane ? away - kStays : away;
    }

    const BfB* OpenHall(int team) const {
        const auto hall = std::ranges::find_if(match_.bfB, [team](const auto& entry) {
            const BfB& structure = entry.second;
            return structure.team == team && structure.kind == BfCodes::BB_HALL &&
                   structure.attackable;
        });
        const bool isOpen = hall != match_.bfB.end() && match_.state.bfHallOpen.at(team) > 0;
        return isOpen ? &hall->second : nullptr;
    }

    /// Enemies are within the fortress.
    bool IsThreatened(const BfB& hall) const {
        constexpr float kNear = 24.0f;
        const auto isNear = [&](MpPoint place) { return Distance(place, hall.place) < kNear; };
        return std::ranges::any_of(seeker_.foes, isNear) ||
               std::ranges::any_of(match_.bfN, [&](const auto& entry) {
                   return entry.second.team == foe_ && isNear(OnFloor(entry.second.vis));
               });
    }

    const BfN* FirstFoe(int kind, float within = kRoomLimit) const {
        const auto found = std::ranges::find_if(match_.bfN, [&](const auto& entry) {
            const BfN& npc = entry.second;
            return npc.team == foe_ && npc.kind == kind &&
                   glm::distance(npc.vis, InRoom(seeker_.place)) < within;
        });
        return found != match_.bfN.end() ? &found->second : nullptr;
    }

    const BfMatch& match_;
    const BfSeeker& seeker_;
    int foe_;  ///< the other team
};

}  // namespace

std::optional<BfGoal> BfObjective(const BfMatch& match, const BfSeeker& seeker) {
    const Adviser adviser(match, seeker);
    for (const auto rule : {&Adviser::DeliverSack, &Adviser::MindHalls, &Adviser::PickUpSack,
                            &Adviser::RaidCart, &Adviser::FellGeneral, &Adviser::BreakStructure}) {
        if (std::optional<BfGoal> goal = (adviser.*rule)()) {
            return goal;
        }
    }
    return std::nullopt;
}

std::string BfObjectiveText(int phase, const std::optional<BfGoal>& goal) {
    if (phase == BfCodes::OVER) {
        return "HẾT TRẬN";
    }
    if (phase == BfCodes::PREPARING) {
        return "CHUẨN BỊ — CHỌN ĐƯỜNG: GIỮA ĐÁNH CHÍNH · TRÊN GIỮ XE LƯƠNG · DƯỚI ĐI VÒNG";
    }
    if (!goal) {
        return "GIỮ ĐƯỜNG CÙNG LÍNH NHÀ";
    }
    switch (goal->kind) {
        case BfGoal::Deliver:
            return "MANG BAO LƯƠNG VỀ TRẠM / KHO NHÀ";
        case BfGoal::Defend:
            return "NHÀ CHÍNH TA ĐANG MỞ — VỀ GIỮ NGAY!";
        case BfGoal::Hall:
            return "NHÀ CHÍNH ĐỊCH ĐANG MỞ — PHÁ NGAY!";
        case BfGoal::General:
            return "CỔNG ĐÃ VỠ — HẠ ĐẠI TƯỚNG ĐỂ MỞ NHÀ CHÍNH";
        case BfGoal::Structure:
            return "ĐI CÙNG LÍNH — PHÁ " + goal->lbl;
        default:
            return goal->lbl;  // no soldier goes there
    }
}

}  // namespace Orvessa::Keepwright
