/*
 * Joins a room full of heroes to a simulated war in which each village has a lord. Expect sets up
 * the war for the first player, with bots in the villages that are left over. In each tick heroes
 * are matched to lords by their entity, their places are copied into the war, the war moves on,
 * and the wounds it dealt are brought back to the heroes. villages_ remembers whose village is
 * whose while a player is away, and reports_ turns the state into messages.
 */
#include "server/war/war_room.hpp"

#include <algorithm>
#include <numeric>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "net/wire/rooms/war.hpp"
#include "server/accounts/account.hpp"
#include "server/party/events.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/field.hpp"
#include "server/town/storage.hpp"
#include "server/war/musters.hpp"
#include "server/war/simulation/war.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

using Kharu::Lord;

namespace {

/// The villages of a side, by their index. Those far from the enemy come first: they are for
/// people, who need time to look about.
std::vector<int> FromTheRear(const WarMap& map, int team, int teamSize) {
    const std::vector<int> plots = Kharu::PlayedPlots(map, team, teamSize);
    std::vector<int> villages(plots.size());
    std::iota(villages.begin(), villages.end(), 0);
    // The sort has to come before the shift below, since it looks up plots by the index within the
    // side. Plots equally far from the middle keep their order.
    std::ranges::stable_sort(villages, std::greater(), [&](int village) {
        return std::abs(map.Plots[plots[village]].x - map.SizeX / 2);
    });
    for (int& village : villages) {
        // Side 0 owns the first teamSize villages and side 1 those after them: with 5 to a side,
        // village 2 of side 1 is number 7.
        village += team * teamSize;
    }
    return villages;
}

/// The hall level that suits the bots.
int AverageHall(Realm& realm, const RoomTeams& people) {
    constexpr int kLowest = 3;  // below it a village has next to nothing
    int sum = 0;
    for (const auto& [account, team] : people) {
        sum += LoadTown(realm, account).HallLevel();
    }
    // Rounds to the nearest level: halls 4 and 5 give (9 + 1) / 2 = 5. The number of people is the
    // divisor, so there has to be somebody.
    return std::max((sum + Count(people) / 2) / Count(people), kLowest);
}

}  // namespace

NewRoom WarRoom::Open(Realm& realm, const RoomKey& key) {
    std::optional<RoomTeams> teams = realm.State<ArrangedMatches>().TakeTeams(realm, key);
    if (GameModes::IsArranged(key.instance) && !teams) {
        return {};  // that war is over
    }
    const std::shared_ptr<const WarLand> land = WarLandOf(realm);
    auto mode = std::make_unique<WarRoom>(land, WarRulesOf(realm), teams.value_or(RoomTeams()));
    const EventRewards& rewards = realm.tables.Get<EventRules>("war_queue").rewards;
    // The callback is a member of the very room it points to, so the plain pointer lives as long
    // as it is needed, and moving the unique_ptr below does not change it. Key and rewards are
    // copied, because the war ends long after this call.
    mode->onOver = [key, rewards, room = mode.get()](Field& field, const Kharu::Result& result) {
        CloseEvent(key, field,
                   {.event = GameModes::kWar.name,
                    .winner = result.winner,
                    .rewards = rewards,
                    .deeds = room->DeedsOfPlayers()});
    };
    // A list of obstacles has to follow the grid before anything else can.
    return {.arena = RoomArena{.grid = land->grid, .obstacles = std::vector<RoomObstacle>()},
            .mode = std::move(mode),
            .teams = std::move(teams),
            .weight = realm.State<ArrangedMatches>().IsOfficial(key) ? 0.0 : RoomWeight::kWar};
}

std::map<AccountId, std::string> WarRoom::DeedsOfPlayers() const {
    std::map<AccountId, std::string> deeds;
    // Goes by villages_ and not by the heroes present, so a player who is away when the war ends
    // gets a text too.
    for (const auto& [account, village] : villages_) {
        const Lord& lord = war_->lords[village];
        // The sides are 0 and 1, so 1 - team is the enemy.
        const int destroyed = Kharu::DestroyedPercent(*war_, 1 - lord.team);
        const int lost = Kharu::DestroyedPercent(*war_, lord.team);
        deeds[account] = fmt::format(
            "Phá địch: {}% · Bị phá: {}%\n"
            "Quân địch hạ được: {} · Nhà địch phá được: {} · Quân mất: {}\n"
            "Lính ở nhà còn nguyên.",
            destroyed, lost, lord.deeds.felled, lord.deeds.houses, lord.deeds.lost);
    }
    return deeds;
}

