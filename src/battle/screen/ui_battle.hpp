// The battle screen. See docs/raids.md.
#pragma once

#include "battle/field/battle_field.hpp"
#include "battle/screen/bar_look.hpp"
#include "battle/screen/battle_session.hpp"
#include "battle/screen/deploy_bar.hpp"
#include "battle/screen/end_panel.hpp"
#include "battle/screen/held_deployment.hpp"
#include "battle/screen/info_panel.hpp"
#include "battle/screen/loot_table.hpp"
#include "engine/math/vectors.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {

/// The front over a raid's session, field, deploy bar and panels: it passes the player's taps and
/// the server's answers between them.
class UI_Battle : public Component, public InfoPanel, public EndPanel {
public:
    using BuildingOnGrid = Keepwright::BuildingOnGrid;

    static inline Handle<UI_Battle> instanse;
    static inline int zarnStartCalls = 0;
    static inline int zarnEarlyIgnored = 0;  ///< presses of the start button that came to nothing

    static void Build(Handle<Node> canvas);
    explicit UI_Battle(Handle<Node> elements);

    bool isActive() const { return _active; }
    /// Null before the first battle.
    const std::shared_ptr<Battle>& Sim() const { return session.battle; }
    bool IsRunning() const { return session.isStarted(); }
    bool ZarnStarted() const { return session.isStarted(); }
    bool ZarnPreBattle() const { return session.readyToStart(); }
    Handle<Button> ZarnStartButton() const { return zarnStartButton; }
    Handle<Button> ZarnNextButton() const { return _findButton; }
    Handle<Button> ZarnLeaveButton() const { return _closeButton; }
    Handle<Button> ZarnEndButton() const { return _surrenderButton; }

    // ---- Opening and leaving

    /// Shows a town and begins the preparation, in place of all that is on show. False in a room,
    /// and with a message without troops.
    bool Display(const Data::Player& player, std::vector<Data::Building> buildings,
                 std::int64_t defender, Data::BattleType battleType);
    /// False, with the same message, when a search would find an opponent for nobody.
    bool HasArmyToSend();
    /// Asks for the next opponent.
    void Find();
    /// Goes home, and says why the search found nobody.
    void NoTarget();
    void Close();
    void ZarnCloseBattle() { Close(); }

    // ---- Fighting

    void UnitSelected(Data::UnitID kind) { bar.UnitSelected(kind); }
    void SpellSelected(Data::SpellID kind) { bar.SpellSelected(kind); }
    /// Deploys the selected troop or spell on a cell of the home grid. The first starts the battle.
    void PlaceUnit(int x, int y);
    int ZarnSend(const Data::ZarnCmd& command) { return session.ZarnSend(command); }
    void ZarnEarlyStart();
    void Surrender() { session.surrender = true; }

    const Handle<Node> _elements;
    BattleSession session;
    BattleField field{BattleField::Mode::Live};
    DeployBar bar{_infoPanel};
    BarFit barFit{bar.battleItemsGrid};
    LootTable loot{_infoPanel};

private:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

    void SetStatus(bool status);
    /// False, with a message, when there is nobody to put on it.
    bool FillDeployBar(Data::BattleType battleType);
    void OpenTown(std::vector<Data::Building> buildings, std::int64_t defender,
                  Data::BattleType battleType);
    void FindAnswered(const Answers::FindReceipt& receipt);

    bool CanStartEarly();
    void StartBattle();
    void StartBattleConfirm(const Answers::BattleStart& answer);
    void TakeRefusal();
    void CountDown();
    void Fight();
    void OfferWayHome(std::string_view message);
    void BattleEnded(const Answers::BattleEnd& answer);

    HeldDeployment heldDeployment_;
    Stage::FirstLook resultLook_;
    bool _active = false;
    std::optional<float> homeZoom_;  ///< while a battle shows
    int trophiesAtStake_ = 0;        ///< lost in a raid without a star
    bool takesGoods_ = true;
    std::string wayHome_;  ///< the message that last offered it
};

}  // namespace Orvessa::Keepwright
