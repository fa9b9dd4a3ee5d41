/*
 * Computes the town's wind each frame and raises flags that turn with it. TickWind sets the shared
 * wind from time, fire and weather and passes the flags' motion to the shaders; SwayAmp and
 * Flags::Turn read it afterwards. BuildFlags raises a flag on halls and military buildings through
 * Raise, which paints, scales and plants it and notes which way its cloth points at rest. Turn
 * needs that heading to swing the cloth downwind.
 */
#include "home/ambient/wind.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/assets/properties.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life.hpp"
#include "home/ambient/town_space.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Wind

namespace {

/// How far flags stray, how fast they flutter, and how level they stream.
Vec4 FlagMotion(float strength) {
    // A strength of 1 gives 0.08, 5.8 and 0.7. The third value reaches its limit of 1 at a
    // strength of about 1.67.
    return {0.035f + 0.045f * strength, 3.2f + 2.6f * strength, Clamp01(0.25f + 0.45f * strength),
            0};
}

/// The factor that the running weather puts on the wind.
float WeatherMul() {
    if (!worldWeather.Active) {
        return 1;
    }
    switch (worldWeather.Now) {
        case WeatherKind::RAIN:
            return 2.1f;
        case WeatherKind::DUSK:
            return 0.9f;
        case WeatherKind::NIGHT:
            return 0.75f;
        case WeatherKind::SNOW:
            return 1.4f;
        case WeatherKind::CLEAR:
        case WeatherKind::MORNING:
            break;
    }
    return 1;
}

}  // namespace

Wind Wind::At(float seconds, Vec2 base, float weather) {
    // Two slow waves of different periods, about 370 s and 146 s, so the swing does not visibly
    // repeat. It stays within 33 degrees of the base direction.
    const float swing =
        kDegToRad * (24 * std::sin(0.017f * seconds) + 9 * std::sin(0.043f * seconds + 1.3f));
    const float cosine = std::cos(swing);
    const float sine = std::sin(swing);
    // The waves add up to at most 0.6 either way, so the gust lies between 0.4 and 1.6 and the
    // clamp only cuts the lulls. Weather multiplies after the clamp, so rain can reach 3.36.
    const float gust = 1 + 0.32f * std::sin(0.23f * seconds) +
                       0.18f * std::sin(0.61f * seconds + 1) + 0.1f * std::sin(1.7f * seconds);
    return {.WindDir = {cosine * base.x - sine * base.y, sine * base.x + cosine * base.y},
            .Strength = Clamp(gust, 0.5f, 1.6f) * weather};
}

Vec2 FireWindOr(Vec2 calm) {
    const Vec3 blowing = ZARN_BuildingBurn::Wind();
    const Vec2 level(blowing.x, blowing.z);
    // A fire's wind counts once its level part is at least 0.01 long. Below that the calm
    // direction is used, which also avoids normalizing a vector of almost no length.
    return Normalized(LengthSquared(level) < 0.0001f ? calm : level);
}

void TickWind() {
    // The calm direction comes from a fresh Wind, not from the current one. At would otherwise
    // turn an already turned direction, and the swing would pile up frame by frame.
    wind = Wind::At(Time::Now(), FireWindOr(Wind().WindDir), WeatherMul());
    ShaderGlobals().SetVector("_W3DFlag", FlagMotion(wind.Strength));
}

float SwayAmp(float base) {
    if (!AmbientLifeOn()) {
        return base;
    }
    // Divides the weather out again, so that the sway follows the gusts alone. A gust of 1 gives
    // 1.6 times the base in rain as well as at night.
    return base * 1.6f * Clamp(wind.Strength / std::max(WeatherMul(), 0.5f), 0.55f, 1.6f);
}

// ---- Flags

