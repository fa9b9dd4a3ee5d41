/*
 * Carries out what the player decides in a war: marches for armies, purchases, and the general's
 * walk and temper. Orders for squads are worked out by the command code on `War().orders`, and the
 * resulting marches go out through `Send`, which notes when each was told so that `TellAgain` can
 * repeat those a lost connection may have swallowed. The general is led differently:
 * `KvHeroCommand` lays a way, and `Steer` turns it into stick movement. `MpGeneralTemper` watches
 * his health and sets how eagerly he picks targets.
 */
#include "realtime/war/war_commander.hpp"

#include <limits>

#include "engine/scene/time.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/auto_attack.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/command/squads.hpp"
#include "realtime/war/hud/order_marks.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/village_targets.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "services/language/i18n.hpp"
#include "services/quality/web_env.hpp"
#include "session/input_lock.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kGeneralDown = "Tướng đang gục — hồi sinh rồi hãy ra lệnh";

}  // namespace

MpWar& MpWarCommander::War() const {
    return *lab.Find<MpWar>();
}

// `buildings` is a span and owns nothing, so callers keep the vector in a local variable for as
// long as they use the result.
WarSurroundings MpWarCommander::FieldWith(std::span<const WarEnemyBuilding> buildings) const {
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    return {.map = War().land.kvG.get(),
            .size = {match.map.bfL, match.map.bfW},
            .team = lab.link.myTeam,
            .structures = match.bfB,
            .buildings = buildings,
            .carts = War().kvCarts};
}

std::optional<WarTarget> MpWarCommander::KvEnemyAt(MpPoint point) const {
    const auto buildings = VillageTargets::EnemiesNear(lab, point);
    std::optional<WarTarget> target =
        Keepwright::KvEnemyAt(point, FieldWith(buildings), War().squads);
    // The search runs on the squads as the server last told them, but the place returned is where
    // the squad is drawn, so that it matches what the player sees. A squad without a drawn place
    // keeps the told one.
    if (target && target->squad) {
        target->at = War().kvSqSmooth.PlaceOf(*target->squad).value_or(target->at);
    }
    return target;
}

MpPoint MpWarCommander::PlaceUnder(Vec2 screen, MpPoint ground) const {
    return VillageTargets::EnemyUnder(lab, screen, ground).value_or(ground);
}

// A standing figure hides the ground from its feet to the spot seen behind its head, so a tap on
// its body yields ground further back. Seen from 45 degrees, a head at 1.8 metres hides 1.8 metres
// of ground. The point counts if it is close enough to that line: for a half width of 0.6, within
// 0.6 metres with a mouse and 1.2 with touch. If there is no ground behind the head, nothing is
// covered.
bool MpWarCommander::Covers(MpPoint figure, MpPoint ground, float halfWidth) const {
    constexpr float kHeight = 1.8f;  // metres
    constexpr float kForFingers = 0.6f;
    const float reach = halfWidth + (ZARN_WebEnv::Touch() ? kForFingers : 0.0f);
    const Vec2 head(lab.scene.ScreenOf(InRoom(figure), kHeight));
    const std::optional<MpPoint> behind = lab.Find<MpWarCamera>()->GroundOf(head);
    return behind && DistanceToLine(ground, figure, *behind) < reach;
}

// Finds the soldier first and infers his squad from him. The pointer leads into
// `War().squads.kvSq`, so use it at once and do not keep it past the next overview.
const WarOverviewTail::Squad* MpWarCommander::SquadUnder(MpPoint ground) const {
    constexpr float kAtHand = 4.0f;  // metres
    constexpr float kMan = 0.6f;
    constexpr float kHorseOrEngine = 1.0f;
    const auto height = [this](const BfN* soldier) {
        return lab.scene.ScreenOf(soldier->vis, 0).y;
    };
    const BfN* seen = nullptr;  // the foremost
    for (const auto& [id, soldier] : lab.Find<MpBattlefield>()->match.bfN) {
        const MpPoint at = OnFloor(soldier.vis);
        const bool isFoot = KvRoleOf(WarSoldierId::KindOf(id)) == WarRole::Foot;
        // The cheap distance test comes first and spares the projection to the screen for soldiers
        // far away. Of several that cover the point, the one whose feet are lowest on the screen
        // stands in front and wins.
        if (Distance(at, ground) < kAtHand && Covers(at, ground, isFoot ? kMan : kHorseOrEngine) &&
            (seen == nullptr || height(&soldier) < height(seen))) {
            seen = &soldier;
        }
    }
    if (seen == nullptr) {
        return nullptr;
    }
    const auto away = [seen](const WarOverviewTail::Squad* squad) {
        return Distance(squad->at, OnFloor(seen->vis));
    };
    const WarOverviewTail::Squad* nearest = nullptr;
    for (const WarOverviewTail::Squad& squad : War().squads.kvSq) {
        // The squad must share the soldier's side and kind. Of two such squads 3 and 9 metres from
        // him, the first is taken; at equal distances the earlier in the list stays.
        if (squad.team == seen->team && squad.kind == WarSoldierId::KindOf(seen->id) &&
            (nearest == nullptr || away(&squad) < away(nearest))) {
            nearest = &squad;
        }
    }
    return nearest;
}

