/*
 * Runs the guild war from request to page. The model sends requests and sorts the answers: a
 * result is only told to the player, while most others replace the state and raise `changed`, and
 * an agreed attack or visit raises `departed`. Install ties these signals to the screen, which
 * rebuilds itself or makes way for the battle. Stage::guildWar is shared with the battle and says
 * whether an attack or a mere visit is under way. The page is created at the first Open and
 * afterwards only hidden and shown.
 */
#include "features/guildwar/guild_war.hpp"

#include <fmt/ranges.h>

#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "features/guildwar/views.hpp"
#include "features/page_parts.hpp"
#include "net/tidewire.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/audio/sfx.hpp"
#include "services/language/i18n.hpp"
#include "session/answers/clan.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/canvas_order.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/kit.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace GuildWarColors;
using namespace HeroParts;
namespace {

using enum TextAlign;

void TellPlayer(const std::string& message) {
    if (!message.empty()) {
        Toast(Untagged(message));
    }
}

/// When the first of those who are too new to the clan no longer is, on `Time::Unscaled`.
std::optional<float> NextToBePicked(const ZarnGwarState& state) {
    // Added so that the question does not reach the server a moment too early. With 24 hours
    // needed and 23.5 served, the time is 1800 + 1 seconds from now.
    constexpr float kSurely = 1;  // seconds
    std::optional<float> next;
    for (const ZarnGwarMember& member : state.members) {
        const double hours = state.needHours - member.hours;
        const float at = Time::Unscaled() + static_cast<float>(hours * 3600) + kSurely;
        // Members who have served long enough are passed over. If nobody is waiting, the result
        // stays empty and no question is due.
        if (hours > 0 && (!next || at < *next)) {
            next = at;
        }
    }
    return next;
}

}  // namespace

// The set is sorted, so the highest ids go first: 12, 15 and 40 cut to a size of 2 leave 12 and
// 15. The size must be zero or more, or the loop would go on past an empty set.
void TeamPick::SetSize(int size) {
    teamSize = size;
    while (Picked() > teamSize) {
        pick.erase(std::prev(pick.end()));
    }
}

void TeamPick::Toggle(std::int64_t member) {
    // The erasing comes first, so a mark can be cleared in a full team too. Only a member who had
    // no mark gets as far as the test for room.
    if (pick.erase(member) == 0 && Picked() < teamSize) {
        pick.insert(member);
    }
}

void TeamPick::Follow(const ZarnGwarState& state) {
    std::set<std::int64_t> kept;
    for (const ZarnGwarMember& member : state.members) {
        // Once registered, the server's picks count and the local marks do not. Before that, a
        // member stays only if he is both eligible and marked here. Has still reads the old marks,
        // which is why the new ones gather in a set of their own.
        if (state.registered ? member.picked : member.eligible && Has(member.id)) {
            kept.insert(member.id);
        }
    }
    pick = std::move(kept);
    if (state.registered) {
        teamSize = state.size;
    }
}

std::string TeamPick::Ids() const {
    return fmt::format("{}", fmt::join(pick, ","));
}

// The base class is constructed before `registering`, so its constructor may keep this pointer but
// not use the lock yet.
GuildWarModel::GuildWarModel() : FeatureChannel(RequestsID::GUILDWAR, "", &registering) {
    SessionEvents::accountChanged.Connect(&subscriber_, [this] { desk = {}; });
}

void GuildWarModel::Listen() {
    FeatureChannel::Listen(
        [this](int operation, ZarnGwarState answer) {
            OnAnswer(GuildWarOperation{operation}, std::move(answer));
        },
        {static_cast<int>(GuildWarOperation::Result),
         static_cast<int>(GuildWarOperation::Progress)});
}

void GuildWarModel::AskState() {
    // Without this, Update would find the state outdated in every frame until the answer came, and
    // ask each time.
    outdatedAt_.reset();
    Send(GuildWarOperation::State, "");
}

bool GuildWarModel::IsOutdated() const {
    return outdatedAt_ && Time::Unscaled() >= *outdatedAt_;
}

void GuildWarModel::RegisterTeam() {
    // The lock is taken last, so a team that is not full never holds it. The signal then redraws
    // the page while the registration is pending.
    if (desk.team.IsFull() && registering.Take()) {
        Send(GuildWarOperation::Register, desk.team.Ids());
        changed.Raise();
    }
}

void GuildWarModel::Attack(std::int64_t base) {
    Stage::guildWar = {.attacking = true};
    Send(GuildWarOperation::Attack, std::to_string(base));
}

void GuildWarModel::ScoutBase(std::int64_t base) {
    // The whole value is replaced, here and in Attack, so a visit's `viewOnly` cannot linger into
    // a later attack.
    Stage::guildWar = {.attacking = true, .viewOnly = true};
    Send(GuildWarOperation::Scout, std::to_string(base));
}

