/*
 * Plays through the rooms outside the home city and leaves shots and lines to judge them by:
 * duels, the battlefield, the tower floors and the friends panel. Each run first waits for the
 * home screen, sets what the room needs before entering, watches it with a time limit, and leaves
 * again. The duel run also serves as a switch, since options turn it into a queued match, a look
 * at the battlefield icon or a registered battle. Room state is read through shared objects that
 * can vanish when a room closes, so the watching code asks for them anew.
 */
#include "autopilot/scenarios/rooms.hpp"

#include "autopilot/scenarios/war/war_steps.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/screen_changes.hpp"
#include "autopilot/steps/verdict.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "features/friends.hpp"
#include "net/sender.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/battlefield/aim_marker.hpp"
#include "realtime/battlefield/glory_board.hpp"
#include "realtime/battlefield/probes.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/event_queue.hpp"
#include "realtime/party/party.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "screens/tower.hpp"
#include "services/quality/web_env.hpp"
#include "session/player.hpp"
#include "world3d/city/shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

// These two options are read by RunMpDuel and replace the duel with another run; if both are set,
// the icon goes first.
constexpr OnWhenOne WatchesIcon{"-zarnbfhome"};
constexpr OnWhenOne RegistersForBattle{"-zarnbfqueue"};

/// The mark of an attack, over an enemy or else over the own hero.
Steps ShotOfMarker(Autopilot& run) {
    // The flag stays up just for the shot: 0.4 seconds for the mark to appear, then down again so
    // that it does not stay in the battle.
    MpAimMarker::BfAimTestOn = true;
    co_await Seconds(0.4f);
    co_await run.Shot("BF_TK_KIEM");
    MpAimMarker::BfAimTestOn = false;
}

/// Two minutes of the battle, with a line on it every ten seconds.
Steps WatchBattle(Autopilot& run) {
    constexpr int kBlocks = 12;
    constexpr int kBlockSeconds = 10;
    constexpr float kNear = 14.0f;  // metres
    bool bfKiemShot = false;
    for (int block = 1; block <= kBlocks; ++block) {
        for (int second = 0; second < kBlockSeconds; ++second) {
            co_await Seconds(1);
            // The first enemy within 14 metres triggers the shot, once for the whole watch.
            if (!bfKiemShot && BfProbes::BfTestEnemyNear(kNear)) {
                bfKiemShot = true;
                co_await ShotOfMarker(run);
            }
        }
        run.L("BFTK {} s | {}", kBlockSeconds * block, MpGloryBoard::BfGloryDesc());
        // Block 6 of 12, which is 60 counted seconds; time spent on shots comes on top.
        if (block == kBlocks / 2) {
            co_await run.Shot("BF_TK_60S");
        }
    }
    // No enemy came near, so the mark is taken at the end all the same. The flag stays false, and
    // the line below thus tells which of the two shots was made.
    if (!bfKiemShot) {
        co_await ShotOfMarker(run);
    }
    run.L("BF kiem da chup: {}", Format::Bool(bfKiemShot));
}

Steps ShotsOfGlory(Autopilot& run) {
    BfProbes::BfTestCalls();
    co_await Seconds(0.6f);
    co_await run.Shot("BF_TK_LIENTRAM");
    // Forces the closing board to show without waiting for a real end, and is taken back after the
    // shot.
    MpGloryBoard::BfGloryForceEnd = true;
    co_await Seconds(1.5f);
    co_await run.Shot("BF_TK_BANG");
    MpGloryBoard::BfGloryForceEnd = false;
}

constexpr int kFloors = 10;

// Gives a text such as Fight='...' with (khoa) behind it if the button cannot be pressed. LogFloor
// searches for the part up to the equals sign, so the two must change together.
std::string Describe(const Handle<Button>& button) {
    const Handle<Label> label = button->GetNode()->GetInTree<Label>(Inactive::Include);
    return fmt::format("{}='{}'{}", button->GetNode()->Name(), label ? label->Text() : "",
                       button->IsInteractable() ? "" : "(khoa)");
}

