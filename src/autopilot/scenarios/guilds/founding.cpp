#include "autopilot/scenarios/guilds/founding.hpp"

#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"
#include "screens/clan/ui_clan.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption NewGuildName{"-zarnguildname", "Bang Thu Dem"};

constexpr int kFoundingHall = 3;

/// The server's codes.
enum Answer { kFounded = 1, kInAGuild = 2, kTooSoon = 3, kHallTooLow = 5, kBadName = 6 };

Steps CreateClanTry(Autopilot& run, std::string name) {
    co_await AwaitFounding([&name] {
        Requests::CreateClan({.name = name,
                              .minTownHallLevel = 1,
                              .patternColor = "FFFFFF",
                              .backgroundColor = "8B1A1A",
                              .joinType = 1});
    });
    run.L("GUILD tao '{}' -> ma {}", name, UI_Clan::ZarnLastCreate);
}

Steps RefreshState() {
    const int version = ZARN_SliceClient::stateVersion;
    ZARN_SliceClient::RequestState();
    co_await AwaitAnswer([version] { return ZARN_SliceClient::stateVersion != version; }, 10);
    co_await Seconds(2);
}

Steps CheckFee(Autopilot& run, std::shared_ptr<const ZarnState> before) {
    co_await RefreshState();
    const std::int64_t silver = Autopilot::S()->silver;
    const std::int64_t paid = before->silver - silver;
    run.L("GUILD Bac sau khi lap: {}", silver);
    LogCheck(run, before->guildCreateSilver > 0 && paid == before->guildCreateSilver,
             "tru dung phi cau hinh: {} / {} Bac", paid, before->guildCreateSilver);
}

Steps CheckWarScreen(Autopilot& run) {
    co_await GwarPanel(run, "guild_WAR_PANEL");
    const ZarnGwarState& state = GwarState();
    LogCheck(run, state.inClan && state.canManage && !state.members.empty(),
             "bang Bang Chien: trong bang, quyen xep doi, {} thanh vien, du {:.0f}h {}",
             state.members.size(), state.needHours, state.eligibleCount);

    co_await AskGuildWar([] { ZARN_GuildWarUI::war.Send(GuildWarOperation::Register, "1"); });
    LogCheck(run, !GwarState().ok && Strings::Contains(GwarState().message, "10"),
             "dang ky thieu nguoi bi chan: {}", GwarState().message);
    co_await Seconds(0.8f);
    co_await run.Shot("guild_WAR_REJECT");
    ZARN_GuildWarUI::Close();
}

}  // namespace

Steps AwaitFounding(std::function<void()> send) {
    UI_Clan::ZarnLastCreate = -1;
    send();
    co_await AwaitAnswer([] { return UI_Clan::ZarnLastCreate >= 0; }, 10);
}

Steps GuildV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    const int th = ZARN_BaseProgression::TownHallLevel();
    const std::string nm = NewGuildName();
    const auto before = Autopilot::S();
    const bool mayFound = th >= kFoundingHall;
    run.L("GUILD Nha Chinh {} | Bac {} | phi tao bang server gui {}", th, before->silver,
          before->guildCreateSilver);

    co_await CreateClanTry(run, "ab");
    LogCheck(run, UI_Clan::ZarnLastCreate == (mayFound ? kBadName : kHallTooLow),
             "ten 2 ky tu / NC thap bi tu choi (ma {})", UI_Clan::ZarnLastCreate);
    co_await CreateClanTry(run, nm);
    if (mayFound) {
        LogCheck(run, UI_Clan::ZarnLastCreate == kFounded, "lap bang '{}' (ma 1)", nm);
        co_await Seconds(2);
        co_await CheckFee(run, before);
        co_await CreateClanTry(run, nm + " 2");
        LogCheck(run, UI_Clan::ZarnLastCreate == kInAGuild || UI_Clan::ZarnLastCreate == kTooSoon,
                 "da o bang -> khong lap them (ma {})", UI_Clan::ZarnLastCreate);
        co_await CheckWarScreen(run);
    } else {
        LogCheck(run, UI_Clan::ZarnLastCreate == kHallTooLow,
                 "NC < 3 -> khong lap duoc bang (ma 5)");
    }
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
