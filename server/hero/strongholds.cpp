/*
 * Carries an attack on a stronghold from its lock to its settlement. StrongholdFor tests the lock
 * and, if it is open, has OpponentOf build the town from the table row; after the battle
 * SettleStronghold sums it up with ResultOf, then pays out through RewardWin or adds advice. The
 * counts in hero.strongholdWins join the two ends: RewardWin raises them, and WhyLocked reads them
 * to open the next stronghold. Ids must run from 1 in the table's order, since id - 1 indexes both
 * the table and the counts.
 */
#include "server/hero/strongholds.hpp"

#include <algorithm>
#include <iterator>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "data/elements.hpp"
#include "data/player_text.hpp"
#include "net/wire/hero.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/state.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Server {

// ---- What stands there

namespace {

using Data::Building;

constexpr float kSlamLineLength = 7.0f;
constexpr float kSlamLineWidth = 2.0f;
constexpr float kSlamRingRadius = 4.0f;
constexpr float kSlamRingInner = 1.5f;
// The one slam kind that needs a radius and an inner radius; MasterOf leaves them alone for the
// others.
constexpr int kRingSlam = 4;
constexpr float kArmsLength = 1.5f;

Building Placed(Realm& realm, Data::BuildingID id, int level, Cell cell) {
    Building building = BuildingRecord(realm, id, level);
    building.x = cell.x;
    building.y = cell.y;
    return building;
}

// Overrides what BuildingRecord gave, so it must come after Placed.
void GiveFigure(Building& guard, const std::string& figure) {
    guard.zarnVisual = figure;
    guard.columns = guard.rows = 1;
    guard.radius = kArmsLength;
    guard.rangedSpeed = 0;
}

bool IsAmong(const std::vector<Cell>& cells, Cell cell) {
    return Includes(cells, cell);
}

/// Once each, where fences meet too.
std::vector<Cell> WalledCellsOf(const Stronghold& stronghold) {
    std::vector<Cell> walled;
    for (const Fence& fence : stronghold.fences) {
        // The lambda holds the list by reference and so sees each cell as soon as it is added; a
        // corner that two fences share gets one wall.
        std::ranges::copy_if(CellsOf(fence), std::back_inserter(walled),
                             [&](Cell cell) { return !IsAmong(walled, cell); });
    }
    return walled;
}

void AddWalls(Realm& realm, const Stronghold& stronghold, std::vector<Building>& buildings) {
    for (const Cell cell : WalledCellsOf(stronghold)) {
        Building& wall = buildings.emplace_back(
            Placed(realm, Data::BuildingID::wall, stronghold.wallLevel, cell));
        // Only cells that are already walled come here, so a gate has to be on a fence to appear
        // at all.
        if (IsAmong(stronghold.gates, cell)) {
            wall.zarnTag = Data::BuildingTag::kGate;
        }
    }
}

Data::Unit UnitOf(Realm& realm, const StrongholdMaster& master) {
    const Sect& sect = SectOfRoute(realm, master.route);
    Data::Unit unit{.level = master.level,
                    .health = master.health,
                    .moveSpeed = HeroRulesOf(realm).moveSpeed,
                    .attackSpeed = sect.attackSpeed,
                    .attackRange = sect.attackRange,
                    .damage = master.damage,
                    .rangedSpeed = sect.shotSpeed,
                    .zarnVisual = VisualOf(sect, TierOf(realm, master.tier).FullLook()),
                    .zarnSect = sect.id,
                    .zarnElement = sect.element};
    for (const Skill* skill : SkillsOfRoute(realm, master.route)) {
        // The master's level picks the skills, but each is cast with its numbers of level 1.
        // Passive skills and auras are left out, so they add nothing to his figures.
        if (skill->kind == SkillKind::ACTIVE && skill->heroLevel <= master.level) {
            unit.zarnSlots.push_back(CastAt(realm, *skill, 1));
        }
    }
    return unit;
}

Building MasterOf(Realm& realm, const StrongholdMaster& planned) {
    Building master = MasterRecord(UnitOf(realm, planned), planned.route);
    master.x = planned.at.x;
    master.y = planned.at.y;
    // A master who sallies gets the grid's size as both radius and leash; any other keeps the
    // values of MasterRecord.
    if (planned.sallies) {
        master.radius = Data::gridSize;
        master.zarnLeash = Data::gridSize;
    }
    // Without a slam kind the slam fields stay as the record has them. The cooldown comes from the
    // table, while the sizes are the same for every boss.
    if (planned.IsBoss()) {
        master.zarnBoss = true;
        master.zarnSlamCooldown = planned.slamSeconds;
        master.zarnSlamKind = planned.slamKind;
        master.zarnSlamLen = kSlamLineLength;
        master.zarnSlamWidth = kSlamLineWidth;
    }
    if (planned.slamKind == kRingSlam) {
        master.zarnSlamRadius = kSlamRingRadius;
        master.zarnSlamInner = kSlamRingInner;
    }
    return master;
}

// Health, damage and place come from the table, but speed comes from the hero's rules and the rate
// of attack is fixed. The garrison tag keeps him apart from the defending master, whose fall
// ResultOf looks for.
Building RearGuardOf(Realm& realm, const StrongholdRearGuard& planned) {
    Building guard = RoamingRecord({.health = planned.health,
                                    .moveSpeed = HeroRulesOf(realm).moveSpeed,
                                    .attackSpeed = 1.0f,
                                    .damage = planned.damage},
                                   Data::BuildingTag::kGarrisonMaster);
    guard.x = planned.at.x;
    guard.y = planned.at.y;
    guard.zarnVisual = "TEMP_TROOP_DAITUONG_01";
    return guard;
}

}  // namespace

