#include "content/generator/heroes/modular.hpp"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/motion.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/weapons.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

// ---- The charged slash

constexpr Timing kTiming{.length = AtFrame(41), .strike = AtFrame(23)};
constexpr float kCutBegins = AtFrame(18);

// Degrees to the hero's right at which the blade points.
constexpr float kDrawnBack = 135;
constexpr float kCutThrough = -80;

/// The sabre straight out from the body. It is level: the camera, which looks down, would see a
/// slanted cut edge-on from some side.
Pose Reaching(Pose pose, float yaw) {
    constexpr glm::vec3 kPivot{0.06f, 0.72f, 0.05f};
    constexpr float kReach = 0.23f;
    constexpr float kChestShare = 0.45f;
    pose.body = {};
    pose.chest = {.yaw = yaw * kChestShare, .pitch = 6};
    pose.right = {.at = kPivot + Turn{.yaw = yaw}.Rotation() * glm::vec3(0, 0, kReach),
                  .yaw = yaw,
                  .pitch = 87,
                  .twist = -90};
    return pose;
}

/// Holds the sabre high while it gathers light, and then cuts half a circle. The game makes the
/// wave from the tip's path between frame 18 and its fastest moment, so this clip draws the wave.
Motion CrescentCut(const Pose& rest) {
    const Move& slash = Moves::kSlash;
    Pose raised = slash.windUp;
    raised.right = {.at = {0.33f, 0.86f, 0}, .yaw = 110, .pitch = 14, .twist = -45};
    Pose gathered = raised;
    gathered.shift.y -= 0.04f;
    gathered.right.pitch = 4;
    Pose spent = slash.follow;
    spent.right.yaw = -100;
    const Motion keyed = Keyed(kTiming, {{0, rest},
                                         {AtFrame(7), raised},
                                         {AtFrame(15), gathered},
                                         {kCutBegins, Reaching(slash.windUp, kDrawnBack)},
                                         {kTiming.strike, Reaching(slash.strike, kCutThrough)},
                                         {AtFrame(26), spent, Ease::Slowing},
                                         {AtFrame(30), spent},
                                         {kTiming.length, rest}});
    // Between two keys a hand goes straight, and this one must go round.
    const auto at = [keyed](float seconds) {
        constexpr float kAcceleration = 1.35f;
        if (seconds <= kCutBegins || seconds >= kTiming.strike) {
            return keyed.at(seconds);
        }
        const float cut = std::pow(InverseLerp(kCutBegins, kTiming.strike, seconds), kAcceleration);
        return Reaching(keyed.at(seconds), Lerp(kDrawnBack, kCutThrough, cut));
    };
    return {.timing = kTiming, .at = at};
}

using Json = nlohmann::ordered_json;

constexpr const char* kTexture = "ZARN_3D/MODULAR/SHAOLIN_MODULAR_basecolor";
constexpr const char* kPlainSabre = "WEAPON_DAI_DAO";
constexpr const char* kFineSabre = "EQ_WPN_007";
constexpr const char* kBronzeSabre = "EQ_WPN_008";
constexpr const char* kBlueSabre = "EQ_WPN_010";
constexpr const char* kTopSabre = "EQ_WPN_T01";
/// The game measures a blade, for the slash of an enhanced weapon, only on a mesh named so.
constexpr const char* kBladeLine = "WEAPON_SPEAR_LINE";
/// The strides that the game assumes, in model units.
constexpr float kWalkStride = 1.587f;
constexpr float kRunStride = 1.813f;
constexpr Timing kFixedSkill{.length = AtFrame(33), .strike = AtFrame(16)};
constexpr Timing kCoreAttack{.length = AtFrame(33), .strike = AtFrame(17)};

constexpr std::pair<const char*, glm::vec3> kMarkers[] = {{"MARK_ROOT", {0, -0.1f, 0}},
                                                          {"MARK_MID", {0, 0.37f, 0.015f}},
                                                          {"MARK_EDGE", {0, 0.5f, 0.085f}},
                                                          {"MARK_TIP", {0, 0.66f, -0.075f}}};

/// A piece of gear: the slot's key, the level that shows it, and what it is.
struct GearPart {
    std::string key;
    int level = 0;
    std::string node;
    std::vector<Piece> worn;
    Weapon held;
};

