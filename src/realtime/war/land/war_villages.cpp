/*
 * Turns what the server tells of each plot into standing villages, and hides the war until they
 * are ready. ReadTail sorts the messages: a plot goes into the queue, while fallen walls and
 * building health are noted on the village, and shown at once only where that is possible. Draw
 * takes at most one plot from the queue per call and builds it, after which the noted damage is
 * restored. Furnish starts all of this again for a new scene, using the towns that the queue
 * remembers. RefreshHud reports the progress to the cover, which lifts after a short calm or at
 * its time limit.
 */
#include "realtime/war/land/war_villages.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/war.hpp"
#include "session/player.hpp"
#include "ui/kit.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Compares the buildings pair by pair in the order told, so the same buildings in another order
// count as another town. Owner and name are left out: a change of name alone causes no rebuilding.
bool IsSameTown(const KvPlotJob& job, const KvPlotJob& other) {
    const auto look = [](const Data::Building& building) {
        return std::tuple(building.id, building.level, building.x, building.y, building.columns,
                          building.rows, building.zarnTag);
    };
    return std::ranges::equal(job.lay, other.lay, {}, look, look);
}

/// The player's own village, with its plot; the end before the server has told.
auto FindOwn(const std::map<int, WarVillage>& villages) {
    return std::ranges::find_if(villages, [](const auto& entry) { return entry.second.mine; });
}

/// A plot is level only round its middle, and a player's town may reach beyond.
void SettleOnLand(const MpScene& scene, const WarVillage& village) {
    // Takes the piece's place relative to the root, levels it, and sets the piece back on the land
    // at that place. Pieces without a node are skipped.
    const auto settle = [&scene](Handle<Node> piece) {
        if (piece) {
            piece->SetPosition(scene.WP(Level(scene.root->ToLocal(piece->Position()))));
        }
    };
    for (const ZARN_KvVillage::Bld& building : village.blds) {
        settle(building.t);
    }
    std::ranges::for_each(village.walls.Pieces(), settle);
}

// Seconds for which the cover hides the war: at the most, and once all villages stand.
constexpr float kLongest = 25.0f;
// The pause bridges gaps between messages: the queue can be empty for a moment although more plots
// are about to be told.
constexpr float kSettling = 1.0f;

Handle<Node> AddCover(Handle<Node> hud) {
    constexpr int kOverAll = 30000;
    constexpr Color kDark{0.04f, 0.03f, 0.03f};
    constexpr Color kPale{1, 0.92f, 0.75f};
    const Handle<Image> cover = Kit::Veil(hud, "kvEnter", kDark);
    // Its own sorting order puts the cover above the rest of the HUD, whatever is added there
    // later with a lower order.
    cover->GetNode()->Add<Canvas>(kOverAll)->overrideSorting = true;
    Kit::Text(cover, "t", "ĐANG VÀO TRẬN…", 54, kPale, TextAlign::Center, {});
    return cover->GetNode();
}

/// How much larger the villages are than at home. The server knows only the usual size.
constexpr NumberOption TownScale{"-zarnkvbase", WarPlot::kScale};

/// The player's own town stands on every plot until the server has told whose village is there.
constexpr OnWhenOne HasPlaceholders{"-zarnkvplaceholder"};

}  // namespace

// ---- What is still to be built

KvPlotJob KvPlotJob::Of(const WarPlotTail& tail) {
    KvPlotJob job{.k = tail.plot, .name = tail.name, .mine = tail.mine};
    for (const WarPlotTail::Building& building : tail.buildings) {
        job.lay.push_back({.id = static_cast<Data::BuildingID>(building.id),
                           .level = building.level,
                           .x = building.x,
                           .y = building.y,
                           .columns = building.columns,
                           .rows = building.rows,
                           .zarnTag = building.zarnTag});
    }
    return job;
}

// False for a plot not heard of before, as well as for an unchanged town. Ask before `Add`, which
// overwrites the town that this compares with.
bool KvPlotQueue::IsNewTown(const KvPlotJob& job) const {
    const auto known = kvPlotAll.find(job.k);
    return known != kvPlotAll.end() && !IsSameTown(known->second, job);
}

