/*
 * Takes pictures of the clan's profile and chat, then checks the map of a war of twenty against
 * twenty. The numbering of both sides is checked in the war state, while the bases are counted
 * from the buttons in the scene, so the data and what is drawn are tested separately. After that
 * it selects bases in turn to see which buttons each side offers. The war panel must be open from
 * the first map check until the last picture.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/widgets.hpp"
#include "engine/scene/registry.hpp"
#include "screens/chat/ui_chat.hpp"
#include "screens/clan/ui_clan.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTeam = 20;

// Sends a real message to the chat. Nothing is checked here; the result of sending goes to the
// log.
Steps ShowClanAndChat(Autopilot& run) {
    UI_Clan::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("guild_PROFILE");
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);

    const Handle<UI_Chat> chat = UI_Chat::instanse;
    chat->Open();
    co_await Seconds(1.5f);
    chat->_inputMessage->SetText("Anh em vào Bang Chiến, đánh nhà số 1 bên địch!");
    chat->Send();
    co_await Seconds(2.5f);
    co_await run.Shot("guild_CHAT");
    run.L("CHAT bang: {}", UI_Chat::lastSendLog);
    chat->Close();
    co_await Seconds(0.5f);
}

/// The bases of a side bear the numbers 1 to 20, in order.
bool IsNumbered(const std::vector<ZarnGwarMember>& side) {
    // The base at index 0 must bear number 1, and the one at index 19 number 20. An empty side
    // passes through the loop untouched and is turned down by the count after it.
    for (int i = 0; i < Count(side); ++i) {
        if (side[i].num != i + 1) {
            return false;
        }
    }
    return Count(side) == kTeam;
}

// Finds the bases by their place in the scene: buttons whose name begins with N and whose parent
// is MapContent. Renaming either node would make this count fall to 0.
int BasesOnMap() {
    return static_cast<int>(std::ranges::count_if(FindAll<Button>(), [](Handle<Button> button) {
        return button->GetNode()->Name().starts_with("N") &&
               button->GetNode()->Parent()->Name() == "MapContent";
    }));
}

void CheckMap(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    LogCheck(run, IsNumbered(state.enemies) && IsNumbered(state.allies),
             "ban do 20 vs 20, danh so 1..20: {} / {} | dien bien {} | chien cong {}-{} | {}",
             state.enemies.size(), state.allies.size(), state.log.size(), state.meritUs,
             state.meritThem, state.stage);
    // Both sides share one map, so 2 * 20 = 40 buttons are expected at the same time.
    LogCheck(run, BasesOnMap() == 2 * kTeam, "40 nha tren 1 ban do 2 dao (nut cham): {}",
             BasesOnMap());
}

Steps ShowBase(Autopilot& run, std::int64_t base, std::string shot) {
    ZARN_GuildWarUI::Select(base);
    co_await Seconds(0.4f);
    co_await run.Shot(shot);
}

Steps ScrollToBottom(Autopilot& run, std::int64_t lastBase) {
    ZARN_GuildWarUI::Select(lastBase);
    co_await Seconds(0.2f);
    ZARN_GuildWarUI::I->mapScroll.list->SetPosition(kVertical, 0);
    co_await Seconds(0.4f);
    co_await run.Shot("gwar20_ENEMY_BOTTOM");
}

}  // namespace

Steps GwarMap20V1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await ShowClanAndChat(run);
    co_await GwarPanel(run, "gwar20_ENEMY");
    CheckMap(run);
    const ZarnGwarState& state = GwarState();
    if (state.enemies.empty() || state.allies.empty()) {
        // The steps below call front() and back() on both sides, which must not be done on an
        // empty list, so the run ends here.
        run.Abort("FAIL ban do thieu mot phe");
    }
    co_await ShowBase(run, state.enemies.front().id, "gwar20_ENEMY_SEL1");
    LogCheck(run, FindButton("DScout") && FindButton("DHit"), "chon nha 1 dich -> co XEM + DANH");
    co_await ScrollToBottom(run, GwarState().enemies.back().id);
    co_await ShowBase(run, GwarState().allies.front().id, "gwar20_ALLY_SEL1");
    // The same panel offered an attack for the enemy base above. For a base of one's own side that
    // button must be gone.
    LogCheck(run, !FindButton("DHit"), "phe ta: khong co nut DANH nha minh");
    co_await ShowBase(run, 0, "gwar20_LOG");
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
