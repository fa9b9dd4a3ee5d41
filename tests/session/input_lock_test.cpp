/*
 * Checks when an input lock lets go: some time after its answer, at the end of the session, or
 * once kLostAfter passes without an answer.
 */
#include "session/input_lock.hpp"

#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class InputLockTest : public SceneTest {};

TEST_F(InputLockTest, WaitsForALateAnswerButNotOverTheEndOfTheSessionNorForever) {
    InputLock lock(/*afterAnswer=*/0.6f);
    EXPECT_FALSE(lock.HasJustEnded()) << "it has never been on";
    lock.Answered();
    EXPECT_FALSE(lock.IsOn()) << "an order that did not take it";

    ASSERT_TRUE(lock.Take());
    RunFor(40);
    EXPECT_FALSE(lock.Take());
    lock.Answered();
    // 0.5 s lie inside the 0.6 s rest; the 0.2 s after them make 0.7 and pass its end.
    RunFor(0.5f);
    EXPECT_TRUE(lock.IsOn());
    RunFor(0.2f);
    EXPECT_TRUE(lock.HasJustEnded());
    // The end is told once, so the second call must say no.
    EXPECT_FALSE(lock.HasJustEnded());

    ASSERT_TRUE(lock.Take());
    SessionEvents::ended.Raise();
    EXPECT_TRUE(lock.HasJustEnded());

    ASSERT_TRUE(lock.Take());
    RunFor(kLostAfter + 0.1f);
    EXPECT_TRUE(lock.Take());
}

TEST_F(InputLockTest, CanRestForAsLongAsTheAnswerTook) {
    InputLock lock(/*afterAnswer=*/0, /*afterLateAnswer=*/0.6f);
    const struct {
        float answerTakes;
        float rests;
    } cases[] = {{0, 0}, {0.3f, 0.3f}, {5, 0.6f}};
    for (const auto& c : cases) {
        ASSERT_TRUE(lock.Take()) << c.answerTakes;
        RunFor(c.answerTakes);
        lock.Answered();
        // Stops 0.1 s short of the expected end: an answer after 5 s rests for the cap of 0.6, so
        // 0.5 s pass here and 0.2 below.
        RunFor(std::max(0.0f, c.rests - 0.1f));
        EXPECT_EQ(lock.IsOn(), c.rests > 0) << c.answerTakes;
        lock.Answered();  // news, which does not prolong it
        RunFor(0.2f);
        EXPECT_FALSE(lock.IsOn()) << c.answerTakes;
    }
}

}  // namespace
}  // namespace Orvessa::Testing
