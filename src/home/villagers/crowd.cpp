/*
 * Loads the bodies that people share, and holds the basic moves of a person and of the crowd.
 * Body::Load builds a body once per key: LoadFiles finds the model, sorts its clips by name, then
 * reads measures and materials. The clips sorted in as works are what Knows and Work hand out
 * later. Crowd::Go starts a journey by clearing what the last state left behind and planning a
 * path, which runs over the doors' own grid when doors move.
 */
#include "home/villagers/crowd.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "figures/model_measures.hpp"
#include "figures/troops/troop_library.hpp"
#include "home/doors/action_world.hpp"
#include "home/villagers/outfit.hpp"
#include "home/villagers/routine.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kSoldierPrefix = "NPC_";
constexpr std::string_view kWorkPrefix = "WORK_";
constexpr std::string_view kSoldierMoves[] = {"ATTACK", "ATTACK2", "HIT"};

/// How the names of clips end, by slot.
constexpr std::string_view CLIPKEY[NCLIP] = {"IDLE",   "WALK", "RUN",  "CARRY", "WORK",
                                             "PICKUP", "DROP", "TALK", "SCARED"};

bool IsSoldier(const std::string& key) {
    return key.starts_with(kSoldierPrefix);
}

std::string PathOf(const std::string& key) {
    // "NPC_SOLDIER" gives "ZARN_3D/NPC/NPC_SOLDIER", and "MALE" gives "ZARN_3D/CIV/CIV_MALE".
    return (IsSoldier(key) ? "ZARN_3D/NPC/" : "ZARN_3D/CIV/CIV_") + key;
}

void LoadMaterials(Body& body, const std::string& key) {
    if (IsSoldier(key)) {
        const TroopMaterials shared = TroopLibrary::SharedMats(key.substr(kSoldierPrefix.size()));
        body.mat = shared.body;
        body.wpn = shared.weapon;
        return;
    }
    body.mat = WorldMaterial(key, PathOf(key) + "_basecolor", FigureLight(*body.src));
}

void LogBody(const Body& body, const std::string& key) {
    std::vector<std::string> slots;
    for (const Ref<AnimationClip>& clip : body.clips) {
        slots.push_back(clip ? clip->Name() : "-");
    }
    std::vector<std::string> trades;
    for (const auto& [trade, clip] : body.work) {
        trades.push_back(trade);
    }
    Log::Info("[CITY] nap than {} clips {} | work {}", key, Strings::Join(slots, ","),
              Strings::Join(trades, ","));
}

void ReadMeasures(Body& body, const std::string& path) {
    const std::pair<std::string_view, float*> fields[] = {{"walk", &body.strideWalk},
                                                          {"run", &body.strideRun},
                                                          {"carry", &body.strideCarry},
                                                          {"height", &body.height}};
    // A measure that is not found leaves the field as it was, so defaults must be set before this
    // runs.
    for (const auto& [name, field] : fields) {
        *field = MeasureIn(path + "_STRIDE", name).value_or(*field);
    }
}

/// Sorts a clip in by its name: "Idle" is a slot, and "Villager_Work_Dig" is the work "DIG".
void SortIn(Body& body, const Ref<AnimationClip>& clip, bool isSoldier) {
    const std::string name = Unicode::ToUpper(clip->Name());
    for (int slot = 0; slot < NCLIP; ++slot) {
        // The name is in capitals by now, as the keys are. When two clips end alike, the later one
        // takes the slot.
        if (name.ends_with(CLIPKEY[slot])) {
            body.clips[slot] = clip;
        }
    }
    if (const std::size_t at = name.find(kWorkPrefix); at != std::string::npos) {
        body.work[name.substr(at + kWorkPrefix.size())] = clip;
    }
    for (const std::string_view move : kSoldierMoves) {
        // "ATTACK2" does not end with "ATTACK", so the two blows stay apart.
        if (isSoldier && name.ends_with(move)) {
            body.work[std::string(move)] = clip;
        }
    }
}

Body LoadFiles(const std::string& key) {
    Body body;
    if (IsSoldier(key)) {
        // Soldiers start from a lower default height, which ReadMeasures may still replace.
        body.height = 1.04f;
    }
    const std::string path = PathOf(key);
    body.src = ZARN_Res::Load<Model>(path);
    // The body goes back without clips or materials. LoadMaterials dereferences src, so it must
    // not be reached without a model.
    if (!body.src) {
        Log::Warning("[CITY] thieu than CIV_{}", key);
        return body;
    }
    for (const Ref<AnimationClip>& clip : ZARN_Res::LoadAll<AnimationClip>(path)) {
        SortIn(body, clip, IsSoldier(key));
    }
    ReadMeasures(body, path);
    LoadMaterials(body, key);
    LogBody(body, key);
    return body;
}

}  // namespace

std::shared_ptr<const Body> Body::Load(const std::string& key) {
    static std::map<std::string, std::shared_ptr<const Body>> bodies;
    // A reference into the map, so filling it below also stores the body. A body without a model
    // is kept as well and is not looked for again.
    std::shared_ptr<const Body>& body = bodies[key];
    if (!body) {
        body = std::make_shared<const Body>(LoadFiles(key));
    }
    return body;
}

Ref<AnimationClip> Body::Knows(const std::string& key) const {
    return ValueOr(work, key, nullptr);
}

Ref<AnimationClip> Body::Work(const std::string& key) const {
    const Ref<AnimationClip> own = Knows(key);
    return own ? own : clips[C_WORK];
}

void Civ::FaceTo(Vec2 point) {
    const Vec2 toward = point - pos;
    // A point within a hundredth of a cell gives no usable heading, so the old yaw stays.
    if (LengthSquared(toward) > 1e-4f) {
        yaw = HeadingOf(toward);
    }
}

void Civ::SwapWork(const Ref<AnimationClip>& clip) {
    if (clip) {
        workClip = clip;
    }
}

Vec2 Crowd::ThreatDir(Vec2 from) const {
    // Gives a place and not a direction, ready to be passed to FaceTo.
    const auto nearest = std::ranges::min_element(
        enemies, {}, [from](const Enemy& enemy) { return Distance(enemy.pos, from); });
    return nearest == enemies.end() ? from + Vec2(0, -1) : nearest->pos;
}

void Crowd::Go(Civ& civ, St state, Vec2 destination) const {
    EndLife(civ);
    civ.st = state;
    civ.t = 0;
    // Only an idle spell loses its duration; other states keep the old `dur` unless the caller
    // sets it.
    civ.dur = state == St::SOCIAL_IDLE ? 0 : civ.dur;
    // Anyone sent off becomes visible, so a caller that needs to know whether they were inside
    // must look before calling.
    civ.hidden = false;
    civ.act = C_IDLE;
    civ.pi = 0;
    if (!doors) {
        civ.path = town.WayTo(destination, civ.pos, town.grid);
        return;
    }
    // Drop comes before the new path is planned, and Annotate after it, once civ.path holds the
    // new route.
    doors->Drop(civ);
    civ.path = town.WayTo(doors->Beside(destination), civ.pos, doors->GridFor(town.grid, civ.kind));
    doors->Annotate(civ);
}

bool Crowd::Enter(Civ& civ, const SitePtr& building) {
    return !doors || doors->EnterBuilding(*this, civ, building);
}

}  // namespace Orvessa::Keepwright
