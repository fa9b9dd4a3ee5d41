/*
 * Runs the matches that people register for one by one. A schedule turns the local time into a
 * window, and `Register` takes names while that window is open; the first name fixes which match
 * `opens_` and `closes_` stand for. `Advance` is called again and again, and once that match
 * begins it empties the list, draws the teams and arranges the official rooms. `StatusOf` and
 * `CountAt` read the same fields to tell a player where he stands. `CloseEvent` settles a match at
 * its end.
 */
#include "server/party/events.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "net/wire/battlefield/codes.hpp"
#include "server/hero/state.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rooms.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The remainder by a day is the time of day, so 18:50 on some date becomes 00:00 of that date.
DateTime MidnightBefore(DateTime time) {
    return time - TimeSpan{time.ticks % TimeSpan::kTicksPerDay};
}

/// "18:50" of that day.
DateTime At(DateTime day, const std::string& time) {
    // The hour must have two digits, since the minutes are read from the fourth character on:
    // "08:05" gives 8 and 5, which is 29100 seconds after midnight.
    const int hour = std::stoi(time.substr(0, 2));
    const int minute = std::stoi(time.substr(3));
    return day.AddSeconds((hour * 60 + minute) * 60);
}

/// The event's name, and what the player did there.
std::string HeadingOf(const EventEnd& end, AccountId account) {
    const auto deeds = end.deeds.find(account);
    return std::string(end.event) + (deeds != end.deeds.end() ? "\n" + deeds->second : "");
}

std::string_view OutcomeFor(int team, const EventEnd& end) {
    return end.winner == BfCodes::DRAW ? "HÒA" : end.winner == team ? "THẮNG TRẬN" : "THUA TRẬN";
}

void Pay(Realm& realm, AccountId account, int team, const EventEnd& end) {
    const EventRewards& rewards = end.rewards;
    const Reward& reward = end.winner == BfCodes::DRAW ? rewards.draw
                           : end.winner == team        ? rewards.win
                                                       : rewards.loss;
    Reward counting;
    Goods taken;
    // What counts for this hero is asked before the reward is granted, because the grant changes
    // him. Both results are needed outside for the text.
    EditHero(realm, account, [&](Hero& hero) {
        counting = CountingFor(hero, reward);
        taken = GrantReward(hero, reward);
    });
    const std::string paid =
        fmt::format("{} · NHẬN {}", OutcomeFor(team, end), TextOf(counting, taken));
    TellOutcome(realm, account, HeadingOf(end, account) + "\n" + paid,
                fmt::format("{}: {}", end.event, paid));
}

// Whoever is long away is told the outcome but gets no pay. A bot that has not stood in for that
// long still earns the player his reward, and `missed` is then raised, to which the queues answer
// by sending him their status anew.
void PayOrTellWhy(Realm& realm, const RoomHero& hero, const EventEnd& end) {
    const AccountId account = hero.who.account;
    if (hero.isLongAway) {
        return TellWhoeverLeft(realm, account, end.event, OutcomeFor(hero.Team(), end));
    }
    Pay(realm, account, hero.Team(), end);
    if (hero.isBot) {
        realm.State<MatchEvents>().missed.Raise(realm, account);
    }
}

void TellOfPractice(Realm& realm, const RoomHero& hero, const EventEnd& end) {
    if (!hero.isBot) {
        SendNotice(realm, hero.who.account,
                   fmt::format("{}\n{}\nLuyện trận không có thưởng.",
                               HeadingOf(end, hero.who.account), OutcomeFor(hero.Team(), end)));
    }
}

// The tables give local hours, so the clock's time is converted before it is compared with any
// window.
DateTime LocalTime(Realm& realm) {
    return realm.clock.Now().ToLocal();
}

}  // namespace

DateTime BfWindow::Ends() const {
    switch (stage) {
        case BfQueueStatus::CLOSED:
            return registers;
        case BfQueueStatus::REGISTERING:
            return opens;
        case BfQueueStatus::PLAYING:
            break;
    }
    return closes;
}

