/*
 * Sets up a war when its map arrives and keeps the state that other layers read: the land, the
 * squads, the carts and the player's armies. `KvReadMap` must come first, because `ReadTail`
 * ignores all news until it has set `kv`. News lands in `squads` and `cartsTold_`, and `Draw`
 * derives from them the smoothed copies that are shown. The destructor parks armies and orders in
 * the static `left`, from which the first overview after a return takes them up.
 */
#include "realtime/war/war.hpp"

#include "core/log.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/war.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war_commander.hpp"
#include "services/resources/res.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The squads of a war's first seconds form armies by what they are for.
constexpr OnWhenOne GroupsByRole{"-zarnkvauto"};

std::unique_ptr<ZARN_KvGround> LoadGround(int seed) {
    const auto file = ZARN_Res::Load<TextAsset>(fmt::format("ZARN_World3D/kv_map_{}", seed));
    return file ? ZARN_KvGround::Load(AsBytes(file->text)) : nullptr;
}

}  // namespace

bool WarLand::HasVillage(int plot) const {
    return kvG && InRange(plot, kvG->Plots) && KvPlotActive(plot);
}

// Counts the plots of the same side that come before this one. With `PlotTeam` {0, 1, 0, 1} and
// `kvActive` 1, plot 2 has one before it, and 1 < 1 fails, so it is out of play; plot 1 has none
// and is in. The plot must exist on the map, which `HasVillage` checks first.
bool WarLand::KvPlotActive(int plot) const {
    if (!kvG) {
        return true;
    }
    const std::vector<int>& teams = kvG->PlotTeam;
    const auto before = teams.begin() + std::max(plot, 0);
    return std::count(teams.begin(), before, teams.at(plot)) < kvActive;
}

int WarLand::KvMyPlot(const std::set<int>& kvMinePlots, int team,
                      std::optional<MpPoint> hero) const {
    if (!kvG || kvG->Plots.empty()) {
        return -1;
    }
    if (!kvMinePlots.empty()) {
        return *kvMinePlots.begin();
    }
    std::optional<int> nearest;
    const auto away = [&](int plot) { return Distance(kvG->Plots[plot].Ground(), *hero); };
    for (int plot = 0; plot < Count(kvG->Plots); ++plot) {
        const bool isOwn = kvG->PlotTeam[plot] == team && KvPlotActive(plot);
        // `away` dereferences `hero`, so it may run only when he is known; without him the first
        // own plot stays. At equal distances the lower plot stays.
        if (isOwn && (!nearest || (hero && away(plot) < away(*nearest)))) {
            nearest = plot;
        }
    }
    // A side with no plot in play gets plot 0 rather than -1.
    return nearest.value_or(0);
}

MpWar::~MpWar() {
    if (kv) {
        armies.kvOrgArmy = 0;
        armies.kvOrgKinds.clear();
        left = {.key = ZARN_MpLab::KeyOverride,
                .room = lab.link.room,
                .armies = std::move(armies),
                .orders = std::move(orders),
                .atMs = ZARN_MpLab::Now(),
                .lostSinceMs = lab.link.LostSinceMs()};
    }
}

bool MpWar::ReadMap(std::uint8_t tag, Packet& packet) {
    if (tag != WarMapHead::kTag) {
        return false;
    }
    KvReadMap(packet);
    return true;
}

void MpWar::KvReadMap(Packet& packet) {
    Stage::room.isWar = true;
    kv = true;
    if (lab.entities.ents.empty()) {  // whoever comes back to the same war keeps all
        KvResetArmies();
        isNewHere_ = true;
        // An empty view makes `MpWarCamera::Draw` look at the player's village again.
        lab.Find<MpBattlefield>()->KvView.reset();
        lab.Find<MpWarVillages>()->ForgetDamage();
    }
    // `BfReadMap` reads on in the same packet, so the head has to be taken out first.
    const auto head = ReadLayout<WarMapHead>(packet);
    lab.Find<MpBattlefield>()->BfReadMap(packet);
    land = {.kvSeed = head.seed, .kvActive = head.active, .kvG = LoadGround(head.seed)};
    Log::Info("[KV] ban do {}: {}", land.kvSeed,
              land.kvG ? fmt::format("{}x{}, {} lang", land.kvG->NX(), land.kvG->NZ(),
                                     land.kvG->Plots.size())
                       : "THIEU TEP");
}

