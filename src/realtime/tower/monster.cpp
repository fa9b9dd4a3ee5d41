/*
 * Shows the tower's monsters, each as an animal model or else as a soldier, with a ring on the
 * ground that shrinks with its health. The kind picks the look, and the rank (usual, elite or
 * boss) scales and colours it. Draw is the centre: it moves the monster along its buffered path,
 * works out its pace, builds the figure when the ring is missing, and then updates figure and
 * ring. Whether ani is set tells the two sorts of figure apart everywhere here, so Remove must
 * empty it before a new build.
 */
#include "realtime/tower/monster.hpp"

#include "combat/presentation/event_presenter.hpp"
#include "core/unicode.hpp"
#include "effects/vfx.hpp"
#include "engine/animation/clip_player.hpp"
#include "engine/platform/screen.hpp"
#include "home/ambient/animals.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "sim/state/hero_rules.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By kind. Later kinds have no name of their own.
constexpr std::string_view TTT_NAME[] = {
    "",         "Nai",      "Heo rừng",  "Sói", "Hổ", "Sơn tặc đao", "Sơn tặc cung",
    "Lính đao", "Tinh anh", "Trùm tầng",
};

/// What tells a kind from the others. Without an animal's model it is shown as a soldier.
struct MonsterLook {
    std::string_view animal{};  ///< the model
    // Zero for soldiers; users then take kTroopHeight instead.
    float height = 0.0f;        ///< metres
    std::string_view troop = "SOLDIER";
};

// Used for kind 0 and for kinds outside the table: a plain soldier.
constexpr MonsterLook kUnknown;
// The index is the kind, so entries may be added at the end but not moved.
constexpr MonsterLook kLooks[] = {
    kUnknown,
    {.animal = "W_ANI_DEER", .height = 1.5f},
    {.animal = "W_ANI_BOAR", .height = 0.95f},
    {.animal = "W_ANI_WOLF", .height = 0.9f},
    {.animal = "W_ANI_TIGER", .height = 1.05f},
    {.troop = "SOLDIER"},
    {.troop = "ARCHER"},
    {.troop = "KHIENBINH"},
    {.animal = "W_ANI_TIGER", .height = 1.35f},
    {.troop = "SOLDIER"},
    {.troop = "KYBINH"},
    {.troop = "THICHKHACH"},
    {.troop = "THUONG"},
    {.troop = "THUATSI"},
    {.troop = "YSU"},
    {.troop = "NOTHU"},
    {.troop = "KHIENBINH"},
    {.animal = "W_ANI_RABBIT", .height = 0.95f},
};
constexpr float kTroopHeight = 1.9f;  // metres

// The reference is to a constant of this file, so it may be kept.
const MonsterLook& LookOfMonster(int kind) {
    return kind >= 0 && kind < std::ssize(kLooks) ? kLooks[kind] : kUnknown;
}

std::vector<std::string> UpperCaseNames() {
    std::vector<std::string> names;
    std::ranges::transform(TTT_NAME, std::back_inserter(names), Unicode::ToUpper);
    return names;
}

}  // namespace

// A boss has the same name whatever its kind. The table ends at kind 9, so from 10 on the general
// name is given.
std::string_view TMon::TttName() const {
    static const std::vector<std::string> names = UpperCaseNames();  // targets keep views of them
    if (boss) {
        return "TRÙM TẦNG";
    }
    return kind < std::ssize(names) ? std::string_view(names[kind]) : "QUÁI";
}