/// Cuirass and skirt, with more pieces from better smiths.
std::vector<Piece> Armour(const Finish& plates, const Finish& rim, std::vector<Piece> more = {}) {
    std::vector<Piece> pieces = {{Cuirass, plates, rim}, {Tassets, plates, rim}};
    pieces.insert(pieces.end(), more.begin(), more.end());
    return pieces;
}

std::vector<GearPart> GearParts() {
    return {
        {"a", 11, "EQ_BODY_011", Armour(kLeather, kBrass)},
        {"a", 12, "EQ_BODY_012", Armour(kSilver, kDarkIron, {{Pauldrons, kDarkIron, kSilver}})},
        {"a", 13, "EQ_BODY_013", Armour(kBluedSteel, kSilver, {{Pauldrons, kBluedSteel, kSilver}})},
        {"a", 14, "EQ_BODY_014",
         Armour(kGold, kRed, {{Pauldrons, kGold, kRed}, {Cape, kRed, kWine}})},
        {"a", 15, "EQ_BODY_015",
         Armour(kPurple, kSilver, {{Pauldrons, kPurple, kSilver}, {Cape, kNavy, kPurple}})},
        {"a", 16, "EQ_BODY_016",
         Armour(kRed, kGold, {{Pauldrons, kRed, kGold}, {Cape, kGold, kRed}})},
        {"h", 11, "EQ_HEAD_011", {{Headband, kWine, kBrass}}},
        {"h", 12, "EQ_HEAD_012", {{Headband, kDarkIron, kSilver}}},
        {"h", 13, "EQ_HEAD_013", {{Headband, kBlue, kSilver}}},
        {"h", 14, "EQ_HEAD_014", {{Headband, kRed, kGold}, {Crown, kGold, kRed}}},
        {"h", 15, "EQ_HEAD_015", {{Headband, kPurple, kSilver}, {Crown, kSilver, kPurple}}},
        {"h", 16, "EQ_HEAD_016", {{Headband, kGold, kRed}, {Crown, kRed, kGold}}},
        {.key = "w", .level = 7, .node = kFineSabre, .held = {GreatSabre, kSilver, kBrass}},
        {.key = "w", .level = 8, .node = kBronzeSabre, .held = {GreatSabre, kBrass, kUmber}},
        {.key = "w", .level = 10, .node = kBlueSabre, .held = {GreatSabre, kIce, kNavy}},
        {.key = "w", .level = 11, .node = kTopSabre, .held = {GreatSabre, kGold, kRed}},
    };
}

/// The left hand upright before the breast, and the head bowed.
Pose Seal(Pose pose) {
    pose.chest.pitch = 6;
    pose.head.pitch = 14;
    pose.left = {.at = {-0.01f, 0.68f, 0.18f}, .pitch = -20};
    return pose;
}

/// Raises the sabre and looks along it, then over the other shoulder. It keeps close to the body,
/// since the gear screen frames all of it and a wide flourish would make the hero small.
Motion InspectBlade(const Pose& rest) {
    Pose raised = rest;
    raised.right = {.at = {0.2f, 0.5f, 0.2f}, .yaw = 60, .pitch = 22, .twist = 110};
    raised.chest.yaw = 10;
    raised.head = {.yaw = 32, .pitch = -6};
    Pose turned = raised;
    turned.right.twist = 40;
    Pose wary = rest;
    wary.head.yaw = -30;
    return Keyed({.length = 2.5f},
                 {{0, rest}, {0.5f, raised}, {1.3f, turned}, {1.9f, wary}, {2.5f, rest}});
}

