/*
 * Runs the signed-in session as a loop driven by Update. Start sends the sign-in, AuthAnswered
 * stores the token and sends the first sync, and from then on Update sends a new one whenever the
 * timer has run out and none is in flight. Each readable answer goes through SyncData, which
 * replaces the record, recounts the totals and raises the events that redraw the screens. Beside
 * this, awaitingSince_ measures how long the server has owed a readable answer, and a lost
 * connection or RestartGame ends the loop.
 */
#include "session/player.hpp"

#include <algorithm>
#include <limits>

#include "core/clock.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/sender.hpp"
#include "net/thread_dispatcher.hpp"
#include "net/tidewire.hpp"
#include "net/wire/accounts.hpp"
#include "net/wire/town.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "session/events.hpp"
#include "session/hooks.hpp"
#include "session/install.hpp"
#include "session/notices.hpp"
#include "session/requests.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Stage::Panel;
using Stage::View;

// A sign-in answer without a version list is refused, and so is one whose list lacks this version.
bool AcceptsThisVersion(const Data::InitializationData& data) {
    return data.versions &&
           std::ranges::find(*data.versions, Application::Version()) != data.versions->end();
}

/// A resource, which its own stores and the town hall hold.
struct Stock {
    // These are pointers to members, so one loop in CountResources can serve all three resources.
    int Player::* amount;
    int Player::* most;
    BuildingID store;
    int Data::Building::* held;
    int Data::Building::* room;
};

constexpr Stock kStocks[] = {
    {&Player::gold, &Player::maxGold, BuildingID::goldstorage, &Data::Building::goldStorage,
     &Data::Building::goldCapacity},
    {&Player::elixir, &Player::maxElixir, BuildingID::elixirstorage, &Data::Building::elixirStorage,
     &Data::Building::elixirCapacity},
    {&Player::darkElixir, &Player::maxDarkElixir, BuildingID::darkelixirstorage,
     &Data::Building::darkStorage, &Data::Building::darkCapacity},
};

// Buildings whose level Player keeps in a field of its own.
constexpr std::pair<BuildingID, int Player::*> kLevels[] = {
    {BuildingID::townhall, &Player::townHallLevel},
    {BuildingID::barracks, &Player::barracksLevel},
    {BuildingID::darkbarracks, &Player::darkBarracksLevel},
    {BuildingID::spellfactory, &Player::spellFactoryLevel},
    {BuildingID::darkspellfactory, &Player::darkSpellFactoryLevel},
};

// Brings a wide sum into the range of a non-negative int: -5 becomes 0, and 3,000,000,000 becomes
// 2,147,483,647.
int Narrow(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, std::numeric_limits<int>::max()));
}

}  // namespace

std::string Player::username_key() {
    return ZARN_Device::Key("username");
}

std::string Player::password_key() {
    return ZARN_Device::Key("password");
}

void Player::OnCreated() {
    instanse = this;
    Application::keepScreenAwake = true;
    // Each language writes thousands in its own way, and a sync has all numbers written anew.
    ZARN_I18N::changed.Connect(this, &Player::RushSyncRequest);
}

void Player::Start() {
    Tidewire::OnPacketReceived.Connect(this, &Player::ReceivedPaket);
    Tidewire::OnDisconnectedFromServer.Connect(this, &Player::DisconnectedFromServer);
    if (!Client::instance()->isConnected()) {
        // It went while the scene was loading, when nobody listened.
        DisconnectedFromServer();
        return;
    }
    // The wait starts before the sign-in goes out, so a server that never answers it is noticed
    // too.
    AwaitAnswer();
    Requests::Auth();
}

