/*
 * Runs one hero's fight from his admission to its end. Expect loads him into hero_, which much of
 * the rest reads unchecked, so it has to come first. Each Advance then replaces monsters, lets
 * them strike, lets the hero drink and moves the phase on, with a way back from COUNTDOWN to
 * FIGHTING when time is bought. His exact health is life_, of which SetLife passes a scaled share
 * to the field. Announce gathers events in news_; the end of a tick moves them to told_, which
 * Tail puts into the snapshot. Work on the Realm goes through Field::Store.
 */
#include "server/floors/floor_fight.hpp"

#include <algorithm>

#include "data/economy.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kFirstFloor = 1;
constexpr int kUntilNextTick = 2;
/// Percent of his health. Whoever is in no danger can wait for his skills.
constexpr int kDrinksManaBelow = 70;

/// What a skill deals at once, in blows of its hero. Poison and fire do not wait.
float BlowsOf(const Data::ZarnHeroSlot& skill) {
    constexpr float kPercent = 100.0f;
    // Two hits and one extra hit at 50 percent make 2.5; with a mult of 1.2 that is 3 blows.
    const float hits = static_cast<float>(skill.hitCount) +
                       static_cast<float>(skill.extraHits) * skill.extraHitPct / kPercent;
    // Lasting harm is added in full at the moment of the cast: 20 percent a second for 5 seconds
    // is one more blow.
    return skill.mult * hits + skill.dotPct / kPercent * skill.dotSec;
}

/// Each skill that the hero has is a while from being ready.
bool IsSpent(const RoomHero& hero) {
    constexpr int kWhile = 60;  // ticks
    int skills = 0;
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        if (hero.who.skills.at(slot).id.empty()) {
            continue;
        }
        ++skills;
        if (ZarnMpCore::Cd(hero.mover, slot) < kWhile) {
            return false;
        }
    }
    // Without any skill there is nothing to wait for, so the hero does not count as spent.
    return skills > 0;
}

}  // namespace

void FloorFight::Expect(Realm& realm, AccountId account) {
    // Only the first call loads the hero. A later one leaves a running fight alone, and tells the
    // end again if the fight is over.
    if (!hero_) {
        Admit(Challenger::Load(realm, account, rules_));
    } else if (IsOver()) {
        Announce({.kind = TowerCodes::OVER, .b = end_});
    }
}

/// A hero who may not fight is let in all the same: its client would ask again for ever.
void FloorFight::Admit(const Challenger& hero) {
    // Set before the checks, because Tail reads hero_ for a fight that ended at the door as well.
    hero_ = hero;
    life_ = static_cast<float>(hero.health);
    // The first reason that holds is the one told. Half the strength is rounded up: on a floor of
    // 101 a hero needs 51. A hero with less than 1 health is turned away too, as SetLife divides
    // by it.
    if (hero.isHealing) {
        End(TowerCodes::HEALING);
    } else if (hero.strength < (strength_ + 1) / 2 || hero.health < 1) {
        Announce({.kind = TowerCodes::REFUSED,
                  .id = Fit<std::int16_t>(hero.strength),
                  .b = Fit<std::int16_t>(strength_),
                  .c = -1});
        End(TowerCodes::WEAK);
    } else if (hero.time.IsUp()) {
        Announce({.kind = TowerCodes::REFUSED});
        End(TowerCodes::TIME_IS_UP);
    }
}

void FloorFight::Begin(TowerCodes::Phase phase) {
    phase_ = phase;
    // Phase lengths are counted from here, so each change of phase has to go through Begin.
    phaseTicks_ = 0;
}

void FloorFight::End(TowerCodes::End why) {
    Begin(TowerCodes::ENDED);
    end_ = why;
    Announce({.kind = TowerCodes::OVER, .b = why});
}

