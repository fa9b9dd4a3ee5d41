/*
 * Keeps the people of the 3D town alive from its building to its clearing. OnCityBuilt creates the
 * one instance and has Spawn fill crowd_, watch_ and figures_. In each frame Update feeds the
 * running battle into the crowd, lets the watch judge it, moves everyone on, plays the sounds that
 * this left behind, and draws the figures. The static questions read that same state and give a
 * neutral answer while there is no instance. Figures and villagers are matched by index, so
 * neither list may be reordered or cut on its own.
 */
#include "home/villagers/city_life.hpp"

#include <algorithm>
#include <map>
#include <string>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/audio/audio_clip.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life.hpp"
#include "home/doors/test_drive.hpp"
#include "home/doors/town_doors.hpp"
#include "home/villagers/jobs.hpp"
#include "home/villagers/routine.hpp"
#include "launch/profile.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/quality/web_quality.hpp"
#include "services/resources/res.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/overlay/world_overlay.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- Sounds

constexpr std::string_view kGong = "city_gong";
constexpr float kGongVolume = 0.7f;  ///< the least

// A name with a slash, such as "ZARN_SFX3/troop_die_01", is a whole path; a bare one such as
// "city_gong" is looked up in ZARN_SFX2.
Ref<AudioClip> LoadClip(const std::string& name) {
    return ZARN_Res::Load<AudioClip>(Strings::Contains(name, "/") ? name : "ZARN_SFX2/" + name);
}

/// Stands in for a missing sound: one of up to so many takes.
Ref<AudioClip> AnyTake(std::string_view name, int takes) {
    // The number goes straight onto the name: "sl_temple_0" and 2 give "sl_temple_02". If that
    // take is missing, the first one serves.
    const int drawn = Random::Shared().Range(1, takes + 1);
    const Ref<AudioClip> take = LoadClip(fmt::format("{}{}", name, drawn));
    return take ? take : LoadClip(fmt::format("{}1", name));
}

Ref<AudioClip> ClipOf(const std::string& name) {
    static std::map<std::string, Ref<AudioClip>> sfx;
    // A miss is remembered as well, as a null clip, so an absent sound is not looked up again at
    // each call.
    const auto [known, isNew] = sfx.try_emplace(name);
    Ref<AudioClip>& clip = known->second;
    if (isNew) {
        clip = LoadClip(name);
        // The gong's substitute is drawn once and kept, unlike the anvil's below.
        clip = !clip && name == kGong ? AnyTake("sl_temple_0", 3) : clip;
    }
    // No two blows on an anvil sound alike.
    return !clip && name == "city_anvil" ? AnyTake("kim_reflect_0", 4) : clip;
}

/// By how near the middle of the picture it is.
float Loudness(std::string_view name, Vec2 cell) {
    float loudness = 1;
    if (const Handle<Camera> camera = ZARN_World3D::Cam3()) {
        const Vec2 place = camera->WorldToViewport(ZARN_W3DCity::Current().PointOf(cell));
        // Full up to about 0.18 from the middle, 0.55 at the middle of an edge (1.25 - 1.4 * 0.5),
        // and under kInaudible from about 0.86 on. Without a 3D camera it stays at 1.
        loudness = Clamp01(1.25f - 1.4f * Distance(place, Vec2(0.5f)));
    }
    return name == kGong ? std::max(loudness, kGongVolume) : loudness;
}

/// Plays a sound from a cell. It is loudest in the middle of the picture, and beyond the edge only
/// the gong is heard. The town makes one noise at a time. `name` is a clip's, or its whole path.
void Sfx(const std::string& name, Vec2 cell, float vol) {
    constexpr float kPause = 0.12f;
    constexpr float kInaudible = 0.05f;
    // Starts one pause in the past, so that a sound at time 0 is not held back.
    static float lastSfx = -kPause;
    const float loudness = Loudness(name, cell);
    const Handle<Camera> listener = Camera::Main();
    // The difference is taken without its sign, so a clock that starts over does not silence the
    // town until it catches up.
    if (std::abs(Time::Now() - lastSfx) < kPause || loudness <= kInaudible || !listener) {
        return;
    }
    if (const Ref<AudioClip> clip = ClipOf(name)) {
        // Set only once a clip is found; a missing sound does not keep the next one waiting.
        lastSfx = Time::Now();
        listener->GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(
            clip, loudness * vol * ZARN_AudioBus::V(ZarnBus::Ambience));
    }
}

