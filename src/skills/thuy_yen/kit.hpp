// What the sect's effects share.
#pragma once

#include <functional>

#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Color kFrost{0.7f, 0.92f, 1};
inline constexpr Color kPetal{1, 0.95f, 0.98f};

/// A flare of frost.
void TyBurst(Seq& fx, Vec3 at, float size, Color color = kFrost);

struct SlashLook {
    float size = 0;
    float rot = 0;
    Color color = kFrost;
    float life = 0;
};
/// A crescent of ice that cuts the air.
void TySlash(Seq& fx, Vec3 at, const SlashLook& look);

struct FrozenPatch {
    Sizes size = 0;
    float life = 0;
    float alpha = 0.32f;
};
void Freeze(Seq& fx, Vec3 at, const FrozenPatch& patch);

/// The numbers of those marks, from 0, that something has passed in this frame. They lie evenly
/// along its way, of which `front` gives the share that it has behind it at a time.
std::ranges::iota_view<int, int> Passed(const Seq& fx, int marks,
                                        const std::function<float(float time)>& front);

}  // namespace Orvessa::Keepwright::Skills
