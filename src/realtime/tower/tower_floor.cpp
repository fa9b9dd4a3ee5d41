/*
 * Turns the server's tower tails into monsters, floating texts, toasts and targets. ReadTail
 * claims a packet by its tag, and TttReadTail then stores the state of the floor, brings tmon up
 * to date and plays the events and the loot. Between tails, AddTargets offers the living monsters
 * to be struck, and Draw moves their figures and leaves the room a while after the fight is over.
 * Events set tttEnd and tttReviveUntil, which the HUD reads. A monster holds the handles of its
 * figure, so it goes through TttDrop before its entry is erased.
 */
#include "realtime/tower/tower_floor.hpp"

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/effects/rising_texts.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "session/hero_injury.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string_view BottleName(int bottle) {
    return bottle == TowerCodes::POTION ? "Bình Máu" : "Bình Nội Lực";
}

// The outcome is in c and the bottle in b. An outcome without a case of its own reads as too
// little silver.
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

// The sign of c chooses the text. Below 0, id and b carry the hero's strength and the strength
// that is needed, so id names no monster here. Otherwise c is the number of seconds left: 45 reads
// "còn 45 giây".
std::string RefusalText(const TowerEvent& event) {
    if (event.c < 0) {
        return fmt::format(
            "CHƯA ĐỦ SỨC TẦNG NÀY: sức tướng {} / cần {} — mặc đồ tốt hơn, Tinh Luyện, lên cấp rồi "
            "quay lại.",
            WrittenNumber(event.id), WrittenNumber(event.b));
    }
    return fmt::format(
        "HẾT GIỜ MIỄN PHÍ — còn {} giây. Mua LỆNH BÀI ỦY THÁC ở Bảo Các để đánh tiếp.", event.c);
}

// Both sides of the division are whole numbers, so a started minute is dropped: 1830 seconds would
// read as 30 minutes.
std::string LastRevivalText() {
    constexpr int kMinute = 60;
    return fmt::format("ĐÃ HỒI SINH LẦN CUỐI — ngã nữa là về làng dưỡng thương {} phút.",
                       ToInt(ZARN_HeroInjuryUI::FULL_SEC) / kMinute);
}

// The grade is whatever follows the prefix: "ITEM_TINH_THIET_3" gives "cấp 3". An item without the
// prefix gets the text that names no grade.
std::string IronText(std::string_view item) {
    constexpr std::string_view kIron = "ITEM_TINH_THIET_";
    return item.starts_with(kIron)
               ? fmt::format("Nhặt được TINH THIẾT cấp {}", item.substr(kIron.size()))
               : "Nhặt được TINH THIẾT";
}

// The amount doubles as a flag: kWaits means that the bag was full and the find is being kept. An
// item other than the medicine is told as equipment.
std::string_view FindText(const TowerLoot& loot) {
    const bool waits = loot.amount == TowerCodes::kWaits;
    if (loot.item == "ITEM_THUOC_TRI_THUONG") {
        return waits ? "Nhận THUỐC TRỊ THƯƠNG nhưng túi đầy: đang giữ giúp, sẽ vào túi khi có chỗ."
                     : "Nhặt được THUỐC TRỊ THƯƠNG! Xem trong TÚI ĐỒ.";
    }
    return waits ? "Nhận TRANG BỊ nhưng túi đầy: đang giữ giúp, sẽ vào túi khi có chỗ."
                 : "Nhặt được TRANG BỊ! Xem trong Hành Trang.";
}

}  // namespace

bool MpTowerFloor::IsTttKey(std::string_view key) {
    return GameModes::kTower.Has(key);
}

bool MpTowerFloor::IsEntered() {
    return ZARN_MpLab::KeyOverride && IsTttKey(*ZARN_MpLab::KeyOverride);
}

// The figures are taken away while the entries still hold their handles. Nobody died, so there is
// no dust and no body.
MpTowerFloor::~MpTowerFloor() {
    for (auto& [id, monster] : tmon) {
        TttDrop(monster, /*died=*/false);
    }
}

// A tail with another tag is refused before anything is read from the packet.
bool MpTowerFloor::ReadTail(std::uint8_t tag, Packet& packet, int serverMs) {
    if (tag != TowerCodes::TAIL) {
        return false;
    }
    TttReadTail(ReadTowerTail(packet), serverMs);
    return true;
}

// The monsters are taken before the events are played, so that a blow on a monster first listed in
// this same tail finds its entry.
void MpTowerFloor::TttReadTail(const TowerTail& tail, int serverMs) {
    ttt = tail.state;
    lab.fightsMonsters = true;
    for (const TowerMonster& told : tail.monsters) {
        TakeMonster(told, serverMs);
    }
    ForgetUnlisted(tail.monsters);
    for (const TowerEvent& event : tail.events) {
        Happen(event);
    }
    for (const TowerLoot& loot : tail.loot) {
        Find(loot);
    }
}

