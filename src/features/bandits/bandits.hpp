// Bandit raids on the home village, from the gang at the edge of the forest to the reward.
#pragma once

#include "data/battle_report.hpp"
#include "features/bandits/bandit_panels.hpp"
#include "features/bandits/gang.hpp"
#include "net/wire/packet.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// The server decides about every raid, and fights it. This asks for raids while the player is at
/// home, shows the gang, and replays the fight. There is one, which outlives scenes.
class ZARN_Bandit : public Component {
public:
    static constexpr RequestsID ID = RequestsID::BANDIT;
    static inline Handle<ZARN_Bandit> I;
    static inline OfAccount<ZarnBanditStatus> status;      ///< none while the player is away
    static inline OfAccount<ZarnBanditResult> lastResult;  ///< until its reward is closed
    static inline int visibleBandits = 0;
    static inline bool rewardVisible = false;

    static void Install();
    static void Boot();

    /// The player's own town is on show, and nothing else fills the screen.
    static bool Home();
    static void Request(BanditOperation operation, std::string_view uid = "", int tactic = 0);
    static void OnPacket(Packet& packet);

    /// Asks for the tactic.
    void Fight();
    void FightWith(BanditTactic tactic);
    void CloseReward();

private:
    void OnCreated() override;
    void Update() override;

    void Poll();
    void Spawn();
    void Clear();
    bool MayFight() const;
    void OnResult(std::optional<Data::BattleReport> report);
    /// Gives up a fight whose answer is lost or cannot be read.
    void DropFight();
    void Reset();
    Steps PlayReplay();
    void ShowReward();

    float poll = 3;  ///< seconds at home until the next request
    std::string shownUid;
    std::string toldUid_;               ///< the last raid of which the player has read
    OfAccount<std::string> resultUid_;  ///< the last raid whose result has come
    BanditGang gang;
    HeroGuard guard;
    BanditPanels panels{{.fight = [this] { Fight(); },
                         .fightWith = [this](BanditTactic tactic) { FightWith(tactic); },
                         .closeReward = [this] { CloseReward(); }}};

    bool fighting = false;            ///< from the request until the reward is closed
    std::optional<float> answerDue_;  ///< when the request counts as lost, in real seconds
    std::optional<Data::BattleReport> pendingReport;  ///< of a fight that is yet to be replayed
};

}  // namespace Orvessa::Keepwright