const std::vector<Stronghold>& AllStrongholds(Realm& realm) {
    return realm.tables.Get<std::vector<Stronghold>>("strongholds");
}

// Adds everything that stands in the town before it numbers the list and shares out the
// destruction, so a new kind of building belongs above those steps.
Data::OpponentData OpponentOf(Realm& realm, const Stronghold& stronghold) {
    std::vector<Building> buildings;
    for (const StrongholdBuildings& planned : stronghold.buildings) {
        for (const Cell cell : planned.at) {
            // Used at once, because the next emplace_back may move the buildings and leave this
            // reference dangling.
            Building& building =
                buildings.emplace_back(Placed(realm, planned.id, planned.level, cell));
            if (!planned.figure.empty()) {
                GiveFigure(building, planned.figure);
            }
        }
    }
    buildings.push_back(MasterOf(realm, stronghold.master));
    // The rear guard is optional, and a row without one simply has no such building.
    if (stronghold.rearGuard) {
        buildings.push_back(RearGuardOf(realm, *stronghold.rearGuard));
    }
    AddWalls(realm, stronghold, buildings);
    std::int64_t lastId = 0;
    // Ids follow the order of adding: with five planned buildings the master is 6, a rear guard 7
    // and the first wall 8, or 7 where there is no rear guard.
    for (Building& building : buildings) {
        building.databaseID = ++lastId;
    }
    ShareDestruction(buildings);
    // The minus sign is put on both ids, so stronghold 3 is -3 as opponent and as player. The
    // buildings are moved out last, when nothing here reads them again.
    return {.id = -stronghold.id,
            .data = Data::Player{.id = -stronghold.id,
                                 .name = Data::EncodeString(stronghold.name),
                                 .nowTime = realm.clock.Now(),
                                 .level = stronghold.master.level},
            .buildings = std::move(buildings)};
}

// ---- Who may go there, and what a win brings

