/*
 * Founds and renames a clan and checks what the server answers to good and bad names. Founding
 * attempts go through AwaitFounding, which turns the reply into a code in UI_Clan::ZarnLastCreate;
 * renaming is judged by the clan's shown name instead. GuildV1 expects different codes depending
 * on the town hall's level, and GuildRenameV1 needs a clan to exist already. GuideShotsV1 walks
 * through the building, the form, a refusal and a founding for pictures, with the form left open
 * from one step to the next.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/tally.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "launch/option.hpp"
#include "screens/clan/ui_clan.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption NewGuildName{"-zarnguildname", "Bang Thu Dem"};

// GuildV1 compares the town hall with this: at level 2 it expects each founding to be refused with
// code 5, at level 3 the good name must succeed.
constexpr int kFoundingHall = 3;

/// The server's codes.
enum Answer { kFounded = 1, kInAGuild = 2, kTooSoon = 3, kHallTooLow = 5, kBadName = 6 };

/// Sends a request to found a clan, and waits until `UI_Clan::ZarnLastCreate` has the answer's
/// code. It stays at -1 without one.
Steps AwaitFounding(std::function<void()> send) {
    // The old code must be cleared before sending. A 6 left by the last attempt would otherwise
    // end the wait at once and pass for the new answer.
    UI_Clan::ZarnLastCreate = -1;
    send();
    co_await AwaitAnswer([] { return UI_Clan::ZarnLastCreate >= 0; }, 10);
}

Steps CreateClanTry(Autopilot& run, std::string name) {
    // The lambda borrows `name` from this coroutine's frame, which stays alive while the founding
    // is awaited.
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
    // The mark is made before the request, so that the state sent in reply counts as newer than
    // it.
    const NewerState answered;
    ZARN_SliceClient::RequestState();
    co_await AwaitAnswer(answered, 10);
    co_await Seconds(2);
}

Steps CheckFee(Autopilot& run, Tally& tally, std::shared_ptr<const ZarnState> before) {
    co_await RefreshState();
    const std::int64_t silver = Autopilot::S()->silver;
    // `before` still points to the state from before the founding, while Autopilot::S() now gives
    // the refreshed one. With 500 silver before and 400 after, 100 was paid.
    const std::int64_t paid = before->silver - silver;
    run.L("GUILD Bac sau khi lap: {}", silver);
    // The configured fee must be above zero; otherwise a missing fee and an unchanged purse would
    // match as 0 and 0.
    tally.Check(before->guildCreateSilver > 0 && paid == before->guildCreateSilver,
                fmt::format("tru dung phi cau hinh: {} / {} Bac", paid, before->guildCreateSilver));
}

Steps CheckWarScreen(Autopilot& run, Tally& tally) {
    co_await GwarPanel(run, "guild_WAR_PANEL");
    const ZarnGwarState& state = GwarState();
    tally.Check(state.inClan && state.canManage && !state.members.empty(),
                fmt::format("bang Bang Chien: trong bang, quyen xep doi, {} thanh vien, du 72h {}",
                            state.members.size(), state.eligibleCount));

    // A registration with too few people is sent on purpose. It counts as refused only if `ok` is
    // false and the message names the number 10.
    co_await AskGuildWarInVain(GuildWarOperation::Register, "1");
    tally.Check(!GwarState().ok && Strings::Contains(GwarState().message, "10"),
                fmt::format("dang ky thieu nguoi bi chan: {}", GwarState().message));
    co_await Seconds(0.8f);
    co_await run.Shot("guild_WAR_REJECT");
    ZARN_GuildWarUI::Close();
}

/// One new name, and whether the clan may take it.
struct Renaming {
    std::string name;
    bool allowed;
};

std::string ShownName() {
    // Without a clan a fixed text is returned, so comparisons of names fail normally instead of
    // reading through a null clan.
    const auto& clan = UI_Clan::instanse->profileClan;
    return clan ? Data::DecodeString(clan->name) : "(chua co bang)";
}

Steps OpenClan() {
    UI_Clan::instanse->Open();
    co_await Seconds(3);
}

Steps TryName(Autopilot& run, Tally& tally, Renaming wanted) {
    constexpr float kPatience = 20;
    // This is settled before the form is sent. For a name to be refused, such as "ab", the clan
    // must still bear its present name afterwards.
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
    // Spaces become underscores in the picture's name, so "Thanh Long Môn" gives
    // RENAME_doi_Thanh_Long_Môn.
    co_await run.Shot(fmt::format("RENAME_{}_{}", kind, Strings::Replace(wanted.name, " ", "_")));
    MessageBox::Close();
    // The clan's screen is closed and opened again, so that the name is judged on a freshly opened
    // page.
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);
    co_await OpenClan();
    // Both parts count: a message alone does not prove that the old name was kept, and the right
    // name alone does not prove that an answer came.
    tally.Check(answered && ShownName() == expected,
                fmt::format("doi ten '{}' ({}) -> ten bang '{}'", wanted.name, kind, ShownName()));
}

// NewGuildName reads the same switch; the two differ only in their second value.
constexpr TextOption GuildToFound{"-zarnguildname", kGoodName};

constexpr int kRude = 9;  ///< the server's code for a rude name

ClanFormPanel& Form() {
    return *UI_Clan::instanse->_createPanel;
}

Steps ShowHall(Autopilot& run) {
    const float zoom = run.NumberOption("-zarnguidezoom", 6);
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::clancastle);
    // The steps below use the building at once, so the guide cannot go on without one.
    if (!hall) {
        run.Abort("GUIDE: khong co nha Bang Hoi");
    }
    co_await LookAt(run, hall, zoom, /*settle=*/1.5f);
    hall->Selected();
    co_await Seconds(1.2f);
    run.L("GUIDE nha {} cap {}", ZARN_BaseProgression::Name(hall->id), hall->data().level);
    co_await run.Shot("GUIDE_BH_01_NHA");
    // The building is deselected and its options are hidden before ShowForm opens the clan's
    // screen.
    hall->Deselected();
    UI_BuildingOptions::instanse->SetStatus(false);
}

