#include "realtime/tower/tower_floor.hpp"

#include "core/lookup.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/effects/play.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/monster_figures.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLooksFor = 6.0f;  // seconds, after the end
constexpr Color kAlarm{1.0f, 0.62f, 0.35f};

}  // namespace

bool MpTowerFloor::IsTttKey(std::string_view key) {
    return key.find("@ttt") != std::string_view::npos;
}

bool MpTowerFloor::IsEntered() {
    return ZARN_MpLab::KeyOverride && IsTttKey(*ZARN_MpLab::KeyOverride);
}

MpTowerFloor::~MpTowerFloor() {
    for (auto& [id, monster] : tmon) {
        TttDrop(monster, /*died=*/false);
    }
}

bool MpTowerFloor::ReadTail(std::uint8_t tag, Packet& packet, int serverMs) {
    if (tag != TowerCodes::TAIL) {
        return false;
    }
    TttReadTail(ReadTowerTail(packet), serverMs);
    return true;
}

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
    if (isNew) {
        monster.id = told.id;
        monster.kind = told.Kind();
        monster.elite = told.IsElite();
        monster.boss = told.IsBoss();
        monster.vis = at;
        if (monster.boss) {
            RoomNews("TRÙM TẦNG XUẤT HIỆN — hạ nó lấy đồ quý!", kAlarm);
        }
    }
    if (monster.act == 0 && told.act != 0) {
        MonsterFigures::TttAttackAnim(monster);
    }
    monster.act = told.act;
    monster.yaw = told.yaw;
    monster.hp = static_cast<float>(told.health) / kFull;
    monster.seen = Time::Unscaled();
    monster.buf.Add({.t = static_cast<double>(serverMs), .x = at.x, .z = at.z});
}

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
    const float sight = lab.Find<MpAim>()->bfAuto ? kWholeFloor : kNear;
    for (const auto& [id, monster] : tmon) {
        if (monster.hp > 0.0f) {
            targets.push_back({.code = MpTargetCode::kCreature + id,
                               .at = monster.vis,
                               .sight = sight,
                               .chase = kWholeFloor,
                               .markWidth = MonsterFigures::RingWidth(monster) + kWider,
                               .name = monster.TttName(),
                               .host = monster.host});
        }
    }
}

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
    if (tttEnd == TowerCodes::NOT_ENDED || ttt->tttPhase != TowerCodes::ENDED) {
        return;
    }
    tttEndSeen = tttEndSeen.value_or(Time::Unscaled());
    if (Time::Unscaled() - *tttEndSeen > kLooksFor) {
        ZARN_MpLab::Exit();
    }
}

}  // namespace Orvessa::Keepwright
