#include "tests/support/server/hero_player.hpp"

#include <stdexcept>

namespace Orvessa::Testing {

using namespace Keepwright;

HeroPlayer::HeroPlayer(TestServer& server, std::string_view sectChoice, std::string_view name)
    : TownPlayer(server, name), host_(server) {
    if (!sectChoice.empty()) {
        Act(RequestsID::SECTCHOOSE, sectChoice);
    }
}

ZarnState HeroPlayer::NextState() {
    Packet answer = Receive(RequestsID::STATE);
    return ReadRecord<ZarnState>(answer);
}

ZarnDailyState HeroPlayer::NextDaily() {
    Packet answer = Receive(RequestsID::DAILY);
    answer.ReadInt();
    return ReadRecord<ZarnDailyState>(answer);
}

ZarnDailyState HeroPlayer::Daily() {
    return AskDaily(DailyOperation::State, "");
}

ZarnDailyState HeroPlayer::Claim(std::string_view quest) {
    return AskDaily(DailyOperation::Claim, quest);
}

ZarnDailyState HeroPlayer::AskDaily(DailyOperation operation, std::string_view quest) {
    Send(RequestsID::DAILY, operation, quest);
    return NextDaily();
}

void HeroPlayer::ArrangeHero(const std::function<void(Server::Hero&)>& change) {
    host_.Do([&](Server::Realm& realm) { Server::EditHero(realm, Account(), change); });
}

std::int64_t HeroPlayer::Give(std::string_view key) {
    std::int64_t id = 0;
    ArrangeHero([&](Server::Hero& hero) { id = hero.Give(key).id; });
    return id;
}

ZarnItem ItemIn(const ZarnState& state, std::string_view key) {
    for (const ZarnItem& item : state.items) {
        if (item.key == key) {
            return item;
        }
    }
    throw std::out_of_range("no item " + std::string(key));
}

ZarnSkillState SkillIn(const ZarnState& state, std::string_view id) {
    for (const ZarnSkillState& skill : state.skills) {
        if (skill.def->id == id) {
            return skill;
        }
    }
    throw std::out_of_range("no skill " + std::string(id));
}

}  // namespace Orvessa::Testing