void Player::Update() {
    // Runs ahead of the `connected` check because the sign-in is awaited while `connected` is
    // still false.
    WatchForSilence();
    if (!connected) {
        return;
    }
    // The timer keeps falling while a sync is in flight. With syncTime at 5, an answer after 1
    // second leaves about 4 to wait, while one after 7 seconds is followed by the next sync on the
    // following frame.
    if (!inBattle) {
        if (timer > 0.0f) {
            timer -= Time::UnscaledDelta();
        } else if (!updating) {
            updating = true;
            timer = syncTime;
            SendSyncRequest();
        }
    }
    // Carries the server's time forward between syncs, in battle as well, so remaining times can
    // be counted from it.
    data.nowTime = data.nowTime.AddSeconds(Time::UnscaledDelta());
}

void Player::RushSync() {
    if (instanse) {
        instanse->RushSyncRequest();
    }
}

void Player::SendSyncRequest() {
    Log::Info("Request Sent.");
    lastUpdateSent = Clock::Steady();
    AwaitAnswer();
    SendRequest(RequestsID::SYNC, ZARN_Device::Id());
}

// The slice client is asked first, and just the packets it does not handle reach the router. The
// id is read here, so both receive the packet from the field after it.
void Player::ReceivedPaket(Packet& packet) {
    Guarded([&] {
        const int id = packet.ReadInt();
        if (!ZARN_SliceClient::Handle(id, packet)) {
            AnswerRouter::Route(static_cast<RequestsID>(id), packet);
        }
    });
}

void Player::RouteAnswers() {
    AnswerRouter::On(RequestsID::AUTH, [](Packet& packet) { instanse->AuthAnswered(packet); });
    AnswerRouter::On(RequestsID::SYNC, [](Packet& packet) { instanse->SyncAnswered(packet); });
}

void Player::AuthAnswered(Packet& packet) {
    auto answer = ReadLayout<SignInAnswer>(packet);
    if (!answer.data) {
        AuthRefused();
        return;
    }
    // Taken before `data` is moved out of the answer and before the version check, so the count is
    // announced even when the version turns out to be expired.
    SetUnreadBattleReports(answer.unreadReports);
    initializationData = std::move(*answer.data);
    awaitingSince_.reset();
    // Raises accountChanged, if it is due, before the first sync can bring anything of the new
    // account.
    NoteAccount();

    if (!AcceptsThisVersion(initializationData)) {
        Notices::VersionExpired();
        return;
    }
    // The first sync is sent directly below, so `updating` is set by hand to keep Update from
    // sending another beside it. The timer stays at zero, so a second sync follows on the first
    // frame after the answer.
    timer = 0.0f;
    connected = true;
    updating = true;
    Preferences::SetString(password_key(), initializationData.password);
    Preferences::Save();  // A device account has no other key: a crash must not take it.
    SendSyncRequest();
    SessionEvents::signedIn.Raise();
}

void Player::AuthRefused() {
    awaitingSince_.reset();
    // Dropping the stored token lets the next sign-in go out without the one that was just
    // refused. Persian players and test mode keep theirs.
    if (!Language::IsPersian() && !ZARN_Device::TestMode()) {
        Preferences::Delete(password_key());
        Preferences::Save();
    }
    Notices::SignInRefused();
    Client::instance()->Disconnect(false);
}

void Player::SyncAnswered(Packet& packet) {
    // First, so that an answer that cannot be read does not end the syncing.
    updating = false;
    auto player = ReadLayout<SyncAnswer>(packet).player;
    // Cleared after the reading, not before: an answer that cannot be read leaves the wait
    // running, so a server that sends nothing but such answers still runs into silenceLimit.
    awaitingSince_.reset();
    if (!player) {
        return;
    }
    // Raised while `data` still holds the previous record, so a listener can compare the old
    // buildings with the new.
    SessionEvents::buildingsArriving.Raise(player->buildings);
    SyncData(*std::move(player));
    if (data.banned) {
        // Update sends no sync while this is set, and no further answer is due that would clear
        // it.
        updating = true;  // for good
        Notices::Banned();
        return;
    }
    lastUpdate = Clock::Steady();
}