void FloorFight::Advance(Field& field) {
    // Loot belongs to one tick's snapshot; without this, Tail would show the same finds again.
    loot_.clear();
    // The fight has a single seat, so the front hero is the player. With nobody or a bot in it, no
    // counter moves, and that is the pause.
    if (field.heroes.empty() || field.heroes.front().isBot) {
        return;
    }
    RoomHero& hero = field.heroes.front();
    ++phaseTicks_;
    // Comes before the monsters act, so that they see the hero at the place where he fell.
    StandUp(hero);
    // The demand for a boss is used up here, even if Replace drops it because one still lives.
    // Kills later in this tick raise it anew for the next.
    monsters_.Replace(field, hero, std::exchange(bossIsDue_, false));
    if (phase_ == TowerCodes::FIGHTING || phase_ == TowerCodes::COUNTDOWN) {
        Fight(field, hero);
    } else {
        // Renewed each tick outside the fight; the maximum leaves a longer shield as it is.
        hero.shieldedTicks = std::max(hero.shieldedTicks, kUntilNextTick);
    }
    // Tested after Fight, so a fight that begins here strikes its first blow in the next tick.
    if (phase_ == TowerCodes::PREPARING && phaseTicks_ >= ToTicks(rules_.prepareSeconds)) {
        Begin(TowerCodes::FIGHTING);
    }
    if (phase_ == TowerCodes::COUNTDOWN && phaseTicks_ >= ToTicks(rules_.countdownSeconds)) {
        End(TowerCodes::TIME_IS_UP);
    }
    if (phase_ == TowerCodes::ENDED && hero.IsDown()) {
        // Written again each tick, so that a hero who is down when the fight is over does not get
        // up.
        hero.downTicks = kUntilNextTick;
    }
    // Swapping leaves news_ empty. Whatever is announced after this line waits for the next tick's
    // snapshot.
    told_ = std::exchange(news_, {});
}

void FloorFight::Fight(Field& field, RoomHero& hero) {
    // The pointers lead into the monsters' own list. They hold through this loop because blows
    // only mark a monster dead; Replace is what erases.
    for (Monster* monster : monsters_.Advance(field, hero)) {
        HurtHero(field, hero, *monster);
    }
    // After the blows, so a potion can answer the harm of this same tick, provided the hero still
    // stands.
    Drink(field, hero);
    // Advance has already raised phaseTicks_, so the first time this holds is a full second into
    // the phase.
    if (phaseTicks_ % ToTicks(1.0) == 0) {
        ApplyPassives(field, hero);
        SpendTime(field);
    }
}

void FloorFight::ApplyPassives(Field& field, RoomHero& hero) {
    constexpr float kPercent = 100.0f;
    const HeroPassives& passives = hero_->passives;
    // Counts down while the hero is down as well, since this line comes before the check.
    secondsToRescue_ = std::max(secondsToRescue_ - 1, 0);
    if (hero.IsDown()) {
        return;
    }
    const auto whole = static_cast<float>(hero_->health);
    float healed = passives.auraHealPct;
    // Mind the units: rescuePct is in percent, but rescueBelow is a share of the whole, such as
    // 0.3.
    if (passives.rescuePct > 0.0f && secondsToRescue_ == 0 &&
        life_ < whole * passives.rescueBelow) {
        healed += passives.rescuePct;
        secondsToRescue_ = passives.rescueSeconds;
    }
    // Both healings go in as one: an aura of 2 and a rescue of 30 give a hero of 500 health 160.
    SetLife(field, hero, life_ + whole * healed / kPercent);
    // The aura's reach is measured in grid cells, so without a grid there is nothing to measure it
    // by.
    if (passives.auraHarmPct <= 0.0f || field.Grid() == nullptr) {
        return;
    }
    const float reach = passives.auraCells * field.Grid()->Cell;
    // Targets gives a fresh list of the living, and each blow can kill only the monster it is
    // meant for. That is why Find cannot give null below.
    for (const RoomTarget& target : monsters_.Targets()) {
        if (Distance(target.place, hero.Place()) <= reach) {
            HurtMonster(field, *monsters_.Find(target.code),
                        static_cast<float>(hero_->attack) * passives.auraHarmPct / kPercent,
                        /*isCrit=*/false);
        }
    }
}

