/*
 * Keeps the client's copy of a battlefield or war match and feeds it to the rest of the room. The
 * map section fills `match` and sets `bf`; until then tails are declined and movers are left as
 * they are. Each later tail updates the match first, then the heroes' entities, and then raises
 * its events one by one. `Draw` moves the soldiers between tails, and a second layer offers the
 * other teams' soldiers and standing structures as targets.
 */
#include "realtime/battlefield/battlefield.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds after which a soldier of the war is forgotten when the server lists him no more. There
/// it lists only those near the view.
constexpr NumberOption KvNpcDropSec{"-zarnnpcdrop", 2.0f};

std::string_view NameOf(const BfN& npc) {
    return npc.kind == BfCodes::BK_GEN    ? "ĐẠI TƯỚNG"
           : npc.kind == BfCodes::BK_CART ? "XE LƯƠNG"
                                          : "LÍNH";
}

// The target sits at `vis`, the place where the soldier is drawn, so aiming agrees with what the
// player sees. The code is a base plus the id; structures use another base.
MpTarget TargetOf(const BfN& npc) {
    constexpr float kReach = 2.0f;
    constexpr float kReachOfGeneral = 2.6f;  // he is tall and broad
    return {.code = BfCodes::CODE_NPC + npc.id,
            .at = npc.vis,
            .height = npc.BarHeight(),
            .reach = npc.kind == BfCodes::BK_GEN ? kReachOfGeneral : kReach,
            .name = NameOf(npc)};
}

/// A locked one can be chosen, so that the player learns why it takes no harm.
MpTarget TargetOf(const BfB& structure) {
    // A structure that cannot be attacked gets a sight of 0 instead of 9, yet `AddTargets` still
    // lists it.
    constexpr float kSight = 9.0f;
    return {.code = BfCodes::CODE_BLD + structure.id,
            .kind = MpTarget::Structure,
            .at = InRoom(structure.place),
            .radius = structure.r,
            .sight = structure.attackable ? kSight : 0.0f,
            .markWidth = 4.2f,
            .name = BfBldName(structure)};
}

}  // namespace

// Being static, it can be asked when no room is open: without a lab or without this layer the
// answer is false.
bool MpBattlefield::BfActive() {
    const auto* layer = ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpBattlefield>() : nullptr;
    return layer != nullptr && layer->bf;
}

ZarnMpGrid* MpBattlefield::Grid() const {
    return lab.grid ? &*lab.grid : nullptr;
}

// A chosen `KvView` goes before the own hero. With neither, the first branch returns the empty
// `KvView`.
std::optional<Vec3> MpBattlefield::ViewPoint() const {
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    return KvView || own == nullptr ? KvView : std::optional(own->vis);
}

// Outside a war, and before there is any view point, everything counts as seen. In a war a place
// exactly 16 metres away does not.
bool MpBattlefield::Sees(Vec3 place) const {
    constexpr float kView = 16.0f;  // metres
    const std::optional<Vec3> view = ViewPoint();
    return !Stage::room.isWar || !view || Length(Level(*view - place)) < kView;
}

bool MpBattlefield::ReadMap(std::uint8_t tag, Packet& packet) {
    if (tag != BfCodes::MAP_TAG) {
        return false;
    }
    BfReadMap(packet);
    return true;
}

void MpBattlefield::BfReadMap(Packet& packet) {
    // Having no entities is taken as a fresh entry, so the old match is dropped before the new map
    // is read.
    if (lab.entities.ents.empty()) {  // whoever comes back to the same match keeps all
        match = {};
    }
    match.BfReadMap(Keepwright::ReadBfMap(packet), Time::Unscaled(), Grid());
    if (Stage::room.isWar) {
        // Must come after the reset above, which would put the default back.
        match.npcDropSec = KvNpcDropSec();
    }
    bf = true;
    const BfMap& map = match.map;
    lab.log.L(fmt::format("BF_MAP,{},size={},bld={},clumps={},gates={}", F(ZARN_MpLab::Now()),
                          map.bfSize, match.bfB.size(), map.bfClumps.size(), map.bfGates.size()));
    Log::Info("[BF] TRAN DIA: map {}x{} m, {}v{}, {} cong trinh, {} cum cay", map.bfL, map.bfW,
              map.bfSize, map.bfSize, match.bfB.size(), map.bfClumps.size());
}

bool MpBattlefield::ReadTail(std::uint8_t tag, Packet& packet, int serverMs) {
    // Declines before anything is read, so the packet stays where it was. A tail that comes before
    // the map is declined as well.
    if (tag != BfCodes::TAIL_STATE || !bf) {
        return false;
    }
    const BfTail tail = ReadBfTail(packet);
    match.BfReadTail(tail, serverMs, Time::Unscaled(), Grid());
    if (tail.heroes) {
        TakeHeroes(*tail.heroes);
    }
    for (const BfEvent& event : tail.events) {
        // Listeners run before the loss is taken, one event at a time. If the first event takes a
        // soldier away, listeners to the second no longer find him.
        bfEvent.Raise(event);
        match.TakeLoss(event, Grid());
    }
    return true;
}

void MpBattlefield::TakeHeroes(const std::vector<BfHeroExtra>& heroes) const {
    for (const BfHeroExtra& hero : heroes) {
        // Heroes without an entity are skipped; none is created here.
        if (Ent* entity = lab.entities.Find(hero.ent)) {
            entity->maxHp = hero.maxHp;
            entity->bfAi = (hero.flags & BfHeroExtra::kHeldByMachine) != 0;
        }
    }
}

void MpBattlefield::CompleteMover(ZarnMpCore::Mover& mover) {
    if (bf) {
        mover.team = match.state.bfTeam;
        mover.pot = match.state.bfPot;
        mover.scr = match.state.bfScr;
        mover.potCd = match.state.bfPotCd;
        mover.spd = match.state.bfSpd;
    }
}

/// The town's scene is too dear to be built anew under a battle.
void MpBattlefield::Prepare() {
    Stage::room.holdsWorld = bf && ZARN_MpLab::World && lab.worldReady;
}

void MpBattlefield::Draw(float dt) {
    for (auto& [id, npc] : match.bfN) {
        // Soldiers are drawn slightly in the past, each by the delay of his own buffer: at server
        // time 5000 with a delay of 150, the place for 4850 is sought.
        npc.vis = WalkOn(npc.vis, npc.buf, lab.SrvNow() - MpMotion::DelayOf(npc.buf), dt);
    }
}

// ---- Targets

void MpBattlefieldTargets::AddTargets(std::vector<MpTarget>& targets) {
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    for (const auto& [id, npc] : match.bfN) {
        if (npc.team != lab.link.myTeam) {
            targets.push_back(TargetOf(npc));
        }
    }
    for (const auto& [id, structure] : match.bfB) {
        // Destroyed structures stay in the match with `dead` set, so they have to be left out
        // here.
        if (structure.team != lab.link.myTeam && !structure.dead) {
            targets.push_back(TargetOf(structure));
        }
    }
}

}  // namespace Orvessa::Keepwright