// Keeps the time of the oldest unanswered request. If syncs go out at 0, 5 and 10 seconds and none
// gets a readable answer, the wait still counts from 0 and passes the limit of 30 shortly after
// second 30.
void Player::AwaitAnswer() {
    if (!awaitingSince_) {
        awaitingSince_ = Clock::MachineSeconds();
    }
}

void Player::WatchForSilence() {
    if (inBattle) {
        // No sync goes out that could end the wait.
        awaitingSince_.reset();
    }
    if (awaitingSince_ && Clock::MachineSeconds() - *awaitingSince_ > silenceLimit) {
        Log::Warning("[NET] no readable answer from the server: closing the connection");
        // Cleared first, so the connection is given up once and not again on each following frame.
        awaitingSince_.reset();
        Client::instance()->GiveUp();
    }
}

void Player::DisconnectedFromServer() {
    awaitingSince_.reset();
    // The work is put off through the dispatcher, and this Player may be destroyed before it runs.
    // The handle is therefore tested before use instead of capturing a bare pointer.
    ThreadDispatcher::Enqueue(std::function<void()>([self = Handle<Player>(this)] {
        if (self) {
            self->Desconnected();
        }
    }));
}

void Player::Desconnected() {
    // When the hook takes the loss, nothing changes here: `connected` stays set and the
    // subscription stays, so a later loss is reported again.
    if (SessionHooks::roomTakesDisconnect()) {
        return;
    }
    connected = false;
    if (callDisconnectError) {
        Notices::NoConnection(true, &Player::RestartGame);
    }
    Tidewire::OnDisconnectedFromServer.Disconnect(this);
}

void Player::RestartGame() {
    // Raised first, while the Player and its connection are still there for the listeners.
    SessionEvents::ended.Raise();
    Time::SetScale(1.0f);
    if (instanse) {
        instanse->connected = false;  // the town goes with this frame, and has no more to tell
        // Both subscriptions go before the Tidewire node is destroyed, so its end is not announced
        // to the player as a lost connection.
        Tidewire::OnDisconnectedFromServer.Disconnect(instanse.Get());
        Tidewire::OnPacketReceived.Disconnect(instanse.Get());
    }
    Tidewire::instance()->GetNode()->Destroy();
    Scenes::Load(kStartScene);
}

void Player::MessageResponded(int layoutIndex, int /*buttonIndex*/) {
    if (layoutIndex == MessageBox::kRetry) {
        RestartGame();
    } else if (layoutIndex == MessageBox::kNotice) {
        MessageBox::Close();
    }
}

void Player::SyncData(Data::Player player) {
    data = std::move(player);
    if (Stage::IsShowing(View::Home)) {
        SessionHooks::maybeShowFirstNotice();
    }
    // The totals are counted anew from the record, which also drops the costs subtracted after the
    // previous sync. They must be clamped before they are shown, and be ready before RedrawScreens
    // subtracts from them.
    CountResources();
    ClampResources();
    UpdateResourcesUI();
    SessionEvents::profileChanged.Raise();
    RedrawScreens();
    NoteDay();
    SessionEvents::synced.Raise();
}

void Player::NoteDay() {
    // Whole local days as one number, so two syncs on the same date give the same value and the
    // first one after midnight gives a value one higher.
    const std::int64_t today = data.nowTime.ToLocal().ticks / TimeSpan::kTicksPerDay;
    const std::int64_t last = std::exchange(syncedDay_, today);
    // Zero means that this session has had no sync yet, which is no change of day.
    if (last != 0 && last != today) {
        SessionEvents::dayChanged.Raise();
    }
}

void Player::NoteAccount() {
    const std::int64_t account = initializationData.accountID;
    // The field is static, so it survives the restart between two sign-ins. Going from 0 to 41 or
    // from 41 to 41 raises nothing; going from 41 to 57 makes the slice client forget and then
    // raises the event.
    const std::int64_t last = std::exchange(lastAccount_, account);
    if (last != 0 && last != account) {
        ZARN_SliceClient::Forget();
        SessionEvents::accountChanged.Raise();
    }
}

