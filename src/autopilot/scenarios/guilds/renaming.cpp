/*
 * Tries three clan names through the clan's own form, two that must be refused and one that must
 * be taken, and compares each result with the name the clan bears afterwards. Each try fills in
 * the form, waits for an answer, then closes and reopens the clan screen before it reads the name.
 * The clan screen must be open when a try begins, and each try leaves it open for the next.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "screens/clan/ui_clan.hpp"
#include "session/player.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One new name, and whether the clan may take it.
struct Renaming {
    std::string name;
    bool allowed;
};

std::string ShownName() {
    const auto& clan = UI_Clan::instanse->profileClan;
    return clan ? Data::DecodeString(clan->name) : "(chua co bang)";
}

Steps OpenClan() {
    UI_Clan::instanse->Open();
    co_await Seconds(3);
}

Steps TryName(Autopilot& run, Renaming wanted) {
    constexpr float kPatience = 20;
    // Read before the form is sent: a refused name must leave the clan with the name it bears at
    // this point.
    const std::string expected = wanted.allowed ? wanted.name : ShownName();
    const char* kind = wanted.allowed ? "doi" : "chan";
    const Handle<ClanFormPanel> form = UI_Clan::instanse->_createPanel;
    form->CreateOpen(/*edit=*/true);
    co_await Seconds(0.8f);
    form->nameInput->SetText(wanted.name);
    form->CreateConfirm();
    // Its refusal is a message. A name that is taken comes back with the clan.
    const bool answered = co_await AwaitAnswer(
        [wanted] { return wanted.allowed ? ShownName() == wanted.name : MessageBox::isActive(); },
        kPatience);
    co_await Seconds(2.5f);
    co_await run.Shot(fmt::format("RENAME_{}_{}", kind, Strings::Replace(wanted.name, " ", "_")));
    MessageBox::Close();
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);
    co_await OpenClan();
    LogCheck(run, answered && ShownName() == expected, "doi ten '{}' ({}) -> ten bang '{}'",
             wanted.name, kind, ShownName());
}

}  // namespace

Steps GuildRenameV1(Autopilot& run) {
    co_await ArriveInTown(run, 3);
    co_await OpenClan();
    run.L("RENAME ten hien tai '{}' | cap bac {}", ShownName(), Player::instanse->data.clanRank);
    // Takes whichever of the two names the clan does not bear now, so the phase can be run again
    // on the same clan. With the present name, the wait in TryName would be met before the server
    // had answered.
    const std::string fresh = ShownName() == kGoodName ? kOtherGoodName : kGoodName;
    co_await TryName(run, {kRudeName, /*allowed=*/false});
    co_await TryName(run, {"ab", /*allowed=*/false});
    co_await TryName(run, {fresh, /*allowed=*/true});
    UI_Clan::instanse->Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
