#include "tests/support/app/game_test.hpp"
#include "ui/dialogs/loading.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

/// Restarts from inside a frame, as a button does.
class Restarter : public Component {
    void Start() override { Player::RestartGame(); }
};

TEST_F(GameTest, ARestartBuildsBothScenesAgainAndSignsTheSameAccountIn) {
    SignIn();
    const Handle<Player> first = Player::instanse;
    const std::int64_t account = first->data.id;

    Node::Create("Restarter")->Add<Restarter>();
    PlayUntil([&] { return !first && Player::instanse && Player::instanse->data.id == account; });
    EXPECT_EQ(logs.Errors(), std::vector<std::string>());
}

TEST_F(GameTest, TheBusyOverlaySpinsUntilItIsClosed) {
    SignIn();
    Loading::Open();
    const Handle<Image> spinner = Showing("Spinner")->Get<Image>();
    const Ref<Sprite> before = spinner->sprite;
    RunFrames(4);
    EXPECT_NE(spinner->sprite, before);
    Photograph("busy_overlay");
    Loading::Close();
    EXPECT_FALSE(Showing("Spinner"));
}

}  // namespace
}  // namespace Orvessa::Testing