Steps ShowForm(Autopilot& run) {
    UI_Clan::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("GUIDE_BH_02_DANH_SACH");
    // The form is opened for a new clan and stays open at the end, because ShowRefusal and
    // ShowClan type into it.
    Form().CreateOpen(/*edit=*/false);
    co_await Seconds(1);
    Form().nameInput->SetText(GuildToFound());
    co_await Seconds(0.8f);
    co_await run.Shot("GUIDE_BH_03_LAP_BANG");
}

Steps ShowRefusal(Autopilot& run) {
    Form().nameInput->SetText(kRudeName);
    co_await Seconds(0.3f);
    co_await AwaitFounding([] { Form().CreateConfirm(); });
    // Only the code for a rude name passes. Another refusal, or the -1 of a missing answer, counts
    // as wrong.
    const bool refused = UI_Clan::ZarnLastCreate == kRude;
    run.L("GUIDE ten tho tuc -> ma {} {}", UI_Clan::ZarnLastCreate,
          refused ? "(CHAN dung)" : "(SAI)");
    // The flag is combined with its old value, so a correct refusal does not wipe out an earlier
    // failure.
    run.failed = run.failed || !refused;
    co_await Seconds(0.8f);
    co_await run.Shot("GUIDE_BH_04_TEN_THO_TUC");
    // The refusal's message is closed so that the form behind it can be used again with a proper
    // name.
    MessageBox::Close();
    co_await Seconds(0.5f);
}

Steps ShowClan(Autopilot& run) {
    Form().nameInput->SetText(GuildToFound());
    co_await AwaitFounding([] { Form().CreateConfirm(); });
    run.L("GUIDE lap bang '{}' -> ma {}", GuildToFound(), UI_Clan::ZarnLastCreate);
    co_await Seconds(3);
    // The founding changes the player's state, so a new one is requested before the clan's page is
    // opened for its picture.
    ZARN_SliceClient::RequestState();
    co_await Seconds(2);
    UI_Clan::instanse->Open();
    co_await Seconds(3);
    co_await run.Shot("GUIDE_BH_05_TRANG_BANG");
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);
}

}  // namespace

Steps GuildV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 2);
    const int th = ZARN_BaseProgression::TownHallLevel();
    const std::string nm = NewGuildName();
    // The snapshot is taken before the first attempt, because CheckFee measures the silver paid
    // against it.
    const auto before = Autopilot::S();
    const bool mayFound = th >= kFoundingHall;
    run.L("GUILD Nha Chinh {} | Bac {} | phi tao bang server gui {}", th, before->silver,
          before->guildCreateSilver);

    // The short name goes first, while the player has no clan. After a founding, the answer would
    // be about the membership and not about the name.
    co_await CreateClanTry(run, "ab");
    // The hall's level outweighs the name: below level 3 even "ab" is expected to give code 5, not
    // 6.
    tally.Check(UI_Clan::ZarnLastCreate == (mayFound ? kBadName : kHallTooLow),
                fmt::format("ten 2 ky tu / NC thap bi tu choi (ma {})", UI_Clan::ZarnLastCreate));
    co_await CreateClanTry(run, nm);
    if (mayFound) {
        tally.Check(UI_Clan::ZarnLastCreate == kFounded, fmt::format("lap bang '{}' (ma 1)", nm));
        co_await Seconds(2);
        co_await CheckFee(run, tally, before);
        co_await CreateClanTry(run, nm + " 2");
        // Either code is right here: the player is in a clan already, and has also founded one a
        // moment ago.
        tally.Check(UI_Clan::ZarnLastCreate == kInAGuild || UI_Clan::ZarnLastCreate == kTooSoon,
                    fmt::format("da o bang -> khong lap them (ma {})", UI_Clan::ZarnLastCreate));
        co_await CheckWarScreen(run, tally);
    } else {
        tally.Check(UI_Clan::ZarnLastCreate == kHallTooLow, "NC < 3 -> khong lap duoc bang (ma 5)");
    }
    co_await tally.End();
}

Steps GuildRenameV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveInTown(run, 3);
    co_await OpenClan();
    run.L("RENAME ten hien tai '{}' | cap bac {}", ShownName(), Player::instanse->data.clanRank);
    // The new name must differ from the present one, or TryName would find it shown before any
    // answer came. A clan named kGoodName therefore gets kOtherGoodName, so the phase can be
    // played repeatedly.
    const std::string fresh = ShownName() == kGoodName ? kOtherGoodName : kGoodName;
    // The refused names come before the allowed one, so both are checked against the name the clan
    // started with.
    co_await TryName(run, tally, {kRudeName, /*allowed=*/false});
    co_await TryName(run, tally, {"ab", /*allowed=*/false});
    co_await TryName(run, tally, {fresh, /*allowed=*/true});
    UI_Clan::instanse->Close();
    co_await tally.End();
}

Steps GuideShotsV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    co_await ShowHall(run);
    co_await ShowForm(run);
    co_await ShowRefusal(run);
    co_await ShowClan(run);
    co_await GwarPanel(run, "GUIDE_BC_01_BANG_CHIEN");
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
