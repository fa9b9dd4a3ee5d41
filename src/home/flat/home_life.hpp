// Life on the flat map of the town. Under the 3D view, only the army in its camps is left of it.
#pragma once

#include "base/building/building.hpp"
#include "base/upgrade/progression.hpp"
#include "core/random.hpp"
#include "home/flat/strollers.hpp"

namespace Orvessa::Keepwright {

// ---- The player's army, drawn up in its camps

/// An army camp: its cells, and the side of its way in.
struct Camp {
    bool operator==(const Camp&) const = default;

    Int2 cell{0};
    Int2 size{1};
    int door = 0;  ///< see `OutDir`
};

class CampSoldiers {
public:
    explicit CampSoldiers(Handle<Node> root) : root_(root) {}

    /// Draws them up afresh when the army or a camp has changed, and then gives true.
    bool Update();
    /// Nobody stands before a new building while its place is being chosen, and the label hides
    /// from the screens' widgets.
    void GiveWay() const;

    int Count() const { return Orvessa::Count(soldiers_); }
    const std::string& Label() const { return campLabel_; }

private:
    struct Muster {
        bool operator==(const Muster&) const = default;

        std::vector<Data::UnitID> army{};  ///< those who are trained
        int housing = 0;                   ///< that they take
        int capacity = 0;
        std::vector<Camp> camps{};
    };
    static Muster Call();

    void DrawUp(const Muster& muster);
    /// `place` counts from 0, by rows from the way in. False for a troop without a figure.
    bool Add(Data::UnitID id, const Camp& camp, int place);
    void AddLabel(const Muster& muster);

    Handle<Node> root_;
    std::optional<Muster> muster_;
    std::vector<Handle<Node>> soldiers_;
    Handle<Node> label_;
    std::string campLabel_;
    Random random_{8181};
};

class ZARN_HomeLife : public Component {
public:
    static void Boot();

    // For scenarios. Those of a view that is not on show keep their last value.
    static inline int homeWorkers = 0;
    static inline int farmStations = 0;
    static inline int campSoldiers = 0;
    static inline int battleCivilians = 0;
    static inline int fledInside = 0;
    static inline std::string campLabel;

private:
    enum class Map { Home, Battle };

    /// Everyone on one map, who go with it.
    struct Scene {
        Scene(Map shown, int battle) : map(shown), battleSig(battle) {}
        ~Scene() { Orvessa::Destroy(root); }
        Scene(const Scene&) = delete;

        const Map map;
        const int battleSig;  ///< the battle that it is for
        const Handle<Node> root = Node::Create("~ZARN_HL_root");
        Strollers walkers{root};
        CampSoldiers soldiers{root};
        std::vector<Handle<Node>> farms{};
        bool fled = false;
        bool hid3d = false;
    };

    static inline Handle<ZARN_HomeLife> _i;

    static std::optional<Map> WantedMap();
    void Update() override;
    void Populate();
    void UpdateFarms();
    void UpdateCamps();
    void Flee();
    void HideUnder3D();

    std::unique_ptr<Scene> scene_;  ///< null while neither map is on show
};

}  // namespace Orvessa::Keepwright