void MpWarCommander::Toast(std::string_view text) const {
    lab.Find<MpWarToast>()->KvToast(text);
}

// ---- Armies

void MpWarCommander::KvCommand(MpPoint point, bool append) {
    constexpr float kBeyondItsFlanks = 150.0f;  // metres, of the widest army
    MpWar& war = War();
    // An army spreads out around the point, so buildings are gathered much further out than for a
    // single target.
    const auto buildings = VillageTargets::EnemiesNear(lab, point, kBeyondItsFlanks);
    const WarCommanded done = Keepwright::KvCommand(point, append, FieldWith(buildings), war.armies,
                                                    war.squads, war.orders);
    if (done.told.empty()) {
        return;  // nobody is selected
    }
    Send(done.marches);
    if (done.enemy) {
        lab.Find<MpWarAim>()->KvAimFlash(done.at);
    }
    MpFx::Dust(lab, InRoom(done.at), 0.8f);
    Toast(done.told);
    LogOrders(append);
}

bool MpWarCommander::KvOrder(int sid, MpPoint point) {
    MpWar& war = War();
    if (war.squads.Mine(sid) == nullptr) {
        return false;
    }
    // The answer says whether the squad is the player's own, not whether a march came of it: an
    // own squad without a march still gives true.
    if (const auto march = war.orders.KvOrder(war.squads, war.land.kvG.get(),
                                              {.sid = sid, .to = point}, /*append=*/false)) {
        Send({*march});
    }
    return true;
}

void MpWarCommander::Send(const std::vector<WarMarch>& marches) const {
    constexpr double kNever = std::numeric_limits<double>::infinity();
    for (const WarMarch& march : marches) {
        // A march that cannot be packed is neither sent nor noted.
        if (const std::optional<std::int32_t> packed = march.Pack()) {
            // Holding is sent as such only when the server names orders; otherwise it goes out as
            // an ordinary march.
            const auto operation = march.holds && OrderLock::ServerNamesOrders()
                                       ? WarCommand::Hold
                                       : WarCommand::March;
            const bool isSent = lab.link.Say(RequestsID::ROOM_CMD, operation, *packed);
            // An unsent march is noted at infinity, which is later than any finite moment given to
            // `TellAgain`, so it still counts as untold when the connection returns.
            War().orders.NoteTold(march, isSent ? ZARN_MpLab::Now() : kNever);
        }
    }
}

void MpWarCommander::TellAgain(double sinceMs) const {
    Send(War().orders.ToldAfter(sinceMs));
}

void MpWarCommander::Resumed() {
    TellAgain(lab.link.LostSinceMs());
}

void MpWarCommander::LogOrders(bool append) const {
    const MpWar& war = War();
    for (const auto& [sid, order] : war.orders.kvOrd) {
        if (war.armies.KvSqSelected(sid)) {
            lab.log.L(fmt::format("KV_ORDER,{},{},{},{},way={}{}", F(ZARN_MpLab::Now()), sid,
                                  F(order.to.x), F(order.to.z), order.way.size(),
                                  append ? ",append" : ""));
        }
    }
}

/// Squads that have reached a point of their way hear of the next.
void MpWarCommander::Draw(float dt) {
    if (War().kv) {
        Send(War().orders.KvSelTick(War().squads, dt, War().kvCarts));
    }
}

// ---- Buying

void MpWarCommander::KvBuyUnit(int kind) {
    if (lab.link.TellsOfSilence()) {
        return;
    }
    const Handle<Player> player = Player::instanse;
    // Only buildings that still stand give trades, so a fallen one no longer sells its troops.
    const std::vector<int> trades = KvTradesOf(VillageTargets::OwnStanding(lab));
    const MpWarVillages& villages = *lab.Find<MpWarVillages>();
    const WarPurchase purchase =
        Keepwright::KvBuyUnit(War().squads, kind,
                              {.trades = trades,
                               .townGold = player ? player->gold : 0,
                               .isAllys = villages.Home() != villages.Mine()});
    // Nothing is sent unless the purchase was made, and only a sent one is logged. The player is
    // told the outcome in either case.
    if (purchase.made && lab.link.Say(RequestsID::ROOM_CMD, WarCommand::Buy, kind)) {
        lab.log.L(fmt::format("KV_BUY,{},{}", F(ZARN_MpLab::Now()), kind));
    }
    Toast(purchase.told);
}

// ---- The general

void MpWarCommander::KvSelectHero(bool on) {
    const std::string selected = War().general.KvSelectHero(on, War().armies);
    // A fallen general is still selected and looked at; only the message differs.
    Toast(on && lab.hero.myDead ? ZARN_I18N::T(kGeneralDown) : selected);
    if (on) {
        lab.Find<MpWarCamera>()->LookAt(lab.hero.pred.Place());
    }
}

