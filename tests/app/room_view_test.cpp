// What a player sees of the real-time rooms, against the real server.
#include "base/home/ui_main.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/render/assets/properties.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/figures/world_acts.hpp"
#include "realtime/mp_lab.hpp"
#include "session/account/login.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright {
namespace {

// Enters a live room as a signed-in player and checks what the screen shows and the state behind
// it. Every test signs in, joins through the menu or ZARN_MpLab::Enter, and calls AwaitRoom before
// it relies on both fighters, since all of them read the one instance behind Lab(). Tell feeds
// made-up events in through the client's packet handler, while the rival test uses separate
// clients that join the same server room. The later tests watch the camera, the effect counters
// and the town grid while the room runs.
class RoomView : public Testing::GameTest {
protected:
    static ZARN_MpLab& Lab() { return *ZARN_MpLab::I; }

    void SignInToTown() { SignIn({.seeds = {"sect"}, .login = "hero_99"}); }

    /// Until a bot has come, too.
    static void AwaitRoom() {
        // The count must be exactly 2, the player and one opponent. A room with a third entity
        // would never end this wait.
        PlayUntil([] { return Lab().entities.ents.size() == 2 && Lab().scene.root; });
        RunFrames(2);
    }

    static void Tell(const std::vector<RoomEvent>& events) {
        RoomSnapshot snapshot{.own = {.ack = MpInputTicks::seq}, .events = events};
        for (const auto& [number, entity] : Lab().entities.ents) {
            // Lists every entity the lab holds, so the made-up snapshot leaves nobody out. The map
            // key is narrowed to the one byte that the field has.
            snapshot.entities.push_back({.ent = static_cast<std::uint8_t>(number), .hp = 90});
        }
        Packet packet(RequestsID::ROOM_SNAP);
        WriteSnapshot(packet, snapshot);
        // The events go through WriteSnapshot's encoding and the player's packet handler instead
        // of being set on the lab, so the whole way to the screen is tried.
        Player::instanse->ReceivedPaket(packet);
    }
};

TEST_F(RoomView, APracticeRoomShowsItsFights) {
    SignInToTown();
    ZARN_Login::ShowAccount();
    PlayUntil([] { return bool(Showing("Mp")); });
    Press("Mp");
    AwaitRoom();
    EXPECT_TRUE(ShowsText("BẠN"));

    // The first three must each become a text: damage 12 gives "-12", the dodge gives "NÉ", and
    // the reflect status takes its 35 from b. The fourth carries a plain status number, and its 77
    // must stay off the screen.
    Tell({{.kind = MpCodes::EV_HIT, .source = 2, .target = 1, .a = 12},
          {.kind = MpCodes::EV_DODGE, .source = 1, .target = 2},
          {.kind = MpCodes::EV_ST, .source = 1, .target = 2, .a = MpCodes::ST_REFLECT, .b = 35},
          {.kind = MpCodes::EV_ST, .source = 1, .target = 2, .a = 14, .b = 77}});
    RunFrames(1);
    for (const char* text : {"-12", "NÉ", "PHẢN ĐÒN -35"}) {
        EXPECT_TRUE(ShowsText(text)) << text;
    }
    EXPECT_FALSE(ShowsText("77"));
    Photograph("room_arena");
    RunFor(1.0f);
    // The damage number is a passing text, gone a second after it was seen.
    EXPECT_FALSE(ShowsText("-12"));

    Press("leave");
    RunFrames(2);
    // Active() is static, so this needs no lab instance, which Lab() would dereference.
    EXPECT_FALSE(ZARN_MpLab::Active());
}

TEST_F(RoomView, ARivalWhoDropsOutIsMissed) {
    SignInToTown();
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    // The room number is compared in joins, so the own client must have joined before anyone else
    // does.
    PlayUntil([] { return Lab().link.joined; });
    Testing::HeroPlayer lan(*server, "SECT_01", "Lan");
    const auto joins = [](Testing::TestClient& client) {
        EXPECT_EQ(Testing::JoinRoom(client, "lab").room, Lab().link.room);
    };
    joins(lan);
    PlayUntil([&] {
        // Looks for the guest by account, because the second entity may also be a bot.
        return std::ranges::any_of(Lab().entities.ents, [&](const auto& entry) {
            return entry.second.acc == lan.Account();
        });
    });
    AwaitRoom();
    lan.GoAway();
    PlayUntil([] { return ShowsText("đã rời trận — máy đánh thay."); });

    Testing::TestClient returned(server->Port());
    // Signs in with the stored password over a new connection, so the server meets the same
    // account again and can give him back his place.
    returned.SignIn(lan.Tables().password);
    joins(returned);
    PlayUntil([] { return ShowsText("đã trở lại trận."); });
}

/// While a skill narrows the view and a blow pushes him.
TEST_F(RoomView, APlateStandsOverItsHeroInEveryFrame) {
    SignInToTown();
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    AwaitRoom();
    Ent& own = *Lab().entities.Find(Lab().link.myEnt);
    // A distance is never negative, so a value still at -1 means that the handler below did not
    // run once.
    float farthest = -1;
    Subscriber watching;
    // Measures inside the frame, as the camera is about to draw, and keeps the worst value. A
    // plate that lags and catches up before RunFor returns is still caught. The lambda refers to
    // locals of this test.
    Camera::preCull.Connect(&watching, [&](Camera& camera) {
        if (&camera == Camera::Main().Get()) {
            const Handle<Node> plate = Showing("hp" + std::to_string(own.ent));
            const float hero = camera.WorldToScreen(own.host->Position()).x;
            // Only the sideways distance counts, as a plate belongs above the hero. A plate
            // centred at 803.5 over a hero at 802 is 1.5 off and passes.
            farthest = std::max(farthest,
                                std::abs(plate->Get<LayoutRect>()->WorldRect().Center().x - hero));
        }
    });
    // The push moves the hero along x and the punch draws the view to a point 3 units to his side,
    // so both disturb the same axis that is measured.
    own.kb = {1, 0, 0};
    ZARN_CinePunch::Punch({.focus = own.host->Position() + Vec3(3, 0, 0), .zoom = 0.2f});
    RunFor(0.4f);
    EXPECT_GE(farthest, 0) << "no frame was seen";
    EXPECT_LT(farthest, 2) << "pixels";
}

TEST_F(RoomView, OnlyTheOwnSkillsMoveTheCameraAndStopTheClock) {
    SignIn({.seeds = {"sect"}, .options = {"-zarncinecd", "0"}, .login = "hero_99"});
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
    AwaitRoom();
    // The default values read the global counters, so a plain "Felt before;" is a snapshot. Where
    // both fields are given, as in the return below, it holds a difference instead.
    struct Felt {
        int punches = ZARN_CinePunch::Punches;
        int stops = ZARN_HitStop::Stops;
    };
    const auto cast = [](Ent& caster, const char* sect, const char* skill) {
        caster.sect = sect;
        // Sets the skill on the caster and also in the player's own first control slot, whoever
        // casts.
        caster.skills[0] = Lab().controls.myCasts[0].skillId = skill;
        // These frames pass before the first snapshot, so that whatever the swap of skills sets
        // off is not counted as part of the cast.
        RunFrames(2);
        const Felt before;
        Lab().Find<MpWorldActs>()->WorldAct(caster, ZarnMpCore::Fired::Skill(0), &caster);
        RunFor(2.5f);
        const Felt after;
        return Felt{.punches = after.punches - before.punches, .stops = after.stops - before.stops};
    };
    Ent& own = *Lab().entities.Find(Lab().link.myEnt);
    // AwaitRoom has seen two entities, so one that is not the player's own exists and the result
    // needs no check against the end.
    Ent& other = std::ranges::find_if(Lab().entities.ents, [](const auto& entry) {
                     return entry.first != Lab().link.myEnt;
                 })->second;
    // The first begins when its clip lets go, the second with the cast, and it lands later.
    int stops = 0;
    for (const auto& [sect, skill] :
         {std::pair("VD", "SKILL_VD_165"), {"TLC", "SKILL_SL_DAO_820"}}) {
        const Felt ofOwn = cast(own, sect, skill);
        EXPECT_EQ(ofOwn.punches, 1) << skill;
        // The stops are added up, because just one of the two skills has to stop the clock: 0 and
        // 1 pass, 0 and 0 do not.
        stops += ofOwn.stops;
        const Felt ofOther = cast(other, sect, skill);
        EXPECT_EQ(ofOther.punches, 0) << skill;
        EXPECT_EQ(ofOther.stops, 0) << skill;
    }
    EXPECT_GT(stops, 0);
}

/// Birds and animals come and go as they please.
bool IsPassing(const Handle<Renderer>& renderer) {
    const std::string path = renderer->GetNode()->Path();
    return path.find("~LIFE_bird") != std::string::npos ||
           path.find("~LIFE_ani") != std::string::npos;
}

TEST_F(RoomView, AWorldRoomBorrowsTheTown) {
    SignInToTown();
    const auto buildings = [] { return UI_Main::instanse->_grid->AllBuildings().size(); };
    // Taken before the first visit, as the number that every exit has to restore.
    const std::size_t ofTown = buildings();
    const auto seesThrough = [] { return ShaderGlobals().GetVector("_ZarnSee").w > 0; };
    std::vector<std::size_t> nodes;
    for (int visit = 0; visit < 3; ++visit) {
        ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
        PlayUntil([] { return ZARN_MpLab::ArenaReady(); });
        AwaitRoom();
        EXPECT_NE(buildings(), ofTown);
        EXPECT_TRUE(ZARN_MpLab::MyC3());
        EXPECT_TRUE(seesThrough()) << "nothing hides the own hero";
        if (visit == 0) {
            // What others say is shown, and not obeyed.
            const std::string cunning = "<size=99>a</size>";
            // The message carries a markup tag. It must appear letter for letter, not as an "a" in
            // size 99.
            Receive(RequestsID::TCHAT, 2, 1, -1, cunning);
            Press("chatToggle");
            Press("q2");
            RunFrames(2);
            EXPECT_TRUE(ShowsText("Rút về!"));
            EXPECT_TRUE(ShowsText(Literal(cunning)));
            Photograph("room_world");
        }
        ZARN_MpLab::Exit();
        AwaitSync();
        RunFor(2.0f);
        EXPECT_EQ(buildings(), ofTown);
        EXPECT_FALSE(seesThrough());
        // Inactive objects are included, so leftovers that are merely hidden count as well.
        const auto renderers = FindAll<Renderer>(Inactive::Include);
        nodes.push_back(FindAll<LayoutRect>(Inactive::Include).size() +
                        std::ranges::count_if(renderers, std::not_fn(IsPassing)));
    }
    // The first visit is left out, as it may build things that are kept for later. Counts of 900,
    // 950, 950 pass, and 900, 950, 951 fail.
    EXPECT_EQ(nodes[1], nodes[2]);
}

}  // namespace
}  // namespace Orvessa::Keepwright