// Queues a plot that is unknown, has changed or is still waiting. A waiting one is taken out
// first, so no plot is queued twice, and goes in again by its new `mine`. If a standing town is
// told again unchanged, only the stored job is replaced.
void KvPlotQueue::Add(KvPlotJob job) {
    const bool waits = std::ranges::count(kvPlotQ, job.k) > 0;
    if (waits || !kvPlotAll.contains(job.k) || IsNewTown(job)) {
        std::erase(kvPlotQ, job.k);
        Enqueue(job);
    }
    // Must stay last: IsNewTown above needs the old entry, and the job is moved away here.
    kvPlotAll[job.k] = std::move(job);
}

// With plots 0 to 3, of which 2 is the player's, the queue becomes 2, 0, 1, 3.
void KvPlotQueue::Restart() {
    kvPlotQ.clear();
    for (const auto& [plot, job] : kvPlotAll) {
        Enqueue(job);
    }
}

void KvPlotQueue::Enqueue(const KvPlotJob& job) {
    kvPlotQ.insert(job.mine ? kvPlotQ.begin() : kvPlotQ.end(), job.k);
}

// After a plot is handed out in frame 100, the next comes in frame 102 at the earliest. The plot
// leaves the queue before it is built, so `Length` no longer counts it. The pointer leads into
// `kvPlotAll` and stays valid, but a later `Add` for the same plot changes what it shows.
const KvPlotJob* KvPlotQueue::Next(int frame) {
    constexpr int kFramesEach = 2;
    if (kvPlotQ.empty() || frame < kvPlotQFrame) {
        return nullptr;
    }
    kvPlotQFrame = frame + kFramesEach;
    const int plot = kvPlotQ.front();
    kvPlotQ.pop_front();
    return &kvPlotAll.at(plot);
}

// ---- The cover

void KvEnterCover::Tick(const Now& now, Handle<Node> hud) {
    if (kvEnterDone) {
        return;
    }
    // Set by the first call and kept by the later ones, so the limit runs from the first frame of
    // the cover.
    kvEnterUntil = kvEnterUntil.value_or(now.time + kLongest);
    if (IsWanted(now)) {
        if (!cover_) {
            cover_ = AddCover(hud);
            blind_.emplace();
        }
        return;
    }
    kvEnterDone = true;
    blind_.reset();
    // Limit minus `kLongest` is the time of the first call. Begun at 10 s, the limit is 35; lifted
    // at 18.5 s, this logs 8.5.
    Log::Info("[KV] go man vao tran sau {:.1f} s, lang da dung {}",
              now.time - *kvEnterUntil + kLongest, now.built);
    Destroy(cover_);
}

// If all villages stand at 12.0 s, the cover may go at 13.0. If another plot is told at 12.5, the
// wait is dropped and begins anew once that one stands. The limit ends the cover even if villages
// are still missing.
bool KvEnterCover::IsWanted(const Now& now) {
    if (!now.areAllBuilt) {
        kvEnterStable.reset();
    } else {
        kvEnterStable = kvEnterStable.value_or(now.time + kSettling);
    }
    return now.time <= *kvEnterUntil && !(kvEnterStable && now.time >= *kvEnterStable);
}

// ---- Looking up

bool MpWarVillages::AreBuilt() const {
    // Before the first message the queue is empty too, so `villages` must hold something, or the
    // war would count as built at once.
    return lab.worldReady && !villages.empty() && queue_.IsEmpty();
}

const WarVillage* MpWarVillages::Mine() const {
    const auto own = FindOwn(villages);
    return own != villages.end() ? &own->second : nullptr;
}

// Stays with the own village while it stands, and also when it has fallen but no ally is left
// standing. Null only while the own village is unknown. Among allies at equal distance the lowest
// plot number wins.
const WarVillage* MpWarVillages::Home() const {
    const WarLand& land = lab.Find<MpWar>()->land;
    const WarVillage* home = Mine();
    if (home == nullptr || !home->kvFallen || !land.kvG) {
        return home;
    }
    const auto placeOf = [&](int plot) { return land.kvG->Plots[plot].Ground(); };
    const MpPoint own = placeOf(FindOwn(villages)->first);
    float nearest = 1e9f;
    for (const auto& [plot, village] : villages) {
        const bool isAlly = land.kvG->PlotTeam[plot] == lab.link.myTeam;
        if (isAlly && !village.kvFallen && Distance(placeOf(plot), own) < nearest) {
            nearest = Distance(placeOf(plot), own);
            home = &village;
        }
    }
    return home;
}