namespace {

/// With the seed "robbers", this stronghold has one among its archers.
constexpr int kRobbersCamp = 1;
// Its level is left at the default of 1, and its figure makes OpponentOf pass it through
// GiveFigure.
const StrongholdBuildings kRobber{
    .id = Data::BuildingID::guard, .at = {{27, 17}}, .figure = "TEMP_TROOP_SANTAC_01"};

// Zero also for an id beyond the list, which RewardWin lengthens only at a win.
int WinsAt(const Hero& hero, int id) {
    return InRange(id - 1, hero.strongholdWins) ? hero.strongholdWins[id - 1] : 0;
}

/// Empty when it is open.
std::string WhyLocked(const Hero& hero, int id) {
    // An unknown id or a hero without a sect ends the matter at once; the later conditions are
    // gathered, so that the player reads all that he still lacks, one to a line.
    const Stronghold* stronghold = FindById(AllStrongholds(hero.realm), id);
    if (stronghold == nullptr) {
        return "Không có cứ điểm này.";
    }
    if (!hero.HasSect()) {
        return "Hãy gia nhập một môn phái trước.";
    }
    std::vector<std::string> missing;
    const Stronghold* before = FindById(AllStrongholds(hero.realm), id - 1);
    // The first stronghold finds no row with id 0 and so needs no earlier win.
    if (before != nullptr && WinsAt(hero, before->id) == 0) {
        missing.push_back(fmt::format("Cần đánh bại {}.", before->name));
    }
    if (hero.sectLevel < stronghold->sectLevel) {
        // The town is loaded only when the sect's level falls short, to name the place where this
        // player can raise it.
        const bool hasMartialHall =
            LoadTown(hero.realm, hero.account).LevelOf(Data::BuildingID::voduong) > 0;
        missing.push_back(fmt::format("Cần môn phái cấp {} (nâng ở {}).", stronghold->sectLevel,
                                      hasMartialHall ? "Võ Đường" : "Nhà Chính › Môn Phái"));
    }
    // Nothing missing joins to an empty string, which callers take as open.
    return Strings::Join(missing, "\n");
}

int ElementOf(Realm& realm, const Stronghold& stronghold) {
    return SectOfRoute(realm, stronghold.master.route).element;
}

// The sign of the relation is read from the attacker's side: above zero favours him, below zero
// favours the defender, and zero favours neither.
std::string ElementLine(int attacker, int defender) {
    const int relation = Data::ZarnElementRelation(attacker, defender);
    const char* verdict = relation > 0   ? "bạn chiếm ưu thế"
                          : relation < 0 ? "bạn bị khắc chế"
                                         : "không ai khắc ai";
    return fmt::format("Ngũ hành: {} đối đầu {} — {}", Data::ZARN_ELEM_NAME.at(attacker),
                       Data::ZARN_ELEM_NAME.at(defender), verdict);
}

void GiveDrops(Hero& hero, const std::vector<Drop>& drops, ZarnBattleResult& result) {
    const Town town = LoadTown(hero.realm, hero.account);
    for (const Drop& drop : drops) {
        // A roll may yield nothing, and then the drop leaves no trace in the result.
        if (const std::optional<std::string> key = RollDrop(hero, drop)) {
            result.items.push_back(ItemView(hero, town, hero.Give(*key)));
        }
    }
}

void RewardWin(Hero& hero, const Stronghold& stronghold, ZarnBattleResult& result) {
    // The list may be shorter than the table, for a hero with no wins yet or after strongholds
    // were added. New places start at zero, and at() below then finds its index.
    hero.strongholdWins.resize(AllStrongholds(hero.realm).size());
    const int wins = ++hero.strongholdWins.at(stronghold.id - 1);
    // What was taken can be less than the reward, and the rest is reported as lost: of 500 gold
    // with 300 taken, rewardGold is 300 and lostGold 200. Silver is reported in full from the
    // table.
    const Goods taken = GrantReward(hero, stronghold.reward);
    result.rewardGold = taken.gold;
    result.rewardElixir = taken.elixir;
    result.rewardSilver = stronghold.reward.silver;
    result.lostGold = stronghold.reward.goods.gold - taken.gold;
    result.lostElixir = stronghold.reward.goods.elixir - taken.elixir;
    result.voHocGained = stronghold.reward.voHoc;
    result.firstClear = wins == 1;
    result.bossDropRolled = stronghold.master.IsBoss();
    // The second win brings its own drops on top of those for later wins. So win 1 rolls firstWin,
    // win 2 rolls secondWin and laterWins, and win 3 rolls laterWins alone.
    if (wins == 2) {
        GiveDrops(hero, stronghold.secondWin, result);
    }
    GiveDrops(hero, wins == 1 ? stronghold.firstWin : stronghold.laterWins, result);
    // The single item repeats the first of the list, and stays at its default when nothing
    // dropped.
    if (!result.items.empty()) {
        result.item = result.items.front();
    }
    CountDeed(hero.realm, hero.account, Deed::STRONGHOLD);
}

/// The hero may have won the weapon of a route that it has left since.
std::string FirstWinNames(const Hero& hero, const Stronghold& stronghold) {
    const bool isWon = WinsAt(hero, stronghold.id) > 0;
    std::vector<std::string> names;
    for (const Drop& drop : stronghold.firstWin) {
        // A drop for which this hero has no key is left out of the names.
        if (const std::optional<std::string> key = KeyOfDrop(hero, drop)) {
            const ItemKind& kind = ItemKindOf(hero.realm, *key);
            // IsGear is tested first, so the family is not touched for a kind that is no gear.
            const bool isWeapon = kind.IsGear() && kind.family->slot == kWeaponSlot;
            // After a win the weapon's family name gives way to a general word, as the hero's
            // present route may not be the one that it was won on.
            const std::string name = isWon && isWeapon
                                         ? Strings::Replace(kind.name, kind.family->name, "Vũ khí")
                                         : kind.name;
            // A manual is shown under one general name, whichever skill it teaches.
            names.push_back(kind.teaches != nullptr ? "Bí Kíp" : name);
        }
    }
    return Strings::Join(names, ", ");
}

/// By its blows, its skills and its slams.
double DamageByMaster(const Sim::Statistics& stats) {
    double damage = 0.0;
    for (const auto& [blow, health] : stats.zarnDmg) {
        // Keys name who struck and who was hit; only those that start with the character and end
        // at a unit are summed, whatever stands between.
        if (blow.starts_with("D:character") && blow.ends_with("->unit")) {
            damage += health;
        }
    }
    return damage;
}

}  // namespace

