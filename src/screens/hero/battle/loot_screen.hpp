// What a stronghold battle brought.
#pragma once

#include <deque>

#include "data/hero_state.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Shows once the battle has ended here and the server's result has come, in either order. The
/// result of a battle that the player has left shows when nothing is fought. It lives on the host's
/// node.
class LootScreen : public Component {
public:
    static inline Handle<LootScreen> instance;

    static void Boot();
    /// The battle has ended.
    static void ShowLootWhenReady();

    bool LootVisible() const { return lootCanvas->ActiveSelf(); }
    /// Closes the battle too.
    void LootClose(bool openBag);

    Handle<Button> btnLootOk;
    Handle<Button> btnLootBag;

private:
    void OnCreated() override;
    void Update() override { TryShowLoot(); }
    void TryShowLoot();
    void BuildLoot(const ZarnBattleResult& result);
    void Hide();

    Handle<Node> lootCanvas;
    bool lootPending = false;  ///< the battle has ended, and its result is awaited
    bool awaitsTown_ = false;  ///< the session has ended, and the next one's town is not there yet
    /// Results whose card the player has not closed. The first is on show while there is a card.
    std::deque<ZarnBattleResult> unread_;
};

}  // namespace Orvessa::Keepwright
