// The drivers and their steps, in this process. tools/run-phases plays the phases themselves.
#include <gmock/gmock.h>

#include "autopilot/install.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/files.hpp"
#include "engine/platform/application.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "session/account/login.hpp"
#include "session/slice_client.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/log_capture.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using testing::HasSubstr;
using testing::Not;

// Launches the game with the autopilot against a server of its own, plays until the driver quits
// or a wanted state comes, and judges the run mostly by the log it leaves in out/run.
class Drivers : public TownTest {
protected:
    void InstallModules() override {
        TownTest::InstallModules();
        InstallAutopilot();
    }

    void Begin(const std::string& phase, std::vector<std::string> options = {}) {
        // The server comes first, as Launch needs its port.
        server.emplace(TestServer::Setup{});
        options.insert(options.end(), {"-zarnslice", "-zarnphase", phase, "-zarnout", out / "run"});
        Launch(server->Port(), std::move(options));
    }

    /// The hero's screens, which are not here, would ask for the state.
    static void PlayToHome() {
        PlayUntil(Autopilot::Home);
        ZARN_SliceClient::RequestState();
    }

    std::string RunLog(const std::string& phase) const {
        // A missing log reads as empty, so a check that something is absent needs another that
        // something is there.
        return Files::ReadText(out / ("run/autopilot_" + phase + ".log")).value_or("");
    }

    TemporaryFolder out;
};

TEST_F(Drivers, AnUnknownPhaseMakesAnAccountAndStaysInItsFolder) {
    Begin("/../../x", {"-zarnhomewait", "2", "-zarnfinishwait", "1.5"});
    PlayToHome();
    PlayUntil(Application::IsQuitting);
    // The slashes of the phase become underscores in the file's name, while the log keeps the
    // phase as given. The dots also span line ends, so the entries are checked in their order,
    // with the 2 s and 1.5 s from the options.
    EXPECT_THAT(
        RunLog("_.._.._x"),
        testing::ContainsRegex("^[0-9:.]{12}  phase=/../../x device=ZARN_SLICE_TEST_01 time=.*"
                               "tai khoan test moi.*STATE: chon phai=False.*o lang 2 s.*RESULT: "
                               "DONE.*doi 1.5 s truoc khi thoat"));
    EXPECT_TRUE(Showing("~ZARN_TestBadge"));
}

TEST_F(Drivers, OverlappingButtonsFailTheirPhase) {
    Begin("hud_overlap");
    PlayToHome();
    const Handle<Node> party = Kit::MakeCanvas("~ZARN_PartyHome", 1);
    // Parts of this canvas overlap each other too, but only the overlap with Button_Shop is wanted
    // in the log.
    Kit::Txt(AddRect(party, "Btn"), "T", "x", 20, kWhite, TextAlign::Left, {0, 0, 40, 40});
    PlayUntil(Application::IsQuitting);
    EXPECT_THAT(RunLog("hud_overlap"), HasSubstr("DE Button_Shop x ~ZARN_PartyHome/icon"));
    EXPECT_THAT(RunLog("hud_overlap"), Not(HasSubstr("/icon x ~ZARN_PartyHome/chu")));
    EXPECT_THAT(RunLog("hud_overlap"), testing::EndsWith("RESULT: FAIL\n"));
}

TEST_F(Drivers, APictureThatCannotBeWrittenEndsTheRunWithTheClockRestored) {
    // A folder that is not empty stands where the picture should go.
    std::filesystem::create_directories(out / "run/lt_01_VI.png/taken");
    Begin("lang_toggle");
    Time::SetCaptureStep(0.05f);
    PlayToHome();
    // Stands for a change during the run; the driver has to bring back 0.05, the step it found,
    // even after a failure.
    Time::SetCaptureStep(0.1f);
    PlayUntil(Application::IsQuitting);
    EXPECT_THAT(RunLog("lang_toggle"), testing::EndsWith("RESULT: FAIL\n"));
    EXPECT_THAT(RunLog("lang_toggle"), Not(HasSubstr("SHOT")));
    EXPECT_EQ(Time::CaptureStep(), 0.05f) << "the step of the whole run";
}

