#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/tower.hpp"
#include "session/account/login.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Held = ZARN_SliceClient;

class AccountChange : public GameTest {
protected:
    static void OpenHeroScreens() {
        for (const char* panel : {"sect", "gear", "tangkinh", "army", "pve", "daily"}) {
            ZARN_SliceUI::I->Open(panel);
            RunFrames();
        }
        Await([] { return ZARN_Daily::state.has_value(); });
        ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    }

    static void OpenTowerAndAcademy() {
        ZARN_Tower::Open();
        Await([] { return ZARN_Tower::st.has_value(); });
        ZARN_Tower::Close();
        UI_Train::instanse->Open();
        Await([] { return ZARN_TroopLab::state.has_value(); });
        UI_Train::instanse->Close();
    }

    static void SignOut() {
        ZARN_Login::Send(AccountOperation::LOGOUT, ZARN_Login::Token());
        PlayUntil([] { return !Player::instanse && ZARN_Login::IsOpen(); });
    }

    static void RegisterAs(std::string_view name) {
        ZARN_Login::Send(AccountOperation::REGISTER, name, "songda2026", "Newcomer|");
        PlayUntil([] { return Player::instanse && Player::instanse->lastUpdate != DateTime(); });
    }
};

TEST_F(AccountChange, TheNextPlayerFindsNothingOfTheFirst) {
    SignIn({.seeds = {"midgame", "sect", "veteran"}, .login = "hero_99"});
    OpenHeroScreens();
    OpenTowerAndAcademy();
    const std::int64_t first = Player::instanse->data.id;

    SignOut();
    RegisterAs("newcomer");
    ASSERT_NE(Player::instanse->data.id, first);
    EXPECT_FALSE(Held::state);
    EXPECT_FALSE(ZARN_Daily::state);
    EXPECT_FALSE(ZARN_TroopLab::state);
    EXPECT_FALSE(ZARN_Tower::st);
    PassSectChoice();
    EXPECT_EQ(Held::state->heroLevel, 1);
}

}  // namespace
}  // namespace Orvessa::Testing
