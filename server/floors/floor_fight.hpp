// A fight on one floor of the tower: one player's hero against its monsters, for a limited time.
#pragma once

#include "server/floors/challenger.hpp"
#include "server/floors/monsters.hpp"
#include "server/floors/rules.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

/// It pauses while the player's link is lost.
class FloorFight : public RoomMode {
public:
    struct Setup {
        int floor = 1;     ///< from 1
        int strength = 0;  ///< of the hero for whom it is made; one of less than half is sent home
        AccountId account = 0;
    };
    /// The rules must outlive it.
    FloorFight(const TowerFightRules& rules, const Setup& setup)
        : rules_(rules),
          plan_(rules.floors.at(setup.floor - 1)),
          floor_(setup.floor),
          strength_(setup.strength),
          account_(setup.account),
          monsters_(rules, plan_, strength_),
          bossIsDue_(plan_.bossFirst) {}

    Seats SeatRules() const override { return {.teamSize = 1, .botAfterSeconds = kNever}; }
    bool IsOver() const override { return phase_ == TowerCodes::ENDED; }
    void Expect(Realm& realm, AccountId account) override;
    void Advance(Field& field) override;
    void Fell(Field& field, RoomHero& victim) override;
    ZarnMpCore::Input PlayBot(Field&, const RoomHero&, Bot&) override { return {}; }
    std::vector<RoomTarget> OtherFoes(const Field& field, const RoomHero& hero) override;
    void Struck(Field& field, RoomHero& source, const RoomTarget& target,
                const RoomHarm& harm) override;
    bool UsesOwnStrength() const override { return true; }
    int Heal(Field& field, RoomHero& hero, float share) override;
    void Command(Field& field, RoomHero& sender, const RoomCommand& command) override;
    void WriteTails(const Field& field, const RoomHero& viewer, Packet& snapshot) override;

    /// Lets the hero in, or ends the fight at once when it may not fight here.
    void Admit(const Challenger& hero);
    /// What the next snapshot tells.
    TowerTail Tail() const;

private:
    static constexpr double kNever = 1e6;  // seconds

    void Begin(TowerCodes::Phase phase);
    void End(TowerCodes::End why);
    void Fight(Field& field, RoomHero& hero);
    /// What the hero's slots do by themselves, each second.
    void ApplyPassives(Field& field, RoomHero& hero);
    void SpendTime(Field& field);
    void StandUp(RoomHero& hero);

    void HurtHero(Field& field, RoomHero& hero, Monster& monster);
    void HurtMonster(Field& field, Monster& monster, float harm, bool isCrit);
    void TellStatuses(const Monster& monster, const Data::ZarnHeroSlot& skill);
    /// How much harder blows are than for a hero of the floor's strength.
    float Danger() const;
    void SetLife(Field& field, RoomHero& hero, float life);
    void Slay(Field& field, const Monster& monster);

    void Drink(Field& field, RoomHero& hero);
    void Buy(Field& field, const RoomHero& buyer, TowerCodes::Bottle bottle);
    int PriceOf(TowerCodes::Bottle bottle) const;
    TowerCodes::Purchase Trade(Realm& realm, TowerCodes::Bottle bottle);
    void KeepProvisions(Field& field);

    void Announce(TowerEvent event) { news_.push_back(event); }

    const TowerFightRules& rules_;
    const TowerFloorPlan& plan_;
    const int floor_;
    const int strength_;
    const AccountId account_;

    std::optional<Challenger> hero_;  ///< none until the player is let in
    Monsters monsters_;
    TowerCodes::Phase phase_ = TowerCodes::PREPARING;
    int phaseTicks_ = 0;  ///< for which it has lasted
    float life_ = 0.0f;   ///< the hero's health; the field knows it in hundredths of the whole
    TowerCodes::End end_ = TowerCodes::NOT_ENDED;
    int falls_ = 0;
    std::optional<MpPoint> fellAt_;
    int kills_ = 0;
    int silver_ = 0;
    bool bossIsDue_;
    int potionTicks_ = 0;  ///< until the hero drinks again
    int manaTicks_ = 0;
    int secondsToRescue_ = 0;  ///< until the hero's last resort works again

    std::vector<TowerEvent> news_;  ///< for the next tick's snapshot
    std::vector<TowerEvent> told_;  ///< for this tick's
    std::vector<TowerLoot> loot_;
};

}  // namespace Orvessa::Keepwright::Server