TEST_F(Drivers, ARunLogThatCannotBeOpenedFailsTheRun) {
    // With a file in the place of the run's folder, the verdict can only be looked for in the
    // game's log, so the capture starts before the launch.
    ASSERT_TRUE(Files::WriteText(out / "run", "a file"));
    const LogCapture log;
    Begin("auth_none");
    PlayUntil(Application::IsQuitting);
    EXPECT_TRUE(log.Has("RESULT: FAIL"));
}

TEST_F(Drivers, AnOptionThatIsNoNumberFailsTheRun) {
    Begin("auth_resume", {"-zarnauthwait", "soon"});
    // The bad number is found before there is a driver, yet the run still gets a log, a verdict
    // and an end.
    EXPECT_FALSE(FindFirst<Autopilot>());
    PlayUntil(Application::IsQuitting);
    EXPECT_THAT(RunLog("auth_resume"),
                testing::ContainsRegex("-zarnauthwait phai la so.*RESULT: FAIL"));
}

TEST_F(Drivers, ATroopCountThatIsNoNumberFailsTheRunBeforeTheBattle) {
    Begin("pa_toggle", {"-zarnpatroops", "many"});
    PlayToHome();
    PlayUntil(Application::IsQuitting);
    // The pattern allows a single line end between complaint and verdict, so nothing of a battle
    // can have been logged in between.
    EXPECT_THAT(RunLog("pa_toggle"),
                testing::ContainsRegex("-zarnpatroops phai la so[^\n]*\n[^\n]*RESULT: FAIL"));
}

TEST_F(Drivers, ALostConnectionIsNoRefusal) {
    Begin("auth_bad");
    PlayUntil(ZARN_Login::IsOpen);
    // The server goes away while the login is open, so no answer can come; that must fail the
    // phase and not pass for a refusal.
    server.reset();
    PlayUntil(Application::IsQuitting);
    EXPECT_THAT(RunLog("auth_bad"), testing::ContainsRegex("KHONG CO TRA LOI.*RESULT: FAIL"));
}

/// The driver is held in its stay at home, while the test takes steps with it.
class DriverSteps : public Drivers {
protected:
    void SetUp() override {
        // A stay of 1000 s keeps the driver waiting, so that a test's steps do not mix with those
        // of a phase.
        Begin("steps", {"-zarnhomewait", "1000"});
        PlayToHome();
        run = FindFirst<Autopilot>();
    }

    void Take(Steps steps) {
        const RunningSteps running = run->Run(std::move(steps));
        PlayUntil([&] { return !running.IsRunning(); });
    }

    Handle<Autopilot> run;
};

TEST_F(DriverSteps, OnlyAFatalWaitFailsTheRun) {
    const auto never = [] { return false; };
    const auto wait = [](Autopilot& driver, Autopilot::Condition condition, bool fatal) -> Steps {
        co_await driver.Wait(condition, 1, "x", fatal);
    };
    // A condition that already holds is logged with 0.0s. One that never holds runs out after 1 s,
    // and only the fatal form sets failed; it comes last because the check before it needs the
    // flag unset.
    Take(wait(*run, Autopilot::Home, true));
    Take(wait(*run, never, false));
    EXPECT_FALSE(run->failed);
    Take(wait(*run, never, true));
    EXPECT_TRUE(run->failed);
    EXPECT_THAT(RunLog("steps"),
                testing::ContainsRegex("ok: x \\(0.0s\\).*khong kip \\(bo qua\\) x.*TIMEOUT x"));
}

