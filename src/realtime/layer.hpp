// One part of the room client: a view, a mode, an aid.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "data/player.hpp"
#include "engine/scene/node.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

/// Where the codes of targets begin, by which the server knows them, too.
struct MpTargetCode {
    static constexpr int kNone = 0;
    static constexpr int kCreature = 1000;  ///< a monster or a soldier; a hero's is its entity
};

/// Something that the own hero can aim at. Each mode lists its living enemies; heroes are there
/// already. Lengths are in metres.
struct MpTarget {
    enum Kind { Hero, Creature, Structure };

    int code = MpTargetCode::kNone;
    Kind kind = Creature;
    Vec3 at{0.0f};
    float radius = 0.0f;  ///< of a structure
    float height = 0.0f;  ///< of a creature, up to its health bar; 0 is a man's
    float reach = 2.0f;   ///< from which a blow strikes it, counted from its edge
    float sight = 7.0f;   ///< within which it is aimed at by itself; 0 is never
    float chase = 9.5f;   ///< from which auto-attack walks up to it
    float markWidth = 1.3f;
    std::string_view name{};  ///< untranslated; heroes have names of their own
    Handle<Node> host{};      ///< what effects follow; may be empty
};

class ZARN_MpLab;
struct MpControls;
struct MpPointer;

/// An attack, a skill or a dash of one of the heroes.
struct MpAct {
    int ent = 0;      ///< whose
    int fired = 0;    ///< a `ZarnMpCore::Fired`
    int seq = 0;      ///< the input that began it
    Vec3 from{0.0f};  ///< where the hero stood
    int degrees = 0;  ///< where it faces
    Vec3 way{0.0f};   ///< where the act goes, of any length
    int target = 0;   ///< an entity; 0 is nobody

    /// A skill that heals, shields or strengthens its hero, and strikes nobody.
    bool IsForItself() const { return target == ent; }
};

/// What a press on the room's HUD has hit.
struct MpButton {
    enum Kind { None, Leave, Attack, Dash, Skill, Other } kind = None;
    int slot = 0;  ///< of a skill
};

/// A layer is made with the room client and ends with it. Everything may be left out. The layers
/// are asked and told in the order of the one list in `InstallRealtime`.
class MpLayer {
public:
    explicit MpLayer(ZARN_MpLab& lab) : lab(lab) {}
    virtual ~MpLayer() = default;
    MpLayer(const MpLayer&) = delete;

    // ---- The room

    /// The room opens; nothing is known of it yet.
    virtual void Start() {}
    /// `lab.scene` has a root: put into it what belongs there. It may come again, with a new root,
    /// when the town's scene is built anew.
    virtual void Furnish() {}
    /// The obstacles of the arena, as the town of nobody or of another player.
    virtual void PlaceArena(const Data::Player& /*town*/) {}
    /// A section of `ROOM_JOINED` beyond the grid. True when the tag is its own.
    virtual bool ReadMap(std::uint8_t /*tag*/, Packet& /*packet*/) { return false; }
    /// The player has won his seat back. Whatever of this layer the server must know, it may have
    /// missed meanwhile.
    virtual void Resumed() {}
    /// A tail of a snapshot. True when the tag is its own, and was read; the rest of the snapshot
    /// is dropped when nobody knows it.
    virtual bool ReadTail(std::uint8_t /*tag*/, Packet& /*packet*/, int /*serverMs*/) {
        return false;
    }
    /// The mover's fields that no snapshot has but its own tail.
    virtual void CompleteMover(ZarnMpCore::Mover& /*mover*/) {}

    // ---- Its entities

    virtual void Appeared(Ent& /*entity*/) {}
    virtual void Left(Ent& /*entity*/) {}
    /// Its name, sect or skills may have changed.
    virtual void Named(Ent& /*entity*/) {}
    virtual void Happened(const RoomEvent& /*event*/, int /*serverMs*/) {}

    /// A hero begins something, and later strikes. The player's own hero does so at once, another
    /// when the delayed picture of it has come so far.
    virtual void Acted(const MpAct& /*act*/) {}
    virtual void Struck(const MpAct& /*act*/) {}

    /// Adds the mode's own enemies at which the player's hero can aim.
    virtual void AddTargets(std::vector<MpTarget>& /*targets*/) {}

    // ---- The player

    /// Presses the button of its own that lies there. `Other` is one that has done its work by now.
    virtual MpButton PressButtonAt(Vec2 /*point*/) { return {}; }
    /// A press beside every button. True keeps it from becoming the stick.
    virtual bool TakesPress(const MpPointer& /*pointer*/) { return false; }
    /// Once a frame, when a bot plays: sets the controls. True when it did, so that no other does.
    virtual bool BotThink(MpControls& /*controls*/) { return false; }
    /// Once a frame, after keys and pointers: may push the stick and press buttons.
    virtual void Steer(MpControls& /*controls*/) {}

    // ---- Each frame

    /// In every frame, even while the town does not yet show the arena.
    virtual void Prepare() {}
    /// All entities have their places. `dt` is in real seconds.
    virtual void Draw(float /*dt*/) {}
    virtual void RefreshHud() {}

protected:
    ZARN_MpLab& lab;
};

/// How each layer is made, in order.
struct MpLayers {
    using Make = std::function<std::unique_ptr<MpLayer>(ZARN_MpLab&)>;
    static inline std::vector<Make> all;

    /// Where a kind of layer stands in the list; below 0 when it does not.
    template <class Layer>
    static inline std::ptrdiff_t placeOf = -1;

    template <class Layer>
    static void Add() {
        placeOf<Layer> = std::ssize(all);
        all.push_back([](ZARN_MpLab& lab) { return std::make_unique<Layer>(lab); });
    }
};

}  // namespace Orvessa::Keepwright
