#include "realtime/mp_lab.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "core/clock.hpp"
#include "core/log.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "heroes/death.hpp"
#include "launch/option.hpp"
#include "realtime/log/trials.hpp"
#include "services/quality/web_quality.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Every room that is entered is one of the world.
constexpr OnWhenOne EntersWorld{"-zarnmpworld"};

/// The hero is left to the mouse, even where a bot would play.
constexpr OnWhenOne TestsMouse{"-zarnmousetest"};

/// Frames a second in a room.
constexpr NumberOption FrameRate{"-zarnmpfps"};

std::string DescribeDevice() {
    const PlatformFacts& facts = Platform();
    return fmt::format("platform={},device={},ram_mb={},gpu={},screen={}x{}", facts.KindName(),
                       MpLog::Clean(facts.deviceModel), facts.memoryMb,
                       MpLog::Clean(facts.graphicsDevice), Screen::Width(), Screen::Height());
}

}  // namespace

double ZARN_MpLab::Now() {
    return Clock::Seconds() * 1000.0;
}

void ZARN_MpLab::Enter(bool bot, bool world) {
    if (I) {
        return;
    }
    World = world || EntersWorld();
    Bot = (bot || PlaysBot()) && !TestsMouse();
    MpTrials::ReadOptions();
    I = Node::Create("~ZARN_MpLab")->Add<ZARN_MpLab>();
}

void ZARN_MpLab::Exit() {
    if (I) {
        I->link.SendLeave();
        ZARN_SliceClient::RequestState();  // for what was found or won
        I->GetNode()->Destroy();
    }
}

bool ZARN_MpLab::ArenaReady() {
    constexpr double kSettled = 450.0;  // milliseconds
    const auto isHall = [](const Site& site) { return site.asset == "W_HALL"; };
    return I && I->worldReady && Now() - I->worldReadyMs > kSettled &&
           std::ranges::none_of(ZARN_W3DCity::Sites(), isHall);
}

Handle<ZARN_Char3D> ZARN_MpLab::MyC3() {
    const Ent* own = WorldActive() ? I->entities.Find(I->link.myEnt) : nullptr;
    return own != nullptr ? own->c3 : Handle<ZARN_Char3D>();
}

MpPoint ZARN_MpLab::HomeOf(int team) const {
    return grid ? grid->SpawnOf(team) : MpPoint{ZarnMpCore::SpawnX(team), 0.0f};
}

void ZARN_MpLab::OnCreated() {
    for (const MpLayers::Make& make : MpLayers::all) {
        layers_.push_back(make(*this));
    }
    scene.inWorld = World;
    Stage::room = {
        .isOpen = true, .inWorld = World, .arenaPending = World, .isAutomated = Bot || TestAuto};
}

void ZARN_MpLab::Start() {
    if (firstEnterMs < 0.0) {
        firstEnterMs = Now();
    }
    prevFps_ = Application::targetFrameRate;
    prevVsync_ = Application::verticalSync;
    Application::verticalSync = false;
    Application::targetFrameRate =
        RoundToInt(FrameRate.Or(static_cast<float>(ZARN_WebQuality::PhoneAwareFps())));

    controls.LoadMySkills(Bot);
    if (!World) {
        curtain_.HideCameras(scene.cam);
    }
    curtain_.HideCanvases(scene.hud);
    EachLayer([](MpLayer& layer) { layer.Start(); });
    music_.StartMusic(GetNode());
    link.wantJoin = true;
    link.SendJoin();
    log.L(fmt::format("START,{},bot={},{}", F(SrvNow()), Bot ? 1 : 0, DescribeDevice()));
    Log::Info("[MP] vao phong thu dau 2 nguoi (bot={})", Bot ? "True" : "False");
}

// ---- The end

void ZARN_MpLab::OnDestroyed() {
    link.Abandon();
    log.FlushLog(/*force=*/true, link.joined);
    music_.StopMusic();
    curtain_.Lift();
    Application::targetFrameRate = prevFps_;
    Application::verticalSync = prevVsync_;
    entities.Clear();
    layers_.clear();
    Stage::room = {};
    I = {};
    ToastLine::MoveTo(ToastLine::Place::NearBottom);
    if (CameraController::instanse) {
        CameraController::instanse->ZarnSetZoomMax(0);
    }
    if (World) {
        RestoreHome();
    }
    Orvessa::Destroy(scene.root);
    Orvessa::Destroy(scene.hud);
}

/// The town was hidden by the arena that stood on its grid.
void ZARN_MpLab::RestoreHome() {
    HeroCorpse::ClearCorpses();
    const Handle<UI_Main> home = UI_Main::instanse;
    if (home && home->_grid && arena.arenaPlaced) {
        World = false;
        home->_grid->Clear();
        if (Player::instanse) {
            Player::instanse->SyncData(Player::instanse->data);
            home->DataSynced();
        }
    }
    if (CameraController::instanse && homeZoom > 0.0f) {
        CameraController::instanse->ZarnSetZoom(homeZoom);
        CameraController::instanse->ZarnRecenter();  // it has followed the own hero
    }
}

}  // namespace Orvessa::Keepwright
