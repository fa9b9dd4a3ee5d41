/*
 * Plants flags on the halls and military buildings of the town and keeps them pointing downwind.
 * BuildFlags goes through the city's sites, and for each that qualifies Raise paints a flag, sets
 * it on the roof and hangs it below the building's node. The heading and rotation that Raise
 * measures are what Turn works from each frame. BuildFlags adds to the list without emptying it,
 * so a rebuild needs Clear first, or the buildings get second flags.
 */
#include "home/ambient/flags.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life.hpp"
#include "home/ambient/town_space.hpp"
#include "home/ambient/wind.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFullTurn = 2 * kPi;

const Ref<Model>& FlagModel() {
    static Ref<Model> flagSrc;
    // A load that gave nothing is tried again at the next call, so a missing model is not
    // remembered as such.
    if (!flagSrc) {
        flagSrc = ZARN_Res::Load<Model>("ZARN_LIFE/W_FLAG_A");
    }
    return flagSrc;
}

Ref<Material> ClothMaterial(std::string name, const std::string& picture) {
    const auto cloth = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFlag"), std::move(name));
    cloth->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_LIFE/" + picture));
    return cloth;
}

const Ref<Material>& Cloth(bool isRed) {
    static const Ref<Material> clothSon = ClothMaterial("LIFE_FLAG_SON", "W_FLAG_SON");
    static const Ref<Material> clothCham = ClothMaterial("LIFE_FLAG_CHAM", "W_FLAG_CHAM");
    return isRed ? clothSon : clothCham;
}

/// As tall as suits the building, and near the corner of its roof.
void Plant(Handle<Node> flag, const Bounds& building, bool isHall) {
    const float height = building.Size().y;
    const float share = isHall ? 0.62f : 0.5f;
    const float tall = RendBounds(flag)->Size().y;
    // A hall 10 high gets a flag 6.2 tall, a barracks of that height one of 5. The floor under
    // `tall` prevents a division by zero for a flat model.
    flag->SetLocalScale(flag->LocalScale() * (share * height / std::max(tall, 0.0001f)));

    // Measured anew, since scaling has moved the foot. The lift puts it 0.55 of the height above
    // the building's underside: 5.5 up for a height of 10, so that a hall's flag ends at 11.7.
    const float foot = RendBounds(flag)->Min().y;
    const Vec3 corner = building.center + building.extents * Vec3(0.42f, -1, 0.42f);
    const float lift = corner.y + 0.55f * height - foot;
    const Vec3 place = flag->Position();
    flag->SetPosition({corner.x, place.y + lift, corner.z});
}

/// -180 to 180.
float Wrapped(float degrees) {
    // 350 gives -10, and 190 gives -170.
    return std::remainder(degrees, 360.0f);
}

}  // namespace

Handle<Renderer> Flags::Paint(Handle<Node> flag, bool isRed, float phase) {
    static const Ref<Material> poleM = WorldMaterial("LIFE_FLAG_POLE", "", {0.26f, 0.17f, 0.1f});
    static const Ref<Material> tipM = WorldMaterial("LIFE_FLAG_TIP", "", {0.78f, 0.58f, 0.3f});
    Handle<Renderer> cloth;
    for (const Handle<Renderer>& part : flag->GetAllInTree<Renderer>(Inactive::Include)) {
        const std::string& name = part->GetNode()->Name();
        if (Strings::Contains(name, "CLOTH")) {
            part->SetMaterial(Cloth(isRed));
            // Flags of one colour share a material, so the phase travels in the renderer's own
            // colour, brought from 0 to 2 pi down to 0 to 1.
            part->color.a = phase / kFullTurn;
            cloth = part;
        } else {
            part->SetMaterial(Strings::Contains(name, "TIP") ? tipM : poleM);
        }
    }
    ZARN_W3DShadow::DropShadow(flag);
    return cloth;
}

std::optional<Flags::Flag> Flags::Raise(const Site& site, bool isHall) {
    // Taken before the flag becomes a child of the building, so that the flag cannot count in its
    // height.
    const std::optional<Bounds> building = RendBounds(site.go);
    if (!building) {
        return {};
    }
    const Handle<Node> flag = AddWorldModel(*FlagModel(), "~LIFE_flag", TownSpace::Root());
    const float phase = Random::Shared().Range(0.0f, kFullTurn);
    const Handle<Renderer> cloth = Paint(flag, isHall, phase);
    if (!cloth) {
        HideAndDestroy(flag);
        return {};
    }
    Plant(flag, *building, isHall);
    // Comes after Plant and keeps the world pose, so the building's own scale does not change the
    // size just chosen.
    flag->SetParent(site.go, Keep::WorldPose);
    const Vec3 streams = cloth->WorldBounds().center - flag->Position();
    return Flag{
        .t = flag, .baseRot = flag->Rotation(), .offset = HeadingOf(streams), .phase = phase};
}

void Flags::BuildFlags() {
    if (!FlagModel()) {
        Log::Warning("[LIFE] thieu W_FLAG_A");
        return;
    }
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const bool isHall = IsOfType(site, {"HALL", "VODUONG", "TANGKINH", "CLAN"});
        const bool isMilitary = IsOfType(
            site, {"BARRACK", "ARMYCAMP", "ARCHER", "TOWER", "DONTHU", "CANNON", "MORTOR"});
        if (site.decor || (!isHall && !isMilitary)) {
            continue;
        }
        if (const std::optional<Flag> flag = Raise(site, isHall)) {
            flags.push_back(*flag);
        }
    }
    ZARN_LifeStats::Flags = Count(flags);
    Log::Info("[LIFE] co bay: {}", flags.size());
}

void Flags::Clear() {
    for (const Flag& flag : flags) {
        HideAndDestroy(flag.t);
    }
    flags.clear();
    ZARN_LifeStats::Flags = 0;
}

void Flags::Turn() {
    constexpr float kFollows = 0.9f;  // of the way to the wind, a second
    const float downwind = HeadingOf(wind.WindDir);
    const float share = ClosingShare(kFollows, Time::Delta());
    // Flags that went with their building leave first, because the loop below uses each node
    // unchecked.
    std::erase_if(flags, [](const Flag& flag) { return !flag.t; });
    for (Flag& flag : flags) {
        // Swings 6 degrees to each side at strength 1, and 10 at 0.6 or less: a weak wind lets the
        // flag stray further.
        const float flutter =
            6 * std::sin(0.9f * Time::Now() + flag.phase) / std::max(wind.Strength, 0.6f);
        const float target = Wrapped(downwind - flag.offset) + flutter;
        // Wrapping the difference takes the short way round. From yaw 170 to target -170 it is
        // -340, which becomes 20, so the flag turns on through 180 and not back through 0.
        flag.yaw += share * Wrapped(target - flag.yaw);
        flag.t->SetRotation(Euler(0, flag.yaw, 0) * flag.baseRot);
    }
}

}  // namespace Orvessa::Keepwright