// The list is taken as the whole floor: a monster missing from it goes without dust or body, and
// an empty list clears tmon. The loop steps on from what erase returns, as the erased iterator is
// no longer valid.
void MpTowerFloor::ForgetUnlisted(const std::vector<TowerMonster>& listed) {
    for (auto entry = tmon.begin(); entry != tmon.end();) {
        if (!Includes(listed, entry->first, &TowerMonster::id)) {
            TttDrop(entry->second, /*died=*/false);
            entry = tmon.erase(entry);
        } else {
            ++entry;
        }
    }
}

void MpTowerFloor::TakeMonster(const TowerMonster& told, int serverMs) {
    constexpr float kFull = 255.0f;
    const Vec3 at(FromBfUnits(told.x), 0.0f, FromBfUnits(told.z));
    const auto [place, isNew] = tmon.try_emplace(told.id);
    TMon& monster = place->second;
    // These are taken from the first listing and kept after that. vis starts at the told place, so
    // that a newcomer isn't drawn at the origin first.
    if (isNew) {
        monster.id = told.id;
        monster.kind = told.Kind();
        monster.elite = told.IsElite();
        monster.boss = told.IsBoss();
        monster.vis = at;
    }
    // This needs the old act, so it comes before the new one is stored. The animation starts on
    // the change from 0, not with each tail during a strike. A monster first listed in mid-strike
    // counts too, since act begins at 0.
    if (monster.act == 0 && told.act != 0) {
        MonsterFigures::TttAttackAnim(monster);
    }
    monster.act = told.act;
    monster.yaw = told.yaw;
    // 255 is full health, so a told 51 becomes 0.2.
    monster.hp = static_cast<float>(told.health) / kFull;
    monster.seen = Time::Unscaled();
    monster.buf.Add({.t = static_cast<double>(serverMs), .x = at.x, .z = at.z});
}

// Takes the figure away but leaves the entry in tmon; callers erase it or are about to lose the
// whole map. Only an animal that died raises dust here.
void MpTowerFloor::TttDrop(TMon& monster, bool died) const {
    constexpr float kDustWidth = 1.4f;
    if (died && monster.ani) {
        MpFx::Dust(lab, monster.vis, kDustWidth);
    }
    MonsterFigures::Remove(monster, died);
}

void MpTowerFloor::AddTargets(std::vector<MpTarget>& targets) {
    constexpr float kWider = 0.3f;  // than its ring
    // Whoever attacks by himself seeks them on the whole floor.
    constexpr float kWholeFloor = 60;
    constexpr float kNear = 8;
    // This limits how far away a monster may be noticed: 60 for a hero who attacks by himself, or
    // else 8. The chase reaches over the whole floor in both cases.
    const float sight = lab.Find<MpAutoAttack>()->bfAuto ? kWholeFloor : kNear;
    for (const auto& [id, monster] : tmon) {
        // A monster without health may still be listed, and is then no target.
        if (monster.hp > 0.0f) {
            targets.push_back({.code = MpTargetCode::kCreature + id,
                               .at = monster.vis,
                               .radius = MonsterFigures::RadiusOf(monster),
                               .height = MonsterFigures::BarOf(monster).up,
                               .sight = sight,
                               .chase = kWholeFloor,
                               .markWidth = MonsterFigures::RingWidth(monster) + kWider,
                               .name = monster.TttName(),
                               .host = monster.host});
        }
    }
}

// Does nothing before the first tail or without a scene. Monsters at zero health are still drawn,
// but without a bar.
void MpTowerFloor::Draw(float dt) {
    if (!ttt || !lab.scene.root) {
        return;
    }
    for (auto& [id, monster] : tmon) {
        MonsterFigures::Draw(lab, monster, dt);
        if (monster.hp > 0.0f) {
            lab.Find<MpOverheadBars>()->OBarAt(MonsterFigures::BarOf(monster));
        }
    }
    LeaveWhenOver();
}

/// The player reads the reason first.
void MpTowerFloor::LeaveWhenOver() {
    constexpr float kLooksFor = 6.0f;  // seconds, after the end
    // Both signs are needed: the reason from the OVER event and the ended phase from the state.
    if (tttEnd == TowerCodes::NOT_ENDED || ttt->tttPhase != TowerCodes::ENDED) {
        return;
    }
    // The first frame that gets here fixes the time, and later frames keep it. Seen first at
    // 100.0, the end leads out on the first frame after 106.0.
    tttEndSeen = tttEndSeen.value_or(Time::Unscaled());
    if (Time::Unscaled() - *tttEndSeen > kLooksFor) {
        ZARN_MpLab::Exit();
    }
}

