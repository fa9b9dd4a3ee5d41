/*
 * Checks what survives when one account signs out and another, or the same one, comes in. The
 * helpers fill the game with a player's data by opening screens and waiting for their answers,
 * then leave and enter through the login calls. One test looks for leftovers of the first player
 * in the screens' shared state. The other follows settings, weather, notices, a trade and typed
 * text through three sessions in a row, so its steps depend on their order.
 */
#include "engine/ui/input_field.hpp"
#include "features/market/market.hpp"
#include "home/weather/weather.hpp"
#include "realtime/party/party.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/tower.hpp"
#include "screens/ui_settings.hpp"
#include "services/audio/audio_bus.hpp"
#include "session/account/login.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Held = ZARN_SliceClient;

class AccountChange : public GameTest {
protected:
    // Opening the panels makes the game hold data of this player, without which the later checks
    // for emptiness would prove nothing. Frames are run between panels so that each one gets to
    // open before the next replaces it.
    static void OpenHeroScreens() {
        for (const char* panel : {"sect", "gear", "tangkinh", "army", "pve", "daily"}) {
            ZARN_SliceUI::I->Open(panel);
            RunFrames();
        }
        Await([] { return ZARN_Daily::state.has_value(); });
        ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    }

    // The wait for each state comes before the close, so that the answer has arrived while its
    // screen is still open.
    static void OpenTowerAndAcademy() {
        ZARN_Tower::Open();
        Await([] { return ZARN_Tower::st.has_value(); });
        ZARN_Tower::Close();
        UI_Train::instanse->Open();
        Await([] { return ZARN_TroopLab::state.has_value(); });
        UI_Train::instanse->Close();
    }

    // Returns only when the player object is gone and the login screen is up, so the next account
    // can be sent at once.
    static void SignOut() {
        ZARN_Login::Send(AccountOperation::LOGOUT, ZARN_Login::Token());
        PlayUntil([] { return !Player::instanse && ZARN_Login::IsOpen(); });
    }

    static void RegisterAs(std::string_view name) {
        ZARN_Login::Send(AccountOperation::REGISTER, name, "songda2026", "Newcomer|");
        PlayUntilSynced();
    }
    static void SignInAgain() {
        ZARN_Login::Send(AccountOperation::LOGIN, "hero_99", "matkhau123");
        PlayUntilSynced();
    }
    // The player object may exist before its data does; a lastUpdate that differs from the default
    // shows that a sync has come in.
    static void PlayUntilSynced() {
        PlayUntil([] { return Player::instanse && Player::instanse->lastUpdate != DateTime(); });
    }

    /// The field for the name of a player to invite.
    static Handle<InputField> OpenParty() {
        ZARN_MpParty::I->Open();
        RunFrames();
        return Showing("~KeepName")->Get<InputField>();
    }
};

TEST_F(AccountChange, TheNextPlayerFindsNothingOfTheFirst) {
    SignIn({.seeds = {"midgame", "sect", "veteran"}, .login = "hero_99"});
    OpenHeroScreens();
    OpenTowerAndAcademy();
    // The id is noted now, because SignOut waits until Player::instanse is gone.
    const std::int64_t first = Player::instanse->data.id;

    SignOut();
    RegisterAs("newcomer");
    ASSERT_NE(Player::instanse->data.id, first);
    // These have to come before PassSectChoice, after which Held::state is filled again, this time
    // for the new hero.
    EXPECT_FALSE(Held::state);
    EXPECT_FALSE(ZARN_Daily::state);
    EXPECT_FALSE(ZARN_TroopLab::state);
    EXPECT_FALSE(ZARN_Tower::st);
    PassSectChoice();
    EXPECT_EQ(Held::state->heroLevel, 1);
}

TEST_F(AccountChange, WhatHangsOnTheSessionEndsWithItAndWhatIsUnreadWaits) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    ZARN_Weather::Force(WeatherKind::RAIN);
    UI_Settings::instanse->MusicMute();
    UI_Settings::instanse->SoundMute();
    OpenParty()->SetText("Bạn cũ");
    ZARN_MpParty::I->Close();
    // The trade is put in place by hand, so the test needs no second player.
    ZARN_Market::trade.state = ZarnTradeState{.status = "incoming"};
    ZARN_RewardNotice::Push("THẮNG TRẬN\nNHẬN 50 Bạc");
    RunFrames(2);
    ASSERT_TRUE(ShowsText("THẮNG TRẬN"));
    Toast("Đã mua Hộ Phù.");

    SignOut();
    EXPECT_FALSE(ToastLine::instance->IsShowing());
    RunFor(1);
    // Muting belongs to the device rather than to the session, so it holds while nobody is signed
    // in.
    EXPECT_TRUE(ZARN_AudioBus::MusicMuted() && ZARN_AudioBus::SfxMuted());
    EXPECT_FALSE(worldWeather.Active);
    EXPECT_FALSE(ShowsText("THẮNG TRẬN"));

    // The same account returns: its unread notice and the name it typed come back, but the open
    // trade does not.
    SignInAgain();
    RunFor(1);
    EXPECT_TRUE(ShowsText("THẮNG TRẬN")) << "he has not read it yet";
    EXPECT_FALSE(ZARN_Market::trade.state);
    EXPECT_EQ(OpenParty()->Text(), "Bạn cũ");

    SignOut();
    RegisterAs("newcomer");
    PassSectChoice();
    // The second gives a waiting notice the time to appear, so that its absence means something.
    RunFor(1);
    EXPECT_FALSE(ShowsText("THẮNG TRẬN"));
    EXPECT_EQ(OpenParty()->Text(), "");
}

}  // namespace
}  // namespace Orvessa::Testing
