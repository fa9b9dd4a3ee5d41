/*
 * Sends the player's registration, attacks and visits, and turns the server's answers into held
 * state and signals. An attack or a visit marks the shared `Stage::guildWar` at once; the answer
 * then renews that mark on agreement or clears it on refusal. Answers go through `OnAnswer`, where
 * a battle's result and a bare refusal end early and leave the held state as it was.
 */
#include "features/guildwar/guild_war_model.hpp"

#include "engine/text/untagged.hpp"
#include "stage/raid.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

void TellPlayer(const std::string& message) {
    if (!message.empty()) {
        Toast(Untagged(message));
    }
}

}  // namespace

GuildWarModel::GuildWarModel() : FeatureChannel(RequestsID::GUILDWAR) {
    SessionEvents::accountChanged.Connect(&subscriber_, [this] { desk = {}; });
}

void GuildWarModel::Listen() {
    FeatureChannel::Listen([this](int operation, ZarnGwarState answer) {
        OnAnswer(GuildWarOperation{operation}, std::move(answer));
    });
}

void GuildWarModel::RegisterTeam() {
    // The full team is tested first, so a team that is still short never takes the lock for a
    // request that is not sent.
    if (desk.team.IsFull() && registering_.Take()) {
        Send(GuildWarOperation::Register, desk.team.Ids());
    }
}

void GuildWarModel::Attack(std::int64_t base) {
    Stage::guildWar = {.attacking = true};
    Send(GuildWarOperation::Attack, std::to_string(base));
}

void GuildWarModel::ScoutBase(std::int64_t base) {
    Stage::guildWar = {.attacking = true, .viewOnly = true};
    Send(GuildWarOperation::Scout, std::to_string(base));
}

void GuildWarModel::OnAnswer(GuildWarOperation operation, ZarnGwarState answer) {
    ++results;
    if (operation == GuildWarOperation::Result) {
        return Settle(answer);
    }
    if (operation == GuildWarOperation::Register) {
        registering_.Answered();
    }
    if (operation == GuildWarOperation::Attack || operation == GuildWarOperation::Scout) {
        if (answer.ok) {
            // The result of an earlier attack may have come since the request.
            Stage::guildWar = {.attacking = true,
                               .viewOnly = operation == GuildWarOperation::Scout};
            departed.Raise();
        } else {
            Stage::guildWar = {};
            // Without a held state, even a bare refusal goes on and becomes the state.
            if (state && answer.members.empty()) {  // a bare refusal
                return TellPlayer(answer.message);
            }
        }
    }
    // Must come before the move below, after which the answer's members can no longer be relied
    // on.
    desk.team.Follow(answer);
    state = std::move(answer);
    changed.Raise();
}

void GuildWarModel::Settle(const ZarnGwarState& answer) {
    Stage::guildWar = {.merit = answer.message};
    desk.lastResult = answer.message;
    Log::Info("[GWAR] ket qua luot danh: {}", answer.message);
    TellPlayer(answer.message);
}

}  // namespace Orvessa::Keepwright