void MpWar::KvResetArmies() {
    armies.KvResetArmies();
    armies.KvAutoSplit = GroupsByRole();
    orders = {};
    general = {};
}

void MpWar::TakeUpArmies() {
    constexpr double kAwaitedMs = 300'000.0;  // later, the computer may have led them elsewhere
    if (left && left->key == ZARN_MpLab::KeyOverride && left->room == lab.link.room) {
        // Armies come back however long he was away, orders only within five minutes: left at
        // 100,000 ms, they return at 399,999 but not at 400,000. `TellAgain` sends from `orders`,
        // so these must be moved in before it runs.
        armies = std::move(left->armies);
        if (ZARN_MpLab::Now() < left->atMs + kAwaitedMs) {
            orders = std::move(left->orders);
            lab.Find<MpWarCommander>()->TellAgain(left->lostSinceMs);
        }
    }
    // Dropped even when it belongs to another war, so it is taken up once at most.
    left.reset();
}

float MpWar::KvGroundY(MpPoint at) const {
    if (!land.kvG) {
        return 0.0f;
    }
    // Bridges are asked before the ground, and the first that has a deck there decides.
    for (const KvBridge& bridge : kvBridges) {
        if (const std::optional<float> deck = bridge.DeckAt(at, *land.kvG)) {
            return *deck;
        }
    }
    return land.kvG->HeightAt(at.x, at.z);
}

bool MpWar::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    if (!kv) {
        return false;
    }
    switch (tag) {
        case WarOverviewTail::kTag:
            squads.KvReadMini(WarOverviewTail::Read(packet));
            // Kept armies must be back before `KvArmySync` runs on them with the squads just read.
            if (std::exchange(isNewHere_, false)) {
                TakeUpArmies();
            }
            armies.KvArmySync(squads, Time::Unscaled());
            return true;
        case WarArmyTail::kTag:
            if (const std::optional<WarArmyTail> limits = WarArmyTail::Read(packet)) {
                squads.KvReadArmyInfo(*limits);
            }
            return true;
        case WarOwnersTail::kTag:
            // Each list replaces the last, so a squad that is no longer in it loses its owner.
            kvSqOwner.clear();
            for (const WarOwnersTail::Owner& entry : WarOwnersTail::Read(packet).owners) {
                kvSqOwner[entry.sid] = entry.owner;
            }
            return true;
        case WarCartsTail::kTag:
            cartsTold_ = WarCartsTail::Read(packet).carts;
            return true;
        default:
            return false;
    }
}

void MpWar::Draw(float dt) {
    kvSqSmooth = squadWalks_.Follow(squads, dt);
    WalkCarts(dt);
    TellView();
}

void MpWar::WalkCarts(float seconds) {
    kvCarts = cartsTold_;
    // Walks belong to carts by index: a cart is drawn smoothly only while it keeps its position in
    // the list.
    cartWalks_.resize(kvCarts.size());
    for (std::size_t i = 0; i < kvCarts.size(); ++i) {
        kvCarts[i].at = cartWalks_[i].Follow(kvCarts[i].at, seconds);
    }
}

/// The server lists the soldiers near there.
void MpWar::TellView() {
    const std::optional<Vec3> view = lab.Find<MpBattlefield>()->KvView;
    // The timer is asked only when there is a view to tell. If the send fails, `Hurry` has it
    // tried again early.
    if (kv && view && kvViewT.IsDue(Time::Unscaled()) &&
        !lab.link.Say(RequestsID::ROOM_CMD, WarCommand::View,
                      WarView{.at = OnFloor(*view)}.Pack())) {
        kvViewT.Hurry();
    }
}

}  // namespace Orvessa::Keepwright