/// It is stored every second, and so cannot be won back by cutting the link. Time bought during the
/// countdown lets the fight go on.
void FloorFight::SpendTime(Field& field) {
    // The second in which the time runs out only starts the countdown; nothing is spent in it.
    if (phase_ == TowerCodes::FIGHTING && hero_->time.IsUp()) {
        Begin(TowerCodes::COUNTDOWN);
        Announce(
            {.kind = TowerCodes::REFUSED, .c = Fit<std::int16_t>(ToInt(rules_.countdownSeconds))});
        return;
    }
    field.Store([this](Realm& realm) {
        constexpr int kMinute = 60;
        Idling time(realm, account_);
        // Compared before this second is spent, so the difference shows what was bought. Paid time
        // going from 30 to 150 is told as 2 minutes; less than 60 more is not told.
        if (const int added = time.TimeToPlay().paid - hero_->time.paid; added >= kMinute) {
            Announce({.kind = TowerCodes::TIME_ADDED, .c = Fit<std::int16_t>(added / kMinute)});
        }
        if (phase_ == TowerCodes::COUNTDOWN && !time.TimeToPlay().IsUp()) {
            Begin(TowerCodes::FIGHTING);
        }
        time.SpendTimeToPlay();
        // Kept after the spending, as the base for the next second's comparison and for the times
        // in Tail.
        hero_->time = time.TimeToPlay();
    });
}

// ---- The hero

void FloorFight::HurtHero(Field& field, RoomHero& hero, Monster& monster) {
    constexpr int kHundred = 100;
    if (!hero.CanBeHurt() || !monster.Lives()) {
        return;
    }
    // A hero in the middle of a dodge needs no roll. With a dodgePct of 0 the roll cannot succeed.
    if (hero.IsDodging() || field.random.Range(0, kHundred) < hero_->dodgePct) {
        Announce({.kind = TowerCodes::HERO_DODGED});
        return;
    }
    const float damage = static_cast<float>(monster.Harm()) * Danger();
    // Asked before Take, so that the answer is about the help as the blow found it.
    const bool isReturned = hero.help.Reflects();
    const float taken = hero.help.Take(damage, life_, static_cast<float>(hero_->health));
    // Only the number told is rounded; life_ loses the exact amount. A negative result raises
    // life_ and is shown as ST_IMMORTAL.
    if (const int told = RoundToInt(taken); told > 0) {
        Announce({.kind = TowerCodes::HERO_HIT,
                  .id = Fit<std::int16_t>(monster.id),
                  .c = Fit<std::int16_t>(told)});
    } else {
        field.TellStatus(0, hero, told < 0 ? MpCodes::ST_IMMORTAL : MpCodes::ST_SHIELD);
    }
    SetLife(field, hero, life_ - taken);
    if (isReturned) {
        // Monsters strike lightly but often, and their own blows would not hurt them.
        constexpr float kReturnedBlow = 0.25f;
        // A hero with an attack of 80 returns 20, even for the blow that fells him.
        HurtMonster(field, monster, static_cast<float>(hero_->attack) * kReturnedBlow,
                    /*isCrit=*/false);
    }
}

/// The panel warns a hero who is too weak for a floor that he will fall there.
float FloorFight::Danger() const {
    // A hero of 100 on a floor of 200 takes 2 * 2 * 2 = 8 times the harm. Admit turns away anyone
    // below half, so it gets no worse, and a stronger hero gets no discount.
    const float missing = static_cast<float>(strength_) / static_cast<float>(hero_->strength);
    return missing > 1.0f ? missing * missing * missing : 1.0f;
}

int FloorFight::Heal(Field& field, RoomHero& hero, float share) {
    const float before = life_;
    SetLife(field, hero, life_ + share * static_cast<float>(hero_->health));
    // Tells what was really gained: at 190 of 200, a share of 0.1 asks for 20 but gives 10.
    return RoundToInt(life_ - before);
}

