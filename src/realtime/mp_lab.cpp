#include "realtime/mp_lab.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "core/clock.hpp"
#include "core/log.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "net/sender.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/hud/match_end.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/party/party.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "realtime/trials.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "services/quality/web_quality.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "stage/fight_end.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Every room that is entered is one of the world.
constexpr OnWhenOne EntersWorld{"-zarnmpworld"};

/// Frames a second in a room.
constexpr NumberOption FrameRate{"-zarnmpfps"};

std::string DescribeDevice() {
    const PlatformFacts& facts = Platform();
    return fmt::format("platform={},device={},ram_mb={},gpu={},screen={}x{}", facts.KindName(),
                       MpLog::Clean(facts.deviceModel), facts.memoryMb,
                       MpLog::Clean(facts.graphicsDevice), Screen::Width(), Screen::Height());
}

/// The first player to join starts the room anew.
constexpr OnWhenOne ResetsRoom{"-zarnmpreset"};

std::string NameOf(RequestsID id) {
    return id == RequestsID::TCHAT ? "chat" : fmt::format("goi {}", static_cast<int>(id));
}

/// A bad message costs a line in the log. Without a room it is dropped, and whoever left before
/// they were let in says so again.
void Listen(RequestsID id, void (ZARN_MpLab::*read)(Packet&)) {
    AnswerRouter::Claim(id, [id, read](Packet& packet) {
        if (!ZARN_MpLab::I) {
            if (id == RequestsID::ROOM_JOINED) {
                Sender::TCP_Send(Packet(RequestsID::ROOM_LEAVE));
            }
            return;
        }
        try {
            (ZARN_MpLab::I.Get()->*read)(packet);
        } catch (const std::exception& error) {
            Log::Warning("[MP] loi {}: {}", NameOf(id), error.what());
        }
    });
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
    Bot = (bot || PlaysBot()) && !MpMouse::TestsClicks();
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
    // With no rate asked for, the room keeps the town's pace: on a computer, the display's own.
    if (const float asked = FrameRate.Or(ZARN_WebQuality::AskedFps().value_or(0)); asked > 0) {
        Application::verticalSync = false;
        Application::targetFrameRate = RoundToInt(asked);
    }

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
    Stage::EndFight();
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
        CameraController::instanse->ComeHome(homeZoom);  // it has followed the own hero
    }
}

// ---- One frame

void ZARN_MpLab::Update() {
    const float dt = Time::UnscaledDelta();
    statistics.BeginFrame();
    KeepOthersHidden();
    TellOfEquality();
    EachLayer([](MpLayer& layer) { layer.Prepare(); });
    link.Tick();
    MpTrials::Tick(*this);
    controls.ReadInput(*this);
    ticks.Pass(dt);
    if (!World || worldReady) {
        Draw();
    }
    if (const auto second = statistics.EndFrame(dt)) {
        constexpr std::int64_t kMegabyte = 1 << 20;
        log.L(fmt::format("FPS,{},{:.1f},{:.1f},{},{},{}", F(SrvNow()), second->fps,
                          second->slowFrameMs, AllocatedBytes() / kMegabyte,
                          ResidentBytes() / kMegabyte, F(clock.rttLast)));
    }
    log.FlushLog(/*force=*/false, link.joined);
    EachLayer([](MpLayer& layer) { layer.RefreshHud(); });
}

/// The player would miss it behind the picture that is shown until the arena stands, and in a war
/// its villages.
void ZARN_MpLab::TellOfEquality() {
    const bool isSeen = !Stage::room.isWar || Find<MpWarVillages>()->IsUncovered();
    if (equalityIsNews_ && !Stage::room.arenaPending && isSeen && ToastLine::IsFree()) {
        equalityIsNews_ = false;
        ToastOfFight("Trận này không tính trang bị, cấp võ công và hào quang.");
    }
}

/// Others may have switched something on meanwhile.
void ZARN_MpLab::KeepOthersHidden() {
    constexpr int kCameraFrames = 60;
    constexpr int kCanvasFrames = 30;
    if (!World && Time::FrameCount() % kCameraFrames == 0) {
        curtain_.HideCameras(scene.cam);
    }
    if (World && Time::FrameCount() % kCanvasFrames == 0) {
        curtain_.HideCanvases(scene.hud);
    }
    if (World && arena.arenaPlaced) {
        arena.EnforceArena(*this);
    }
    if (World && worldReady && !scene.root) {
        // The town's scene was built anew, without the room. It is put there again soon.
        constexpr double kSettledMs = 1600.0;
        worldReady = false;
        arena.arenaPlacedMs = Now() - kSettledMs;
        log.L("WORLD_REBUILT," + F(Now()));
    }
}

void ZARN_MpLab::Draw() {
    const float dt = Time::UnscaledDelta();
    statistics.BeginDrawing();
    // Blows and skills push the view, and the layers place by it what stands over heads.
    ZARN_TLSkillFx::CamImpulse::PreSync();
    remoteActs.ReplayDue();
    motion.PlaceAll(dt);
    EachLayer([dt](MpLayer& layer) { layer.Draw(dt); });
    statistics.EndDrawing();
    if (!World) {
        ZARN_W3DShadow::Tick();
    }
    FeedFires();
}

