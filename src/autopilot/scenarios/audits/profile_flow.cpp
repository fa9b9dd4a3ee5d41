/*
 * Drives the game through town, battle, the sect panel and a reconnect, and logs a line of state
 * at the stops in town and in battle. ProfileFlow holds the steps, and RunProfileFlow fixes their
 * order. FilmProfileFlow may start PuCapture beside them, which saves pictures until the flow
 * clears film.runs. Both sides share the file-level film, and its frame count goes into the state
 * lines, so a line can be matched to its place in the film.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "home/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/option.hpp"
#include "launch/profile.hpp"
#include "net/client.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/player.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;

/// Saves every frame of the flow.
constexpr OnWhenOne IsFilmed{"-zarnpucap"};
/// Names the film's folder.
constexpr TextOption Tag{"-zarntag", "pu"};

/// The film, which runs beside the flow and across scenes.
struct PuFilm {
    std::optional<FrameSeries> frames;  ///< none unless asked for
    bool runs = false;

    int Count() const { return frames ? frames->Count() : 0; }
};
PuFilm film;

Steps PuCapture(Autopilot& run) {
    // Held as a local of the coroutine, so it is released when the film stops and not before.
    const FixedStep step(1.0f / 15);
    while (true) {
        co_await EndOfFrame();
        // Tested after the wait and before the capture, so no picture is added once the flow has
        // cleared the flag.
        if (!film.runs) {
            co_return;
        }
        run.Capture(*film.frames);
    }
}

bool HasHeroFigure() {
    return InBattle() ? bool(ZARN_Char3D::Hero()) : ZARN_HomeHero::Exists();
}

std::int64_t BuildingsIn3D() {
    // Decorations and sites without a scene object are left out of the count.
    return std::ranges::count_if(ZARN_W3DCity::Sites(),
                                 [](const Site& site) { return site.go && !site.decor; });
}

/// The way through the game, and the line after each stop.
class ProfileFlow {
public:
    explicit ProfileFlow(Autopilot& run) : run_(run) {}

    Steps PuHome(std::string step) {
        co_await run_.Require(Autopilot::Home, 40, "ve thanh " + step);
        const auto isPeopled = [] {
            // With the villagers switched off, the 3D home alone is enough; with them on, at least
            // one must be there.
            return ZARN_World3D::InHome() && (!ZARN_CityLife::On() || ZARN_CityLife::Count() > 0);
        };
        co_await run_.Wait(isPeopled, 20, "nha 3D + dan " + step, /*fatal=*/false);
        co_await Seconds(4);
        PuState(step);
    }

    Steps PuBattle(std::string step) {
        co_await StartHeroBattle(run_, 1, /*decoys=*/0);
        for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
            TestPort::RawCmd({.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = 1});
        }
        co_await Seconds(9);
        // Logged before the battle is ended, since PuState reads InBattle and the hero's battle
        // figure at the moment it runs.
        PuState(step);
        co_await EndBattle(run_, step);
    }

    Steps ShowSect() {
        ZARN_SliceUI::I->OpenSect();
        co_await Seconds(3);
        run_.L("PU 4_MAN_MON_PHAI | preview 3D {} | khung {}", Bool(bool(ZARN_Char3DPreview::inst)),
               ZARN_SliceUI::I->OpenPanelName());
        ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
        co_await Seconds(1);
    }

    /// Loses the connection, and does what the dialog's retry button does.
    Steps Reconnect() {
        run_.L(
            "PU 7_KET_NOI_LAI: ngat ket noi THAT (Client.Disconnect) -> hop thoai Thu lai cua "
            "game -> Player.RestartGame (dung nhu nut)");
        Client::instance()->Disconnect(/*callEvent=*/false);
        co_await Seconds(3);
        run_.L("PU 7b da ngat ket noi (cho 3 s cho hop thoai)");
        Player::RestartGame();
        co_await Seconds(2);
    }

private:
    void PuState(std::string_view step) {
        // The frame count stays 0 when no film was asked for, because Count checks the optional
        // first.
        run_.L(
            "PU {} | frame {} | profile {} | {} | 3D hien {} nha3D {} | dan {} | NPC3D {} | "
            "cong trinh 3D {} | hero3D {} | VFX3D {} | phai {}",
            step, film.Count(), ZARN_Profile::Name(), InBattle() ? "TRAN" : "NHA",
            Bool(ZARN_World3D::Shown()), Bool(ZARN_World3D::InHome()), ZARN_CityLife::Count(),
            std::ranges::count_if(ZARN_Npc3D::All(), [](const auto& each) { return bool(each); }),
            BuildingsIn3D(), HasHeroFigure() ? "CO" : "KHONG", Bool(ZARN_TvVfx3D::Flag()),
            ZARN_Char3D::SectCode());
    }

    Autopilot& run_;
};

}  // namespace

void FilmProfileFlow(Autopilot& run) {
    if (IsFilmed()) {
        film.runs = true;
        // Must be filled before PuCapture starts, as that dereferences frames without a check.
        // With the default tag the folder is "cap_pu_pu".
        film.frames.emplace(run.PathFor("cap_pu_" + Tag()), FrameSeries::Style{.digits = 4});
        run.Run(PuCapture(run));
    }
}

Steps RunProfileFlow(Autopilot& run) {
    ProfileFlow flow(run);
    run.L("{}", ZARN_Profile::Line());
    co_await flow.PuHome("1_NHA");
    co_await flow.PuBattle("2_TRAN");
    co_await flow.PuHome("3_NHA");
    co_await flow.ShowSect();
    co_await flow.PuBattle("5_TRAN");
    co_await flow.PuHome("6_NHA");
    co_await flow.Reconnect();
    co_await flow.PuHome("8_NHA_SAU_KET_NOI");
    co_await flow.PuBattle("9_TRAN_SAU_KET_NOI");
    co_await flow.PuHome("10_NHA");
    // PuCapture notices the cleared flag at the end of a frame. The half second gives it time to
    // finish, so that the count logged below is final.
    film.runs = false;
    co_await Seconds(0.5f);
    run.L("PU XONG | khung chup {}", film.Count());
}

}  // namespace Orvessa::Keepwright