bool WarRoom::KeepsSeat(bool /*hasLeft*/) const {
    // Whether the player left on purpose makes no difference: the seat is held until the war ends
    // or nobody has played for abandonedSeconds.
    return !IsOver() && unplayedTicks_ < ToTicks(rules_.abandonedSeconds);
}

void WarRoom::Expect(Realm& realm, AccountId account) {
    if (!war_) {
        SetUp(realm, account);
    } else if (!villages_.contains(account) && war_->IsPreparing()) {
        // The war already runs with a bot's village there, so the player's own town waits here
        // until GiveVillage puts it in place. After the preparation nobody brings a town any more
        // and a newcomer takes over a village as it stands.
        musters_[account] = MusterOf(realm, account);
    }
    // Also for those who return: they may have lost what they were told before.
    reports_.BeginAnew(account);
}

/// Everybody who is known to come finds the own town there from the beginning.
void WarRoom::SetUp(Realm& realm, AccountId first) {
    // Leaves the side alone if the arranged teams already name this player. In a war that was not
    // arranged, the first player joins side 0.
    teams_.try_emplace(first, 0);
    // Accounts that no longer exist must go before the average and the musters are taken from the
    // list.
    std::erase_if(teams_, [&](const auto& entry) { return !FindAccount(realm, entry.first); });
    const auto seed = static_cast<std::uint64_t>(first);
    Kharu::Setup setup = BotWar(realm, rules_, AverageHall(realm, teams_), seed);
    std::array<int, 2> seated{};
    for (const auto& [account, team] : teams_) {
        // Counts the people seated on each side, so the first gets the village farthest to the
        // rear, the second the next one. at() throws if a side has more people than villages.
        const int village = FromTheRear(land_->map, team, rules_.teamSize).at(seated.at(team)++);
        setup.musters.at(village) = MusterOf(realm, account);
        villages_[account] = village;
    }
    Begin(std::move(setup), seed);
}

void WarRoom::Begin(Kharu::Setup setup, std::uint64_t seed) {
    war_ = std::make_unique<Kharu::War>(land_->map, std::move(setup), seed);
    // HurtGenerals looks up this list by lord, so it has to be as long as the list of lords.
    wounds_.resize(war_->lords.size());
}

// ---- Whose village is whose

int WarRoom::LordOf(const RoomHero& hero) const {
    const auto found =
        std::ranges::find(war_->lords, hero.ent, [](const Lord& lord) { return lord.general.ent; });
    return found != war_->lords.end() ? static_cast<int>(found - war_->lords.begin()) : -1;
}

void WarRoom::SeatGenerals(const Field& field) {
    for (Lord& lord : war_->lords) {
        // Frees the villages of heroes who have left the field, before anybody looks for a free
        // one. An entity of 0 means that no general is there.
        if (lord.general.ent != 0 && field.Find(lord.general.ent) == nullptr) {
            lord.general = {};
        }
    }
    // People first: a bot that holds a player's village has to make way.
    for (const bool isPerson : {true, false}) {
        for (const RoomHero& hero : field.heroes) {
            if ((hero.who.account != 0) == isPerson && LordOf(hero) < 0) {
                GiveVillage(hero);
            }
        }
    }
}

void WarRoom::GiveVillage(const RoomHero& hero) {
    const int village = VillageFor(hero);
    if (village < 0) {
        return;
    }
    const AccountId account = hero.who.account;
    // Only a player who was expected after the war was set up has a muster here. It is erased once
    // used, so coming back later does not rebuild the village.
    if (const auto muster = musters_.find(account); muster != musters_.end()) {
        Kharu::Replace(*war_, village, muster->second);
        reports_.HasNewTown(village);
        musters_.erase(muster);
    }
    if (account != 0) {
        villages_[account] = village;
    }
    // This may push out a bot that held the village. LordOf then no longer finds that bot, and the
    // second round of SeatGenerals gives it another village.
    war_->lords[village].general = {.ent = hero.ent};
    war_->lords[village].awaitedUntil = 0.0;
    reports_.NameVillage(village, hero.who.name);
}

