/*
 * Turns a hit of the hero into an impact in 3D metres and hands it to the scenery hooks. HeroHit
 * maps both points, gets the element through HeroElement and ElementOf, sets force and radius, and
 * ends in Impact, which can also be called directly. Both do nothing unless On. The wetness of the
 * ground is only cleared here, in ResetAll.
 */
#include "world3d/react/world_react.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "services/hooks.hpp"
#include "session/slice_client.hpp"
#include "stage/room.hpp"
#include "world3d/hooks.hpp"
#include "world3d/react/surface.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using El = WorldImpact::El;

constexpr int kImpactsLogged = 30;
constexpr float kSignatureStopSeconds = 0.07f;
constexpr float kLeastStride = 0.01f;

// Metres. Water spreads farther than the other elements.
constexpr float kSkillRadius = 0.8f;
constexpr float kWaterSkillRadius = 1.4f;
constexpr float kWaterAttackRadius = 0.6f;

// This list and the next are indexed by the enumerators' values, so their order must follow the
// enums; a value past the end makes at() throw.
constexpr std::array kElementNames{"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};
constexpr std::array kForceNames{"LIGHT", "MEDIUM", "HEAVY", "SIGNATURE"};

constexpr std::pair<std::string_view, El> kSectElements[] = {
    {"ND", El::DOC},   {"DM", El::DOC}, {"TY", El::BANG},
    {"TYD", El::BANG}, {"CL", El::LOI}, {"NM", El::THUY},
};

}  // namespace

bool ZARN_WorldReact::On() {
    return Flag() && ZARN_World3D::Shown() && !Stage::room.isWar;
}

void ZARN_WorldReact::Impact(const WorldImpact& impact) {
    if (!On()) {
        return;
    }
    ++Impacts;
    const WorldHooks::SceneryCounts scenery = WorldHooks::strikeScenery(impact);
    if (impact.force == Force::SIGNATURE) {
        WorldHooks::hitStop(kSignatureStopSeconds);
    }
    // ResetAll does not set Impacts back, so the limit holds for the whole run.
    if (Impacts <= kImpactsLogged) {
        Log::Info("[WR] impact {} {} src {} | vat the {} decal {}",
                  kElementNames.at(static_cast<std::size_t>(impact.element)),
                  kForceNames.at(static_cast<std::size_t>(impact.force)), impact.source,
                  scenery.objects, scenery.decals);
    }
}

void ZARN_WorldReact::HeroHit(Vec3 target, Vec3 hero, bool skill, float splash) {
    const std::optional<Vec3> at = On() ? ZARN_World3D::To3D(target) : std::nullopt;
    if (!at) {
        return;
    }
    // If the hero's point has no place in 3D, the difference is zero and kForward is used. Height
    // is dropped, so the direction is level.
    const Vec3 stride = ProjectOnPlane(*at - ZARN_World3D::To3D(hero).value_or(*at), kUp);
    WorldImpact impact{.element = HeroElement(),
                       .position = *at,
                       .direction = Length(stride) > kLeastStride ? Normalized(stride) : kForward,
                       .source = skill ? "skill" : "attack"};

    const bool isWater = impact.element == El::THUY;
    if (skill) {
        impact.force = isWater ? Force::HEAVY : Force::MEDIUM;
        // A wide splash beats the least radius: 3 cells of 0.5 metres give 1.5, more than 1.4 or
        // 0.8.
        impact.radius =
            std::max(isWater ? kWaterSkillRadius : kSkillRadius, ZARN_World3D::Mpc() * splash);
    } else if (isWater) {
        impact.radius = kWaterAttackRadius;
    }
    Impact(impact);
}

El ZARN_WorldReact::HeroElement() {
    const std::shared_ptr<const ZarnState> state = ZARN_SliceClient::state;
    return ElementOf(ServicesHooks::heroSectCode(), state ? state->heroElementName : "");
}

El ZARN_WorldReact::ElementOf(std::string_view sectCode, std::string_view elementName) {
    for (const auto& [code, element] : kSectElements) {
        if (code == sectCode) {
            return element;
        }
    }
    // Reached when the sect code is empty or not listed. "Thủy" gives THUY, "Thổ" gives THO and
    // "Mộc" gives DOC, while an empty name falls through to KIM. BANG and LOI come only from a
    // sect.
    if (elementName.starts_with("H")) {
        return El::HOA;
    }
    if (elementName.starts_with("Th")) {
        return Strings::Contains(elementName, "ủ") ? El::THUY : El::THO;
    }
    return elementName.starts_with("M") ? El::DOC : El::KIM;
}

void ZARN_WorldReact::ResetAll() {
    WorldHooks::resetScenery();
    ZARN_RndSurface::Reset();
}

}  // namespace Orvessa::Keepwright