/// A door is heard as well from anywhere, and keeps no other noise waiting.
void DoorSfx(const std::string& name, float vol) {
    const Handle<Camera> listener = Camera::Main();
    const Ref<AudioClip> clip = ClipOf(name);
    // Silent without the 3D camera, where Sfx would play at full loudness.
    if (clip && listener && ZARN_World3D::Cam3()) {
        listener->GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(
            clip, vol * ZARN_AudioBus::V(ZarnBus::Combat));
    }
}

// ---- ZARN_CityLife

/// How many live in a town, before the quality settings thin them out.
constexpr IntegerOption Villagers{"-zarncityn", 10, 0};
constexpr IntegerOption Guards{"-zarncityguards", 2, 0};
constexpr IntegerOption Archers{"-zarncityarchers", 2, 0};

/// The body of those without a trade.
constexpr TextOption WomanBody{"-zarncityfemale", "FEMALE"};

/// The seconds after which the town practises the alarm; below 0, never.
constexpr NumberOption DrillAt{"-zarncityalert", -1, 0};

CrowdSize WantedSize() {
    constexpr int kMostVillagers = 40;
    const float wanted = static_cast<float>(Villagers()) * ZARN_WebQuality::CivScale();
    // The quality scale and the cap of 40 bear on villagers alone: 10 at a scale of 0.5 makes 5.
    // Guards and archers are only kept from falling below 0.
    return {.villagers = Clamp(RoundToInt(wanted), 0, kMostVillagers),
            .guards = std::max(Guards(), 0),
            .archers = std::max(Archers(), 0),
            .sparrers = AmbientLifeOn(),
            .womanBody = WomanBody()};
}

void LogCrowd(const Crowd& crowd, float drillAt) {
    OrderedMap<std::string, int> kinds;
    for (const Civ& civ : crowd.civs) {
        ++kinds[civ.kind];
    }
    std::vector<std::string> groups;
    for (const auto& [kind, count] : kinds) {
        groups.push_back(fmt::format("{} x{}", kind, count));
    }
    Log::Info("[CITY] sinh {} dan: {} | nha {} | DEV alert {}", crowd.civs.size(),
              Strings::Join(groups, ", "), crowd.town.SitesOf({"HOUSE", "HALL"}).size(), drillAt);
}

}  // namespace

void ZARN_CityLife::OnCityBuilt() {
    if (!On()) {
        return;
    }
    if (!_i) {
        _i = CreatePersistent<ZARN_CityLife>("~ZARN_CityLife");
    }
    // Before Spawn, which takes its doors from TownDoors::World().
    TownDoors::RegisterBuildings();
    _i->Spawn();
}

void ZARN_CityLife::Clear() {
    if (_i) {
        _i->ForgetCrowd();
    }
}

// Only sets a flag, which the next Update applies. Villagers out of sight live on, and can still
// be heard.
void ZARN_CityLife::SetShow(bool on) {
    if (_i) {
        _i->shown_ = on;
    }
}

Alert ZARN_CityLife::Level() {
    return _i ? _i->crowd_.Level : Alert::SAFE;
}

float ZARN_CityLife::LevelSince() {
    return _i ? _i->crowd_.LevelSince : 0;
}

bool ZARN_CityLife::Danger() {
    return _i && _i->crowd_.Danger();
}

int ZARN_CityLife::Count() {
    // Qualified, because inside the class the plain name would find this method. The hidden and
    // the dead are counted too.
    return _i ? Orvessa::Count(_i->crowd_.civs) : 0;
}

const CityCensus& ZARN_CityLife::Census() {
    // Static, so that the reference stays valid when there is no instance.
    static const CityCensus nobody;
    return _i ? _i->census_ : nobody;
}

