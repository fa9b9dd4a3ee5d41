/*
 * Shows the fighters of a battle from the state of the match. MpBfSoldiers keeps one record for
 * each soldier, general or cart: Draw drops the records whose fighter has left the match, then
 * builds or moves the others, while Happen reacts to hits and deaths between frames. MpBfHeroes
 * decides now and then which heroes get a costly full figure, and in each frame gives every entity
 * a full figure, a plain one or none. Distances for taking and for keeping a figure differ, so
 * that a hero on the border does not switch back and forth.
 */
#include "realtime/battlefield/scene/fighters.hpp"

#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/figures/room_hero.hpp"
#include "realtime/figures/world_heroes.hpp"
#include "realtime/mp_lab.hpp"
#include "sim/war_units.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnUnlessZero HasFigures{"-zarnbfnpc3d"};
constexpr OnWhenOne HasFlags{"-zarnkvflag"};

struct NpcLook {
    int kind = 0;
    std::string_view troop = "SOLDIER";
    float scale = 0.92f;
    float ring = 0.9f;  ///< metres across
};
// The first entry also serves for kinds that are not listed, so it has to stay a plain soldier.
constexpr NpcLook kLooks[] = {
    {BfCodes::BK_MELEE},
    {BfCodes::BK_ARCHER, "ARCHER"},
    {BfCodes::BK_SIEGE, "PHATHANH"},
    {BfCodes::BK_ELITE, "KHIENBINH", 1.08f},
    {BfCodes::BK_CART, "SOLDIER", 0.92f, 2.2f},
    {BfCodes::BK_GEN, "DAITUONG", 1.6f, 2.6f},
};

NpcLook LookOf(const BfN& npc) {
    if (Stage::room.isWar) {
        // The kind becomes an index into KV_UNITS, so an id outside the known kinds is clamped to
        // the first or last unit.
        const int kind = Clamp(WarSoldierId::KindOf(npc.id), 0, Count(KV_UNITS) - 1);
        return {.troop = KV_UNITS[kind].model, .ring = 0.7f};
    }
    const auto* look = std::ranges::find(kLooks, npc.kind, &NpcLook::kind);
    return look != std::end(kLooks) ? *look : kLooks[0];
}

constexpr float kRingHeight = 0.04f;

/// The rings of a war are faint, because there are hundreds.
Color RingColor(bool isOwn) {
    constexpr float kFaint = 0.45f;
    const Color color = isOwn ? MpKit::kAllyRing : MpKit::kFoeRing;
    return Stage::room.isWar ? color * kFaint : color;
}

/// How many heroes have a full figure, with the own one.
constexpr IntegerOption MostFull{"-zarnbfc3d"};
constexpr int kUsually = 6;
constexpr int kOnPhones = 1;

constexpr MpBfHeroes::Sight kOnField;
/// The player of a war looks down on it from higher up.
constexpr MpBfHeroes::Sight kInWar{.keepsFull = 40.0f, .takesPlain = 140.0f, .keepsPlain = 144.0f};

}  // namespace

MpBfSoldiers::~MpBfSoldiers() {
    // Rings, flags and carts hang on the room's scene and not on this layer, so they are removed
    // by hand.
    for (auto& [id, shown] : shown_) {
        BfDropNpc(shown, /*died=*/false);
    }
}

bool MpBfSoldiers::IsOwn(const BfN& npc) const {
    return npc.team == lab.link.myTeam;
}

void MpBfSoldiers::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) { Happen(event); });
}

void MpBfSoldiers::Happen(const BfEvent& event) {
    if (event.type == BfCodes::BE_HITN) {
        // Events number soldiers from CODE_NPC upward, while shown_ goes by the bare id. A soldier
        // who is not shown is skipped.
        const auto struck = shown_.find(event.b - BfCodes::CODE_NPC);
        if (struck != shown_.end() && struck->second.n3) {
            struck->second.n3->Hit();
        }
    } else if (const BfN* fallen = lab.Find<MpBattlefield>()->match.FallenIn(event)) {
        // Takes the record out of the map, so that the sweep in Draw cannot drop the same figure
        // as one that merely left.
        if (auto shown = shown_.extract(fallen->id)) {
            BfDropNpc(shown.mapped(), /*died=*/true);
        }
    }
}

