// What the player of a war means by taps on the map, and by dragging it.
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "engine/math/vectors.hpp"
#include "realtime/war/command/armies.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// What a tap on the map means.
struct WarTap {
    enum Meaning {
        SelectGeneral,
        SelectArmy,
        SendGeneral,
        OpenShop,
        CloseShop,
        SendArmies,
    };

    Meaning meaning = CloseShop;
    int army = 0;              ///< its `id`
    std::size_t building = 0;  ///< of the own village
};

/// What the player can tap besides squads.
struct WarTapGround {
    /// A building of the own village that has a model.
    struct Building {
        MpPoint at;
        bool dead = false;  ///< sells nothing, and lets the tap through
    };

    MpPoint general;
    bool kvHeroSel = false;  ///< the general is selected
    bool onGeneral = false;  ///< the tap is on his figure
    int onSquad = 0;         ///< the player's squad with a soldier's figure under the tap
    std::span<const Building> buildings;
    std::optional<std::size_t> onName;      ///< that one's name, marked as a trainer's, is tapped
    std::optional<std::size_t> onBuilding;  ///< that one's model is under the tap
};

WarTap KvOnTap(MpPoint point, const WarArmies& armies, const WarSquads& squads,
               const WarTapGround& ground);

/// The point of the map at which the player of a war looks. It is dragged like the map itself.
class WarViewPoint {
public:
    static constexpr float KV_ZOOM_MAX = 17.0f;

    /// The view that has a place at a point of the screen.
    using ViewWith = std::function<std::optional<Vec3>(Vec3 place, Vec2 screen)>;
    enum class Release { Nothing, Tap, LongPress };

    std::optional<Vec3> KvView;

    /// The war begins with a look at the player's village. Gives the zoom.
    float LookAtHome(MpPoint village);

    /// `now` is in seconds. There is no place under a press on a control of the HUD.
    void Press(Vec2 screen, float now, std::optional<Vec3> place);
    /// While the press lasts. The ground stays under the finger, on hills too.
    void Drag(Vec2 screen, float dpi, MpPoint mapSize, const ViewWith& viewWith);
    /// Only selected armies know a long press; without one it is a tap.
    Release Lift(float now, bool armySelected);

    /// Gives the new zoom for two fingers that are so many pixels apart. Ends the press.
    float Pinch(float zoom, float pixels);
    void EndPinch() { kvPinch_ = 0.0f; }
    /// Gives the new zoom after a turn of the wheel, in notches.
    static float Wheel(float zoom, float turned);

private:
    Vec2 kvDown_{0.0f};
    std::optional<Vec3> held_;  ///< the place that was pressed, while the press is the map's
    float kvDownT_ = 0.0f;
    bool kvDragging_ = false;
    float kvPinch_ = 0.0f;  ///< pixels between the fingers before
};

}  // namespace Orvessa::Keepwright