std::vector<Clip> Clips() {
    using namespace Moves;
    const Stance& stance = Stances::kBlade;
    const Pose seal = Seal(stance.pose);
    const Motion bow =
        Keyed({.length = 2}, {{0, stance.pose}, {0.5f, seal}, {1.4f, seal}, {2, stance.pose}});
    const Motion chop = Blow(stance, kChop, kCoreAttack);
    // The guard is frames 46 to 72 of attack A.
    const Motion slashAndGuard = Then(
        Blow(stance, kSlash, {.length = AtFrame(46), .strike = kCoreAttack.strike}), Idle(stance));
    return {
        // Before "IDLE": of two names that end so, the battle takes the later.
        Perform("CS_IDLE", Idle(stance, 4)),
        Perform("CS_VAR", InspectBlade(stance.pose)),
        Perform("CS_SETTLE", bow),
        Perform("IDLE", Idle(stance)),
        Perform("WALK", Walk(Stances::kMarch, kWalkStride)),
        Perform("RUN", Run(Stances::kCharge, kRunStride)),
        Perform("ATTACK", chop),
        Perform("ATTACK_A", slashAndGuard),
        Perform("ATTACK_B", Blow(stance, kBackhand, kCoreAttack)),
        Perform("ATTACK_C", chop),
        Perform("SK_A", Blow(stance, kLeap, kFixedSkill)),
        Perform("SK_B", Blow(stance, kSlash, kFixedSkill)),
        Perform("SK_C", Blow(stance, kWhirl, kFixedSkill)),
        Perform("SK24", CrescentCut(stance.pose)),
        Perform("SK26BASE", Idle(Stances::kMarch, 6)),
        Perform("SK26SEAL", bow),
    };
}

/// The aura of an enhanced weapon goes only on meshes named "WEAPON...", so a sabre that is gear
/// has a core of such a name.
std::string CoreOf(const GearPart& sabre) {
    return kPlainSabre + sabre.node.substr(sabre.node.rfind('_'));
}

/// Just below the surface of a mesh with smooth normals.
Mesh Sunk(Mesh mesh) {
    constexpr float kDepth = 0.001f;
    for (SubMesh& part : mesh.subMeshes) {
        for (Vertex& vertex : part.vertices) {
            vertex.position -= kDepth * vertex.normal;
        }
    }
    return mesh;
}

/// As long as the sabre, and too thin to be seen.
Mesh BladeLine() {
    const Mesh sabre = Weapon{GreatSabre}.Made();
    const Vertex corners[] = {{.position = {0, sabre.Bounds().low.y, 0}},
                              {.position = {0, sabre.Bounds().high.y, 0}},
                              {.position = {0, 0, 0.0001f}}};
    Mesh line;
    line.For(sabre.subMeshes.front().material).AddPolygon(corners);
    return line;
}

Model ModularModel() {
    const Figure figure = ModularFigure();
    Model model = Rigged(Humanoid());
    AddSkin(model, "BASE_BODY", figure.body);
    const int pivot = AddGrip(model, "WEAPON_PIVOT", RightHand);
    const int sabre = model.Add({.name = kPlainSabre,
                                 .parent = pivot,
                                 .mesh = ForGame(Weapon{GreatSabre, kAsh, kDarkIron}.Made())});
    for (const auto& [name, at] : kMarkers) {
        model.Add({.name = name, .parent = sabre, .placement = {.at = at}});
    }
    model.Add({.name = kBladeLine, .parent = pivot, .mesh = ForGame(BladeLine())});
    for (const GearPart& part : GearParts()) {
        if (!part.held.draw) {
            AddSkin(model, part.node, Dress(part.worn, Detail::Hero));
            continue;
        }
        Mesh held = part.held.Made();
        model.Add({.name = part.node, .parent = pivot, .mesh = ForGame(held)});
        // An aura's shader pushes it out along its normals, which must not tear it.
        SmoothNormals(held);
        model.Add({.name = CoreOf(part), .parent = pivot, .mesh = ForGame(Sunk(held))});
        if (part.node == kTopSabre) {
            model.Add({.name = part.node + "_AURA", .parent = pivot, .mesh = ForGame(held)});
        }
    }
    AddClips(model, figure.clips);
    return model;
}

Json Slot(const char* name, const std::string& key) {
    Json slot = {{"slot", name}, {"key", key}, {"unbuilt", "nearest_lower"}};
    for (const GearPart& part : GearParts()) {
        if (part.key == key) {
            std::string asset = part.node;
            std::ranges::replace(asset, '_', '-');
            std::vector<std::string> show = {part.node};
            if (part.held.draw) {
                show.push_back(CoreOf(part));
            }
            slot["rows"].push_back({{"row", part.level}, {"show", show}, {"asset", asset}});
        }
    }
    return slot;
}

/// Plain steel, until a skill charges it.
Json DormantEnergy(const char* sabre) {
    return {{"part", sabre},           {"tier", "DORMANT"}, {"mat", "STEEL"},
            {"mask", kTexture},        {"ready", 0},        {"boost", 2.6},
            {"metallic", 0.3},         {"gloss", 0.55},     {"color", {1, 0.55, 0.06}},
            {"hot", {0.8, 0.55, 0.15}}};
}