int ZARN_CityLife::HiddenSparrers() {
    const auto isAway = [](const Civ& civ) { return civ.Is("SPARRER") && civ.hidden; };
    return _i ? static_cast<int>(std::ranges::count_if(_i->crowd_.civs, isAway)) : 0;
}

std::string ZARN_CityLife::DoorStat() {
    if (!_i || (!_i->crowd_.doors && !_i->crowd_.test)) {
        return "";
    }
    const Crowd& crowd = _i->crowd_;
    // The check above leaves at least one of the two, so `test` is there whenever `doors` is not.
    return fmt::format("{} | chuyen {}", crowd.doors ? crowd.doors->Stat() : crowd.test->Stat(),
                       crowd.test ? crowd.test->TestTrips : 0);
}

std::optional<Vec3> ZARN_CityLife::CarryPos(std::string_view kind) {
    return _i ? _i->PlaceOf([&](const Civ& civ) { return civ.Is(kind) && civ.carrying; })
              : std::nullopt;
}

std::optional<Vec3> ZARN_CityLife::LifePos(LifeMode mode) {
    return _i ? _i->PlaceOf([&](const Civ& civ) { return civ.lifeMode == mode; }) : std::nullopt;
}

std::optional<Vec3> ZARN_CityLife::FindKind(std::string_view kind) {
    const std::optional<Vec3> place =
        _i ? _i->PlaceOf([&](const Civ& civ) { return civ.Is(kind); }) : std::nullopt;
    // Given in the flat view's coordinates, whereas CarryPos and LifePos stay in those of the 3D
    // world.
    return place ? std::optional(ZARN_World3D::To2D(*place)) : std::nullopt;
}

std::optional<Vec2> ZARN_CityLife::NearestCiv(Vec2 cell, float r) {
    std::optional<Vec2> nearest;
    if (!_i) {
        return nearest;
    }
    for (const Civ& civ : _i->crowd_.civs) {
        // The radius shrinks to each hit. With r at 5, someone at 3 is taken, one at 4 is then
        // passed over, and one at 2 replaces the first.
        if (const float distance = Distance(civ.pos, cell); !civ.hidden && distance < r) {
            r = distance;
            nearest = civ.pos;
        }
    }
    return nearest;
}

int ZARN_CityLife::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_CityLife::Spawn() {
    // Makes a second call replace the old crowd rather than add to it.
    ForgetCrowd();
    civRoot = Node::Create("~ZARN_CityCivs", ZARN_W3DCity::Root());
    civRoot->SetLayer(ZARN_World3D::LAYER);
    crowd_ = Populate(TownMap(ZARN_W3DCity::Current()), WantedSize(), Time::Now());
    const auto isGate = [](const SitePtr& site) { return site->type == "GATE"; };
    // Holds for a map without any sites, too.
    if (std::ranges::all_of(crowd_.town.sites, isGate)) {
        return;  // no town, but a show of models
    }
    if (crowd_.town.SitesOf({"HOUSE", "HALL"}).empty()) {
        ZARN_Profile::RequiredFail("CITYLIFE",
                                   "khong co nha (HOUSE/HALL) trong ban do -> khong sinh dan");
        return;
    }
    crowd_.doors = TownDoors::World();
    for (Civ& civ : crowd_.civs) {
        // Done before the figures are made, so that they start from the corrected places. Without
        // doors the places stay as they were.
        civ.pos = civ.lastPos = crowd_.doors ? crowd_.doors->Beside(civ.pos) : civ.pos;
    }
    crowd_.test = TestDrive::IsWanted() ? std::make_shared<TestDrive>() : nullptr;
    // A fresh watch, so that kills, health and drill of the last town do not carry over.
    watch_ = AlertWatch(DrillAt());
    for (const Civ& civ : crowd_.civs) {
        // In the order of the villagers, since Show and PlaceOf pair the two lists by index.
        figures_.emplace_back(civ, civRoot);
    }
    LogCrowd(crowd_, DrillAt());
}

