// What happened to the town while its player was away.
#pragma once

#include "data/hero_state.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Whether to report is decided once in a run of the game, a little after the player has settled at
/// home, and once more for each other account.
class ZARN_AwayReport : public Component {
public:
    static inline Handle<ZARN_AwayReport> I;

    static void Boot();
    static bool Showing() { return I && I->cv; }
    /// For scenarios: it is decided on again in the next frame.
    static void TestShow();

    void Close();

private:
    void OnCreated() override;
    void Update() override;
    void Restart(float secondsAtHome);
    void Build(const ZarnState& state);
    void AddButtons(Handle<Node> root, std::int64_t battle);
    void TakeRevenge(std::int64_t battle);
    void OpenReports();

    bool shown = false;  ///< it has been decided on, for or against
    Handle<Node> cv;     ///< its canvas
    float homeT = 0;     ///< unscaled seconds at home without a break
};

}  // namespace Orvessa::Keepwright
