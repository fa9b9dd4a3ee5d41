// What the player is told of a fight in the tower as it happens.
#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "realtime/effects/play.hpp"
#include "realtime/entities/reactions.hpp"
#include "realtime/marks/pops.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kHurts{1.0f, 0.92f, 0.55f};
constexpr Color kDodges{0.6f, 1.0f, 0.8f};
constexpr Color kSilver{0.85f, 0.92f, 1.0f};

// Every code but POTION reads as the mana bottle.
std::string_view BottleName(int bottle) {
    return bottle == TowerCodes::POTION ? "Bình Máu" : "Bình Nội Lực";
}

// The outcome is in c, and b names the bottle, which is read only when the purchase is done. An
// outcome without a case of its own reads as too little silver.
std::string PurchaseText(const TowerEvent& event) {
    switch (event.c) {
        case TowerCodes::DONE:
            return fmt::format("Đã mua {}", BottleName(event.b));
        case TowerCodes::TOO_FAR:
            return "Lại gần DƯỢC SƯ (điểm hồi sinh) để mua";
        case TowerCodes::FULL:
            return "Đã mang đủ — dùng bớt rồi mua";
        default:
            return "Không đủ Bạc";
    }
}

// The sign of c picks the reason. Below zero the hero is too weak, and id and b carry its strength
// and the strength needed: c = -1, id = 1200, b = 1500 reads "1200 / cần 1500". Otherwise c is the
// seconds left.
std::string RefusalText(const TowerEvent& event) {
    if (event.c < 0) {
        return fmt::format(
            "CHƯA ĐỦ SỨC TẦNG NÀY: sức tướng {} / cần {} — mặc đồ tốt hơn, Tinh Luyện, lên cấp rồi "
            "quay lại.",
            event.id, event.b);
    }
    return fmt::format(
        "HẾT GIỜ MIỄN PHÍ — còn {} giây. Mua THẺ THÔNG THIÊN ở Bảo Các để đánh tiếp.", event.c);
}

// Whole minutes, rounded down: 150 seconds would read as 2.
std::string LastRevivalText() {
    constexpr int kMinute = 60;
    return fmt::format("ĐÃ HỒI SINH LẦN CUỐI — ngã nữa là về làng dưỡng thương {} phút.",
                       ToInt(ZARN_HeroInjuryUI::FULL_SEC) / kMinute);
}

// The level is whatever follows the prefix, so "ITEM_TINH_THIET_3" reads as level 3. An item named
// otherwise is still announced, without a level.
std::string IronText(std::string_view item) {
    constexpr std::string_view kIron = "ITEM_TINH_THIET_";
    return item.starts_with(kIron)
               ? fmt::format("Nhặt được TINH THIẾT cấp {}", item.substr(kIron.size()))
               : "Nhặt được TINH THIẾT";
}

}  // namespace

// Null while the player's own entity is not known, so callers check before they use it.
const Ent* MpTowerFloor::Own() const {
    return lab.entities.Find(lab.link.myEnt);
}

// What b and c mean depends on the kind, so each case reads them in its own way. A kind without a
// case is ignored.
void MpTowerFloor::Happen(const TowerEvent& event) {
    switch (event.kind) {
        case TowerCodes::MONSTER_HIT:
        case TowerCodes::MONSTER_CRIT:
            return MonsterHit(event);
        case TowerCodes::MONSTER_DIED:
            return MonsterDied(event);
        case TowerCodes::HERO_HIT:
            return lab.Find<MpReactions>()->HurtOwn(event.c);
        case TowerCodes::HERO_DODGED:
            if (const Ent* own = Own()) {
                lab.Find<MpPops>()->Pop(*own, "NÉ", kDodges);
            }
            return;
        case TowerCodes::HERO_DOWN:
            return HeroDown(event);
        case TowerCodes::DRANK:
            return Toast(event.b == TowerCodes::MANA ? "Uống Bình Nội Lực" : "Tự uống Bình Máu");
        case TowerCodes::BOUGHT:
            return Toast(PurchaseText(event));
        case TowerCodes::REFUSED:
            return Toast(RefusalText(event));
        case TowerCodes::TIME_ADDED:
            return Toast(fmt::format("+{} phút Thẻ Thông Thiên", event.c));
        case TowerCodes::OVER:
            // Only the result is kept here; no message is shown for it.
            tttEnd = event.b;
            return;
        default:
            return;
    }
}