TEST_F(DriverSteps, ACoveredButtonIsReportedAndADisabledOneFails) {
    int clicks = 0;
    const Handle<Node> canvas = Kit::MakeCanvas("Test", 9000);
    const auto button =
        Kit::Btn(canvas, "Go", "go\non", 20, Placement::At(Anchor::kBottom, {0, 20}, {200, 40}),
                 false, [&] { ++clicks; });
    Take(PbClick(*run, button, "GO"));
    EXPECT_THAT(RunLog("steps"), HasSubstr("Test/Go (canvas Test #9000) (dung nut)"))
        << "under the badge";
    // Almost clear, yet it covers the button: PbClick reports that and clicks all the same,
    // without failing the run. The dump below leaves this image out.
    Kit::Veil(canvas, "Veil", kBlack.WithAlpha(0.01f));
    Take(PbClick(*run, button, "GO", /*four=*/true));
    EXPECT_THAT(RunLog("steps"), HasSubstr("Test/Veil (canvas Test #9000) (BI CHE!)"));
    EXPECT_FALSE(run->failed);

    button->interactable = false;
    run->Click(button, "GO");
    EXPECT_TRUE(run->failed);
    // One click from the first PbClick and four from the second; the disabled button takes none.
    EXPECT_EQ(clicks, 5);

    DumpUi(*run, "now");
    // The button's 200 by 40 canvas units become 133 by 27 pixels, a scale of two thirds.
    EXPECT_THAT(RunLog("steps"),
                testing::ContainsRegex(
                    "IMG Test/Go [^\n]*type=Sliced . col=FFFFFFFF . rect=573,693 133x27 . BUTTON"));
    EXPECT_THAT(RunLog("steps"), HasSubstr("TXT Test/Go/Label | 'go\\non'"));
    EXPECT_THAT(RunLog("steps"), Not(HasSubstr("IMG Test/Veil")));
}

TEST_F(DriverSteps, AFilmCountsEveryFrameAndSavesThoseAskedFor) {
    // Every second frame is saved, so 0 and 2 but not 1, while the count still says 3. The name ..
    // becomes _.., which keeps the film inside the run's folder.
    Graphics::Settings().seriesEvery = 2;
    Take(GifFrames(*run, "..", 3, 0.1f));
    EXPECT_THAT(RunLog("steps"), HasSubstr("GIF frames .. = 3"));
    for (const auto& [file, saved] :
         {std::pair("f000.jpg", true), {"f001.jpg", false}, {"f002.jpg", true}}) {
        EXPECT_EQ(std::filesystem::exists(out / "run/_.." / file), saved) << file;
    }
    EXPECT_FALSE(run->failed);

    // A file where the film's folder should be makes the steps fail before a count is logged.
    ASSERT_TRUE(Files::WriteText(out / "run/taken", "a file"));
    ++expectedExceptions;
    Take(GifFrames(*run, "taken", 3, 0.1f));
    EXPECT_TRUE(run->failed);
    EXPECT_THAT(RunLog("steps"), Not(HasSubstr("GIF frames taken")));
}

TEST_F(DriverSteps, APresentationIsFilmedFrameByFrameWithTheClockHeld) {
    const auto film = [](Autopilot& driver) -> Steps {
        // Holds the clock at 1/30 s a frame from here until End.
        PresentationFilm pictures(driver);
        co_await NextFrame();
        EXPECT_FLOAT_EQ(Time::Delta(), 1.0f / 30);
        co_await pictures.End();
    };
    Take(film(*run));
    EXPECT_EQ(Time::CaptureStep(), 0);
    EXPECT_TRUE(std::filesystem::exists(out / "run/cap_steps/f0000.jpg"));
    EXPECT_THAT(Files::ReadText(out / "run/cap_steps/frames.csv").value_or(""),
                testing::MatchesRegex("fi,t,event,hero_x,[^\n]*,auto_casts\n"))
        << "without a hero there is no row";

    std::filesystem::remove_all(out / "run/cap_steps");
    // The film cannot make its folder now, and the clock must be free again even so.
    ASSERT_TRUE(Files::WriteText(out / "run/cap_steps", "a file"));
    ++expectedExceptions;
    Take(film(*run));
    EXPECT_TRUE(run->failed);
    EXPECT_EQ(Time::CaptureStep(), 0);
}

TEST_F(DriverSteps, ClosesWhatIsOpen) {
    // A building is selected, its upgrade window and a notice are open and the main screen is off;
    // one call has to lead from there back to Home.
    First(Data::BuildingID::townhall)->Selected();
    UI_BuildingUpgrade::instanse->Open();
    MessageBox::Notice("x");
    UI_Main::instanse->SetStatus(false);
    CloseAllUi();
    EXPECT_FALSE(UI_BuildingUpgrade::instanse->isActive() || MessageBox::isActive());
    EXPECT_TRUE(Autopilot::Home());
    EXPECT_EQ(Grid().WorldToCell(Cell(13, 17)), Int2(13, 17));
}

}  // namespace
}  // namespace Orvessa::Keepwright
