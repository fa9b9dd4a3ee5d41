// The views of the guild war's screen. Each draws the held state into the page's root.
#pragma once

#include "data/guild_war_state.hpp"
#include "engine/math/color.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/node.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {
namespace GuildWarColors {

inline constexpr Color INK{0.93f, 0.89f, 0.80f, 1};
inline constexpr Color DIM{0.62f, 0.58f, 0.52f, 1};
inline constexpr Color OK{0.55f, 0.85f, 0.45f, 1};
inline constexpr Color NO{0.95f, 0.45f, 0.35f, 1};
inline constexpr Color US{0.40f, 0.70f, 0.95f, 1};
inline constexpr Color THEM{0.94f, 0.44f, 0.33f, 1};

}  // namespace GuildWarColors

namespace GuildWarViews {

/// The members, of whom a leader picks the team.
void RenderRoster(Handle<Node> root);
void RenderBoss(Handle<Node> root);
/// The score, the bases of both sides, and the details beside them.
void RenderMap(Handle<Node> root);
/// The server's word on the last request. False when it had none.
bool AddMessage(Handle<Node> root, const Edges& edges, float size);

// Where the bases lie on the war's map, in pixels of its content, from the top left.

/// Each side zigzags down its half in two lanes; the enemy's half is the mirror image. The point is
/// where the base stands.
Vec2 SlotPos(int index, bool enemySide);

/// With room for the larger side.
float MapHeight(int allies, int enemies);

}  // namespace GuildWarViews

}  // namespace Orvessa::Keepwright
