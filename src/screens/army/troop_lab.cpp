/*
 * Answers what the player may train and research, out of the server's sign-in data and the
 * academy's latest answer. Ask and Learn send requests; OnPacket stores the reply in the shared
 * state and then raises a signal for the screens. Tick, once a second, lights or ends the roof
 * effect and announces each finished research once. The effect lives in two handles shared by the
 * functions around it, so whoever stops calling Tick has to call ClearLabFx.
 */
#include "screens/army/troop_lab.hpp"

#include <algorithm>
#include <set>

#include "base/upgrade/progression.hpp"
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/building_limits.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "net/sender.hpp"
#include "net/wire/army.hpp"
#include "services/language/language.hpp"
#include "services/language/template_texts.hpp"
#include "services/resources/res.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "ui/toast.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Serves troops and spells alike. Callers take null as a sign that the kind has no such level.
template <class Row, class Kind>
const Row* RowIn(const std::vector<Row>& rows, Kind kind, int level) {
    return FindWhere(rows, [&](const Row& row) { return row.id == kind && row.level == level; });
}

const Data::Research* ResearchNamed(Data::ResearchType type, const std::string& name) {
    // Without a player there is no research, and ResearchedLevel then falls back to 1.
    if (!Player::instanse) {
        return nullptr;
    }
    for (const Data::Research& research : Player::instanse->initializationData.research) {
        if (research.type == type && research.globalID == name) {
            return &research;
        }
    }
    return nullptr;
}

/// The lowest town hall under which the barracks reach the rule's level, and it is met.
int HallFor(const Data::ZarnTroopUnlock& rule) {
    // The search starts at the rule's own hall, so the result is never lower. If the rule says
    // hall 3 and barracks 5, and hall 3 allows barracks 4 while hall 4 allows 5, the answer is 4.
    // When the halls run out, the rule's own hall is returned.
    for (int hall = rule.townHall;
         const auto limits = Data::GetBuildingLimits(hall, Data::BuildingID::barracks); ++hall) {
        if (limits->maxLevel >= rule.barracks) {
            return hall;
        }
    }
    return rule.townHall;
}

}  // namespace

// Reads the player's data directly, so a player must exist, unlike for ResearchOf.
const Data::ServerUnit* RowAt(Data::UnitID kind, int level) {
    return RowIn(Player::instanse->initializationData.serverUnits, kind, level);
}

const Data::ServerSpell* RowAt(Data::SpellID kind, int level) {
    return RowIn(Player::instanse->initializationData.serverSpells, kind, level);
}

const Data::Research* ResearchOf(Data::UnitID kind) {
    return ResearchNamed(Data::ResearchType::unit, Data::ToString(kind));
}

const Data::Research* ResearchOf(Data::SpellID kind) {
    return ResearchNamed(Data::ResearchType::spell, Data::ToString(kind));
}

// Stays true from the end time until the server's data changes. In that gap the record still holds
// the old level, so ResearchedLevel adds one: a record at level 2 counts as 3.
bool HasJustEnded(const Data::Research& research) {
    return research.researching && research.end <= Player::instanse->data.nowTime;
}