MpPoint MpWarVillages::PlaceOf(const ZARN_KvVillage::Bld& building) const {
    return OnFloor(lab.scene.root->ToLocal(building.t->Position()));
}

// ---- What the server tells

bool MpWarVillages::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    // Outside such a war the packet is left unread, and false says that the tail was not taken.
    if (!lab.Find<MpWar>()->kv) {
        return false;
    }
    switch (tag) {
        case WarPlotTail::kTag:
            KvReadPlot(WarPlotTail::Read(packet));
            return true;
        case WarWallsTail::kTag:
            KvReadWalls(WarWallsTail::Read(packet));
            return true;
        case WarBuildingsTail::kTag:
            KvReadBlds(WarBuildingsTail::Read(packet));
            return true;
        default:
            return false;
    }
}

/// After a plot, the server tells all of its damage anew.
void MpWarVillages::KvReadPlot(const WarPlotTail& told) {
    if (!lab.Find<MpWar>()->land.HasVillage(told.plot)) {
        return;
    }
    WarVillage& village = villages[told.plot];
    village.kvOwner = told.name;
    village.mine = told.mine;
    village.healthTold.clear();
    KvPlotJob job = KvPlotJob::Of(told);
    // Walls that fell belong to the old town, so they are forgotten only if the town differs. This
    // has to be asked before `Add` stores the new job.
    if (queue_.IsNewTown(job)) {
        village.kvWallDown.clear();
    }
    queue_.Add(std::move(job));
}

void MpWarVillages::KvReadWalls(const WarWallsTail& told) {
    constexpr int kMostDust = 6;
    constexpr float kDustWidth = 1.4f;
    if (!lab.Find<MpWar>()->land.HasVillage(told.plot)) {
        return;
    }
    WarVillage& village = villages[told.plot];
    for (int i = 0; i < Count(told.fallen); ++i) {
        // Noted even if the village does not stand yet; Build later passes it to
        // `damage_.Restore`. Only walls of a standing village fall visibly.
        village.kvWallDown.insert(told.fallen[i]);
        if (!village.isBuilt) {
            continue;
        }
        if (KvWallsFell++ == 0) {
            Log::Info("[KV] client nhan tuong sup dau tien lang {} o {}", told.plot,
                      told.fallen[i]);
        }
        const std::optional<Vec3> place = village.walls.Fall(told.fallen[i]);
        // Limits the dust by position in the message: of ten walls, all ten fall, but only the
        // first six can raise dust.
        if (place && i < kMostDust) {
            MpFx::Dust(lab, Level(lab.scene.root->ToLocal(*place)), kDustWidth);
        }
    }
}

void MpWarVillages::ForgetDamage() {
    for (auto& [plot, village] : villages) {
        village.kvWallDown.clear();
        village.healthTold.clear();
    }
}

void MpWarVillages::KvReadBlds(const WarBuildingsTail& told) {
    // Uses `find` so that news of an unknown plot creates no village.
    if (const auto entry = villages.find(told.plot); entry != villages.end()) {
        entry->second.healthTold = told.buildings;
        damage_.Take(told.plot, entry->second);
    }
}

// ---- Building

void MpWarVillages::Furnish() {
    const MpWar& war = *lab.Find<MpWar>();
    if (!war.kv || !war.land.kvG) {
        return;
    }
    if (HasPlaceholders() && Player::instanse) {
        for (int plot = 0; plot < Count(war.land.kvG->Plots); ++plot) {
            if (war.land.HasVillage(plot) && !villages.contains(plot)) {
                // Creates the entry, because Build looks the plot up with `at` and would throw
                // without it. Villages already told are not replaced.
                villages[plot];
                queue_.Add({.k = plot, .lay = Player::instanse->data.buildings});
            }
        }
    }
    // The scene may be a new one.
    for (auto& [plot, village] : villages) {
        village.isBuilt = false;
        // Only lets go of the node, so that MakeBase does not try to destroy one from the earlier
        // scene.
        village.base = {};
    }
    kvLods.clear();
    kvWalls = 0;
    damage_.Forget();
    queue_.Restart();
}

