// Life on the flat map of the town. Under the 3D view, only the army in its camps is left of it.
#pragma once

#include "home/flat/camp_soldiers.hpp"
#include "home/flat/strollers.hpp"

namespace Orvessa::Keepwright {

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