void ZARN_CityLife::ForgetCrowd() {
    crowd_ = {};
    watch_ = {};
    figures_.clear();
    census_ = {};
    // Show will not run again until there is a new crowd, so the old counts would stay behind.
    ZARN_LifeStats::Eaters = 0;
    ZARN_LifeStats::Resters = 0;
    if (civRoot) {
        civRoot->SetActive(false);
        civRoot->Destroy();
        // An empty root is what tells Update that there is no town.
        civRoot = {};
    }
}

void ZARN_CityLife::Update() {
    if (!civRoot) {
        return;
    }
    // A room that plays in the town has it to itself.
    civRoot->SetActive(shown_ && !Stage::room.inWorld);
    if (crowd_.civs.empty()) {
        return;
    }
    const float seconds = Time::Delta();
    // Comes before the watch, which judges by the enemies and the health that are read here.
    ReadBattle();
    crowd_.now = Time::Now();
    // Emptied before the watch and not after it, as the gong and the cries of the dying are added
    // there.
    crowd_.sounds.clear();
    watch_.UpdateAlert(crowd_, townHealth_);
    LiveOn(crowd_, seconds);
    TownDoors::Pose();
    for (const CitySound& sound : crowd_.sounds) {
        if (sound.isDoor) {
            DoorSfx(std::string(sound.name), sound.volume);
        } else {
            Sfx(std::string(sound.name), sound.cell, sound.volume);
        }
    }
    // Last, so that the figures and the census show where this frame's step has left everyone.
    Show(seconds);
}

void ZARN_CityLife::ReadBattle() {
    // Cleared before the battle is looked for, so that nothing of a finished one lingers.
    crowd_.enemies.clear();
    townHealth_.reset();
    // They flee from a replayed fight, too.
    const std::shared_ptr<Battle> battle = Stage::RunningBattle();
    if (!battle) {
        return;
    }
    for (const Sim::Unit& unit : battle->_units) {
        if (unit.IsAlive()) {
            crowd_.enemies.push_back({.pos = TownCells(unit.position), .kind = unit.unit.id});
        }
    }
    // A battle without buildings thus gives 0, which the watch tells apart from no battle at all.
    townHealth_ = 0;
    for (const Sim::Building& building : battle->_buildings) {
        *townHealth_ += ToInt(building.health);
    }
}

void ZARN_CityLife::Show(float seconds) {
    census_ = {};
    // Goes by the figures, which may be none even if Spawn has filled the crowd: it returns early
    // for a map without houses.
    for (std::size_t i = 0; i < figures_.size(); ++i) {
        const Civ& civ = crowd_.civs[i];
        figures_[i].Show(civ, crowd_.town.metresPerCell, seconds);
        ++census_.StateCount[civ.st];
        if (civ.hidden) {
            // The dead are in the count by state, but neither hidden nor in one of the three
            // distances.
            ++census_.NHidden;
        } else if (!civ.deadT) {
            // The order has to match the values of Tier(): 0 near, 1 middle, 2 far.
            int* const counts[] = {&census_.NNear, &census_.NMid, &census_.NFar};
            ++*counts[static_cast<int>(figures_[i].Tier())];
        }
    }
    const auto countOf = [this](LifeMode mode) {
        return static_cast<int>(std::ranges::count(crowd_.civs, mode, &Civ::lifeMode));
    };
    ZARN_LifeStats::Eaters = countOf(LifeMode::Meal);
    ZARN_LifeStats::Resters = countOf(LifeMode::Wiping);
}

std::optional<Vec3> ZARN_CityLife::PlaceOf(const std::function<bool(const Civ&)>& passes) const {
    // Gives the first match in the crowd's order, not the nearest, and passes over the hidden.
    for (std::size_t i = 0; i < figures_.size(); ++i) {
        if (!crowd_.civs[i].hidden && passes(crowd_.civs[i])) {
            return figures_[i].Root()->Position();
        }
    }
    return std::nullopt;
}

}  // namespace Orvessa::Keepwright