void MpWarVillages::Draw(float /*dt*/) {
    if (!lab.scene.root) {
        return;
    }
    if (const KvPlotJob* job = queue_.Next(Time::FrameCount())) {
        Build(*job);
    }
    if (kvLodT.IsDue(Time::Unscaled())) {
        ShowDetail();
    }
}

// The order matters: the old nodes go before the new ones are made, the pieces are settled before
// PlaceHall reads the hall's position, and damage is restored last, on finished buildings and
// walls. `kvWalls` grows with each rebuilding, so it counts pieces built since Furnish, not pieces
// standing.
void MpWarVillages::Build(const KvPlotJob& job) {
    WarVillage& village = villages.at(job.k);
    MakeBase(job.k, village);
    village.blds.clear();
    village.walls = {};
    kvWalls += ZARN_KvVillage::Build(village.base, job.lay, {kvLods, &village.blds, &village.walls},
                                     /*withWalls=*/true)
                   .wallPieces;
    // Removes entries whose node is gone, such as those of the town that MakeBase has just taken
    // down.
    std::erase_if(kvLods, [](const ZARN_KvVillage::Lod& lod) { return !lod.t; });
    SettleOnLand(lab.scene, village);
    village.isBuilt = true;
    PlaceHall(job.k, village);
    damage_.Restore(village);
    Log::Info("[KV] lang {} -> {}{}: {} cong trinh | con cho {}", job.k, job.name,
              job.mine ? " (CUA MINH)" : "", job.lay.size(), queue_.Length());
}

/// The map tells where halls were at first. A player who came late has brought another town.
void MpWarVillages::PlaceHall(int plot, const WarVillage& village) const {
    // The structures' codes begin one above `CODE_BLD`: plot 0 has `CODE_BLD + 1`.
    BfB* record = lab.Find<MpBattlefield>()->match.StructureOf(BfCodes::CODE_BLD + plot + 1);
    const ZARN_KvVillage::Bld* hall = village.TownHall();
    if (record != nullptr && hall != nullptr) {
        record->place = PlaceOf(*hall);
    }
}

/// Makes the plot's nodes anew, which takes away what stood there.
void MpWarVillages::MakeBase(int plot, WarVillage& village) {
    const ZARN_KvGround& ground = *lab.Find<MpWar>()->land.kvG;
    const WarPoint& centre = ground.Plots.at(plot);
    // Base and ruins are made together, so the base answers for both. The ruins hang from the
    // scene's root, not from the base, and must be destroyed separately.
    if (village.base) {
        village.base->DestroyNow();
        village.ruins->DestroyNow();
        damage_.Forget();
    }
    village.base = AddWorldNode(fmt::format("~kv_base_{}", plot), lab.scene.root);
    village.base->SetLocalPosition({centre.x, centre.y, centre.z});
    village.base->SetLocalRotation(YawTurn(WarPlot::Of(ground, plot).HeadingDegrees()));
    village.base->SetLocalScale(TownScale());
    village.ruins = AddWorldNode(fmt::format("~kv_ruins_{}", plot), lab.scene.root);
}

// ---- Each frame

void MpWarVillages::ShowDetail() {
    const Vec3 view = lab.Find<MpBattlefield>()->ViewPoint().value_or(Vec3(0.0f));
    ZARN_KvVillage::LodTick(kvLods, lab.scene.WP(Level(view)), lab.scene.U());
}

// Sets every building to level 0 for this one picture, then ShowDetail chooses by distance again.
void MpWarVillages::Photograph(Handle<Camera> camera) {
    for (ZARN_KvVillage::Lod& lod : kvLods) {
        lod.Set(0);
    }
    camera->Render();
    ShowDetail();
}

void MpWarVillages::RefreshHud() {
    if (lab.Find<MpWar>()->kv) {
        const auto built =
            std::ranges::count_if(villages, [](const auto& entry) { return entry.second.isBuilt; });
        // Unscaled time keeps the cover's limits in real seconds even if the game runs slower or
        // stands still.
        cover_.Tick(
            {.time = Time::Unscaled(), .built = static_cast<int>(built), .areAllBuilt = AreBuilt()},
            lab.scene.hud);
    }
}

}  // namespace Orvessa::Keepwright
