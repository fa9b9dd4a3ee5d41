/*
 * Lets scenarios play a war and ask about it through free functions that hold no state of their
 * own. Each looks up the layers it needs in the current room, then calls the same objects that
 * hold the armies, squads, villages and camera. Without a room the lookups give null, and the
 * functions answer with a dash, zero, false or nothing. Points come and go in metres as Vec3, and
 * are turned with OnFloor and InRoom where the layers work with MpPoint. A few probes build on
 * others, so a change to selecting or commanding also changes the attack probe.
 */
#include "realtime/war/probes.hpp"

#include "engine/scene/time.hpp"
#include "realtime/figures/room_hero.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/hud/army_organiser.hpp"
#include "realtime/war/hud/order_marks.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_chat.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/village_targets.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "realtime/war/war_commander.hpp"
#include "services/language/i18n.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright::KvProbes {
namespace {

/// Null without a room.
template <class Layer>
Layer* Find() {
    return ZARN_MpLab::I ? ZARN_MpLab::I->Find<Layer>() : nullptr;
}

// Nothing for an empty list. Of places equally near, the first is taken.
std::optional<Vec3> Nearest(const std::vector<Vec3>& places, Vec3 to) {
    const auto nearest =
        std::ranges::min_element(places, {}, [to](Vec3 place) { return glm::distance(place, to); });
    return nearest != places.end() ? std::optional(*nearest) : std::nullopt;
}

}  // namespace

// ---- Armies

std::string KvArmyDesc() {
    const MpWar* war = Find<MpWar>();
    if (war == nullptr) {
        return "-";
    }
    std::string text = fmt::format("{} dao:", war->armies.kvArmies.size());
    for (const KvArmy& army : war->armies.kvArmies) {
        text += fmt::format(" [{} doi={}{}]", KvArmyName(army), army.sids.size(),
                            army.sel ? " CHON" : "");
    }
    return text;
}

// Replaces the selection of the player's armies as a whole, which KvTestAttackEnemyPlot relies on
// before it gives its order.
void KvTestSelectAll(bool on) {
    if (MpWar* war = Find<MpWar>()) {
        war->armies.SelectAll(on);
    }
}

void KvTestSplitFirst() {
    MpWar* war = Find<MpWar>();
    // The list must be checked for being empty before `front` is read below.
    if (war != nullptr && !war->armies.kvArmies.empty()) {
        war->armies.SelectOnly(war->armies.kvArmies.front().id);
        // KvSplit works on the selection, so the first army has to be selected alone beforehand.
        // What it returns is shown to the player as a toast.
        Find<MpWarToast>()->KvToast(war->armies.KvSplit());
    }
}

void KvTestSelectFirst() {
    MpWar* war = Find<MpWar>();
    if (war != nullptr && !war->squads.kvSqMine.empty()) {
        // Found through the squad and not by position, since the first squad need not belong to
        // the first army. The result is used unchecked: an own squad is expected to have an army.
        const KvArmy* army = war->armies.KvArmyOf(war->squads.kvSqMine.front().sid);
        war->armies.SelectOnly(army->id);
    }
}

void KvTestOrg(int kind, int squads) {
    if (MpArmyOrganiser* organiser = Find<MpArmyOrganiser>()) {
        organiser->KvOpenOrg();
        // One call moves one squad, so 3 squads take three calls. A count of zero or less just
        // opens the organiser.
        for (int i = 0; i < squads; ++i) {
            organiser->KvOrgMove(kind, /*intoArmy=*/true);
        }
    }
}

void KvTestOrgClose() {
    if (MpArmyOrganiser* organiser = Find<MpArmyOrganiser>()) {
        organiser->Close();
    }
}

// ---- Orders

void KvTestCommand(Vec3 point) {
    if (MpWarCommander* commander = Find<MpWarCommander>()) {
        // Replaces earlier orders instead of queueing behind them.
        commander->KvCommand(OnFloor(point), /*append=*/false);
    }
}