namespace {
/// The embers and smoke over the academy while a troop's research runs.
namespace LabEffect {

/// The academy smokes while research runs.
constexpr OnUnlessZero Smokes{"-zarnlabfx"};

// Root of both plumes. It is set and cleared together with labFxOn, and Update compares the two to
// see whether the running effect can stay.
Handle<Node> labFx;
Handle<Node> labFxOn;  ///< the building

// The settings of one emitter, as EffectOf reads them. A particle fades in over the first 15% of
// its life, reaches lateAlpha at 60% and is gone at the end.
struct Plume {
    const char* name;
    Color color;
    float perSecond;
    float life;  ///< the longest
    Between<float> size;
    float rise;    ///< the fastest
    float spread;  ///< of its source, as a share of the roof's
    bool glows = false;
    float noise;
    Color lastTint = kWhite;
    float lateAlpha;
    Curve growth{};
};

// At 7 a second for up to 2.4 seconds there are about 17 embers alive, and at 5 a second for 4
// seconds about 20 puffs of smoke, far below the capacity of 200 in EffectOf.
const Plume kPlumes[] = {
    {.name = "ember",
     .color = {1, 0.55f, 0.18f, 0.85f},
     .perSecond = 7,
     .life = 2.4f,
     .size = {0.1f, 0.2f},
     .rise = 1,
     .spread = 1.3f,
     .glows = true,
     .noise = 0.25f,
     .lastTint = {1, 0.5f, 0.2f, 1},
     .lateAlpha = 0.8f},
    {.name = "smoke",
     .color = {0.86f, 0.84f, 0.8f, 0.5f},
     .perSecond = 5,
     .life = 4,
     .size = {1.3f, 2.2f},
     .rise = 0.6f,
     .spread = 0.6f,
     .noise = 0.12f,
     .lateAlpha = 0.6f,
     .growth = Curve::Linear(0.5f, 1.6f)},
};

Ref<Material> MaterialOf(const Plume& plume) {
    // Painted on the first call and shared by every plume after that.
    static const Ref<Texture> dotT = PaintAlpha(Int2(32), SoftDot);
    const Ref<Shader> additive =
        plume.glows ? ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd") : nullptr;
    // If the additive shader cannot be loaded, a glowing plume is still drawn, with the default
    // look. The default material is copied, so that setting the texture does not change it for its
    // other users.
    const auto material = additive ? std::make_shared<Material>(additive)
                                   : std::make_shared<Material>(*Material::DefaultSprite());
    material->SetMainTexture(dotT);
    return material;
}

ParticleEffect EffectOf(const Plume& plume, float roofSpread) {
    // Keeps the particles from moving in step: embers live between 1.68 and 2.4 seconds and rise
    // at 0.7 to 1.
    constexpr float kLeastShare = 0.7f;  // of the longest life and the fastest rise
    const float side = roofSpread * plume.spread;
    return {.duration = plume.life,
            .loops = true,
            .prewarm = true,
            .capacity = 200,
            .emission = {.perSecond = plume.perSecond},
            .shape = {.kind = ShapeKind::Box, .size = {side, 0.1f, side}},
            .start = {.life = {kLeastShare * plume.life, plume.life},
                      .size = plume.size,
                      .color = plume.color},
            .motion = {.velocity = {Vec3(-0.05f, kLeastShare * plume.rise, -0.05f),
                                    Vec3(0.08f, plume.rise, 0.05f)},
                       .noise = {.strength = plume.noise, .frequency = 0.6f}},
            .overLife = {.color = {.colors = {{0, kWhite}, {1, plume.lastTint}},
                                   .alpha = {{0, 0}, {0.15f, 1}, {0.6f, plume.lateAlpha}, {1, 0}}},
                         .size = plume.growth}};
}

void Light(Handle<Node> building) {
    constexpr float kBelowRidge = 0.12f;  // of the building's height
    const Bounds bounds = ShownBounds(building).value_or(Bounds{.center = building->Position()});
    const Vec3 size = bounds.Size();
    // Follows the narrower side of the building: a footprint of 4 by 6 gives 1.4. A very small one
    // still gets 0.3.
    const float spread = std::max(0.35f * std::min(size.x, size.z), 0.3f);
    labFxOn = building;
    labFx = Node::Create("~ZARN_LabFx");
    // Measured from the centre, so 0.5 would be the very top. A building 5 high gets its plumes
    // 1.9 above the centre, 0.6 below the top.
    labFx->SetPosition(bounds.center + kUp * size.y * (0.5f - kBelowRidge));
    for (const Plume& plume : kPlumes) {
        const Handle<Node> emitter = Node::Create(plume.name, labFx);
        emitter->SetLayer(building->Layer());
        emitter->Add<ParticleSystem>(EffectOf(plume, spread), MaterialOf(plume))->Play();
    }
    Log::Info("[TROOPLAB] Binh Phap Vien dang nang cap quan -> hieu ung mai");
}

Handle<Node> FinishedAcademy() {
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (site.type == "ACADEMY" && site.go && !site.building) {
            return site.go;
        }
    }
    return {};
}

void Clear() {
    Destroy(labFx);
    labFx = nullptr;
    labFxOn = nullptr;
}

/// Makes, moves or ends the effect.
void Update(bool researching) {
    const bool wanted = researching && Smokes();
    const Handle<Node> building = wanted ? FinishedAcademy() : nullptr;
    // A running effect on the same building is left alone; rebuilding it every second would
    // restart the plumes. Every other case clears first, whether the research ended, the academy
    // was replaced or there is none.
    if (building && labFx && labFxOn == building) {
        return;
    }
    Clear();
    if (building) {
        Light(building);
    }
}

}  // namespace LabEffect

using Data::UnitID;

/// By id and level: a kind keeps its record's id from one research to the next.
OfAccount<std::set<std::pair<std::int64_t, int>>> doneShown;

/// True once for each end.
bool IsNews(const Data::Research& research) {
    if (!doneShown) {
        doneShown.emplace();
    }
    // The second value is false for a pair already in the set. Tick sees the same ended research
    // every second until new data comes, and this keeps it from being announced each time.
    return doneShown->emplace(research.id, research.level).second;
}

bool IsOfTroops(const Data::Research& research) {
    return research.type == Data::ResearchType::unit;
}

void AnnounceEnd(const Data::Research& research) {
    const std::string key = research.globalID.value_or("");
    // A name that is no known kind leaves this empty. The toast then shows the raw key, and no
    // troop in the camp matches.
    const std::optional<UnitID> kind = Data::ParseEnum<UnitID>(key);
    const bool hasSome =
        std::ranges::any_of(Player::instanse->data.units,
                            [&](const Data::Unit& unit) { return unit.ready && unit.id == kind; });
    Toast(fmt::format("Binh Pháp Viện: {} đã lên cấp {}!{}",
                      kind ? ZARN_VI::Or(Language::GetUnitName(*kind)) : key, research.level + 1,
                      hasSome ? " Quân trong trại cũng được nâng." : ""));
    Log::Info("[TROOPLAB] nghien cuu xong {} -> cap {}", key, research.level + 1);
    Player::RushSync();
}

}  // namespace