void MpBfSoldiers::Draw(float dt) {
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    // Erasing returns the next entry, so the loop steps forward itself only when it keeps one.
    for (auto entry = shown_.begin(); entry != shown_.end();) {
        if (match.bfN.contains(entry->first)) {
            ++entry;
        } else {
            BfDropNpc(entry->second, /*died=*/false);
            entry = shown_.erase(entry);
        }
    }
    if (lab.scene.root) {
        for (const auto& [id, npc] : match.bfN) {
            // A soldier seen for the first time gets an empty record here; its missing ring makes
            // BfNpcVisual build the rest.
            BfNpcVisual(npc, shown_[id], dt);
            ShowHealth(npc);
        }
    }
}

void MpBfSoldiers::BfNpcVisual(const BfN& npc, Shown& shown, float dt) const {
    // The soldier's ring goes with the room's scene, when that is built anew.
    if (!shown.ring) {
        BfDropNpc(shown, /*died=*/false);
        Build(npc, shown);
    }
    const Vec3 facing = MpTroop::FacingOf(npc.yaw);
    if (shown.host) {
        shown.MoveTroop(lab.scene, npc.vis, facing);
    }
    if (shown.cart) {
        shown.cart->Move(lab.scene, npc.vis, facing, dt);
    }
    if (shown.flag) {
        const Quat turn = LookRotation(facing);
        // Half a metre behind the soldier and a little to the right, turned with the facing.
        shown.flag->SetLocalPosition(lab.scene.G(npc.vis) + turn * Vec3(0.45f, 0, -0.5f));
        shown.flag->SetLocalRotation(turn);
    }
    shown.ring->SetLocalPosition(lab.scene.G(npc.vis + kUp * kRingHeight));
    // Strikes once when act becomes 1, not in each frame for which it stays 1. A record built anew
    // starts at act 0, so a soldier in the middle of a blow strikes again.
    if (npc.act == 1 && shown.act != 1) {
        shown.Strike();
    }
    shown.act = npc.act;
}

void MpBfSoldiers::ShowHealth(const BfN& npc) const {
    using enum MpOverheadBars::Rank;
    // Carts have no health bar.
    if (npc.kind != BfCodes::BK_CART) {
        const bool isGeneral = npc.kind == BfCodes::BK_GEN;
        lab.Find<MpOverheadBars>()->OBarAt({.code = BfCodes::CODE_NPC + npc.id,
                                            .at = npc.vis,
                                            .up = npc.BarHeight(),
                                            .health = npc.hp,
                                            .ally = IsOwn(npc),
                                            .rank = isGeneral                       ? Boss
                                                    : npc.kind == BfCodes::BK_ELITE ? Elite
                                                                                    : Common});
    }
}

void MpBfSoldiers::Build(const BfN& npc, Shown& shown) const {
    const NpcLook look = LookOf(npc);
    const std::string number = std::to_string(npc.id);
    // A cart is built even when figures are switched off; HasFigures governs the troops alone.
    // Flag and ring follow for both.
    if (npc.kind == BfCodes::BK_CART) {
        const std::string name = "~bf_cart_" + number;
        shown.cart = Stage::room.isWar
                         ? BfCartFigure::KvCartModel(lab.scene.root, name, IsOwn(npc))
                         : BfCartFigure::Wheelbarrow(lab.scene.root, name, IsOwn(npc));
        if (Stage::room.isWar) {
            lab.log.L(fmt::format("KV_CART_MODEL,{},team={},wheels={},r={:.3f}", npc.id, npc.team,
                                  shown.cart->wheels[0] ? "True" : "False", shown.cart->radius));
        }
    } else if (HasFigures()) {
        shown.BuildTroop(lab.scene, npc.vis,
                         {.name = "~bf_npc_" + number,
                          .kind = std::string(look.troop),
                          .scale = look.scale,
                          .side = IsOwn(npc) ? MpTroop::Own : MpTroop::Foe});
    }
    shown.flag = KvFlag(npc);
    shown.ring = MpKit::GlowDisc(
        lab.scene.root,
        {.name = "bfNpcRing" + number, .width = look.ring, .color = RingColor(IsOwn(npc))});
}

