// A scripted client with a new account, for tests of the hero.
#pragma once

#include "data/hero_state.hpp"
#include "server/hero/hero.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Testing {

class HeroPlayer : public TownPlayer {
public:
    /// Joins at once, unless the choice is empty.
    explicit HeroPlayer(TestServer& server, std::string_view sectChoice = "SECT_01",
                        std::string_view name = "Tester");

    /// Sends a request that the state answers.
    template <class... Fields>
    Keepwright::ZarnState Act(RequestsID id, const Fields&... fields) {
        Send(id, fields...);
        return NextState();
    }
    Keepwright::ZarnState State() { return Act(RequestsID::STATE); }
    Keepwright::ZarnState NextState();

    /// The next list of quests, which reaching a goal sends as well.
    Keepwright::ZarnDailyState NextDaily();
    Keepwright::ZarnDailyState Daily();
    Keepwright::ZarnDailyState Claim(std::string_view quest);

    /// Changes the hero behind the rules' back.
    void ArrangeHero(const std::function<void(Keepwright::Server::Hero&)>& change);
    /// Gives the id of the new item.
    std::int64_t Give(std::string_view key);

private:
    Keepwright::ZarnDailyState AskDaily(Keepwright::DailyOperation operation,
                                        std::string_view quest);

    TestServer& host_;
};

/// Throws when the state has no item of the key.
Keepwright::ZarnItem ItemIn(const Keepwright::ZarnState& state, std::string_view key);
/// Throws when the state does not list the skill.
Keepwright::ZarnSkillState SkillIn(const Keepwright::ZarnState& state, std::string_view id);

}  // namespace Orvessa::Testing
