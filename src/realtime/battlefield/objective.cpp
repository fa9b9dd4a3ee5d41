/*
 * Chooses the one goal that a player should follow now, and words the line that tells him of it.
 * BfObjective builds an Adviser from the match and the seeker and tries its six rules in a fixed
 * order; the first that yields a goal ends the search. Nothing is remembered between calls, so the
 * goal can change as soon as the match does. BfObjectiveText takes that goal together with the
 * phase, and the phase has the first say.
 */
#include "realtime/battlefield/objective.hpp"

#include <algorithm>

#include "realtime/battlefield/texts.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeesSack = 25.0f;  // metres
constexpr float kSeesCart = 40.0f;

/// The rules by which the goal is chosen, the weightiest first.
class Adviser {
public:
    Adviser(const BfMatch& match, const BfSeeker& seeker)
        : match_(match), seeker_(seeker), foe_(1 - seeker.team) {}

    std::optional<BfGoal> DeliverSack() const {
        if (!seeker_.carries) {
            return std::nullopt;
        }
        const BfCamp& camp = match_.map.camps.at(seeker_.team);
        // The depot has to be strictly nearer, so at 10 metres to both the goal is bfKho.
        const bool isDepotNearer = Away(camp.bfDepot) < Away(camp.bfKho);
        return BfGoal{BfGoal::Deliver, InRoom(isDepotNearer ? camp.bfDepot : camp.bfKho),
                      "GIAO LƯƠNG"};
    }

    std::optional<BfGoal> PickUpSack() const {
        for (const BfSack& sack : match_.bfSacks) {
            // The first free sack in the order of the list wins, not the nearest: with sacks at 24
            // and then 5 metres, the goal is the one at 24. One at exactly 25 metres is not seen.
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

    // Two things must hold: the foe's side has a count above zero in bfHallOpen, and its hall
    // itself is marked attackable. Failing either, the later rules get their turn.
    std::optional<BfGoal> StormHall() const {
        if (match_.state.bfHallOpen.at(foe_) <= 0) {
            return std::nullopt;
        }
        const auto hall = std::ranges::find_if(match_.bfB, [this](const auto& entry) {
            const BfB& structure = entry.second;
            return structure.team == foe_ && structure.kind == BfCodes::BB_HALL &&
                   structure.attackable;
        });
        return hall != match_.bfB.end()
                   ? std::optional(
                         BfGoal{BfGoal::Hall, InRoom(hall->second.place), "PHÁ NHÀ CHÍNH"})
                   : std::nullopt;
    }

    std::optional<BfGoal> FellGeneral() const {
        // A single dead gate of the foe's is enough, whichever it is. While all stand, the general
        // is not even looked for, and BreakStructure is left to name a target.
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
        // Points into the match's own map, as the loop binds by reference. At equal distances the
        // structure met first is kept.
        const BfB* nearest = nullptr;
        for (const auto& [id, structure] : match_.bfB) {
            const bool isOpen = structure.team == foe_ && structure.attackable && !structure.dead;
            if (isOpen && (nearest == nullptr || Away(structure.place) < Away(nearest->place))) {
                nearest = &structure;
            }
        }
        return nearest != nullptr ? std::optional(BfGoal{BfGoal::Structure, InRoom(nearest->place),
                                                         std::string(BfBldName(*nearest))})
                                  : std::nullopt;
    }

private:
    float Away(MpPoint place) const { return Distance(seeker_.place, place); }

    // Gives the first match in the map's order, so it tells that one is within reach, not which is
    // closest. The seeker's place goes through InRoom because vis is a place in the room.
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
    // 1 - team turns 0 into 1 and 1 into 0, so the seeker's team must be one of these two.
    int foe_;  ///< the other team
};

}  // namespace

std::optional<BfGoal> BfObjective(const BfMatch& match, const BfSeeker& seeker) {
    const Adviser adviser(match, seeker);
    // The order of this list is the order of weight. Whoever carries a sack is sent to deliver it
    // even while the foe's hall is open, because DeliverSack yields a goal for every carrier.
    for (const auto rule : {&Adviser::DeliverSack, &Adviser::PickUpSack, &Adviser::RaidCart,
                            &Adviser::StormHall, &Adviser::FellGeneral, &Adviser::BreakStructure}) {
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
    // Has to come before the switch, which reads through the goal.
    if (!goal) {
        return "GIỮ ĐƯỜNG CÙNG LÍNH NHÀ";
    }
    switch (goal->kind) {
        case BfGoal::Deliver:
            return "MANG BAO LƯƠNG VỀ TRẠM / KHO NHÀ";
        case BfGoal::Hall:
            return "NHÀ CHÍNH ĐỊCH ĐANG MỞ — PHÁ NGAY!";
        case BfGoal::General:
            return "CỔNG ĐÃ VỠ — HẠ ĐẠI TƯỚNG ĐỂ MỞ NHÀ CHÍNH";
        // PickUp, Cart and Structure come here and show their own label; the three kinds above
        // have a full sentence and leave theirs unused.
        default:
            return "ĐI CÙNG LÍNH — " + goal->lbl;
    }
}

}  // namespace Orvessa::Keepwright