// Reads the battle without changing the hero. Rewards, items and the note keep their defaults
// here, for SettleStronghold to fill in.
ZarnBattleResult ResultOf(const Hero& hero, const Stronghold& stronghold, const Battle& battle) {
    const Sim::Statistics& stats = battle.stats;
    // Looks at the tag as well as the fall, so a fallen rear guard does not count as the master.
    const auto isFallenMaster = [](const Battle::Building& building) {
        return building.building.zarnTag == Data::BuildingTag::kDefendingMaster &&
               !building.IsStanding();
    };
    const bool hasHero = battle.ZarnHeroIndex() >= 0;
    // Without the hero on the field there is no pairing of elements to tell, so the line stays
    // empty.
    const std::string elements =
        hasHero ? ElementLine(hero.OwnSect().element, ElementOf(hero.realm, stronghold)) : "";
    // One star is enough for a victory, whether or not the master fell. His skill hits add up both
    // skills and the slams.
    return {.stage = stronghold.id,
            .stageName = stronghold.name,
            .victory = battle.stars() > 0,
            .stars = battle.stars(),
            .heroDeployed = hasHero,
            .heroAttack = RoundToInt(UnitOf(hero).damage),
            .heroDamage = RoundToInt(Sim::HeroDealt(stats)),
            .heroHits = stats.zarnHeroHits,
            .heroSkillHits = stats.zarnCastsBySlot[0],
            .heroSkill2Hits = stats.zarnCastsBySlot[1],
            .masterKilled = std::ranges::any_of(battle._buildings, isFallenMaster),
            .defenderMaster = stronghold.master.name,
            .masterDamage = RoundToInt(DamageByMaster(stats)),
            .masterSkillHits =
                stats.zarnMasterSkillHits + stats.zarnMasterSkill2Hits + stats.zarnSlamCount,
            .bossName = stronghold.master.IsBoss() ? stronghold.master.name : "",
            .elementLine = elements,
            .elemDeltaAtk = RoundToInt(stats.zarnElemDeltaAtk),
            .elemDeltaDef = RoundToInt(stats.zarnElemDeltaDef)};
}

// Gives nothing when the stronghold is locked. The lock test also proves that the id exists, which
// the lookup by id - 1 relies on.
std::optional<Data::OpponentData> StrongholdFor(Realm& realm, AccountId account, int id) {
    if (!WhyLocked(LoadHero(realm, account), id).empty()) {
        return std::nullopt;
    }
    // A copy, because the robber is added to it and the shared table must stay as it was.
    Stronghold stronghold = AllStrongholds(realm).at(id - 1);
    if (id == kRobbersCamp && realm.seeds.IsPlanted("robbers")) {
        stronghold.buildings.push_back(kRobber);
    }
    return OpponentOf(realm, stronghold);
}

void OpenStronghold(Request& request) {
    const int id = request.packet.ReadInt();
    const Hero hero = LoadHero(request.realm, request.account);
    // The lock is tested inside, and only a refusal works out the reason again for the answer.
    if (const auto opponent = StrongholdFor(request.realm, request.account, id)) {
        request.Answer(StrongholdAnswer{
            .status = PlainStatus::Done, .stronghold = *opponent, .hero = UnitOf(hero)});
    } else {
        request.Answer(StrongholdAnswer{.refusal = WhyLocked(hero, id)});
    }
}