/// The point itself, or the nearest place to one in deep water to which the general can walk.
MpPoint MpWarCommander::Ashore(MpPoint point) const {
    const ZarnMpGrid* grid = lab.Grid();
    const int team = lab.link.myTeam;
    return grid != nullptr && grid->Hit(point, team)
               ? grid->NearestReachable(lab.hero.pred.Place(), point, team)
               : point;
}

void MpWarCommander::KvHeroCommand(MpPoint point) {
    constexpr float kDust = 0.6f;  // metres
    if (lab.hero.myDead) {
        return Toast(ZARN_I18N::T(kGeneralDown));
    }
    WarGeneral& general = War().general;
    const auto buildings = VillageTargets::EnemiesNear(lab, point);
    const std::optional<WarTarget> enemy = general.KvHeroCommand(
        lab.hero.pred.Place(), Ashore(point), FieldWith(buildings), War().squads);
    // The way must hold at least one point after the call. Its end is used rather than the tapped
    // point, since `Ashore` or an enemy may have moved the goal.
    const MpPoint goal = general.kvHeroWay.back();
    if (enemy) {
        lab.Find<MpWarAim>()->KvAimFlash(goal);
    }
    // Ends a chase begun with the mouse, so that it does not compete with the new way.
    lab.Find<MpMouse>()->mvChase = 0;
    MpFx::Dust(lab, InRoom(goal), kDust);
    Toast(ZARN_I18N::T("Tướng tiến tới"));
    lab.log.L(fmt::format("KV_HERO_GO,{},{},{},way={}", F(ZARN_MpLab::Now()), F(goal.x), F(goal.z),
                          general.kvHeroWay.size()));
}

/// He walks as if the player pushed the stick.
void MpWarCommander::Steer(MpControls& controls) {
    constexpr float kFightsWithin = 5.5f;  // metres
    if (!War().kv) {
        return;
    }
    WarGeneral& general = War().general;
    // Must come before the way is read, because it may change what the general does in favour of
    // the armies.
    general.YieldTo(War().armies);
    const MpAim& aim = *lab.Find<MpAim>();
    const bool isAngry = general.IsAngry(Time::Unscaled()) && aim.marked;
    // He fights only while he has a way to go: when angry with a marked target, or with a foe
    // within 5.5 metres. A foe at 6 metres does not stop a calm general.
    const bool fights = !general.kvHeroWay.empty() && (isAngry || aim.KvFoeNear(kFightsWithin));
    const WarGeneral::Steering steering =
        general.KvHeroSteer({.at = lab.hero.pred.Place(),
                             .joy = {controls.joy.x, controls.joy.y},
                             .alive = !lab.hero.myDead,
                             .fights = fights,
                             .map = War().land.kvG.get(),
                             .kvCarts = War().kvCarts});
    // The stick's own position went into `KvHeroSteer`, and the result replaces it. The ground's z
    // becomes the stick's y.
    controls.joy = {steering.joy.x, steering.joy.z};
    MpMouse& mouse = *lab.Find<MpMouse>();
    mouse.mvHas = steering.mvHas;
    // `mvHas` must imply a way that is not empty, as its last point is read here.
    if (mouse.mvHas) {
        mouse.mvGoal = general.kvHeroWay.back();
    }
    lab.Find<MpAutoAttack>()->sentTo = general.post;
}

// ---- The general's temper

void MpGeneralTemper::Prepare() {
    if (lab.Find<MpWar>()->kv) {
        // Runs before `BfAcq`, so that a blow noticed in this frame already widens the choice of
        // targets.
        KvHurtTick();
        lab.Find<MpAim>()->bfAcq = BfAcq();
    }
}

void MpGeneralTemper::KvHurtTick() {
    constexpr float kNear = 19.0f;  // metres
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    // No health is kept while he is down or has no entity, so reviving is not compared with the
    // time before. A fall from 100 to 80 near a foe may rouse him; going down and rising with 100
    // does not.
    const std::optional<int> hp =
        own != nullptr && !own->IsDown() ? std::optional(own->hp) : std::nullopt;
    // `KvCounter` comes last, so it is called only for a real loss of health with a foe within 19
    // metres.
    if (hp && kvLastHp && *hp < *kvLastHp && lab.Find<MpAim>()->KvFoeNear(kNear) &&
        lab.Find<MpWar>()->general.KvCounter(Time::Unscaled())) {
        lab.log.L("KV_HERO_COUNTER," + F(ZARN_MpLab::Now()));
    }
    kvLastHp = hp;
}

float MpGeneralTemper::BfAcq() const {
    constexpr float kAngry = 2.4f;
    constexpr float kOnHisWay = 1.0f;
    constexpr float kUsually = 1.6f;
    const WarGeneral& general = lab.Find<MpWar>()->general;
    // Anger goes before the way: an angry general on the march gets 2.4, a calm one 1.0.
    if (general.IsAngry(Time::Unscaled())) {
        return kAngry;
    }
    return general.kvHeroWay.empty() ? kUsually : kOnHisWay;
}

}  // namespace Orvessa::Keepwright