namespace MonsterFigures {
namespace {

constexpr std::string_view kLife = "ZARN_LIFE/";

/// What sets elites and bosses apart.
struct Rank {
    float size = 1.0f;
    float ring = 1.0f;  ///< metres
    Color color{0.95f, 0.3f, 0.2f};
    std::string_view troop{};  ///< none is the kind's own
};
constexpr Rank kUsual;
constexpr Rank kElite{.size = 1.3f, .ring = 1.5f, .color = {1.0f, 0.6f, 0.1f}};
// The troop matters only when no animal could be built, because TttBuild tries that first. A boss
// of a tiger's kind stays a tiger, 1.05 * 1.8 = 1.89 metres by its height setting.
constexpr Rank kBoss{.size = 1.8f, .ring = 2.4f, .color = {1.0f, 0.15f, 0.1f}, .troop = "DAITUONG"};

// A monster marked as both boss and elite counts as a boss.
const Rank& RankOf(const TMon& monster) {
    return monster.boss ? kBoss : monster.elite ? kElite : kUsual;
}

// ---- An animal

/// What stands in for a clip that a model lacks, in order.
struct Fallback {
    std::string_view clip;
    std::array<std::string_view, 4> instead;
};
// A clip without a row here, such as IDLE, has no substitute.
constexpr Fallback kFallbacks[] = {
    {"RUN", {"TROT", "WALK", "HOP"}},
    {"WALK", {"TROT", "RUN", "HOP"}},
    {"ATTACK", {"ROAR", "BITE", "RUN", "HOP"}},
};

/// With its name in the model; null when there is none that fits.
const AnimalClips::value_type* FindClip(const TMon& monster, const std::string& name) {
    // The pointer leads into the monster's own clips and holds only until these are replaced.
    const auto find = [&](std::string_view wanted) {
        const auto found = monster.clips.find(wanted);
        return found != monster.clips.end() ? &*found : nullptr;
    };
    const AnimalClips::value_type* clip = find(name);
    const auto* fallback = std::ranges::find(kFallbacks, name, &Fallback::clip);
    if (!clip && fallback != std::end(kFallbacks)) {
        for (const std::string_view other : fallback->instead) {
            // Keeps the first one found: a model with BITE and RUN but neither ATTACK nor ROAR
            // attacks with BITE.
            clip = clip ? clip : find(other);
        }
    }
    return clip;
}

/// Goes on with the last clip when the model has none that fits.
void TttPlay(TMon& monster, const std::string& name) {
    constexpr std::string_view kBlows[] = {"ATTACK", "ROAR", "BITE"};
    // MoveAnimal asks at every frame, and starting the same clip again would hold it at its
    // beginning. The graph is not valid for a soldier.
    if (monster.clip == name || !monster.g.IsValid()) {
        return;
    }
    if (const auto* found = FindClip(monster, name)) {
        const auto player = std::make_shared<ClipPlayer>(found->second);
        // Judged by the clip found, not the one asked for: an attack shown with RUN loops, while a
        // true blow keeps the clip's own setting.
        player->loops |= std::ranges::count(kBlows, found->first) == 0;
        // The name asked for, not the one found. Otherwise the test above would never match a
        // substitute, and it would start anew at each call.
        monster.clip = name;
        monster.g.SetOutput(player);
    }
}

// The models do not face the way LookRotation expects, so a fixed turn is added.
Quat WayOf(const TMon& monster) {
    return LookRotation(monster.Facing()) * ZARN_Animals::FaceFix();
}

// On false nothing is left in the scene and ani is empty, so the caller can build a soldier
// instead.
bool BuildAnimal(const ZARN_MpLab& lab, TMon& monster) {
    const MonsterLook& look = LookOfMonster(monster.kind);
    if (look.animal.empty()) {
        return false;
    }
    const std::string name(look.animal);
    const Handle<Node> holder =
        Node::Create("~TttMon" + std::to_string(monster.id), lab.scene.root);
    monster.ani = MpKit::BfLife(holder, {.asset = name,
                                         .texture = std::string(kLife) + name + "_basecolor",
                                         .height = RankOf(monster).size * look.height,
                                         .lod = true});
    if (!monster.ani) {
        Destroy(holder);
        return false;
    }
    // Set at once, so that a new animal does not visibly turn from a default direction.
    holder->SetLocalRotation(WayOf(monster));
    monster.holder = holder;
    // A second node, outside the room's root, placed in the other coordinates that P2 gives. Mark
    // hangs its signs on it.
    monster.host = Node::Create("~ttt_mon_" + std::to_string(monster.id));
    holder->SetLayerOfTree(ZARN_W3DCity::Layer);
    monster.clips = LoadAnimalClips(name);
    monster.g = AnimationGraph(monster.ani);
    // Last, because it needs both the clips and the graph.
    TttPlay(monster, "IDLE");
    return true;
}

/// With a margin for its size.
bool IsInView(const ZARN_MpLab& lab, const TMon& monster) {
    constexpr float kMargin = 0.15f;  // of the screen
    const Vec3 at = lab.scene.ScreenOf(monster.vis, 0.0f);
    const Vec2 share(at.x / static_cast<float>(Screen::Width()),
                     at.y / static_cast<float>(Screen::Height()));
    // On a screen 1000 wide, x may run from -150 to 1150, so an animal that is half outside still
    // moves its legs.
    const auto isInside = [](float part) { return part > -kMargin && part < 1.0f + kMargin; };
    // The depth is tested too, since a point behind the camera can still give x and y within the
    // screen.
    return at.z > 0.0f && isInside(share.x) && isInside(share.y);
}

void MoveAnimal(const ZARN_MpLab& lab, TMon& monster, float dt) {
    constexpr float kRuns = 2.6f;  // metres a second
    constexpr float kWalks = 0.25f;
    constexpr float kTurn = 540.0f;  // degrees a second
    const float speed = monster.pace;
    // While an action runs, the gait must not replace its clip.
    if (monster.act == 0) {
        TttPlay(monster, speed > kRuns ? "RUN" : speed > kWalks ? "WALK" : "IDLE");
    }
    monster.host->SetPosition(lab.scene.P2(monster.vis));
    monster.holder->SetLocalPosition(lab.scene.G(monster.vis));
    // At most 9 degrees in a frame of 1/60 second; a half turn takes a third of a second.
    monster.holder->SetLocalRotation(
        RotateTowards(monster.holder->LocalRotation(), WayOf(monster), kTurn * dt));
    // Outside the view only the clip stands still. Place and direction were already updated, so
    // the animal is right when it comes back.
    if (IsInView(lab, monster)) {
        monster.g.Evaluate(dt);
    }
}

// ---- A soldier

void BuildSoldier(const ZARN_MpLab& lab, TMon& monster) {
    constexpr float kTroopScale = 0.95f;
    const Rank& rank = RankOf(monster);
    // The rank's troop goes before the kind's.
    const std::string_view kind =
        rank.troop.empty() ? LookOfMonster(monster.kind).troop : rank.troop;
    monster.BuildTroop(lab.scene, monster.vis,
                       {.name = "~ttt_mon_" + std::to_string(monster.id),
                        .kind = std::string(kind),
                        .scale = kTroopScale * rank.size});
}

// ---- Both

void TttBuild(const ZARN_MpLab& lab, TMon& monster) {
    if (!BuildAnimal(lab, monster)) {
        BuildSoldier(lab, monster);
    }
    // Made for both sorts of figure. Draw takes its presence as the sign that the monster has been
    // built.
    monster.ring = MpKit::GlowDisc(lab.scene.root, {.name = "tttRing" + std::to_string(monster.id),
                                                    .color = RankOf(monster).color});
}

void PlaceRing(const ZARN_MpLab& lab, const TMon& monster) {
    constexpr float kHeight = 0.04f;
    constexpr float kLeast = 0.35f;  // of the width, without health
    // Health is a share from 0 to 1. An elite at half health gets 1.5 * (0.35 + 0.65 * 0.5), about
    // 1.01 metres, and at zero a small ring is still left.
    const float width = RingWidth(monster) * (kLeast + (1.0f - kLeast) * monster.hp);
    monster.ring->SetLocalPosition(lab.scene.G(monster.vis + kUp * kHeight));
    monster.ring->SetLocalScale({width, width, 1.0f});
}

}  // namespace

float RingWidth(const TMon& monster) {
    return RankOf(monster).ring;
}

// Grows with the figure: 0.3 for a usual monster, 0.39 for an elite, 0.54 for a boss.
float RadiusOf(const TMon& monster) {
    constexpr float kUsualRadius = 0.3f;
    return kUsualRadius * RankOf(monster).size;
}

MpOverheadBars::Bar BarOf(const TMon& monster) {
    constexpr float kOfHeight = 0.8f;  // models stand lower than they are long
    constexpr float kAbove = 0.25f;
    using enum MpOverheadBars::Rank;
    // A usual soldier has 0 here and gets its bar at 1.9 * 0.8 + 0.25 = 1.77; an elite wolf at 0.9
    // * 1.3 * 0.8 + 0.25, about 1.19.
    const float height = LookOfMonster(monster.kind).height;
    return {
        .code = MpTargetCode::kCreature + monster.id,
        .at = monster.vis,
        .up = (height > 0.0f ? height : kTroopHeight) * RankOf(monster).size * kOfHeight + kAbove,
        .health = monster.hp,
        .rank = monster.boss    ? Boss
                : monster.elite ? Elite
                                : Common};
}

void Draw(const ZARN_MpLab& lab, TMon& monster, float dt) {
    constexpr double kDelayMs = 100.0;
    constexpr float kShortestFrame = 0.0001f;
    constexpr float kFollowing = 12.0f;  // a second: one odd picture must not change its gait
    const Vec3 before = monster.vis;
    // Shown 100 ms behind the server's clock, so that there are usually received places on both
    // sides of the moment to walk between.
    monster.vis = WalkOn(before, monster.buf, lab.SrvNow() - kDelayMs, dt);
    // The least frame time keeps the division from failing when dt is 0.
    const float speed = glm::distance(before, monster.vis) / std::max(dt, kShortestFrame);
    monster.pace = Lerp(monster.pace, speed, ClosingShare(kFollowing, dt));
    // The monster's ring goes with the room's scene, when that is built anew.
    if (!monster.ring) {
        // Clears what the old figure left behind. Without it the old clip's name could make
        // TttPlay skip the new figure's first clip.
        Remove(monster, /*died=*/false);
        TttBuild(lab, monster);
    }
    if (monster.ani) {
        MoveAnimal(lab, monster, dt);
    } else {
        monster.MoveTroop(lab.scene, monster.vis, monster.Facing());
    }
    PlaceRing(lab, monster);
}

void TttAttackAnim(TMon& monster) {
    if (monster.ani) {
        TttPlay(monster, "ATTACK");
    } else {
        monster.Strike();
    }
}

void Mark(const TMon& monster, int status, float seconds) {
    constexpr std::pair<int, int> kSigns[] = {{MpCodes::ST_STUN, Sim::HeroEvent::kStun},
                                              {MpCodes::ST_SLOW, Sim::HeroEvent::kSlow}};
    // Only these two states have a sign; others are ignored, as is a monster without a host.
    const auto* sign = std::ranges::find(kSigns, status, &std::pair<int, int>::first);
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(monster.host);
    if (sign != std::end(kSigns) && host) {
        const float height = LookOfMonster(monster.kind).height;
        // Fits the sign to the figure: a usual tiger takes 1.05 / 1.9, about 0.55 of a character's
        // height, and a soldier all of it.
        host->height = ZARN_Vfx::CharH() * RankOf(monster).size *
                       (height > 0.0f ? height / kTroopHeight : 1.0f);
        Combat::WearSign(sign->second, host, seconds);
    }
}

void Remove(TMon& monster, bool died) {
    monster.RemoveTroop(died);
    // Pointers, so that the monster's own handles are emptied and not copies of them. An empty
    // ring makes the next Draw build anew.
    for (Handle<Node>* node : {&monster.holder, &monster.ring}) {
        Destroy(*node);
        *node = {};
    }
    monster.g = {};
    monster.ani = {};
    monster.clip.clear();
}

}  // namespace MonsterFigures

}  // namespace Orvessa::Keepwright