void LogFloor(Autopilot& run, int number) {
    std::vector<std::string> buttons;
    // Without an active panel the list stays empty and the floor is reported as having no way into
    // the fight.
    if (const Handle<Node> panel = Node::FindActive("~ZARN_TowerPanel")) {
        for (const Handle<Button>& button : panel->GetAllInTree<Button>()) {
            buttons.push_back(Describe(button));
        }
    }
    // A locked fight button counts too, as the test looks at the start of the text and the lock is
    // written at its end.
    const bool offersFight = std::ranges::any_of(
        buttons, [](const std::string& button) { return button.starts_with("Fight="); });
    run.L("TANG {}: {} o vao danh | {}", number, offersFight ? "CO" : "KHONG CO",
          Strings::Join(buttons, " | "));
}

void LogFriendsButton(Autopilot& run) {
    const Handle<Node> button = Node::FindActive("Button_Friends");
    // A missing button and one without a rectangle are reported alike.
    const Handle<LayoutRect> rect = button ? button->Get<LayoutRect>() : Handle<LayoutRect>();
    run.L("nut HAO HUU o nha: {}",
          rect ? "CO tai " + Format::Vector(rect->AnchoredPosition()) : "KHONG CO");
}

Steps TryFriends(Autopilot& run) {
    ZARN_Friends::Open();
    co_await Autopilot::Settle(2);
    run.L("bang HAO HUU: {} | {} ban", Format::Bool(ZARN_Friends::IsOpen()),
          ZARN_Friends::List ? Count(*ZARN_Friends::List) : 0);
    co_await run.Shot("FR_01_PANEL");
    // A name that is expected to be refused; the shot after it shows how the panel answers.
    ZARN_Friends::Add("TenKhongTonTai123");
    co_await Autopilot::Settle(1.5f);
    co_await run.Shot("FR_02_ADD_FAIL");
    ZARN_Friends::Close();
}

constexpr NumberOption Floor{"-zarntttfloor", 1, 0};
constexpr OnWhenOne FilmsTheWay{"-zarnxferburst"};

// Null outside a room and in rooms without a tower floor. Ask again after each wait instead of
// keeping the pointer, as the floor can be left meanwhile.
MpTowerFloor* FloorOnShow() {
    return ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpTowerFloor>() : nullptr;
}

int MonstersOnShow() {
    const MpTowerFloor* floor = FloorOnShow();
    return floor != nullptr ? Count(floor->tmon) : 0;
}

Steps FilmTheWay(Autopilot& run, std::string tag) {
    if (FilmsTheWay()) {
        co_await XferBurst(run, tag);
    }
}

// The -1 stands for a fight of which no sample was taken, and makes the check in RunTttPlay fail.
struct Sum {
    int kills = -1;
    int silver = -1;
};

/// Looks six times, or until the floor is left.
StepsOf<Sum> WatchFight(Autopilot& run, int number) {
    constexpr int kSamples = 6;
    constexpr int kGap = 15;  // seconds
    Sum last;
    for (int sample = 0; sample < kSamples; ++sample) {
        co_await Autopilot::Settle(kGap);
        const MpTowerFloor* floor = FloorOnShow();
        // Leaving the floor early ends the watch but keeps the sums of the sample before.
        if (floor == nullptr || !floor->ttt) {
            run.L("da roi phong (tuong bi ha / het gio)");
            break;
        }
        last = {.kills = floor->ttt->tttKills, .silver = floor->ttt->tttSilver};
        const int seconds = kGap * (sample + 1);
        run.L("t={}s | quai {} | ha {} | Bac +{} | pha {} ket {}", seconds, Count(floor->tmon),
              last.kills, last.silver, int{floor->ttt->tttPhase}, floor->tttEnd);
        // Samples 0 and 3 get a shot, which is at 15 and 60 seconds of the 90.
        if (sample % 3 == 0) {
            co_await run.Shot(fmt::format("TTT_F{}_T{}", number, seconds));
        }
    }
    co_return last;
}

}  // namespace