bool KvTestOrderFirst(Vec3 point) {
    const MpWar* war = Find<MpWar>();
    // The order of the tests matters: `front` needs a squad, and the commander is looked up only
    // once a war was found. With a squad, the answer is that of KvOrder.
    return war != nullptr && !war->squads.kvSqMine.empty() &&
           Find<MpWarCommander>()->KvOrder(war->squads.kvSqMine.front().sid, OnFloor(point));
}

std::optional<Vec3> KvTestAttackEnemyPlot() {
    constexpr float kBeyond = 5.0f;  // metres
    if (!ZARN_MpLab::I) {
        return std::nullopt;
    }
    const std::optional<MpPoint> view = Find<MpWarCamera>()->KvView();
    // Distances are measured from the first own squad. Without one the middle of the view serves,
    // and without a view the default point.
    const Vec3 from = KvFirstMinePos().value_or(InRoom(view.value_or(MpPoint())));
    const std::optional<Vec3> wall = Nearest(VillageTargets::EnemyWalls(*ZARN_MpLab::I), from);
    if (!wall) {
        return std::nullopt;
    }
    // The goal lies on the line from the start through the wall, 5 metres past it. From x = 0 with
    // the wall at x = 40, the armies are sent to x = 45, so the wall stands in their way.
    const Vec3 goal = *wall + Normalized(*wall - from) * kBeyond;
    // Selecting comes first because the command carries no list of armies.
    KvTestSelectAll(true);
    KvTestCommand(goal);
    return goal;
}

// ---- Buying

int KvMineCount() {
    const MpWar* war = Find<MpWar>();
    return war != nullptr ? Count(war->squads.kvSqMine) : 0;
}

std::optional<Vec3> KvFirstMinePos() {
    // The count is zero without a war too, so this one test covers both the lookup and `front`.
    return KvMineCount() > 0 ? std::optional(InRoom(Find<MpWar>()->squads.kvSqMine.front().at))
                             : std::nullopt;
}

void KvTestBuy(int kind) {
    constexpr int kPlenty = 1 << 20;
    if (MpWar* war = Find<MpWar>()) {
        // Overwrites the gold held here with 1048576 before buying, and does not put the earlier
        // amount back.
        war->squads.kvGold = kPlenty;
        Find<MpWarCommander>()->KvBuyUnit(kind);
    }
}

void KvTestOpenBuyFirst() {
    MpWarVillages* villages = Find<MpWarVillages>();
    const WarVillage* own = villages != nullptr ? villages->Mine() : nullptr;
    if (own == nullptr) {
        return;
    }
    // A building trains troops if KvUnitsOf lists at least one unit for its id.
    const auto trains = [](const ZARN_KvVillage::Bld& building) {
        return !KvUnitsOf(building.id).empty();
    };
    const auto first = std::ranges::find_if(own->blds, trains);
    if (first != own->blds.end()) {
        // The market wants the building's index within the village, not the building. If the third
        // one is the first that trains, this passes 2.
        Find<MpTroopMarket>()->KvOpenBuy(first - own->blds.begin());
    }
}

// ---- The general and other heroes

void KvTestHeroGo(Vec3 point) {
    if (MpWarCommander* commander = Find<MpWarCommander>()) {
        // The hero is selected before the command and stays selected afterwards.
        commander->KvSelectHero(true);
        commander->KvHeroCommand(OnFloor(point));
    }
}

std::optional<Vec3> KvTestHeroPos() {
    return ZARN_MpLab::I ? std::optional(InRoom(ZARN_MpLab::I->hero.pred.Place())) : std::nullopt;
}

std::optional<Vec3> KvTestViewProxyHero() {
    constexpr MpPoint kBeside{-24, 18};
    if (!ZARN_MpLab::I) {
        return std::nullopt;
    }
    for (const auto& [number, entity] : ZARN_MpLab::I->entities.ents) {
        // The player's own hero is on the same team, so he has to be left out by his number.
        if (number != ZARN_MpLab::I->link.myEnt && entity.team == ZARN_MpLab::I->link.myTeam) {
            // The view is set off from the hero by (-24, 18), while the place returned is the
            // hero's own.
            Find<MpWarCamera>()->LookAt(OnFloor(entity.vis) + kBeside);
            return entity.vis;
        }
    }
    return std::nullopt;
}