void Player::CountResources() {
    for (const Stock& stock : kStocks) {
        // Summed wide: the amounts come from outside.
        std::int64_t held = 0;
        std::int64_t room = 0;
        for (const Data::Building& building : data.buildings) {
            // The town hall counts for every resource. With 1,000 gold in it and 5,000 and 2,000
            // in two stores, `held` comes to 8,000.
            if (building.id == BuildingID::townhall || building.id == stock.store) {
                held += building.*stock.held;
                room += building.*stock.room;
            }
        }
        this->*stock.amount = Narrow(held);
        this->*stock.most = Narrow(room);
    }
    for (const Data::Building& building : data.buildings) {
        for (const auto& [kind, level] : kLevels) {
            if (building.id == kind) {
                // A kind that is not in the list keeps the level it had.
                this->*level = building.level;
            }
        }
    }
}

// std::clamp needs a lower bound no greater than the upper one, which holds because Narrow never
// gives a negative maximum.
void Player::ClampResources() {
    gold = std::clamp(gold, 0, maxGold);
    elixir = std::clamp(elixir, 0, maxElixir);
    darkElixir = std::clamp(darkElixir, 0, maxDarkElixir);
}

void Player::RedrawScreens() {
    if (Stage::IsShowing(View::Home) && !Stage::AnyShowing({View::WarLayout, View::Scout})) {
        SessionEvents::townSynced.Raise();
        SubtractUnconfirmedCosts();
    } else if (Stage::IsShowing(View::WarLayout)) {
        SessionEvents::warLayoutSynced.Raise();
    } else if (Stage::IsOpen(Panel::Train)) {
        SessionEvents::trainSynced.Raise();
    } else if (Stage::IsOpen(Panel::Spell)) {
        SessionEvents::spellSynced.Raise();
    }
    // Stands outside the chain, so the store is redrawn along with whichever screen was chosen
    // above.
    if (Stage::IsOpen(Panel::Store)) {
        SessionEvents::storeSynced.Raise();
    }
}

// Takes off what has been spent here but is not yet in the server's record. With 1,000 gold and
// 300 unconfirmed, 700 is shown, and the next sync starts again from the record.
void Player::SubtractUnconfirmedCosts() {
    const SessionHooks::Costs costs = SessionHooks::unconfirmedCosts();
    if (costs.gold == 0 && costs.elixir == 0 && costs.darkElixir == 0 && costs.gems == 0) {
        return;
    }
    gold -= costs.gold;
    elixir -= costs.elixir;
    darkElixir -= costs.darkElixir;
    data.gems -= costs.gems;
    ClampResources();
    UpdateResourcesUI();
}

void Player::UpdateResourcesUI() const {
    SessionEvents::resourcesChanged.Raise();
}

std::string Player::ShieldAtStake() const {
    const double left = (data.shield - data.nowTime).TotalSeconds();
    // A shield that has ended, or has less than a second left, counts as none.
    return left < 1 ? ""
                    : fmt::format("Thả tướng hoặc lính là mất khiên (còn {}).",
                                  Tools::SecondsToTimeFormat(left));
}

void Player::SetUnreadBattleReports(int count) {
    unreadBattleReports = count;
    SessionEvents::unreadReportsChanged.Raise(count);
}

const Data::ServerBuilding* Player::GetServerBuilding(BuildingID id, int level) const {
    // The server's rows name buildings by text, so the id is converted once before the search.
    const auto name = Data::ToString(id);
    for (const Data::ServerBuilding& row : initializationData.serverBuildings) {
        if (row.level == level && row.id == name) {
            return &row;
        }
    }
    return nullptr;
}

// Copies the first matching row into the spell. Without a match the spell keeps what it had.
void Player::AssignServerSpell(Data::Spell& spell) const {
    for (const Data::ServerSpell& row : initializationData.serverSpells) {
        if (row.id == spell.id && row.level == spell.level) {
            spell.server = row;
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