// At most one run is played: the queue goes before the icon, the icon before the registered
// battle, and the duel is left when none is asked for.
Steps RunMpDuel(Autopilot& run) {
    constexpr float kPatience = 180.0f;  // seconds beyond the length of the trial
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Autopilot::Settle(2);
    if (ZARN_MpParty::TestsQueue()) {
        co_await PlayFromQueue(run);
        co_return;
    }
    if (WatchesIcon()) {
        co_await WatchBattlefieldIcon(run);
        co_return;
    }
    if (RegistersForBattle()) {
        co_await PlayRegisteredBattle(run);
        co_return;
    }

    const bool bot = ZARN_MpLab::PlaysBot.Or(true);
    ZARN_MpLab::Enter(bot, /*world=*/false);
    run.L("MP: vao phong thu dau (bot {:d}, {} s, drop '{}')", bot,
          Format::Number(MpTrials::Length()), MpTrials::CutsAt());
    const float trial = ExpectedLength();
    const float start = Time::Real();
    // Ends when the trial says so, or 180 seconds after its expected length, so a trial that hangs
    // is still reported and left.
    while (!MpTrials::TestDone && Time::Real() - start < trial + kPatience) {
        co_await Autopilot::Settle(1);
    }
    run.L("MP: {} {}", MpTrials::TestDone ? "XONG" : "HET GIO", MpTrials::Summary);
    co_await Autopilot::Settle(2);
    ZARN_MpLab::Exit();
    co_await AfterExitAudit(run);
}

Steps AfterExitAudit(Autopilot& run) {
    int look = 0;
    // The pauses add up, so the looks come about 1, 3 and 6 seconds after the start, and shadows
    // that go late can be told from those that stay.
    for (const float pause : {1.0f, 2.0f, 3.0f}) {
        co_await Autopilot::Settle(pause);
        ++look;
        run.L("EXIT2D {}: {}", look, ZARN_W3DShadow::Census2D());
        co_await run.Shot(fmt::format("EXIT_HOME_{}", look));
    }
}

Steps RunBfTouch(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(2);
    // Both settings have to be in place before Enter, which opens the room.
    ZARN_MpLab::TestAuto = true;
    ZARN_MpLab::KeyOverride = NewTestRoom(GameModes::kBattlefield, "testbf");
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    co_await run.Wait([] { return ZARN_MpLab::Active(); }, 10, "vao Tran Dia", /*fatal=*/true);

    co_await Seconds(25);
    co_await run.Shot("BF_TOUCH_25S");
    // Looked up once, 25 seconds in, and kept: this look decides the result after the battle has
    // been watched.
    const bool joyOn = bool(Node::FindActive("~MpHud/Root1920/safe/joy"));
    run.L("joystick hien: {} | cam ung: {}", Format::Bool(joyOn),
          Format::Bool(ZARN_WebEnv::Touch()));
    co_await Seconds(35);
    co_await run.Shot("BF_TOUCH_60S");
    co_await WatchBattle(run);
    co_await ShotsOfGlory(run);

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await Seconds(3);
    run.failed = run.failed || !joyOn;
    run.L("RESULT: {} | joystick {}", joyOn ? "DONE" : "FAIL", Format::Bool(joyOn));
}

Steps RunTttFloors(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Autopilot::Settle(3);
    CloseAllUi();
    ZARN_Tower::Open();
    co_await Autopilot::Settle(3);
    for (int i = 0; i < kFloors; ++i) {
        // Floors are picked from 0, but lines and shots count them from 1.
        ZARN_Tower::DevPick(i);
        co_await Autopilot::Settle(1.2f);
        LogFloor(run, i + 1);
        co_await run.Shot(fmt::format("TTTF_{:02}", i + 1));
    }
    ZARN_Tower::Close();
    co_await Autopilot::Settle(1);

    LogFriendsButton(run);
    co_await run.Shot("FR_00_HOME");
    co_await TryFriends(run);
    if (ZARN_MpParty::I) {
        ZARN_MpParty::I->Open();
        co_await Autopilot::Settle(2);
        co_await run.Shot("FR_03_THUAI_PANEL");
        ZARN_MpParty::I->Close();
    }
    LogVerdict(run);
}

