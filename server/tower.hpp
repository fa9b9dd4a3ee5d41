// A hero left on a floor of the tower, who earns by the minute while the paid time lasts.
#pragma once

#include "data/hero_state.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The hero, as the tower sees them.
struct Climber {
    bool exists = false;
    int strength = 0;  ///< compared with the floors of server/tables/tower.json
    bool knockedOut = false;
};

/// What some whole minutes on one floor have earned. Whoever grants it lowers `xp` to what counted,
/// and adds the news.
struct IdleReward {
    int floor = 0;
    int minutes = 0;
    int silver = 0;
    int xp = 0;
    std::vector<std::string> news;  ///< what it has led to, for the tower's log
};

/// Found at `realm.State<TowerEvents>()`.
struct TowerEvents {
    Listeners<Realm&, AccountId, Climber&> weighing;
    Listeners<Realm&, AccountId, IdleReward&> rewarding;
    /// The hero was too weak for the floor, and is to be knocked out. True if he was left alone
    /// there, false after a fight.
    Listeners<Realm&, AccountId, bool> defeated;
    /// The hero has grown too weak for the floor on which he was left, and has come home unhurt.
    /// The words say so.
    Listeners<Realm&, AccountId, const std::string&> left;
};

/// A floor's rewards are for one minute.
struct TowerFloor {
    int strength = 0;
    int silver = 0;
    int xp = 0;
};
RECORD(TowerFloor, strength, silver, xp);

/// server/tables/tower.json.
struct TowerRules {
    int startingIdleSeconds = 0;
    int tokenSeconds = 0;  ///< that a token of the premium shop adds
    std::vector<TowerFloor> floors;
};
RECORD(TowerRules, startingIdleSeconds, tokenSeconds, floors);

/// What is stored of a player's time in the tower.
struct IdlingRecord {
    int floor = 0;  ///< 0 while not idling
    int paidSeconds = 0;
    DateTime settledUntil;
    DateTime day;  ///< the start of the day that the four sums are for
    std::int64_t silverToday = 0;
    int xpToday = 0;
    int minutesToday = 0;
    int tokensToday = 0;
    std::vector<std::string> log;
    int playedToday = 0;  ///< seconds of real fights; the first of them are free
    // What the newest line tells of, while that is the pay of a stay on a floor.
    int stayMinutes = 0;
    int staySilver = 0;
    int stayXp = 0;
    int asked = 0;            ///< the floor's strength when the hero went there
    int withstood = 0;        ///< minutes that are not yet paid, and were not too much for him
    bool hasHeldOut = false;  ///< for a minute since he went there
};
RECORD(IdlingRecord, floor, paidSeconds, settledUntil, day, silverToday, xpToday, minutesToday,
       tokensToday, log, playedToday, stayMinutes, staySilver, stayXp, asked, withstood,
       hasHeldOut);

/// Seconds that are left for real fights. The free ones go first.
struct PlayTime {
    int free = 0;
    int paid = 0;

    bool IsUp() const { return free <= 0 && paid <= 0; }
};

/// One player's idling and time in the tower, for the length of a transaction.
class Idling {
public:
    static void AddSchema(Realm& realm);

    /// Pays out the minutes since the last pay, once there are so many or the paid time is used up.
    /// The player is told of every pay, whatever he is doing: only the tower's panel asks for less.
    Idling(Realm& realm, AccountId account, int leastMinutes = 10);

    ZarnTowerState State() const;

    /// Also moves an idling hero. `Start` and `Stop` give the state with their result.
    ZarnTowerState Start(int floor);
    ZarnTowerState Stop();

    /// More paid time.
    void AddToken();

    PlayTime TimeToPlay() const;
    /// One second of a real fight.
    void SpendTimeToPlay();
    /// What a real fight has brought counts among the day's earnings.
    void AddSpoils(int silver, int xp);

private:
    void BeginDay();
    int DueMinutes() const;  ///< that are not paid out yet
    void Settle(int leastMinutes);
    /// Pays for so many minutes on a floor, if they are enough, unless the hero is too weak for it.
    void PayOrEnd(int minutes, int leastMinutes);
    void Earn(int minutes);
    void End(std::string_view why);
    void NotePay(const IdleReward& reward);
    void Note(std::string_view line);
    void Store() const;
    ZarnTowerState Result(bool ok, std::string message) const;

    Realm& realm_;
    AccountId account_;
    const TowerRules& rules_;
    IdlingRecord record_;
};

}  // namespace Orvessa::Keepwright::Server