int WarRoom::VillageFor(const RoomHero& hero) const {
    const auto isTaken = [&](int village) {
        return std::ranges::any_of(villages_,
                                   [&](const auto& entry) { return entry.second == village; });
    };
    const auto own = villages_.find(hero.who.account);
    // The old village counts only while the player is still on its side; otherwise the search
    // below finds one on the new side.
    if (own != villages_.end() && war_->lords[own->second].team == hero.Team()) {
        return own->second;
    }
    int free = -1;
    for (const int village : FromTheRear(land_->map, hero.Team(), rules_.teamSize)) {
        if (war_->lords[village].general.ent != 0) {
            continue;
        }
        // A village whose player is away is the last to be given to anybody else.
        if (!isTaken(village)) {
            return village;
        }
        // Overwritten by each further one, so what remains is the reserved village closest to the
        // enemy, and -1 if generals hold them all.
        free = village;
    }
    return free;
}

// ---- The generals

void WarRoom::Advance(Field& field) {
    // Generals need their villages before their places are copied, and the war needs those places
    // before it moves on.
    SeatGenerals(field);
    MoveGenerals(field);
    // Read before the war moves on, so that the end is noticed in one tick only and onOver is
    // raised once.
    const bool wasOver = IsOver();
    Kharu::Advance(*war_);
    if (IsOver() && !wasOver) {
        RaiseGenerals(field);
        onOver(field, *war_->result);
    }
    if (IsOver()) {
        field.ShieldEverybody();
    }
    // Has to come before Collect, because the wounds it deals are added to the news of this tick.
    HurtGenerals(field);
    reports_.Collect(*war_, field);
    unplayedTicks_ = field.IsPlayed() ? 0 : unplayedTicks_ + 1;
}

void WarRoom::MoveGenerals(Field& field) {
    // Before the places are copied below, so the war sees a risen general at the gate and not
    // where he fell.
    for (const RoomEvent& event : field.events) {
        if (event.kind == MpCodes::EV_RESPAWN) {
            SendHome(*field.Find(event.source));
        }
    }
    for (RoomHero& hero : field.heroes) {
        const int number = LordOf(hero);
        if (number < 0) {
            continue;
        }
        Lord& lord = war_->lords[number];
        if (lord.general.isNew) {
            // Cleared at once, so that a general is put at his gate when he takes the village and
            // not in each tick.
            lord.general.isNew = false;
            SendHome(hero);
        }
        // A bot has just taken over from a person, so the lord is awaited for a while. This
        // compares with the last tick and has to stay above the line that updates isBot.
        if (hero.isBot && !lord.isBot) {
            lord.awaitedUntil = war_->seconds + rules_.awaitedSeconds;
        }
        lord.isBot = hero.isBot;
        lord.general.at = hero.Place();
        lord.general.isDown = hero.IsDown();
    }
}

void WarRoom::SendHome(RoomHero& hero) const {
    const int lord = LordOf(hero);
    if (lord >= 0) {
        // The gate is that of HomeOf, which need not have the lord's own number.
        const MpPoint gate = war_->villages.all[Kharu::HomeOf(*war_, lord)].gate;
        hero.mover.x = gate.x;
        hero.mover.z = gate.z;
    }
}

/// Whoever lies dead could not read how it ended.
void WarRoom::RaiseGenerals(Field& field) const {
    for (RoomHero& hero : field.heroes) {
        if (hero.IsDown()) {
            field.Revive(hero);
            SendHome(hero);
        }
    }
}

void WarRoom::HurtGenerals(Field& field) {
    // Takes the wounds out of the war, so that none is dealt twice.
    for (const Kharu::Wound& wound : std::exchange(war_->wounds, {})) {
        float& sum = wounds_[wound.lord];
        RoomHero* hero = field.Find(war_->lords[wound.lord].general.ent);
        if (hero == nullptr || !hero->CanBeHurt()) {
            // What had added up is forgotten, so a general does not rise with part of an old
            // wound.
            sum = 0;
            continue;
        }
        sum += wound.damage * hero->help.ShareFelt();
        // Heroes lose whole points, so the rest is carried over: a wound of 0.3 takes nothing yet,
        // and with another of 2.0 the sum is 2.3, which takes 2 and leaves 0.3.
        if (const int whole = ToInt(sum); whole > 0) {
            sum -= static_cast<float>(whole);
            // The points have already left the sum, so a dodge cancels them and does not put them
            // off.
            const int taken = hero->IsDodging() ? 0 : Take(*hero, static_cast<float>(whole));
            field.HurtQuietly(*hero, 0, taken);
            if (taken > 0) {
                war_->news.push_back({.type = BfCodes::BE_HURT, .b = hero->ent, .value = taken});
            }
        }
    }
}