void GuildWarModel::OnAnswer(GuildWarOperation operation, ZarnGwarState answer) {
    if (operation != GuildWarOperation::Progress) {  // nobody has asked for that
        ++results;
    }
    // A result does not touch the state or the team, so the page keeps what it had.
    if (operation == GuildWarOperation::Result) {
        return Settle(answer);
    }
    if (operation == GuildWarOperation::Attack || operation == GuildWarOperation::Scout) {
        if (answer.ok) {
            // The result of an earlier attack may have come since the request.
            Stage::guildWar = {.attacking = true,
                               .viewOnly = operation == GuildWarOperation::Scout};
            // The page closes on this signal, so the `changed` further down finds it closed and
            // builds nothing.
            departed.Raise();
        } else {
            Stage::guildWar = {};
            // The old state stays on show and only the message is told. Without an earlier state
            // even a bare refusal is taken over below, or the page would go on waiting.
            if (state && answer.members.empty()) {  // a bare refusal
                return TellPlayer(answer.message);
            }
        }
    }
    // Must come before the answer is moved from, and so must the comparison with the old state
    // that follows.
    desk.team.Follow(answer);
    if (operation == GuildWarOperation::Progress && state && state->registered &&
        !answer.registered) {
        desk.team.Clear();  // or a press for a last attack would register the same team anew
    }
    state = std::move(answer);
    outdatedAt_ = NextToBePicked(*state);
    changed.Raise();
}

void GuildWarModel::Settle(const ZarnGwarState& answer) {
    // Read before the mark is cleared in the next line. It is true if no attack was marked any
    // more or the battle is not on screen; the message then goes to the reward notices instead of
    // a toast.
    const bool wasLeft = !Stage::guildWar.attacking || !Stage::IsShowing(Stage::View::Battle);
    Stage::guildWar = {};
    desk.lastResult = answer.message;
    Log::Info("[GWAR] ket qua luot danh: {}", answer.message);
    if (wasLeft && !answer.message.empty()) {
        ZARN_RewardNotice::Push(Untagged(answer.message));
    } else {
        TellPlayer(answer.message);
    }
}

// ---- The screen

namespace {

constexpr Color kDim{0, 0, 0, 0.72f};
constexpr Color kGround{0.09f, 0.07f, 0.055f, 0.98f};
constexpr const char* kWar = "BANG CHIẾN";
constexpr const char* kBoss = "BOSS BANG";

void AddFrame(Handle<Node> root) {
    const GuildWarModel& war = ZARN_GuildWarUI::war;
    const bool bossView = war.desk.bossView;
    AddEdgedCard(root, {160, 60, 1760, 1020}, kGround);
    // The heading is translated by itself, before the clan's name is added to it.
    std::string title = ZARN_I18N::T(bossView ? kBoss : kWar);
    if (war.state && !war.state->clanName.empty()) {
        title += "  ·  " + Literal(war.state->clanName);
    }
    AddQuote(root, "Title", title, {200, 76, 1100, 136},
             {.size = 46, .color = Kit::GOLD, .bold = true});
    AddButton(root, "Tab", bossView ? kWar : kBoss, {1300, 80, 1600, 132},
              {.size = 26, .primary = false}, [bossView] { ZARN_GuildWarUI::ShowBoss(!bossView); });
    AddButton(root, "Close", "X", {1630, 78, 1740, 134}, {.size = 32}, ZARN_GuildWarUI::Close);
}

// A clan with no enemies in its state sees the roster, where the team is picked; once there are
// enemies, the map takes its place.
void AddBody(Handle<Node> root) {
    constexpr Edges kNotice{160, 480, 1760, 540};
    const GuildWarModel& war = ZARN_GuildWarUI::war;
    if (!war.state) {
        AddText(root, "Wait", "Đang tải…", kNotice, {.size = 30, .color = INK, .align = Center});
    } else if (!war.state->inClan) {
        AddText(root, "NoClan", "Bạn chưa vào bang. Vào Bang Hội để tham gia Bang Chiến.", kNotice,
                {.size = 28, .color = INK, .align = Center});
    } else if (war.desk.bossView) {
        GuildWarViews::RenderBoss(root);
    } else if (war.state->enemies.empty()) {
        GuildWarViews::RenderRoster(root);
    } else {
        GuildWarViews::RenderMap(root);
    }
}

/// The frame, and in it the view that the state and the player's choices call for.
void Draw(Handle<Node> canvas) {
    Kit::Veil(canvas, "Dim", kDim);
    const Handle<Node> screen = AddRect(canvas, "Root");
    ZARN_NoTheme::Mark(screen);
    const Handle<Node> root = AddRect(screen, "Page", Centered(kReferenceSize));
    AddFrame(root);
    AddBody(root);
}

}  // namespace

