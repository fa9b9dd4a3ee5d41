// The hero as it is posed for a picture.
#pragma once

#include <span>

#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// A side from which the hero is pictured.
struct HeroView {
    const char* name;
    Vec2 direction;  ///< that the hero faces on the screen
};

/// The sides that show an attack, from its front to its back.
inline constexpr HeroView kAttackViews[] = {{"front", {0.3f, -1}},
                                            {"3q_front", {1, -0.6f}},
                                            {"side", {1, 0}},
                                            {"3q_back", {0.8f, 0.8f}},
                                            {"back", {-0.3f, 1}}};
/// Those that show how the hero carries itself.
inline constexpr auto kPoseViews = std::span(kAttackViews).first<4>();
/// Those that show a skill's clip.
inline constexpr auto kClipViews = std::span(kAttackViews).subspan<1, 3>();

/// When the figure's normal attack lands, in seconds from its start.
float BlowTime(const ZARN_Char3D& figure);

/// Plays a fixed skill's clip at the empty ground that lies in that direction of the screen, so
/// many metres away.
void PlayAtGround(ZARN_Char3D& figure, int skill, Vec2 direction, float metres = 2.5f);

/// How many attacks and fixed skills have come to their contact, since the program began.
int ContactsShown();

}  // namespace Orvessa::Keepwright
