// A hero of the room, as this client knows it, with its name and its sect.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"
#include "heroes/figure/char_3d.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "realtime/entities/samples.hpp"
#include "sim/rooms/mp_core.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {

/// An entity lives from the first snapshot that lists it to the first that does not.
struct Ent {
    int ent = 0;  ///< its number in the room
    int team = 0;
    int hp = 100;
    int maxHp = 100;
    int fl = 0;   ///< bits of `MpCodes::Flag`
    int act = 0;  ///< what it does, and for how many ticks
    int age = 0;

    std::int64_t acc = 0;  ///< the player's account; 0 for a bot
    std::string name;
    std::string sect;     ///< the code of its model
    bool noCode = false;  ///< the server gave none
    bool bfAi = false;    ///< a bot holds the place of a player who is away
    std::array<std::string, ZarnMpCore::kSlots> skills;

    MpSamples buf;
    Vec3 vis{0.0f};  ///< where it is drawn, and was in the last frame
    Vec3 lastVis{0.0f};
    Vec3 kb{0.0f};    ///< a push that fades
    Vec2 look{0.0f};  ///< where its figure turns its face, along the room's x and z

    std::string bubble;  ///< what it has just said, until that moment of unscaled time
    float bubbleT = 0.0f;

    // ---- In the town's 3D scene

    Handle<Node> host;       ///< carries the figure
    Handle<Node> ringW;      ///< on the ground, in its side's colour
    Handle<ZARN_Char3D> c3;  ///< none while it is down
    std::string c3code;      ///< the sect that it was made for
    bool c3dead = false;     ///< a new figure is due when it stands up

    bool IsDown() const { return (fl & MpCodes::FL_DOWN) != 0; }
};

// A hero's code is that of a model, "NMK". Its first two letters are the sect's family.

std::string SectFamily2(std::string_view code);
/// The sect's name, for a hero without one.
std::string_view SectViName(std::string_view code);
WorldImpact::El ElOf(std::string_view code);
Color ElColor(WorldImpact::El element);

/// The skills that a hero shows when the server names none.
std::array<std::string, ZarnMpCore::kSlots> UsualSkills(std::string_view code);

/// What the hero is called, in rich text. Whoever has no name is called by the sect.
std::string BfName(const Ent& hero);

}  // namespace Orvessa::Keepwright
