// Which of the city's buildings a fire or a splash of water reaches.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

using Burn = ZARN_BuildingBurn;

// Asked only after a miss, so successful hits don't use it up.
LogQuota igLogs(6);

/// Over the ground, from the point to the building's middle.
Vec3 OffsetTo(const Live& live, Vec3 point) {
    // Height is dropped, so a point high above a building is as near as one on the ground below
    // it.
    return ProjectOnPlane(ZARN_W3DCity::Current().FootCenter(live) - point, kUp);
}

// Treats the building as a circle about its middle. A foot of 3 by 2 cells at 2 metres a cell is
// reached within 3 metres plus the radius, whichever side the point is on.
bool Reaches(const Live& live, Vec3 point, float radius) {
    return Length(OffsetTo(live, point)) <=
           ZARN_W3DCity::MPC() * live.s.foot.LongSide() / 2 + radius;
}

// At least one cell, so that an empty foot doesn't give a span of zero.
float SpanOf(const Live& live) {
    return ZARN_W3DCity::MPC() * std::max(live.s.foot.ShortSide(), 1);
}

bool StandsInBattle(const Live& live) {
    return live.go && live.s.simIndex >= 0 && live.s.Alive();
}

// A building already alight doesn't count, so hitting it again is a miss for IgniteNear. The model
// is checked first, as the burn is looked up by it.
bool CanCatch(const Live& live) {
    return StandsInBattle(live) && Burn::FuelOf(live.s.type) != Burn::Fuel::NONE &&
           !Burn::Of(live.go).lit;
}

// The pointer leads into the city's own list and holds only until that list changes.
const Live* LiveOf(Handle<Node> model) {
    const std::vector<Live>& lives = ZARN_W3DCity::Current().lives;
    const auto found = std::ranges::find(lives, model, &Live::go);
    return found != lives.end() ? &*found : nullptr;
}

// Looks at every building with a model, even one that can't burn, so the line shows what was
// really there.
void LogMiss(const City& city, Vec3 point, float radius) {
    const Live* nearest = nullptr;
    for (const Live& live : city.lives) {
        if (live.go &&
            (!nearest || Length(OffsetTo(live, point)) < Length(OffsetTo(*nearest, point)))) {
            nearest = &live;
        }
    }
    const std::string described =
        nearest ? fmt::format("{} sim#{} hp {} tai {}", nearest->s.type, nearest->s.simIndex,
                              Format::Number(nearest->s.Hp01(), "0.00"),
                              Format::Vector(city.FootCenter(*nearest), "0.0"))
                : "-";
    Log::Info("[BURN] khong cham nha nao tai {} r={} | gan nhat {} | {} cong trinh",
              Format::Vector(point, "0.0"), Format::Number(radius, "0.00"), described,
              city.lives.size());
}

}  // namespace

// Lights all that it reaches, not just the nearest. The first wooden building above three quarters
// of its health also takes the focus, if none is set.
bool ZARN_W3DCity::IgniteNear(Vec3 point, float radius) {
    constexpr float kFocusHealth = 0.75f;
    bool caught = false;
    for (const Live& live : Current().lives) {
        if (CanCatch(live) && Reaches(live, point, radius)) {
            caught = true;
            Burn::Of(live.go).lit = true;
            if (!Burn::HasFocus && live.s.Hp01() > kFocusHealth && Burn::IsWood(live.s.type)) {
                Burn::HasFocus = true;
                Burn::Focus3 = Current().FootCenter(live);
                Burn::FocusT = Time::Now();
            }
        }
    }
    if (!caught && igLogs.Take()) {
        LogMiss(Current(), point, radius);
    }
    return caught;
}

// Lights one building at most, and returns whether it found one.
bool ZARN_W3DCity::IgniteNeighbor(Vec3 from, float radius, Vec3 wind) {
    constexpr float kSameBuilding = 0.01f;
    // In a near calm the direction is zero, which leaves distance alone to decide.
    const Vec3 downwind = LengthSquared(wind) > 1e-6f ? Normalized(wind) : Vec3(0.0f);
    Handle<Node> best;
    float bestScore = std::numeric_limits<float>::lowest();
    for (const Live& live : Current().lives) {
        const Vec3 offset = OffsetTo(live, from);
        const float distance = Length(offset);
        // Passes over the burning building itself, and also guards the division by distance below.
        if (distance < kSameBuilding || distance > radius || !CanCatch(live)) {
            continue;
        }
        // With radius 10, a building straight downwind at 8 scores 0.2 and beats one across the
        // wind at 3, which scores -0.3. Negative scores still count, so fire can creep upwind when
        // nothing better is near.
        const float score = Dot(downwind, offset / distance) - distance / radius;
        if (score > bestScore) {
            bestScore = score;
            best = live.go;
        }
    }
    if (best) {
        Burn::Of(best).lit = true;
    }
    return bool(best);
}

// Needs only a model, so fallen buildings are doused too.
int ZARN_W3DCity::DouseNear(Vec3 point, float radius) {
    int doused = 0;
    for (const Live& live : Current().lives) {
        if (live.go && Reaches(live, point, radius)) {
            doused += Burn::Douse(live.go, Current().FootCenter(live), SpanOf(live));
        }
    }
    return doused;
}

// Includes buildings already alight, unlike CanCatch.
std::vector<Handle<Node>> ZARN_W3DCity::TestBurnables() {
    std::vector<Handle<Node>> models;
    for (const Live& live : Current().lives) {
        if (StandsInBattle(live) && Burn::IsWood(live.s.type)) {
            models.push_back(live.go);
        }
    }
    return models;
}

Vec3 ZARN_W3DCity::TestCenter(Handle<Node> model) {
    const Live* live = LiveOf(model);
    return live ? Current().FootCenter(*live) : Vec3(0.0f);
}

// A model that isn't in the list gets a span of 1, so a caller can still divide by it.
float ZARN_W3DCity::TestSpan(Handle<Node> model) {
    const Live* live = LiveOf(model);
    return live ? SpanOf(*live) : 1;
}

}  // namespace Orvessa::Keepwright