void ZARN_TroopLab::Ask(bool force) {
    // The start value of -99 lets the first call through. A forced request restarts the second as
    // well: after one at 10.0, a plain call at 10.6 sends nothing and one at 11.0 does.
    if (force || Time::Unscaled() - askT >= 1) {
        askT = Time::Unscaled();
        SendRequest(ID, TroopLabRequest());
    }
}

void ZARN_TroopLab::Learn(UnitID kind) {
    const std::string name = Data::ToString(kind);
    if (SendOnce(ID, TroopLabRequest{.operation = TroopLabOperation::Learn, .kind = name})) {
        Log::Info("[TROOPLAB] gui hoc binh phap {}", name);
    }
}

void ZARN_TroopLab::OnPacket(Packet& packet) {
    state = ReadLayout<TroopLabAnswer>(packet).state;
    // Only an answer with a result settles an order, so a plain report of the state shows no toast
    // and leaves the count alone.
    if (state->hasResult) {
        ZARN_SliceClient::lock.Answered({ID});
        ++Results;
        Log::Info("[TROOPLAB] ket qua: {} | {}", state->ok ? "OK" : "TU CHOI", state->message);
        Toast(state->message);
        if (state->ok) {
            Player::RushSync();
        }
    }
    // Raised after the state is stored, because listeners read it straight away.
    changed.Raise();
}

bool ZARN_TroopLab::Starter(UnitID kind) {
    return Data::IsStarterTroop(kind);
}

bool ZARN_TroopLab::Learned(UnitID kind) {
    // The state is tested before its list is read. Once it is there, a kind missing from the list
    // counts as not learned.
    return Starter(kind) || !state || std::ranges::count(state->learned, Data::ToString(kind)) > 0;
}

// Speaks of buildings only: an empty text does not mean that the kind is learned, so callers check
// Learned separately.
std::string ZARN_TroopLab::WhyLocked(UnitID kind) {
    const Data::ZarnTroopUnlock* rule = Data::ZarnUnlockRule(kind);
    if (rule == nullptr) {
        return "";
    }
    std::vector<std::string> reasons;
    const int hall = ZARN_BaseProgression::TownHallLevel();
    if (const int needed = HallFor(*rule); hall < needed) {
        reasons.push_back(fmt::format("Nhà Chính lên cấp {} (đang cấp {})", needed, hall));
    }
    const int barracks = Player::instanse->barracksLevel;
    if (barracks < rule->barracks) {
        reasons.push_back(
            fmt::format("Doanh trại lên cấp {} (đang cấp {})", rule->barracks, barracks));
    }
    return reasons.empty() ? "" : "Cần nâng " + Strings::Join(reasons, " và ") + ".";
}

std::optional<Price> ZARN_TroopLab::Cost(UnitID kind) {
    if (!state) {
        return std::nullopt;
    }
    // One index serves three parallel lists. An unknown kind gives the index just past the end,
    // and a price list shorter than the others is caught as well, so both end in no price.
    const auto index = std::ranges::find(state->ids, Data::ToString(kind)) - state->ids.begin();
    if (!InRange(index, state->ids) || !InRange(index, state->unlockGold) ||
        !InRange(index, state->unlockFood)) {
        return std::nullopt;
    }
    return Price{.gold = state->unlockGold[index], .elixir = state->unlockFood[index]};
}

int ZARN_TroopLab::Level(UnitID kind) {
    return ResearchedLevel(kind);
}

bool ZARN_TroopLab::Researching() {
    return Player::instanse &&
           std::ranges::any_of(
               Player::instanse->initializationData.research, [](const Data::Research& research) {
                   // Leaves out a research whose time is up, so the smoke stops then and does not
                   // wait for the next sync.
                   return IsOfTroops(research) && research.researching && !HasJustEnded(research);
               });
}

void ZARN_TroopLab::Tick() {
    if (!tickT.IsDue(Time::Unscaled())) {
        return;
    }
    // Runs before the check for a player: without one, Researching is false and a leftover effect
    // is taken down.
    LabEffect::Update(Researching());
    if (!Player::instanse) {
        return;
    }
    for (const Data::Research& research : Player::instanse->initializationData.research) {
        // IsNews must stay last, because asking it already records the research. Asked earlier, it
        // would mark one that is still running as announced, and its real end would pass in
        // silence.
        if (IsOfTroops(research) && HasJustEnded(research) && IsNews(research)) {
            AnnounceEnd(research);
        }
    }
}

void ZARN_TroopLab::ClearLabFx() {
    LabEffect::Clear();
}

}  // namespace Orvessa::Keepwright