/// In a war one soldier in six may carry a flag.
Handle<Node> MpBfSoldiers::KvFlag(const BfN& npc) const {
    constexpr int kBearers = 6;
    const bool bears =
        Stage::room.isWar && HasFlags() && npc.id % WarSoldierId::kOfAKind % kBearers == 0;
    // The flag needs no place here, since BfNpcVisual sets it in the same frame.
    return bears ? AddBfFlag(lab.scene.root, {.height = 3.6f, .isOwn = IsOwn(npc)})
                 : Handle<Node>();
}

void MpBfSoldiers::BfDropNpc(Shown& shown, bool died) {
    shown.RemoveTroop(died);
    Destroy(shown.ring);
    Destroy(shown.flag);
    if (shown.cart) {
        Destroy(shown.cart->holder);
    }
    // Empties the record, so that it can be built again and no handle to a destroyed node remains.
    shown = {};
}

// ---- Heroes

std::set<int> MpBfHeroes::ChooseFull(const std::map<int, Ent>& heroes, int own, Vec3 centre,
                                     const std::set<int>& before, std::size_t most,
                                     const Sight& sight) {
    std::vector<std::pair<float, int>> near;
    // The own hero takes one of the places in any case, even when it is down or not in the map.
    std::set<int> chosen = {own};
    for (const auto& [number, hero] : heroes) {
        const float distance = glm::distance(hero.vis, centre);
        // Holders are served before newcomers, and a fallen one may keep its figure. On the field
        // a hero at 23 metres stays if it has a figure but is not taken if it has none.
        if (before.contains(number) && distance <= sight.keepsFull && chosen.size() < most) {
            chosen.insert(number);
        } else if (!hero.IsDown() && distance <= sight.takesFull) {
            near.emplace_back(distance, number);
        }
    }
    // Pairs sort by distance and then by number, so equal distances still give the same choice.
    std::ranges::sort(near);
    for (const auto& [distance, number] : near) {
        if (chosen.size() < most) {
            chosen.insert(number);
        }
    }
    return chosen;
}

void MpBfHeroes::Draw(float /*dt*/) {
    constexpr float kGap = 1.5f;  // seconds
    if (!ZARN_MpLab::World || !MpBattlefield::BfActive() || !lab.scene.root) {
        return;
    }
    const Vec3 centre = lab.Find<MpBattlefield>()->ViewPoint().value_or(Vec3(0.0f));
    const Sight& sight = Stage::room.isWar ? kInWar : kOnField;
    // Only the choice waits for the next turn; figures follow their entities in each frame. The
    // clock is unscaled, so a slowed or paused game does not delay it.
    if (Time::Unscaled() >= bfRankT) {
        bfRankT = Time::Unscaled() + kGap;
        // The own hero always counts as one, so the limit cannot go below 1.
        const int most = std::max(1, MostFull.Or(Platform().IsMobile() ? kOnPhones : kUsually));
        bfFull = ChooseFull(lab.entities.ents, lab.link.myEnt, centre, bfFull,
                            static_cast<std::size_t>(most), sight);
    }
    for (auto& [number, entity] : lab.entities.ents) {
        BfHeroVisual(entity, centre, sight);
    }
}

void MpBfHeroes::BfHeroVisual(Ent& entity, Vec3 centre, const Sight& sight) {
    auto* full = lab.Find<MpWorldHeroes>();
    auto* plain = lab.Find<MpPlainHeroes>();
    // Each branch removes the other kind of figure before it shows its own, so a hero is never
    // seen twice.
    if (bfFull.contains(entity.ent)) {
        plain->HidePlain(entity.ent);
        full->WorldHero(entity);
        return;
    }
    full->DropFigure(entity);
    // On the field a hero at 32 metres keeps a plain figure that it has, but gets none anew until
    // it is within 30.
    const float reach = plain->ShowsPlain(entity.ent) ? sight.keepsPlain : sight.takesPlain;
    // A plain figure also waits until the entity's sect is known.
    if (glm::distance(entity.vis, centre) <= reach && !entity.sect.empty()) {
        plain->ShowPlain(entity);
    } else {
        plain->HidePlain(entity.ent);
    }
}

}  // namespace Orvessa::Keepwright