// The event carries no place that is used here, so a hit on a monster that is not in tmon shows
// nothing.
void MpTowerFloor::MonsterHit(const TowerEvent& event) {
    const auto found = tmon.find(event.id);
    if (found == tmon.end()) {
        return;
    }
    constexpr float kDustWidth = 0.7f;
    constexpr float kCritDustWidth = 0.9f;
    // The drawn place, which trails the server's by a little, so that the number rises from the
    // figure the player sees.
    const Vec3 at = found->second.vis;
    if (event.kind == TowerCodes::MONSTER_CRIT) {
        // A critical hit starts 0.4 higher and has its own size, colour and outline, to stand out
        // from usual hits on the same monster.
        lab.Find<MpPops>()->Show(
            {.text = fmt::format("-{}!", event.c),
             .at = at + kUp * 0.4f,
             .color = {1.0f, 0.55f, 0.12f},
             .size = 58,
             .outline = {.width = 0.28f, .color = Color(90 / 255.0f, 8 / 255.0f, 4 / 255.0f)}});
        MpFx::Dust(lab, at, kCritDustWidth);
    } else {
        lab.Find<MpPops>()->Show({.text = fmt::format("-{}", event.c), .at = at, .color = kHurts});
        MpFx::Dust(lab, at, kDustWidth);
    }
}

void MpTowerFloor::MonsterDied(const TowerEvent& event) {
    constexpr float kDustWidth = 1.2f;
    if (const auto found = tmon.find(event.id); found != tmon.end()) {
        // Before the erase, which ends the life of the entry that is passed here.
        TttDrop(found->second, /*died=*/true);
        tmon.erase(found);
    }
    // Uses the event's own place, in battlefield units, so the dust appears even for a monster
    // that was not in tmon.
    MpFx::Dust(lab, {FromBfUnits(event.x), 0.0f, FromBfUnits(event.z)}, kDustWidth);
}

// Comes both for the fall and for the revival: c is the seconds to wait, and below 1 the hero is
// up again. The meaning of b changes with it: after a revival, zero or less means that it was the
// last one; after a fall, it is the number of the fall.
void MpTowerFloor::HeroDown(const TowerEvent& event) {
    if (event.c < 1) {
        tttReviveUntil = 0.0f;
        Toast(event.b > 0 ? "ĐÃ HỒI SINH — đánh tiếp!" : LastRevivalText());
        return;
    }
    // A moment on the unscaled clock, so that slowed game time does not stretch the wait: at 100.0
    // with c = 5 it is 105.0.
    tttReviveUntil = Time::Unscaled() + static_cast<float>(event.c);
    Toast(fmt::format("TƯỚNG BỊ HẠ (lần {}) — hồi sinh tại chỗ sau {} giây. Giờ chơi vẫn chạy.",
                      event.b, event.c));
}

void MpTowerFloor::Find(const TowerLoot& loot) const {
    if (loot.type == TowerCodes::SILVER) {
        const Ent* own = Own();
        // Stands in for the drawn place while the own entity is not known, so that the silver is
        // still shown.
        const MpPoint foretold = lab.hero.pred.Place();
        const Vec3 at = own != nullptr ? own->vis : Vec3(foretold.x, 0.0f, foretold.z);
        lab.Find<MpPops>()->Show({.text = fmt::format("+{} Bạc", loot.amount),
                                  .at = at + Vec3(0.6f, 0.0f, 0.0f),
                                  .color = kSilver});
    } else if (loot.type == TowerCodes::IRON) {
        Toast(IronText(loot.item));
    } else if (loot.amount == TowerCodes::kWaits) {
        // For equipment the amount may hold the code kWaits instead of a count. It is tested after
        // silver and iron, whose amounts are never compared with it.
        Toast("Nhận TRANG BỊ nhưng túi đầy: đang giữ giúp, sẽ vào túi khi có chỗ.");
    } else {
        Toast("Nhặt được TRANG BỊ! Xem trong Hành Trang.");
    }
}

}  // namespace Orvessa::Keepwright