void FloorFight::SetLife(Field& field, RoomHero& hero, float life) {
    const auto whole = static_cast<float>(hero_->health);
    life_ = std::clamp(life, 0.0f, whole);
    // Rounded up, so that a hero with any life left never shows as 0. With a maxHealth of 100, 1
    // of 250 is 0.4 and becomes 1.
    const int share = CeilToInt(static_cast<float>(hero.maxHealth) * life_ / whole);
    // The field takes a difference, which is negative when the hero gains health.
    field.HurtQuietly(hero, 0, hero.health - share);
}

/// It stands up where it fell, a few times.
void FloorFight::Fell(Field& field, RoomHero& victim) {
    ++falls_;
    fellAt_ = victim.Place();
    // With 3 revivals the first three falls are forgiven and the fourth ends the fight.
    if (falls_ > rules_.revivals) {
        End(TowerCodes::HERO_FELL);
        // The account is copied into the callback, which therefore needs nothing of this fight.
        field.Store([account = account_](Realm& realm) {
            realm.State<TowerEvents>().defeated.Raise(realm, account, /*wasIdling=*/false);
        });
        return;
    }
    victim.downTicks = ToTicks(rules_.reviveSeconds);
    Announce({.kind = TowerCodes::HERO_DOWN,
              .b = Fit<std::int16_t>(falls_),
              .c = Fit<std::int16_t>(ToInt(rules_.reviveSeconds))});
}

void FloorFight::StandUp(RoomHero& hero) {
    // A remembered place and a hero who is no longer down mean that he has just got up. Clearing
    // fellAt_ makes this happen once for each fall.
    if (fellAt_ && !hero.IsDown()) {
        hero.mover.x = fellAt_->x;
        hero.mover.z = fellAt_->z;
        fellAt_.reset();
        // The field does not know life_, so it is filled here; otherwise the next change would
        // start from the life he fell with.
        life_ = static_cast<float>(hero_->health);
        // Here b counts the revivals left, while in Fell it counts the falls. After the third fall
        // of 3 none is left, and LAST_REVIVAL is told instead of 0.
        const auto left = Fit<std::int16_t>(rules_.revivals - falls_);
        Announce({.kind = TowerCodes::HERO_DOWN, .b = left > 0 ? left : TowerCodes::LAST_REVIVAL});
    }
}

// ---- The monsters

std::vector<RoomTarget> FloorFight::OtherFoes(const Field& /*field*/, const RoomHero& /*hero*/) {
    // Before and after the fight the monsters may stand there, but the hero is given none to aim
    // at.
    const bool mayFight = phase_ == TowerCodes::FIGHTING || phase_ == TowerCodes::COUNTDOWN;
    return mayFight ? monsters_.Targets() : std::vector<RoomTarget>();
}

void FloorFight::Struck(Field& field, RoomHero& /*source*/, const RoomTarget& target,
                        const RoomHarm& harm) {
    constexpr float kPercent = 100.0f;
    Monster* monster = monsters_.Find(target.code);
    // The target may have died since it was aimed at; Find gives null for the dead.
    if (monster == nullptr) {
        return;
    }
    const auto rolls = [&](float percent) { return field.random.Range(0.0f, kPercent) < percent; };
    float factor = rolls(static_cast<float>(hero_->critPct)) ? hero_->critFactor : 1.0f;
    if (harm.skill != nullptr) {
        const Data::ZarnHeroSlot& cast = harm.skill->cast;
        // Hero and skill each roll for a critical hit, and the larger factor wins; 1.5 and 2 give
        // 2, not 3.
        factor = std::max(factor, rolls(cast.critPct) ? cast.critMult : 1.0f);
        monster->Suffer(cast);
    }
    const float blows = harm.skill != nullptr ? BlowsOf(harm.skill->cast) : 1.0f;
    // An attack of 50, 3 blows, a strength of 1 and a factor of 2 make 300.
    HurtMonster(field, *monster, static_cast<float>(hero_->attack) * blows * harm.strength * factor,
                factor > 1.0f);
    // The blow may have killed it, and the statuses of a dead monster are not worth telling.
    if (harm.skill != nullptr && monster->Lives()) {
        TellStatuses(*monster, harm.skill->cast);
    }
}