void WarRoom::Fell(Field& /*field*/, RoomHero& victim) {
    victim.downTicks = ToTicks(rules_.generalAwaySeconds);
}

ZarnMpCore::Input WarRoom::PlayBot(Field& field, const RoomHero& hero, Bot& /*bot*/) {
    constexpr float kThere = 0.6f;
    constexpr float kAtArmsLength = 1.2f;
    const int lord = LordOf(hero);
    // An empty input leaves the bot standing: without a village, while down, during the
    // preparation and after the end.
    if (lord < 0 || hero.IsDown() || war_->IsPreparing() || war_->result) {
        return {};
    }
    const Kharu::General& general = war_->lords[lord].general;
    const MpPoint way = Direction(general.goal - hero.Place());
    const std::optional<float> foe = general.foeWithin;
    const std::uint8_t buttons = foe ? PressForFoe(field.random, hero, *foe) : 0;
    // A skill goes where the stick points, so the stick is pushed fully towards the goal, without
    // the slowing down below.
    if (buttons != 0 && buttons != ZarnMpCore::Button::kAttack) {
        return ZarnMpCore::PushStick(way, buttons);  // it aims the skill
    }
    // With a foe in reach the bot keeps the greater distance from its goal. Once it is close and
    // presses nothing, it also makes room for a mate.
    const float push = PushTo(hero, general.goal, foe ? kAtArmsLength : kThere);
    const bool isNear = push < 1.0f && buttons == 0;
    const MpPoint aside = isNear ? AsideOfMate(field, hero, general.goal) : MpPoint();
    return ZarnMpCore::PushStick(way * push + aside, buttons);
}

std::vector<RoomTarget> WarRoom::OtherFoes(const Field& /*field*/, const RoomHero& hero) {
    std::vector<RoomTarget> foes;
    // Without a village or after the end there is nothing to strike.
    if (const int lord = LordOf(hero); lord >= 0 && !war_->result) {
        for (const Kharu::Foe& foe : Kharu::FoesNear(*war_, lord)) {
            foes.push_back({.code = foe.code, .place = foe.at, .radius = foe.radius});
        }
    }
    return foes;
}

void WarRoom::Struck(Field& /*field*/, RoomHero& source, const RoomTarget& target,
                     const RoomHarm& harm) {
    // The code is the one that OtherFoes took from the war, so it leads back to the same foe
    // there.
    Kharu::StrikeAsGeneral(*war_, LordOf(source), target.code, harm.damage);
}

// ---- Messages

void WarRoom::WriteMap(const Field& field, Packet& joined) {
    // A player may join between two ticks, so villages are given out first; the map then already
    // has the newcomer's name and town.
    SeatGenerals(field);
    reports_.WriteMap(*war_, joined);
}

void WarRoom::WriteTails(const Field& field, const RoomHero& viewer, Packet& snapshot) {
    if (const int lord = LordOf(viewer); lord >= 0) {
        reports_.WriteTails(*war_, field, viewer, lord, snapshot);
    }
}

void WarRoom::Command(Field& /*field*/, RoomHero& sender, const RoomCommand& command) {
    const int lord = LordOf(sender);
    // Orders belong to a lord, so those of a hero without a village are dropped.
    if (lord < 0) {
        return;
    }
    switch (command.operation) {
        case WarCommand::View:
            // Changes what this player is shown and leaves the war as it is.
            reports_.LookAt(sender.who.account, WarView::Unpack(command.value).at);
            break;
        case WarCommand::Buy:
            Kharu::Buy(*war_, lord, command.value);
            break;
        case WarCommand::March:
        // Both carry the same contents and differ in the last argument alone.
        case WarCommand::Hold: {
            const WarMarch march = WarMarch::Unpack(command.value);
            const bool holds = command.operation == WarCommand::Hold;
            Kharu::Order(*war_, lord, march.sid, march.to, holds);
            break;
        }
        default:
            break;
    }
}

}  // namespace Orvessa::Keepwright::Server