Json TopSabreEnergy() {
    return {{"part", kTopSabre},
            {"tier", "TOP_SIGNATURE"},
            {"mat", "STEEL"},
            {"mask", kTexture},
            {"aura", 1},
            {"idle", 0.15},
            {"flow", 0.5},
            {"lightRange", 1.6},
            {"lightIdle", 0.3},
            {"lightCombat", 0.9},
            {"motesIdle", 2},
            {"motesCombat", 8},
            {"color", {1, 0.72, 0.2}},
            {"hot", {1, 0.95, 0.75}},
            {"auraColor", {1, 0.66, 0.18}}};
}

Json Appearance() {
    Json weapon = Slot("weapon", "w");
    weapon["unbuilt"] = "fixed";
    weapon["baseShow"] = {kPlainSabre};
    weapon["unbuiltShow"] = {kPlainSabre};
    std::vector<std::string> parts = {"BASE_BODY=CLOTH", std::string(kPlainSabre) + "=STEEL"};
    for (const GearPart& part : GearParts()) {
        parts.push_back(part.node + (part.held.draw ? "=STEEL" : "=CLOTH"));
        if (part.held.draw) {
            parts.push_back(CoreOf(part) + "=STEEL");
        }
    }
    return {{"version", "MODULAR_V1"},
            {"baseId", "SHAOLIN"},
            {"bodyProfile", "MALE"},
            {"materials",
             {{{"name", "CLOTH"}, {"basecolor", kTexture}},
              {{"name", "STEEL"}, {"basecolor", kTexture}, {"gloss", 0.55}}}},
            {"parts", parts},
            {"always", {"BASE_BODY"}},
            {"slots", {Slot("armor", "a"), Slot("helm", "h"), weapon}},
            {"energy",
             {DormantEnergy(kPlainSabre), DormantEnergy(kFineSabre), DormantEnergy(kBronzeSabre),
              DormantEnergy(kBlueSabre), TopSabreEnergy()}},
            {"presentation",
             {{"idleClip", "CS_IDLE"}, {"varClip", "CS_VAR"}, {"settleClip", "CS_SETTLE"}}}};
}

/// The game lifts a hero's corpse once it is down. The clip sinks as much, or it would float.
Clip HeroDeath() {
    constexpr float kLift = 0.1f / 1.7115f;
    constexpr float kLiftFrom = 1.3f;
    constexpr float kLiftUntil = 1.8f;
    const auto at = [fall = Death(Stances::kBlade)](float seconds) {
        Posture posture = Solve(fall.at(seconds));
        for (Transform& joint : posture) {
            joint.at.y -= kLift * InverseLerp(kLiftFrom, kLiftUntil, seconds);
        }
        return posture;
    };
    return {.name = "DEATH", .timing = {.length = AtFrame(46)}, .at = at};
}

/// It also lays the weapon back into the fist, however the game has turned it.
void WriteClipAlone(Output& output, const Clip& clip) {
    Model model = Rigged(Humanoid());
    AddGrip(model, "WEAPON_PIVOT", RightHand);
    AddGrip(model, "WEAPON_SPEAR", RightHand);
    AddClips(model, {clip});
    output.Write("ZARN_3D/QUORIL_NATIVE_" + clip.name + ".glb", ToGlb(model));
}

}  // namespace

Figure ModularFigure() {
    const Outfit habit{.coat = kOrange,
                       .trim = kYellow,
                       .sash = kWine,
                       .trousers = kUmber,
                       .pieces = {{Ordination, kWine}, {Beads, kUmber, kRed}}};
    return {.body = Dress(habit, Detail::Hero),
            .rightWeapon = Weapon{GreatSabre}.Made(),
            .clips = Clips()};
}

void WriteModularHero(Output& output) {
    output.Write("ZARN_3D/SHAOLIN_MODULAR.glb", ToGlb(ModularModel()));
    output.WriteText("ZARN_3D/MODULAR/SHAOLIN_MODULAR_APPEARANCE.json", Appearance().dump(2));
    WriteWhiteTexture(output, kTexture);
    WriteClipAlone(output, Perform("MXDOWN", Blow(Stances::kBlade, Moves::kChop, kCoreAttack)));
    WriteClipAlone(output, HeroDeath());
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