std::string KvTestCenterProxy() {
    const MpPlainHeroes* plain = Find<MpPlainHeroes>();
    if (plain == nullptr) {
        return "-";
    }
    const Ent* chosen = nullptr;
    for (const auto& [number, entity] : ZARN_MpLab::I->entities.ents) {
        const bool isMate = entity.team == ZARN_MpLab::I->link.myTeam;
        // The first hero with a light figure is taken whatever his side. A team-mate then replaces
        // an enemy, but not another team-mate: with enemy, mate, mate the second is chosen.
        const bool isBetter = chosen == nullptr || (isMate && chosen->team != entity.team);
        chosen = plain->ShowsPlain(number) && isBetter ? &entity : chosen;
    }
    if (chosen == nullptr) {
        return "khong co than nhe";
    }
    Find<MpWarCamera>()->LookAt(OnFloor(chosen->vis));
    return chosen->sect + " " + plain->Diag(chosen->ent);
}

std::string KvProxyInfo() {
    const MpPlainHeroes* plain = Find<MpPlainHeroes>();
    if (plain == nullptr) {
        return "-";
    }
    int full = 0;
    int light = 0;
    int none = 0;
    for (const auto& [number, entity] : ZARN_MpLab::I->entities.ents) {
        // A full figure wins over a light one, so a hero who has both counts once, as full. The
        // three numbers add up to all entities.
        ++(entity.c3 ? full : plain->ShowsPlain(number) ? light : none);
    }
    return fmt::format("tuong du={} than_nhe={} khong_dung={}", full, light, none);
}

// ---- What the player sees

std::string KvBldInfo() {
    const MpWarVillages* land = Find<MpWarVillages>();
    if (land == nullptr) {
        return "-";
    }
    int built = 0;
    int houses = 0;
    int damaged = 0;
    int gone = 0;
    for (const auto& [plot, village] : land->villages) {
        built += village.isBuilt ? 1 : 0;
        for (const ZARN_KvVillage::Bld& building : village.blds) {
            ++houses;
            // Damaged and gone exclude each other: a dead building counts as gone, whatever health
            // it has left.
            damaged += !building.dead && building.hp < 100 ? 1 : 0;
            gone += building.dead ? 1 : 0;
        }
    }
    return fmt::format("lang {} nha {} bi_thuong {} sup {}", built, houses, damaged, gone);
}

void KvTestAimNearestEnemy() {
    const MpWar* war = Find<MpWar>();
    if (war == nullptr) {
        return;
    }
    std::vector<Vec3> enemies;
    for (const WarOverviewTail::Squad& squad : war->squads.kvSq) {
        if (squad.team != ZARN_MpLab::I->link.myTeam) {
            enemies.push_back(InRoom(squad.at));
        }
    }
    MpWarCamera& camera = *Find<MpWarCamera>();
    const Vec3 view = InRoom(camera.KvView().value_or(MpPoint()));
    // Without an enemy squad the target is the point already in view, so the camera and the flash
    // still have a place to go.
    const MpPoint target = OnFloor(Nearest(enemies, view).value_or(view));
    camera.LookAt(target);
    Find<MpWarAim>()->KvAimFlash(target);
}

void KvTestChat(bool quick) {
    MpTeamChat* chat = Find<MpTeamChat>();
    if (chat == nullptr) {
        return;
    }
    const float now = Time::Unscaled();
    const std::string mate = ZARN_I18N::T("Đồng đội");
    chat->chatFeed.AddChat(ZARN_I18N::T("Bạn"), "Tập trung đánh làng trên!", now);
    chat->chatFeed.AddChat(mate, "Giữ cầu giúp tôi, địch qua sông rồi", now);
    // A ready phrase is added as a line of its own, so that the chat shows one beside the typed
    // messages.
    chat->chatFeed.AddChat(mate, ZARN_I18N::T(MpWarChat::KV_QUICK[2]), now);
    Find<MpWarChat>()->OpenQuick(quick);
}

}  // namespace Orvessa::Keepwright::KvProbes
