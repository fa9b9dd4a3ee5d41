// What the guild war's screen knows: the server's last state, and what the player has chosen.
#pragma once

#include "data/guild_war_state.hpp"
#include "features/channel/feature_channel.hpp"
#include "features/channel/input_lock.hpp"
#include "features/guildwar/team_pick.hpp"

namespace Orvessa::Keepwright {

/// Every answer counts in `results`, but only some replace the state.
class GuildWarModel : public FeatureChannel<ZarnGwarState> {
public:
    GuildWarModel();

    /// Once, in an `Install`.
    void Listen();

    void AskState() { Send(GuildWarOperation::State, ""); }
    /// Does nothing while the team is not full, or while an earlier registration is unanswered.
    void RegisterTeam();
    /// The battle screen follows when the server agrees.
    void Attack(std::int64_t base);
    /// The same, but the base can only be looked at.
    void ScoutBase(std::int64_t base);

    /// What belongs to one account, and not to the server.
    struct Desk {
        TeamPick team;
        std::int64_t selected = 0;  ///< the base whose details are on show; 0 is none
        bool bossView = false;      ///< the boss is on show, not the war
        std::string lastResult;     ///< what the server said of the last attack
    };
    Desk desk;

    Signal<> changed;   ///< there is something new to draw
    Signal<> departed;  ///< the server has agreed to an attack or a visit

private:
    void OnAnswer(GuildWarOperation operation, ZarnGwarState answer);
    void Settle(const ZarnGwarState& answer);

    InputLock registering_{{.unanswered = 8}};
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