Steps RunTttPlay(Autopilot& run) {
    constexpr int kFewKills = 2;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Autopilot::Settle(3);
    const int number = ToInt(Floor());
    ZARN_MpLab::TestAuto = true;
    // The key is made from the floor and the player's own id.
    ZARN_MpLab::KeyOverride = GameModes::FloorKey(number, Player::instanse->data.id);
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    run.L("vao thap tang {} khoa {}", number, *ZARN_MpLab::KeyOverride);
    co_await FilmTheWay(run, "ttt_in");

    const auto hasMonsters = [] { return MonstersOnShow() > 0; };
    // If no monster shows within 40 seconds there is no fight to judge, so a last shot is taken
    // and the run ends here.
    if (!co_await run.Wait(hasMonsters, 40, "quai xuat hien", /*fatal=*/true)) {
        co_await run.Shot("TTT_FAIL");
        co_return;
    }
    run.L("quai dang co {}", MonstersOnShow());
    const Sum sum = co_await WatchFight(run, number);

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await FilmTheWay(run, "ttt_out");
    co_await Autopilot::Settle(4);
    // Takes at least 3 kills and 1 silver in the last sample; 2 kills fail however much silver
    // there is. An earlier failure is kept.
    run.failed = run.failed || sum.kills <= kFewKills || sum.silver < 1;
    run.L("RESULT: {} | ha {} | Bac +{}", run.failed ? "FAIL" : "DONE", sum.kills, sum.silver);
}

Steps PlayFromQueue(Autopilot& run) {
    constexpr float kLongestMatch = 420.0f;  // seconds
    ZARN_MpParty::I->Open();
    co_await Autopilot::Settle(2);
    co_await run.Shot("TA_PANEL");
    SendRequest(RequestsID::QUEUE, QueueRequest::SEARCH, 1);
    co_await Autopilot::Settle(3);
    co_await run.Shot("TA_QUEUE");
    // The search was sent above; being in a room is the sign that a match was found, for which two
    // minutes are allowed.
    co_await run.Require([] { return ZARN_MpLab::Active(); }, 120, "ghep tran tu hang cho");
    run.L("MP: da ghep tran, vao phong {}", ZARN_MpLab::KeyOverride.value_or(""));

    const float start = Time::Real();
    // Ends when the match closes the room or after 420 seconds; the line below tells which by
    // asking again.
    while (ZARN_MpLab::Active() && Time::Real() - start < kLongestMatch) {
        co_await Autopilot::Settle(1);
    }
    run.L("MP: {}", ZARN_MpLab::Active() ? "HET GIO trong tran" : "het tran, da ve lang");
    co_await AfterExitAudit(run);
    ZARN_MpLab::Exit();
}

Steps WatchBattlefieldIcon(Autopilot& run) {
    // Four looks, five seconds apart, show whether the state changes over 20 seconds; the shot
    // shows the last one.
    for (int look = 0; look < 4; ++look) {
        co_await Autopilot::Settle(5);
        run.L("BFHOME {}: {}", look, ZARN_BfQueue::Diag());
    }
    co_await run.Shot("BF_HOME");
}

Steps PlayRegisteredBattle(Autopilot& run) {
    // The queue has to exist before the registration is sent.
    co_await run.Require([] { return bool(ZARN_BfQueue::I); }, 10, "bang Tran Dia");
    EventQueue::Send(BfQueueRequest::REGISTER);
    run.L("BFQ: da bao danh, cho gio danh");
    // The battle starts by a schedule, hence the wait of up to 15 minutes.
    co_await run.Require([] { return ZARN_MpLab::Active(); }, 900, "xep vao Tran Dia theo lich");
    run.L("BFQ: da vao phong {}", ZARN_MpLab::KeyOverride.value_or(""));
    const float start = Time::Real();
    // Stops early if the battle closes by itself, and otherwise leaves once the expected length is
    // over.
    while (ZARN_MpLab::Active() && Time::Real() - start < ExpectedLength()) {
        co_await Autopilot::Settle(1);
    }
    ZARN_MpLab::Exit();
}

}  // namespace Orvessa::Keepwright