void FloorFight::TellStatuses(const Monster& monster, const Data::ZarnHeroSlot& skill) {
    for (const auto& [status, seconds] : {std::pair(MpCodes::ST_STUN, skill.stunSec),
                                          {MpCodes::ST_ROOT, skill.rootSec},
                                          {MpCodes::ST_SLOW, skill.slowSec},
                                          {MpCodes::ST_WEAK, skill.weakenSec}}) {
        if (seconds > 0.0f) {
            Announce({.kind = TowerCodes::MONSTER_STATUS,
                      .id = Fit<std::int16_t>(monster.id),
                      .b = status,
                      .c = Fit<std::int16_t>(ToTicks(seconds))});
        }
    }
}

void FloorFight::HurtMonster(Field& field, Monster& monster, float harm, bool isCrit) {
    // The monster must be alive on entry, as the callers see to; a second blow on a dead one would
    // reach Slay again and pay twice.
    monster.health -= harm;
    // Anger widens its sight in Monsters::Advance until it loses the hero.
    monster.isAngry = true;
    Announce({.kind = isCrit ? TowerCodes::MONSTER_CRIT : TowerCodes::MONSTER_HIT,
              .id = Fit<std::int16_t>(monster.id),
              .c = Fit<std::int16_t>(RoundToInt(harm))});
    if (!monster.Lives()) {
        // Back from below zero, so that its state shows exactly 0.
        monster.health = 0.0f;
        Slay(field, monster);
    }
}

void FloorFight::Slay(Field& field, const Monster& monster) {
    const TowerMonster last = monster.State();
    Announce({.kind = TowerCodes::MONSTER_DIED, .id = last.id, .x = last.x, .z = last.z});
    ++kills_;
    // With a killsForBoss of 10, kills 10 and 20 call a boss. Keeping the old value matters when
    // kill 11 falls in the same tick as kill 10.
    bossIsDue_ = bossIsDue_ || kills_ % rules_.killsForBoss == 0;
    const int worth = monsters_.RankOf(monster).silver;
    // The rank's silver multiplies the experience as well.
    const Spoils spoils{.silver = plan_.silver * worth,
                        .xp = plan_.xp * worth,
                        .drops = plan_.drops,
                        .tries = monster.isBoss ? rules_.bossTries : 1,
                        .isCertain = monster.isBoss};
    // Spoils and the count are copied, so later kills do not change what this one is worth.
    field.Store([this, spoils, kills = kills_](Realm& realm) {
        std::vector<TowerLoot> found = GiveSpoils(realm, account_, spoils);
        silver_ += SilverIn(found);
        std::ranges::move(found, std::back_inserter(loot_));
        if (floor_ == kFirstFloor) {
            EditHero(realm, account_, [kills](Hero& hero) { CountNewbieKills(hero, kills); });
        }
    });
}

// ---- Snapshots

TowerTail FloorFight::Tail() const {
    // Means something only during the countdown, which is why the seconds are 0 otherwise.
    // Rounding up shows 1 until the last tick is gone.
    const int left = ToTicks(rules_.countdownSeconds) - phaseTicks_;
    const bool isCounting = phase_ == TowerCodes::COUNTDOWN;
    TowerTail tail{
        .state = {.tttFloor = Fit<std::uint8_t>(floor_),
                  .tttPhase = phase_,
                  .tttLeft = Fit<std::int16_t>(
                      isCounting ? CeilToInt(static_cast<float>(left) * ZarnMpCore::DT) : 0),
                  .tttFree = Fit<std::int16_t>(hero_->time.free),
                  .tttPaid = Fit<std::int16_t>(hero_->time.paid),
                  .tttMaxHp = Fit<std::int16_t>(hero_->health),
                  .tttPot = Fit<std::uint8_t>(hero_->provisions.potions),
                  .tttMana = Fit<std::uint8_t>(hero_->provisions.mana),
                  .tttKills = Fit<std::int16_t>(kills_),
                  .tttSilver = silver_},
        .events = told_,
        .loot = loot_};
    std::ranges::transform(monsters_.All(), std::back_inserter(tail.monsters), &Monster::State);
    return tail;
}