// Connects everything once for the whole run. The handlers can fire before the page exists, so
// those that use `I` test it, directly or through IsOpen.
void ZARN_GuildWarUI::Install() {
    war.Listen();
    war.changed.Connect(Rebuild);
    war.departed.Connect(LeaveForBattle);
    Stage::RaidEvents::displayed.Connect([] {
        if (I) {
            I->visiting_ = Stage::guildWar.viewOnly;
        }
    });
    // The flag is cleared as it is read, so one visit reopens the page once. After a real attack
    // it is false and the page stays closed. Show, unlike Open, keeps the selected base and the
    // scrolling.
    Stage::battleClosed.Connect([] {
        if (I && std::exchange(I->visiting_, false)) {
            Show();
        }
    });
    ZARN_I18N::changed.Connect(Rebuild);
    SessionEvents::ended.Connect(CloseForGood);
    SessionEvents::dayChanged.Connect([] {
        if (IsOpen()) {
            war.AskState();
        }
    });
    Answers::kickedFromClan.Connect(CloseForGood);
    // The mark of an attack must not outlast the connection on which it was requested.
    Tidewire::OnDisconnectedFromServer.Connect([] { Stage::guildWar = {}; });
    ClanHooks::openGuildWar.Fill([] {
        if (On()) {
            Open();
        }
        // Tells the caller whether this screen has taken the press.
        return On();
    });
}

void ZARN_GuildWarUI::Open() {
    if (!I) {
        I = CreatePersistent<ZARN_GuildWarUI>("~ZARN_GuildWarUI");
        I->canvas = Kit::MakePage("~ZARN_GuildWarPanel", CanvasOrder::kFeature, Close);
        I->canvas->GetNode()->SetParent(I->GetNode());
    }
    // This also drops the old list. Otherwise Rebuild would read the old position from it through
    // Remember and undo the reset. The choice between war and boss is left as it was.
    I->mapScroll = {};
    I->listScroll = {};
    war.desk.selected = 0;
    Show();
}

// Expects `I` to exist. The page is made active first, because Rebuild does nothing on a closed
// one; it then draws what is already known while the new state is on its way.
void ZARN_GuildWarUI::Show() {
    I->canvas->GetNode()->SetActive(true);
    ZARN_Sfx::Ui("ui_open", 0.7f, 0.2f);
    war.AskState();
    Rebuild();
}

void ZARN_GuildWarUI::Close() {
    // A second call makes no sound.
    if (IsOpen()) {
        I->canvas->GetNode()->SetActive(false);
        ZARN_Sfx::Ui("ui_close", 0.6f, 0.2f);
    }
}

void ZARN_GuildWarUI::CloseForGood() {
    if (I) {
        I->visiting_ = false;
    }
    Close();
}

bool ZARN_GuildWarUI::IsOpen() {
    return I && I->canvas->GetNode()->ActiveSelf();
}

void ZARN_GuildWarUI::Update() {
    // Picks up a rebuild that was put off during a press, and redraws when the registration lock
    // has just ended.
    if (isStale_ || war.registering.HasJustEnded()) {
        Rebuild();
    }
    if (IsOpen() && war.IsOutdated()) {
        war.AskState();
    }
}

void ZARN_GuildWarUI::Rebuild() {
    if (!IsOpen()) {
        return;
    }
    // Clearing the page during a press would take away the button under the pointer. The flag
    // makes Update try again until the pointer is up.
    I->isStale_ = Input::IsPointerDown();
    if (!I->isStale_) {
        // The positions have to be read before the old lists are cleared away.
        I->mapScroll.Remember();
        I->listScroll.Remember();
        KeptField::ClearAround(I->canvas);
        Draw(I->canvas);
    }
}

void ZARN_GuildWarUI::Select(std::int64_t base) {
    war.desk.selected = base;
    Rebuild();
}

void ZARN_GuildWarUI::ShowBoss(bool shown) {
    war.desk.bossView = shown;
    Rebuild();
}

void ZARN_GuildWarUI::FightBoss() {
    if (war.state && !war.state->bossDefeated && war.state->bossTries > 0) {
        ZARN_SliceClient::OpenStage(GBOSS_STAGE);
    }
}

// The clan screen, from which the war can be opened, has to make way as well.
void ZARN_GuildWarUI::LeaveForBattle() {
    Close();
    if (UI_Clan::instanse && UI_Clan::instanse->isActive()) {
        UI_Clan::instanse->Close();
    }
}

void ZARN_GuildWarUI::KeptList::Remember() {
    // If there is no list to read, the last known place is kept for the next one.
    if (list) {
        place = list->content->AnchoredPosition();
    }
}

Handle<Node> ZARN_GuildWarUI::KeptList::Scroll(Handle<Node> root, const std::string& name,
                                               const Edges& edges, float contentHeight) {
    // The content is at least as tall as the visible part: 200 units in a list of 600 become 600.
    list = HeroParts::AddList(root, name, edges, std::max(contentHeight, edges.Height()));
    list->GetNode()->SetName(name);
    // A new list gets the remembered place at once, so the rebuild does not throw the player back
    // to the top.
    list->content->SetAnchoredPosition(place);
    return list->content;
}

// Needs a state. The colour follows the answer's `ok`, so agreement and refusal can be told apart.
bool GuildWarViews::AddMessage(Handle<Node> root, const Edges& edges, float size) {
    const ZarnGwarState& state = *ZARN_GuildWarUI::war.state;
    if (state.message.empty()) {
        return false;
    }
    AddText(root, "Msg", Untagged(state.message), edges,
            {.size = size, .color = state.ok ? OK : NO, .align = Center});
    return true;
}

}  // namespace Orvessa::Keepwright
