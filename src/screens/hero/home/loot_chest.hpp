// The chest that opens on each valuable piece of gear that turns up in the bag.
#pragma once

#include <deque>
#include <optional>
#include <set>

#include "data/hero_state.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Exists while there is something to show, and shows one item after the other.
class ZARN_LootChest : public Component {
public:
    static inline Handle<ZARN_LootChest> I;

    /// What an account's first state holds is never shown.
    static void OnState(const ZarnState& state);
    /// Whenever the account changes.
    static void Forget();
    static bool Showing() { return I && I->cv; }
    /// For scenarios.
    static void TestShow(const ZarnItem& item);

    /// Ends the scene of the item on show.
    void Next();

private:
    static void Wake();

    void Update() override;
    void OnDestroyed() override;
    void Build();
    void Shake();
    void Reveal();
    void Shine();
    void Wear();

    static inline std::optional<std::set<std::int64_t>> known;  ///< the ids seen in the bag
    static inline bool awaitsReward = false;  ///< for the newcomer's task in the tower
    static inline std::deque<ZarnItem> queue;

    std::optional<ZarnItem> cur;  ///< the item on show
    Handle<Node> cv;              ///< its canvas
    Handle<Image> chest, rays, glow;
    Handle<Node> card;  ///< once the chest has opened
    float t = 0;        ///< unscaled seconds since the item's scene began
};

}  // namespace Orvessa::Keepwright