void FloorFight::WriteTails(const Field& /*field*/, const RoomHero& /*viewer*/, Packet& snapshot) {
    WriteTowerTail(snapshot, Tail());
}

// ---- Bottles, which the hero buys from the apothecary and drinks

void FloorFight::Drink(Field& field, RoomHero& hero) {
    potionTicks_ = std::max(potionTicks_ - 1, 0);
    manaTicks_ = std::max(manaTicks_ - 1, 0);
    const auto whole = static_cast<float>(hero_->health);
    Provisions& provisions = hero_->provisions;
    if (hero.IsDown()) {
        return;
    }
    if (provisions.potions > 0 && potionTicks_ == 0 && life_ < whole * rules_.potionBelow) {
        --provisions.potions;
        potionTicks_ = ToTicks(rules_.potion.everySeconds);
        SetLife(field, hero, life_ + whole * rules_.potionHeals);
        Announce({.kind = TowerCodes::DRANK, .b = TowerCodes::POTION});
        KeepProvisions(field);
    }
    // Whole numbers keep the percent exact: at 200 health he must be below 140. A potion drunk
    // just above has already raised life_, and so can put the mana off.
    if (provisions.mana > 0 && manaTicks_ == 0 && 100 * life_ < whole * kDrinksManaBelow &&
        IsSpent(hero)) {
        --provisions.mana;
        manaTicks_ = ToTicks(rules_.mana.everySeconds);
        HalveCooldowns(hero);
        Announce({.kind = TowerCodes::DRANK, .b = TowerCodes::MANA});
        KeepProvisions(field);
    }
}

void FloorFight::KeepProvisions(Field& field) {
    field.Store([this](Realm& realm) { hero_->provisions.Store(realm, account_); });
}

void FloorFight::Command(Field& field, RoomHero& sender, const RoomCommand& command) {
    if (command.operation == TowerCodes::CMD_BUY_POTION) {
        Buy(field, sender, TowerCodes::POTION);
    } else if (command.operation == TowerCodes::CMD_BUY_MANA) {
        Buy(field, sender, TowerCodes::MANA);
    }
}

/// The apothecary stands where the hero has come in, and sells to one who waits to stand up, too.
void FloorFight::Buy(Field& field, const RoomHero& buyer, TowerCodes::Bottle bottle) {
    const MpPoint apothecary = field.Centre() + TowerCodes::kApothecary;
    const bool isNear = Distance(buyer.Place(), apothecary) <= rules_.apothecaryReach;
    // A finished fight is told as TOO_FAR too.
    if (IsOver() || !isNear) {
        Announce({.kind = TowerCodes::BOUGHT, .b = bottle, .c = TowerCodes::TOO_FAR});
        return;
    }
    field.Store([this, bottle](Realm& realm) {
        const TowerCodes::Purchase result = Trade(realm, bottle);
        // Goes to told_ directly, where Tail finds it without waiting for an Advance. The next
        // Advance replaces the list.
        told_.push_back({.kind = TowerCodes::BOUGHT, .b = bottle, .c = result});
    });
}

int FloorFight::PriceOf(TowerCodes::Bottle bottle) const {
    return bottle == TowerCodes::POTION ? Data::GetTowerPotionCost(floor_)
                                        : Data::GetTowerManaCost(floor_);
}

TowerCodes::Purchase FloorFight::Trade(Realm& realm, TowerCodes::Bottle bottle) {
    const bool isPotion = bottle == TowerCodes::POTION;
    const BottleRules& rules = isPotion ? rules_.potion : rules_.mana;
    int& held = isPotion ? hero_->provisions.potions : hero_->provisions.mana;
    if (held >= rules.most) {
        return TowerCodes::FULL;
    }
    // If the silver does not suffice, neither the bottles nor the store are touched.
    if (!SpendSilver(realm, account_, PriceOf(bottle))) {
        return TowerCodes::TOO_POOR;
    }
    ++held;
    hero_->provisions.Store(realm, account_);
    return TowerCodes::DONE;
}

}  // namespace Orvessa::Keepwright::Server
