// The session of the game scene.
#pragma once

#include <optional>
#include <string>

#include "data/initialization_data.hpp"
#include "data/player.hpp"
#include "engine/scene/component.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

/// Signs the connection in with the stored token, keeps the account's record fresh by a periodic
/// sync, and receives every packet of the game scene. What it learns is announced through
/// `SessionEvents` and `Answers`.
class Player : public Component {
public:
    using RequestsID = Keepwright::RequestsID;

    /// Empty outside the game scene.
    static inline Handle<Player> instanse;
    /// Set by the build panel, so that a refusal can name the right limit.
    static inline bool lastBuildWasWall = false;

    /// Seconds of the machine after which a server that owes a sign-in or a sync counts as lost.
    static inline double silenceLimit = 30;

    /// The preference keys of the user name (Base64) and of the sign-in token.
    static std::string username_key();
    static std::string password_key();

    /// Drops the connection and goes back to the start scene, which signs in again.
    static void RestartGame();
    /// The callback of the session's message boxes: layout 0 restarts, a notice closes.
    static void MessageResponded(int layoutIndex, int buttonIndex);
    /// `RushSyncRequest`, if there is a session.
    static void RushSync();

    /// The next frame sends a sync, unless one is in flight.
    void RushSyncRequest() { timer = 0.0f; }
    void SendSyncRequest();
    /// Takes a new record: recomputes the totals and has the open screens redraw.
    void SyncData(Data::Player player);
    /// Call it after changing `gold`, `elixir`, `darkElixir` or `data.gems`.
    void UpdateResourcesUI() const;
    void SetUnreadBattleReports(int count);
    /// What a raid does to the shield, with the time that it would last; empty without one.
    std::string ShieldAtStake() const;

    /// Null when the server has no such level. Valid until the next sign-in.
    const Data::ServerBuilding* GetServerBuilding(Data::BuildingID id, int level) const;
    /// Gives the spell its level's row, if there is one.
    void AssignServerSpell(Data::Spell& spell) const;

    /// Adds the answers to sign-ins and syncs to the `AnswerRouter`.
    static void RouteAnswers();
    void ReceivedPaket(Packet& packet);
    void DisconnectedFromServer();

    /// As the last sync brought it; `data.nowTime` runs on between syncs.
    Data::Player data;
    Data::InitializationData initializationData;
    bool inBattle = false;  ///< set by the battle screen; no sync is sent meanwhile
    int unreadBattleReports = 0;

    int gold = 0;
    int maxGold = 0;
    int elixir = 0;
    int maxElixir = 0;
    int darkElixir = 0;
    int maxDarkElixir = 0;

    int townHallLevel = 1;
    int spellFactoryLevel = 0;
    int darkSpellFactoryLevel = 0;
    int barracksLevel = 0;
    int darkBarracksLevel = 0;

    bool callDisconnectError = true;  ///< a lost connection is announced
    bool connected = false;           ///< signed in, with a version that the server accepts
    bool updating = false;            ///< a sync is in flight
    float timer = 0.0f;               ///< seconds to the next sync
    float syncTime = 5.0f;
    DateTime lastUpdate;  ///< zero until a sync has been applied
    DateTime lastUpdateSent;

private:
    void OnCreated() override;
    void Start() override;
    void Update() override;

    void AuthAnswered(Packet& packet);
    void AuthRefused();
    void SyncAnswered(Packet& packet);
    void AwaitAnswer();
    void WatchForSilence();
    void Desconnected();

    void NoteAccount();
    void NoteDay();
    void CountResources();
    void ClampResources();
    void RedrawScreens();
    void SubtractUnconfirmedCosts();

    static inline std::int64_t lastAccount_ = 0;  ///< outlives the session

    std::int64_t syncedDay_ = 0;           ///< the last sync's local date; `data.nowTime` runs on
    std::optional<double> awaitingSince_;  ///< the oldest request without a readable answer
};

}  // namespace Orvessa::Keepwright