// Gives the match that is on at that time or comes next. A time that equals `opens` already counts
// as playing, and one that equals `closes` belongs to the next match, so passing a window's
// `closes` back in yields the one after it.
BfWindow BfSchedule::WindowAt(DateTime local, double battleSeconds) const {
    if (daily.empty()) {
        const std::int64_t gap = TimeSpan::FromSeconds(everySeconds).ticks;
        // Matches lie on a fixed grid, whatever time the server started: with a gap of 600
        // seconds, 10:07 gives a registration from 10:00 and a match at 10:10. The stage is never
        // `PLAYING` here, since the next registration opens as a match begins. The gap is a
        // divisor and must not be zero.
        const DateTime begun = local - TimeSpan{local.ticks % gap};
        const DateTime opens = begun + TimeSpan{gap};
        return {.stage = BfQueueStatus::REGISTERING,
                .registers = begun,
                .opens = opens,
                .closes = opens.AddSeconds(battleSeconds)};
    }
    const DateTime today = MidnightBefore(local);
    // The first window that has not closed wins, so the table must list the matches in order.
    // After the last one of today, the first of tomorrow is found, usually as `CLOSED`.
    for (const DateTime day : {today, today + TimeSpan{TimeSpan::kTicksPerDay}}) {
        for (const BfHours& hours : daily) {
            BfWindow window{.registers = At(day, hours.registers),
                            .opens = At(day, hours.opens),
                            .closes = At(day, hours.closes)};
            if (local < window.closes) {
                window.stage = local < window.registers ? BfQueueStatus::CLOSED
                               : local < window.opens   ? BfQueueStatus::REGISTERING
                                                        : BfQueueStatus::PLAYING;
                return window;
            }
        }
    }
    throw std::logic_error("a match of tomorrow ends before today does");
}

void CloseEvent(const RoomKey& key, Field& field, const EventEnd& end) {
    field.Store([key, end, heroes = field.heroes](Realm& realm) {
        ArrangedMatches& matches = realm.State<ArrangedMatches>();
        // Asked before `End`, while the match is still arranged; the loop then needs only this
        // answer.
        const bool isOfficial = matches.IsOfficial(key);
        matches.End(key);
        for (const RoomHero& hero : heroes) {
            if (hero.who.IsPerson() && FindAccount(realm, hero.who.account)) {
                isOfficial ? PayOrTellWhy(realm, hero, end) : TellOfPractice(realm, hero, end);
            }
        }
    });
}

BfQueueStatus Registration::StatusOf(Realm& realm, AccountId account) const {
    const DateTime now = LocalTime(realm);
    ArrangedMatches& matches = realm.State<ArrangedMatches>();
    BfWindow window = WindowAt(realm, now);
    // The list must be empty too: in the moment between the opening and the next `Advance` no
    // official match exists yet, though people wait for one.
    if (window.stage == BfQueueStatus::PLAYING && registered_.empty() &&
        !matches.HasOfficial(realm, mode_)) {
        window = WindowAt(realm, window.closes);  // it was won early, or nobody came
    }
    const bool isPlayed = window.stage == BfQueueStatus::PLAYING;
    std::string rejoinKey = matches.RejoinKeyOf(realm, account, mode_, /*isOfficial=*/true);
    // `Advance` takes everybody off the list, so during the match it is the key to the official
    // room that shows who belongs to it.
    const bool isExpected = registered_.contains(account) || (isPlayed && !rejoinKey.empty());
    // A practice that waits must not stand in the way of the registration.
    if (rejoinKey.empty() && window.stage != BfQueueStatus::REGISTERING) {
        rejoinKey = matches.RejoinKeyOf(realm, account, mode_);
    }
    // Whoever has missed this match reads when he can register for the next.
    const DateTime registers =
        isPlayed ? WindowAt(realm, window.closes).registers : window.registers;
    // The seconds are rounded up, so 0.4 seconds before the stage ends the client still gets 1 and
    // not 0.
    return {.window = window.stage,
            .reg = registers.Format("HH:mm"),
            .opn = window.opens.Format("HH:mm"),
            .cls = window.closes.Format("HH:mm"),
            .registered = isExpected,
            .count = CountAt(window),
            .rejoinKey = rejoinKey,
            .secs = CeilToInt((window.Ends() - now).TotalSeconds()),
            .practice = true};
}

int Registration::CountAt(const BfWindow& window) const {
    // `opens_` keeps its value after the list is emptied, which ties `playing_` to its own match.
    // If 12 registered for 19:00, the count stays 12 while that window plays, and the next window
    // starts again from 0.
    const bool isPlayed = window.stage == BfQueueStatus::PLAYING && window.opens == opens_;
    return registered_.empty() && isPlayed ? playing_ : Count(registered_);
}

