// Whatever the server answers, the game goes on.
#include <random>

#include "engine/scene/registry.hpp"
#include "net/tidewire.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "screens/hooks.hpp"
#include "stage/stage.hpp"
#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum RequestsID;

// Taken as the highest id; the loop over all ids goes one further, to try a number that the game
// does not know.
constexpr int kLastId = static_cast<int>(CANCELBUILD);
/// Rubbish can be a well-formed one of these, which rightly ends a raid.
constexpr RequestsID kRaidEnders[] = {BATTLESTART, BATTLEEND, WARATTACK, BATTLEFIND};

// Listens to real answers as they arrive, and later sends damaged copies of them, along with
// rubbish, into the running game. Each test brings the game into one situation, abuses it there,
// and ends at home with a town that must still match the player's data.
class BadAnswers : public Testing::TownGameTest {
protected:
    BadAnswers() {
        Tidewire::OnPacketReceived.Connect(&listener_, [this](const Packet& packet) {
            const Bytes& bytes = packet.ToArray();
            // The frame's kind comes first. Nobody has read past it: this listener is the oldest.
            Packet answer(Bytes(bytes.end() - packet.UnreadLength(), bytes.end()));
            const auto id = static_cast<RequestsID>(answer.ReadInt());
            // The id is cut off because Receive is given it separately. A later answer with the
            // same id replaces the earlier one.
            genuine_[id].assign(answer.ToArray().begin() + sizeof id, answer.ToArray().end());
        });
    }

    /// Its reader may throw, which drops it. The frames that follow must not.
    void Abuse(RequestsID id) {
        for (const Bytes& body : BadBodies(id)) {
            // Any other status is the refusal that ends a session.
            id == AUTH ? Receive(id, 1, ByteView(body)) : Receive(id, ByteView(body));
        }
        // Exceptions thrown while the bodies were read are accepted here. The two frames after
        // them must add none, which would show that a bad answer had left broken state behind.
        expectedExceptions = logs.Lines(Log::Level::Exception).size();
        RunFrames(2);
        EXPECT_EQ(logs.Lines(Log::Level::Exception).size(), expectedExceptions)
            << "after answer " << static_cast<int>(id);
    }

    // What these answers leave running must still be running afterwards, so the callers can check
    // that the raid or the room is still there.
    void AbuseAllButRaidEnders() {
        for (int number = 0; number <= kLastId + 1; ++number) {
            const auto id = static_cast<RequestsID>(number);
            if (std::ranges::count(kRaidEnders, id) == 0) {
                Abuse(id);
            }
        }
    }

    void AbuseRaidEndersAndGoHome() {
        for (const RequestsID id : kRaidEnders) {
            Abuse(id);
        }
        // Rubbish may have ended the raid or left it open, so it is closed only if it is still
        // active. The sync then restores the town before it is counted.
        if (Raid().isActive()) {
            Raid().Close();
        }
        AwaitSync();
        EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
        EXPECT_EQ(FindAll<Building>().size(), Player::instanse->data.buildings.size());
    }

private:
    /// Rubbish, bare and behind a status of success; all of it and a genuine answer cut short.
    std::vector<Bytes> BadBodies(RequestsID id) {
        constexpr std::size_t kLength = 48;
        Bytes noise(kLength);
        // The generator has its default seed, so each run makes the same noise and a failure can
        // be repeated.
        std::ranges::generate(noise, [this] { return static_cast<std::uint8_t>(random_()); });
        // If no answer with this id has arrived, this entry is empty and adds no bodies.
        std::vector<Bytes> wholes{genuine_[id]};
        for (Bytes rubbish :
             {noise, Bytes(kLength, 0), Bytes(kLength, 0x7f), Bytes(kLength, 0xff)}) {
            // The bare form is stored before the four bytes of status go in front of the same
            // rubbish.
            wholes.push_back(rubbish);
            rubbish.insert(rubbish.begin(), {1, 0, 0, 0});
            wholes.push_back(rubbish);
        }
        std::vector<Bytes> bodies;
        for (const Bytes& whole : wholes) {
            // The steps widen as the length grows: 48 bytes are cut to 0, 1, 2, 4, 7, 11, 17, 26
            // and 40. Short cuts, which break off within the first fields, are thus tried most
            // closely, and the full length is not reached.
            for (std::size_t length = 0; length < whole.size(); length += 1 + length / 2) {
                bodies.emplace_back(whole.begin(), whole.begin() + length);
            }
        }
        return bodies;
    }

    std::map<RequestsID, Bytes> genuine_;  ///< the last of each, after its id
    std::mt19937 random_;
    Subscriber listener_;
};

TEST_F(BadAnswers, AreSurvivedAtHome) {
    SignInToRaid();
    AbuseAllButRaidEnders();
    AbuseRaidEndersAndGoHome();
}

TEST_F(BadAnswers, AreSurvivedInARaid) {
    SignInToRaid();
    Search();
    LookAt({12, 12});
    Deploy(Data::UnitID::barbarian, {12, 12}, 5);
    ASSERT_TRUE(Raid().IsRunning());
    // The raid must outlast all of these; the answers that may end it come after the check.
    AbuseAllButRaidEnders();
    EXPECT_TRUE(Raid().IsRunning());
    AbuseRaidEndersAndGoHome();
}

TEST_F(BadAnswers, AreSurvivedInARoom) {
    SignInToRaid();
    const std::pair<const char*, bool> rooms[] = {
        {"lab", false}, {"lab", true}, {"lab@bf", true}, {"lab@kv", true}};
    for (const auto& [key, inWorld] : rooms) {
        // The key has to be set before Enter, which takes only the two flags.
        ZARN_MpLab::KeyOverride = key;
        ZARN_MpLab::Enter(/*bot=*/false, inWorld);
        // Waits until the room has entities and its world is in the state asked for, so that the
        // answers meet a room in full use.
        PlayUntil([inWorld = inWorld] {
            const ZARN_MpLab& lab = *ZARN_MpLab::I;
            return !lab.entities.ents.empty() && lab.worldReady == inWorld;
        });
        AbuseAllButRaidEnders();
        // Each room is left and the town synced before the next is entered. The answers that end
        // raids follow once, after the last room.
        ASSERT_TRUE(ZARN_MpLab::Active());
        ZARN_MpLab::Exit();
        AwaitSync();
    }
    AbuseRaidEndersAndGoHome();
}

TEST_F(BadAnswers, AreSurvivedOnAFloorOfTheTower) {
    SignInToRaid();
    HeroHooks::enterWorldRoom(fmt::format("ttt1_{}@ttt", Player::instanse->data.id));
    // The floor must have its monsters first, or the answers would find nothing to disturb.
    PlayUntil([] {
        return ZARN_MpLab::ArenaReady() && !ZARN_MpLab::I->Find<MpTowerFloor>()->tmon.empty();
    });
    AbuseAllButRaidEnders();
    ASSERT_TRUE(ZARN_MpLab::Active());
    ZARN_MpLab::Exit();
    AwaitSync();
    AbuseRaidEndersAndGoHome();
}

}  // namespace
}  // namespace Orvessa::Keepwright