// ---- What the player is told of the fight

const Ent* MpTowerFloor::Own() const {
    return lab.entities.Find(lab.link.myEnt);
}

void MpTowerFloor::Happen(const TowerEvent& event) {
    constexpr Color kDodges{0.6f, 1.0f, 0.8f};
    switch (event.kind) {
        case TowerCodes::MONSTER_HIT:
        case TowerCodes::MONSTER_CRIT:
            return MonsterHit(event);
        case TowerCodes::MONSTER_DIED:
            return MonsterDied(event);
        case TowerCodes::MONSTER_STATUS:
            return MonsterSuffers(event);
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
            return ToastOfFight(event.b == TowerCodes::MANA ? "Uống Bình Nội Lực"
                                                            : "Tự uống Bình Máu");
        case TowerCodes::BOUGHT:
            return Toast(PurchaseText(event));
        case TowerCodes::REFUSED:
            return Toast(RefusalText(event));
        case TowerCodes::TIME_ADDED:
            return Toast(fmt::format("+{} phút Lệnh Bài Ủy Thác", event.c));
        case TowerCodes::OVER:
            tttEnd = event.b;
            tttReviveUntil = 0;  // whoever is down then stays down
            return;
        default:
            return;
    }
}

void MpTowerFloor::MonsterHit(const TowerEvent& event) {
    constexpr Color kHurts{1.0f, 0.92f, 0.55f};
    const auto found = tmon.find(event.id);
    // An event may name a monster that is not in tmon; such a blow shows nothing.
    if (found == tmon.end()) {
        return;
    }
    constexpr float kDustWidth = 0.7f;
    constexpr float kCritDustWidth = 0.9f;
    // The text and dust go where the monster is drawn, which may lag behind the place the server
    // last told.
    const Vec3 at = found->second.vis;
    if (event.kind == TowerCodes::MONSTER_CRIT) {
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
    // The entry may be gone already. The dust below uses the place in the event, so the death
    // shows even then.
    if (const auto found = tmon.find(event.id); found != tmon.end()) {
        TttDrop(found->second, /*died=*/true);
        tmon.erase(found);
    }
    MpFx::Dust(lab, {FromBfUnits(event.x), 0.0f, FromBfUnits(event.z)}, kDustWidth);
}

void MpTowerFloor::MonsterSuffers(const TowerEvent& event) {
    if (const auto found = tmon.find(event.id); found != tmon.end()) {
        const TMon& monster = found->second;
        if (event.b != MpCodes::ST_SLOW) {  // the frost says it, and comes often
            lab.Find<MpFightTexts>()->Say(event.b, monster.vis);
        }
        // The event counts in ticks, and DT turns them into seconds: 40 ticks of 0.05 would last 2
        // seconds. Slowness is marked too, although no text tells of it.
        MonsterFigures::Mark(monster, event.b, static_cast<float>(event.c) * ZarnMpCore::DT);
    }
}

// Tells of both the fall and the revival. With c below 1 the hero stands again, and b says whether
// that was the last time. Otherwise c is the wait in seconds and b the number of the fall.
void MpTowerFloor::HeroDown(const TowerEvent& event) {
    if (event.c < 1) {
        tttReviveUntil = 0.0f;
        ToastOfFight(event.b == TowerCodes::LAST_REVIVAL ? LastRevivalText()
                                                         : "ĐÃ HỒI SINH — đánh tiếp!");
        return;
    }
    // Kept as a moment, not as a remainder, so that the HUD can count down without further tails:
    // 10 seconds told at 200 gives 210.
    tttReviveUntil = Time::Unscaled() + static_cast<float>(event.c);
    ToastOfFight(
        fmt::format("TƯỚNG BỊ HẠ (lần {}) — hồi sinh tại chỗ sau {} giây. Giờ chơi vẫn chạy.",
                    event.b, event.c));
}

void MpTowerFloor::Find(const TowerLoot& loot) const {
    constexpr Color kSilver{0.85f, 0.92f, 1.0f};
    if (loot.type == TowerCodes::SILVER) {
        const Ent* own = Own();
        // The own entity may be unknown; the text then appears at the hero's predicted place.
        const MpPoint foretold = lab.hero.pred.Place();
        const Vec3 at = own != nullptr ? own->vis : Vec3(foretold.x, 0.0f, foretold.z);
        lab.Find<MpPops>()->Show({.text = fmt::format("+{} Bạc", loot.amount),
                                  .at = at + Vec3(0.6f, 0.0f, 0.0f),
                                  .color = kSilver});
    } else if (loot.type == TowerCodes::IRON) {
        Toast(IronText(loot.item));
    } else {
        Toast(FindText(loot));
    }
}

}  // namespace Orvessa::Keepwright