/// Whoever comes just as a match begins still joins those who wait for it.
std::string Registration::Register(Realm& realm, AccountId account) {
    const BfWindow window = WindowAt(realm, LocalTime(realm));
    if (window.stage != BfQueueStatus::REGISTERING) {
        return "";
    }
    // With a gap of 600 seconds, the window at 10:10 already points to 10:20, but people may still
    // wait for 10:10 until `Advance` runs. The comparison must use the match that he would really
    // join.
    const DateTime opens = registered_.empty() ? window.opens : opens_;
    for (const Registration* other : realm.State<Registrations>().all) {
        if (other != this && other->registered_.contains(account) && other->opens_ == opens) {
            return fmt::format("Bạn đã báo danh {} lúc {}. Muốn vào {} thì huỷ báo danh đó trước.",
                               other->name_, opens.Format("HH:mm"), name_);
        }
    }
    // Only the first name sets the times. Later ones must not move them, or those who wait would
    // be put off to another match.
    if (registered_.empty()) {
        opens_ = window.opens;
        closes_ = window.closes;
    }
    registered_.insert(account);
    // He is registered by now, so these words only warn him, while those returned above mean a
    // refusal.
    return WhatItMayCost(realm, window);
}

std::string Registration::WhatItMayCost(Realm& realm, const BfWindow& match) const {
    for (const Registration* other : realm.State<Registrations>().all) {
        const BfWindow next = other->WindowAt(realm, match.opens);
        // The other registration must both start and end within this match. For a match from 19:00
        // to 19:30, one from 19:10 to 19:20 would be missed altogether. If that event registers
        // again at 19:30, as one without daily hours does, nothing is lost and no warning is due.
        const bool passes = next.registers >= match.opens && next.opens <= match.closes;
        const bool opensAnew =
            other->WindowAt(realm, match.closes).stage == BfQueueStatus::REGISTERING;
        if (other != this && passes && !opensAnew) {
            return fmt::format("Đã báo danh. Trận này có thể kéo quá giờ báo danh {} ({}–{}).",
                               other->name_, next.registers.Format("HH:mm"),
                               next.opens.Format("HH:mm"));
        }
    }
    return "";
}

void Registration::Practise(Realm& realm, AccountId account) const {
    ArrangedMatches& matches = realm.State<ArrangedMatches>();
    std::string key = matches.RejoinKeyOf(realm, account, mode_);
    // Room is only asked for when a new match is needed; a match that he can go back to is used as
    // it is.
    if (key.empty() && !realm.State<Rooms>().HasRoomFor(realm, PracticeWeight())) {
        SendNotice(realm, account, "Đang có quá nhiều trận luyện. Hãy thử lại sau ít phút.");
        return;
    }
    if (key.empty()) {
        key = matches.Arrange(realm, mode_, {{account, PracticeTeam(account)}});
    }
    SendMatchFound(realm, account, key);
}

void Registration::Advance(Realm& realm) {
    if (registered_.empty() || LocalTime(realm) < opens_) {
        return;
    }
    // The list is emptied before any match is arranged, so the next call finds nobody and cannot
    // draw the same people twice. New names can then gather for the following match.
    const std::set<AccountId> players = std::exchange(registered_, {});
    if (LocalTime(realm) >= closes_) {
        // The machine has slept through the match.
        for (const AccountId account : players) {
            TellAbsent(realm, account);
        }
        return;
    }
    // Counts everybody who registered, also those who are offline.
    playing_ = Count(players);
    for (const RoomTeams& teams : Draw(realm, players)) {
        const std::string key =
            realm.State<ArrangedMatches>().Arrange(realm, mode_, teams, /*isOfficial=*/true);
        // Whoever is offline keeps his place in the teams and is told that the match began without
        // him.
        for (const auto& [account, team] : teams) {
            if (realm.peers.IsOnline(account)) {
                SendMatchFound(realm, account, key);
            } else {
                TellAbsent(realm, account);
            }
        }
    }
}

void Registration::TellAbsent(Realm& realm, AccountId account) const {
    const std::string words = fmt::format(
        "Trận bạn đã báo danh đã bắt đầu lúc {}, khi bạn vắng mặt. Vắng mặt tới hết trận thì không "
        "có thưởng.",
        opens_.Format("HH:mm"));
    if (realm.peers.IsOnline(account)) {
        SendNotice(realm, account, words);
    } else {
        KeepForReturn(realm, account, words);
    }
}

}  // namespace Orvessa::Keepwright::Server
