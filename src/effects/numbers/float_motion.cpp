/*
 * Works out where a floating number is, how large and how opaque, from its age and its motion's
 * constants, so it can be placed anew on each frame. The slots do keep state: the burst on each
 * target, and the last slot handed out. A main number must therefore take its slot before the
 * element's number beside it asks for that slot.
 */
#include "effects/numbers/float_motion.hpp"

#include <cmath>
#include <unordered_map>

#include "effects/blocks/easing.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShakeSeconds = 0.14f;
constexpr Vec2 kShakeRate{95, 80};  // radians a second

constexpr float kBurstGap = 0.8f;
constexpr float kCompanySeconds = 1.5f;
constexpr std::size_t kMostKeys = 256;

struct Slots {
    int n = 0;  ///< numbers in this burst
    float last = 0;
};

std::unordered_map<std::int64_t, Slots> slots;
Vec2 lastMainSlot{0};
std::int64_t lastMainKey = 0;
// Far enough back that no element's number finds a main one at time 0.
float lastMainT = -9;

}  // namespace

Vec2 FloatMotion::TravelAt(float age) const {
    const float eased = quart ? VfxEasing::OutQuart(age / tRise) : VfxEasing::OutCubic(age / tRise);
    Vec2 travel = Vec2(drift, rise) * eased;
    if (shake > 0 && age < kShakeSeconds) {
        const Vec2 swing{std::sin(kShakeRate.x * age), 0.5f * std::cos(kShakeRate.y * age)};
        travel += swing * shake * (1 - age / kShakeSeconds);
    }
    return travel;
}

float FloatMotion::ScaleAt(float age) const {
    if (age < tPeak) {
        return Lerp(s0, sPeak, VfxEasing::OutCubic(age / tPeak));
    }
    // The floor avoids a division by zero when peak and settling fall together, as they do at
    // their defaults.
    return SmoothStep(sPeak, 1, (age - tPeak) / std::max(tSettle - tPeak, 0.001f));
}

float FloatMotion::AlphaAt(float age) const {
    return Clamp01((life - age) / fade);
}

std::int64_t FloatSlots::KeyOf(Vec3 at, Handle<Node> follow) {
    if (follow) {
        return static_cast<std::int64_t>(follow.Id());
    }
    const auto cell = [](float value) -> std::uint64_t {
        // Cut to 32 bits, or the sign bits of a negative y would overwrite the x half: -0.4 gives
        // cell -1, kept as 0xFFFFFFFF.
        return static_cast<std::uint32_t>(RoundToInt(2 * value));
    };
    return static_cast<std::int64_t>(cell(at.x) << 32 | cell(at.y));
}

int FloatSlots::NextSlot(std::int64_t key) {
    Slots& burst = slots[key];
    if (Time::Now() - burst.last > kBurstGap) {
        burst.n = 0;
    }
    const int index = burst.n % Count(SLOT);
    SlotRecycles += burst.n >= Count(SLOT) ? 1 : 0;
    ++SlotUses;
    burst = {.n = burst.n + 1, .last = Time::Now()};
    // Clearing ends every burst and leaves `burst` dangling, so nothing below may use it.
    if (slots.size() > kMostKeys) {
        slots.clear();
    }
    lastMainSlot = SLOT[index];
    lastMainKey = key;
    lastMainT = Time::Now();
    return index;
}

Vec2 FloatSlots::LastMainSlot(Vec3 at, Handle<Node> follow) {
    const bool sameTarget = follow || KeyOf(at, follow) == lastMainKey;
    return sameTarget && Time::Now() - lastMainT < kCompanySeconds ? lastMainSlot : Vec2(0);
}

}  // namespace Orvessa::Keepwright