namespace {

/// In places of the camps.
int TroopsBrought(const Battle& battle) {
    int brought = 0;
    for (const Sim::Unit& unit : battle._units) {
        // The hero is the unit with slots and takes no place; the others count by their housing,
        // so ten of 1 and four of 5 make 30.
        brought += unit.ZarnHasSlots() ? 0 : unit.unit.hosing;
    }
    return brought;
}

/// To whoever has lost there. Nobody is told to bring more than his town can send.
std::string AdviceAfter(const Hero& hero, const ZarnBattleResult& result, const Battle& battle) {
    const Town town = LoadTown(hero.realm, hero.account);
    const int brought = TroopsBrought(battle);
    // The smaller of what the camps house and what the hall lets him carry: with 60 places and a
    // limit of 45, the most is 45.
    const int most = std::min(town.Housing(Data::BuildingID::armycamp),
                              CarryLimit(town.realm, town.HallLevel()));
    const char* sendHero = HealthOf(hero).IsKnockedOut() ? "đợi tướng hồi phục rồi cùng ra trận."
                                                         : "đưa tướng ra trận.";
    // The first case that fits wins: no troops, then no hero, then a master still standing or a
    // full force, where more troops are no remedy. With the master down and 30 brought of a
    // possible 45, the advice is to bring more.
    const char* advice = brought == 0           ? "đưa quân lính vào trận."
                         : !result.heroDeployed ? sendHero
                         : !result.masterKilled || brought >= most
                             ? "nâng võ công và trang bị cho tướng."
                             : "mang thêm quân.";
    return fmt::format("Chưa hạ được cứ điểm. Không có chiến lợi phẩm.\nLần sau: {}", advice);
}

}  // namespace

ZarnBattleResult SettleStronghold(Realm& realm, AccountId account, int id, const Battle& battle) {
    const Stronghold& stronghold = AllStrongholds(realm).at(id - 1);
    // Comes before the edit, in which the advice after a loss reads the hero's health.
    KeepInjuries(realm, account, battle);
    ZarnBattleResult result;
    EditHero(realm, account, [&](Hero& hero) {
        // Assigns the whole record, so rewards and advice have to be written after it.
        result = ResultOf(hero, stronghold, battle);
        if (result.victory) {
            RewardWin(hero, stronghold, result);
        } else {
            result.note = AdviceAfter(hero, result, battle);
        }
    });
    return result;
}

std::vector<std::string> RewardsInWords(int silver, const std::vector<ZarnItem>& items) {
    std::vector<std::string> words;
    if (silver > 0) {
        words.push_back(fmt::format("+{} Bạc", Written(silver)));
    }
    for (const ZarnItem& item : items) {
        // A note on the item marks it as waiting for room in the bag, and the words say so.
        const bool waits = !item.dropNote.empty();
        words.push_back(waits ? item.name + " (chờ chỗ trong túi)" : item.name);
    }
    return words;
}

// Adds one entry per stronghold, locked ones included, in the table's order.
void DescribeStrongholds(const Hero& hero, ZarnState& state) {
    for (const Stronghold& stronghold : AllStrongholds(hero.realm)) {
        const Sect& sect = SectOfRoute(hero.realm, stronghold.master.route);
        // Worked out once for two fields: an empty text means unlocked, and any other is shown as
        // the requirement.
        const std::string lock = WhyLocked(hero, stronghold.id);
        state.stages.push_back(
            {.id = stronghold.id,
             .name = stronghold.name,
             .desc = stronghold.desc,
             .unlocked = lock.empty(),
             .cleared = WinsAt(hero, stronghold.id) > 0,
             .requirement = lock,
             .rewardName = FirstWinNames(hero, stronghold),
             .rewardGold = stronghold.reward.goods.gold,
             .rewardElixir = stronghold.reward.goods.elixir,
             .defendingSectId = sect.id,
             .defendingMasterName = stronghold.master.name,
             .bossDrop = stronghold.master.IsBoss() ? "Các lần hạ sau có thể rơi đồ quý và bí kíp."
                                                    : "Các lần hạ sau có thể rơi đồ và vật liệu.",
             .defendingElement = std::string(Data::ZARN_ELEM_NAME.at(sect.element)),
             .rewardSilver = stronghold.reward.silver});
    }
}

}  // namespace Orvessa::Keepwright::Server
