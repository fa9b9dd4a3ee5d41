/*
 * Hands actions from a worker thread to the thread that runs the frames, through two queues with
 * different rules. Threading runs what was queued when the frame began, while ThreadDispatcher
 * goes on until its queue is empty. The workers are joined before a frame runs, so the order of
 * the posts is fixed and the steps are written by one thread.
 */
#include <thread>

#include "engine/scene/registry.hpp"
#include "net/client.hpp"
#include "net/thread_dispatcher.hpp"
#include "net/threading.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class HandOff : public Testing::SceneTest {
protected:
    std::function<void()> Note(char step) {
        return [this, step] { steps += step; };
    }

    std::string steps;
};

TEST_F(HandOff, ABatchRunsInOrderPastAFailureAndLeavesNewPostsToTheNextFrame) {
    std::thread([this] {
        Threading::ExecuteOnMainThread(Note('a'));
        // Posts from within a running batch: c has to wait for the next frame, though it is posted
        // before b runs.
        Threading::ExecuteOnMainThread([this] { Threading::ExecuteOnMainThread(Note('c')); });
        Threading::ExecuteOnMainThread([] { throw std::runtime_error("broken"); });
        Threading::ExecuteOnMainThread(nullptr);
        Threading::ExecuteOnMainThread(Note('b'));
    }).join();
    RunFrames();
    EXPECT_EQ(steps, "") << "there is no pump yet";

    // A pump that was there before the client must not lead to two, or a batch could be split
    // between them.
    Node::Create("stray")->Add<Threading>();
    Client::instance();
    EXPECT_EQ(FindAll<Threading>().size(), 1u);
    RunFrames();
    EXPECT_EQ(steps, "ab");
    RunFrames();
    EXPECT_EQ(steps, "abc");
    EXPECT_TRUE(logs.Has("No action to execute on main thread!"));
    expectedExceptions = 1;
}

TEST_F(HandOff, TheDispatcherDrainsItsQueueInOnePassAndReportsResults) {
    ThreadDispatcher::Initialize();
    std::future<bool> failed;
    std::future<bool> done;
    std::thread([&] {
        // The inner post lands behind a and still runs in the same pass, hence "ab" after one
        // call.
        ThreadDispatcher::Enqueue([this] { ThreadDispatcher::Enqueue(Note('b')); });
        // The exception goes into the future and comes out at get(), so the fixture is told of no
        // expected exception here.
        failed = ThreadDispatcher::EnqueueAsync([] { throw std::range_error("broken"); });
        done = ThreadDispatcher::EnqueueAsync(Note('a'));
    }).join();
    RunFrames();
    ASSERT_EQ(steps, "ab");
    EXPECT_THROW(failed.get(), std::range_error);
    EXPECT_TRUE(done.get());
}

TEST_F(HandOff, ASecondDispatcherEmptiesTheQueueButIsNotTheInstance) {
    ThreadDispatcher::Initialize();
    const auto first = ThreadDispatcher::instance();
    ThreadDispatcher::Enqueue(Note('a'));
    Node::Create("second")->Add<ThreadDispatcher>();
    RunFrames();
    // The action is dropped, not put off: the queue is emptied without running it.
    EXPECT_EQ(steps, "");
    EXPECT_EQ(ThreadDispatcher::instance(), first);
}

}  // namespace
}  // namespace Orvessa::Keepwright