void ZARN_MpLab::FeedFires() {
    constexpr float kLife = 1.9f;
    constexpr float kWidth = 0.32f;  // metres of the room
    if (!fireT_.IsDue(Time::Now())) {
        return;
    }
    for (const Vec3& fire : fires) {
        ZARN_W3DFx::Fire(scene.WP(fire), kWidth * scene.U(), kLife);
    }
}

// ---- What the server says

void ZARN_MpLab::ListenToServer() {
    Listen(RequestsID::ROOM_JOINED, &ZARN_MpLab::OnJoined);
    Listen(RequestsID::ROOM_SNAP, &ZARN_MpLab::OnSnap);
    Listen(RequestsID::ROOM_PING, &ZARN_MpLab::OnPong);
    Listen(RequestsID::TCHAT, &ZARN_MpLab::OnChat);
    AnswerRouter::Claim(RequestsID::PARTY, [](Packet& packet) {
        try {
            ZARN_MpParty::OnPacket(packet);
        } catch (const std::exception& error) {
            Log::Warning("[MP] loi goi doi: {}", error.what());
        }
    });
}

bool ZARN_MpLab::HandleDisconnect() {
    if (I && I->link.OnLost()) {
        I->hero.pending.clear();
    }
    return Active();
}

void ZARN_MpLab::OnJoined(Packet& packet) {
    link.Heard();  // a refusal is an answer, too
    const auto place = ReadLayout<RoomJoined>(packet);
    if (place.team > 1) {
        throw PacketError("no such team");
    }
    const bool wasCut = link.IsReturning();
    // Whoever is cut off on his way in may have a seat by then, which he has yet to see.
    const bool isNewcomer = link.room == 0 && (wasCut || !place.resumed);
    if (wasCut && place.room > 0 && !place.resumed) {
        // A new room has new heroes under the old numbers. Layers that read its map see by this
        // that it is another.
        entities.Clear();
    }
    if (const std::optional<RoomArena> told = ReadRoomArena(packet)) {
        grid = told->grid;
        if (packet.UnreadLength() > 0) {
            const std::uint8_t tag = packet.ReadByte();
            AnyLayer([&](MpLayer& layer) { return layer.ReadMap(tag, packet); });
        }
        arena.Take(*this, *told);
    }
    if (!link.TakePlace(place)) {
        constexpr int kMostRefusals = 10;  // a second apart, while a room may still be opening
        const bool isOver = (place.room == RoomJoined::OVER && OrderLock::ServerNamesOrders()) ||
                            link.refusals >= kMostRefusals;
        if (isOver && MpMatchEnd::IsArranged()) {
            Toast("Trận đấu đã kết thúc.");
            Exit();
        }
        return;
    }
    hero.Resync();
    if (isNewcomer && !MpTowerFloor::IsEntered()) {
        equalityIsNews_ = true;
    }
    if (wasCut && !place.resumed) {
        // The server may have started again, and its clock with it.
        clock.Forget();
        remoteActs.Clear();
        // The room's scene is new, too: the player may now be on the other side, whose flags look
        // different.
        if (World) {
            Orvessa::Destroy(scene.root);
        }
    }
    if (place.resumed) {
        EachLayer([](MpLayer& layer) { layer.Resumed(); });
    }
    if (ResetsRoom() && !place.resumed && place.team == 1 &&
        link.Say(RequestsID::ROOM_CMD, CMD_RESET)) {
        log.L("RESET," + F(Now()));
    }
}

void ZARN_MpLab::OnSnap(Packet& packet) {
    if (!link.joined) {
        return;  // its numbers are those of a place that the player has yet to get
    }
    link.Heard();
    const double arrival = Now();
    const RoomOwnState own = ReadOwnState(packet);
    clock.TakeSnapshot(own.serverMs, arrival);
    gaps.Take(own.tick, arrival, /*keepAll=*/MpTrials::TestSec > 0.0f);
    const float error = hero.Acknowledge(own.ack, own.mover.Place());
    entities.ParseRest(packet, own.serverMs);

    MpVerdict verdict{.ack = own.ack, .mover = own.mover, .dead = own.dead};
    verdict.mover.team = link.myTeam;
    EachLayer([&](MpLayer& layer) { layer.CompleteMover(verdict.mover); });
    if (hero.OwnApply(verdict, error, Grid())) {
        log.L(fmt::format("CORR,{},{},{}", F(SrvNow()), own.ack, F2(error)));
    }
}

void ZARN_MpLab::OnPong(Packet& packet) {
    link.Heard();
    const auto pong = ReadLayout<RoomPong>(packet);
    if (clock.TakeAnswer(pong.clientMs, pong.serverMs, Now())) {
        log.L(fmt::format("RTT,{},{:.1f}", F(SrvNow()), clock.rttLast));
    }
}

void ZARN_MpLab::OnChat(Packet& packet) {
    Find<MpTeamChat>()->OnTeamChat(ReadLayout<RoomHeard>(packet));
}

}  // namespace Orvessa::Keepwright
