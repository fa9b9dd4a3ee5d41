// Steps of a raid on another town: the search, the preparation, and the way home.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "data/battle_report.hpp"
#include "sprites/skins/guard_skin.hpp"

namespace Orvessa::Keepwright {

struct DefenderSearch {
    int tries = 0;
    float pause = 0;  ///< between two tries
    std::string_view notFound = "KHONG DO DUOC THANH NGUOI THU TEST";
    bool logsEveryTry = false;  ///< with whom it has brought, and not only the last
    bool logsPrice = false;     ///< of the last search, in the line that ends them
};

/// Searches until the defender's town is on show. When it never is, or no account is named, the
/// phase ends as failed.
Steps FindDefender(Autopilot& run, DefenderSearch search);

/// A town is on show, and the battle could start.
bool OpponentLoaded();
/// Shows the search in place of the home screen.
Steps OpenSearch();
/// Searches from there, and waits for an opponent's town. The phase goes on without one.
Steps SearchOpponent(Autopilot& run);
/// Presses the start button, unless the countdown was faster. False when there is no battle.
StepsOf<bool> PbStart(Autopilot& run);
/// Searches unless the battle screen shows, and waits for the opponent.
Steps PbFind(Autopilot& run, std::string why);
/// Presses the end button of a battle that runs and has no result yet, waits for its end, and rests
/// for `pause` seconds.
Steps EndUnlessJudged(Autopilot& run, float pause);
/// Ends a battle that has started by its end button, and goes home in any case.
Steps PbEndAndClose(Autopilot& run, std::string why);

/// The preparation's buttons and clock, as one line.
std::string PbState(std::string_view tag);
/// The seconds left of the countdown; -1 without a battle screen.
double PbRemaining();

/// Opens the replay of the newest report, paused at its start. Without a report the phase ends as
/// failed, with `none` in the log. When the replay does not open, the phase has failed and goes on,
/// with an empty report. `who` begins the line on the report.
StepsOf<Data::BattleReport> OpenNewestReplay(Autopilot& run, std::string none,
                                             std::string who = "replay");
// Its own buttons; nothing when it has not opened.
void PlayReplay();
Steps LeaveReplay();

/// The report's defending figures, in its order.
std::vector<Data::Building> DefendersIn(const std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright
