/*
 * Checks renaming, linking an address and logging out as a town player sends them, by the status a
 * request returns and by the data a later Sync reports.
 */
#include <gtest/gtest.h>

#include "data/player_text.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::TownPlayer;

TEST(AccountSettings, ANewNameMustBeFreeAndPolite) {
    TestServer server({.seeds = {"player"}});
    TownPlayer player(server, "Dã Tượng");
    const struct {
        const char* name;
        int status;
    } cases[] = {{" ", 0}, {"LÝ THƯỜNG", 2}, {"Tên Đồ Ngu", 3}, {"dã tượng", 1}, {"Đồ Nguyên", 1}};
    // The rows share one player, so their order matters: the last accepted name is the one Sync
    // has to return.
    for (const auto& c : cases) {
        EXPECT_EQ(player.Status(RequestsID::RENAME, Data::EncodeString(c.name)), c.status)
            << c.name;
    }
    EXPECT_EQ(Data::DecodeString(player.Sync().name), "Đồ Nguyên");
}

TEST(AccountSettings, ACodeLinksOnlyTheAddressItWentToAndALogOutEndsTheToken) {
    TestServer server({.seeds = {"player"}});
    TownPlayer player(server);
    EXPECT_EQ(player.Status(RequestsID::EMAILCODE, "", "no address"), 0);
    EXPECT_EQ(player.Status(RequestsID::EMAILCODE, "", "hero@example.com"), 3);
    ASSERT_EQ(player.Status(RequestsID::EMAILCODE, "", "mine@example.com"), 1);
    const std::string code = Testing::LastMailedCode(server.DatabaseFile());
    EXPECT_EQ(player.Status(RequestsID::EMAILCONFIRM, "", "mine@example.com", "wrong"), 0);
    // Confirming succeeds because the code is right, yet the address stored with the code is
    // linked, not the one in this request.
    EXPECT_EQ(player.Status(RequestsID::EMAILCONFIRM, "", "other@example.com", code), 1);
    EXPECT_EQ(player.Sync().email, "mine@example.com");

    player.Send(RequestsID::LOGOUT, player.Device());
    // The password in the player's tables is the token that the logout ended.
    EXPECT_FALSE(player.SignIn(player.Tables().password));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