namespace {

constexpr float kFullTurn = 2 * kPi;

const Ref<Model>& FlagModel() {
    static Ref<Model> flagSrc;
    // A failed load is tried again at the next call.
    if (!flagSrc) {
        flagSrc = ZARN_Res::Load<Model>("ZARN_LIFE/W_FLAG_A");
    }
    return flagSrc;
}

Ref<Material> ClothMaterial(std::string name, const std::string& picture) {
    const auto cloth = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFlag"), std::move(name));
    cloth->SetMainTexture(Texture::ForSurface(ZARN_Res::Load<Texture>("ZARN_LIFE/" + picture)));
    return cloth;
}

const Ref<Material>& Cloth(bool isRed) {
    // All flags share these two materials, so what differs from flag to flag has to travel in the
    // renderer's colour.
    static const Ref<Material> clothSon = ClothMaterial("LIFE_FLAG_SON", "W_FLAG_SON");
    static const Ref<Material> clothCham = ClothMaterial("LIFE_FLAG_CHAM", "W_FLAG_CHAM");
    return isRed ? clothSon : clothCham;
}

/// As tall as suits the building, and near the corner of its roof.
void Plant(Handle<Node> flag, const Bounds& building, bool isHall) {
    // On a hall 5 m high the flag becomes 3.1 m tall and its foot sits 2.75 m above the building's
    // base.
    const float height = building.Size().y;
    const float share = isHall ? 0.62f : 0.5f;
    const float tall = RendBounds(flag)->Size().y;
    flag->SetLocalScale(flag->LocalScale() * (share * height / std::max(tall, 0.0001f)));

    // Measured again because scaling has moved the foot.
    const float foot = RendBounds(flag)->Min().y;
    const Vec3 corner = building.center + building.extents * Vec3(0.42f, -1, 0.42f);
    const float lift = corner.y + 0.55f * height - foot;
    const Vec3 place = flag->Position();
    // Raised by a difference and not set outright, since the model's origin need not be at its
    // foot.
    flag->SetPosition({corner.x, place.y + lift, corner.z});
}

/// -180 to 180.
float Wrapped(float degrees) {
    // For example, 350 becomes -10.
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
            // Carries the phase as a share of a full turn, from 0 to 1, so that flags do not move
            // in step.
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
    const std::optional<Bounds> building = RendBounds(site.go);
    if (!building) {
        return {};
    }
    const Handle<Node> flag = AddWorldModel(*FlagModel(), "~LIFE_flag", TownSpace::Root());
    HideCoarseLods(flag);
    const float phase = Random::Shared().Range(0.0f, kFullTurn);
    const Handle<Renderer> cloth = Paint(flag, isHall, phase);
    // Without a cloth there is no direction to turn by, so the flag is removed again.
    if (!cloth) {
        HideAndDestroy(flag);
        return {};
    }
    Plant(flag, *building, isHall);
    // From here on the flag goes with its building. The world pose is kept, so the building's
    // scale and rotation do not undo the planting.
    flag->SetParent(site.go, Keep::WorldPose);
    // The direction from the flag's origin to the middle of its cloth, taken before any turning.
    // Turn subtracts its heading from the wind's.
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
        // Types are matched by substring. A site that fits both lists is treated as a hall and
        // gets the taller red flag.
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
    // Flags vanish with their buildings between town builds, and the loop below uses the node
    // unchecked, so empty ones have to go first.
    std::erase_if(flags, [](const Flag& flag) { return !flag.t; });
    for (Flag& flag : flags) {
        // Sways by 6 degrees either way at a strength of 1, by 3 at 2, and by no more than 10 in
        // weak wind.
        const float flutter =
            6 * std::sin(0.9f * Time::Now() + flag.phase) / std::max(wind.Strength, 0.6f);
        const float target = Wrapped(downwind - flag.offset) + flutter;
        // Wrapping the difference takes the short way round: from 170 to -170 is a turn of 20
        // degrees, not -340.
        flag.yaw += share * Wrapped(target - flag.yaw);
        flag.t->SetRotation(Euler(0, flag.yaw, 0) * flag.baseRot);
    }
}

}  // namespace Orvessa::Keepwright
