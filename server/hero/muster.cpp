#include "server/hero/muster.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/troop_tables.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"
#include "server/hero/hero.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::UnitID;

constexpr const char* kNotEnoughTroops = "Không có đủ lính loại này.";

/// The ready troops of one kind, and how they are used.
struct TroopCompany {
    UnitID id = UnitID::barbarian;
    std::vector<Data::Unit> troops;  ///< the garrison is the first of them
    int garrison = 0;
    int formation = 0;

    int Free() const { return Count(troops) - garrison; }
};

int AtLevel(const std::vector<int>& values, int level) {
    return values.at(Clamp(level, 0, Count(values) - 1));
}

int GarrisonCap(const Town& town) {
    return town.Housing(Data::BuildingID::donthu);
}

/// Swordsmen and archers always have one, and the other kinds while there are any.
std::vector<TroopCompany> CompaniesOf(const Hero& hero) {
    const std::vector<Data::Unit> troops = TroopsOf(hero.realm, hero.account);
    std::vector<TroopCompany> companies;
    for (const TroopKind& kind : ArmyRulesOf(hero.realm).troops) {
        TroopCompany company{.id = kind.id};
        std::ranges::copy_if(
            troops, std::back_inserter(company.troops),
            [&](const Data::Unit& unit) { return unit.id == kind.id && unit.ready; });
        company.formation = company.Free();
        if (const TroopOrders* orders = FindById(hero.orders, kind.id)) {
            company.garrison = std::min(orders->garrison, Count(company.troops));
            company.formation =
                std::min(orders->formation.value_or(company.Free()), company.Free());
        }
        if (!company.troops.empty() || kind.id == UnitID::barbarian || kind.id == UnitID::archer) {
            companies.push_back(std::move(company));
        }
    }
    return companies;
}

std::optional<TroopCompany> FindCompany(const Hero& hero, std::string_view kindName) {
    for (const TroopCompany& company : CompaniesOf(hero)) {
        if (Data::ToString(company.id) == kindName) {
            return company;
        }
    }
    return std::nullopt;
}

TroopOrders& OrdersFor(Hero& hero, UnitID kind) {
    const auto found = std::ranges::find(hero.orders, kind, &TroopOrders::id);
    return found != hero.orders.end() ? *found : hero.orders.emplace_back(TroopOrders{.id = kind});
}

std::string NameOf(UnitID kind) {
    if (const Data::ZarnSiegeDef* definition = Data::ZarnTroopDef(kind)) {
        return std::string(definition->nameVI);
    }
    return kind == UnitID::archer ? "CUNG THỦ" : "ĐAO BINH";
}

std::string RoleOf(Realm& realm, UnitID kind) {
    const TroopKind* row = FindTroopKind(realm, kind);
    return row != nullptr ? row->role : "";
}

}  // namespace

std::string SetGarrison(Hero& hero, std::string_view kindName, int count) {
    const int cap = GarrisonCap(LoadTown(hero.realm, hero.account));
    if (cap == 0) {
        return "Cần xây xong Đồn Thủ để phân trú quân.";
    }
    const std::optional<TroopCompany> company = FindCompany(hero, kindName);
    if (!company || count < 0 || count > Count(company->troops)) {
        return kNotEnoughTroops;
    }
    // Orders for troops that are gone would let the garrison outgrow its post when new ones come.
    const std::vector<TroopCompany> companies = CompaniesOf(hero);
    int others = 0;
    for (TroopOrders& orders : hero.orders) {
        const TroopCompany* other = FindById(companies, orders.id);
        orders.garrison = other == nullptr ? 0 : other->garrison;
        others += orders.id == company->id ? 0 : orders.garrison;
    }
    if (others + count > cap) {
        return fmt::format("Sức chứa của Đồn Thủ chỉ là {}.", cap);
    }
    TroopOrders& orders = OrdersFor(hero, company->id);
    orders.garrison = count;
    // Whoever sends troops to the post first takes them out of the formation, which leaves a limit.
    // Once that keeps nobody back, it would only hold at home those who are trained later.
    if (orders.formation >= Count(company->troops) - count) {
        orders.formation.reset();
    }
    return "";
}

std::string SetFormation(Hero& hero, std::string_view kindName, int count) {
    const std::optional<TroopCompany> company = FindCompany(hero, kindName);
    if (!company || count < 0 || count > company->Free()) {
        return kNotEnoughTroops;
    }
    // Whoever takes all also takes those who are trained later.
    const bool takesAll = count > 0 && count == company->Free();
    OrdersFor(hero, company->id).formation = takesAll ? std::nullopt : std::optional(count);
    if (takesAll) {
        // Nobody can lift a limit on troops that are all gone, and do not show.
        const std::vector<TroopCompany> companies = CompaniesOf(hero);
        for (TroopOrders& orders : hero.orders) {
            const TroopCompany* other = FindById(companies, orders.id);
            if (other == nullptr || other->troops.empty()) {
                orders.formation.reset();
            }
        }
    }
    return "";
}

std::vector<Data::Unit> GarrisonOf(Realm& realm, AccountId account) {
    std::vector<Data::Unit> garrison;
    for (const TroopCompany& company : CompaniesOf(LoadHero(realm, account))) {
        garrison.insert(garrison.end(), company.troops.begin(),
                        company.troops.begin() + company.garrison);
    }
    return garrison;
}

int CarryLimit(Realm& realm, int hallLevel) {
    return AtLevel(HeroRulesOf(realm).carryByHall, hallLevel);
}

void DescribeMuster(const Hero& hero, const Town& town, ZarnState& state) {
    for (const TroopCompany& company : CompaniesOf(hero)) {
        state.army.push_back({.unitType = Data::ToString(company.id),
                              .name = NameOf(company.id),
                              .total = Count(company.troops),
                              .garrison = company.garrison,
                              .attack = company.Free(),
                              .formation = company.formation,
                              .role = RoleOf(hero.realm, company.id)});
        for (int index = 0; index < company.garrison; ++index) {
            state.garrisonUnitIds.push_back(company.troops[index].databaseID);
        }
    }
    state.garrisonUsed = Count(state.garrisonUnitIds);
    state.garrisonCap = GarrisonCap(town);
    state.formationSet = std::ranges::any_of(
        hero.orders, [](const TroopOrders& orders) { return orders.formation.has_value(); });
    const int carry = CarryLimit(hero.realm, town.HallLevel());
    // A limit that no army of the town can reach would only puzzle.
    state.armyCarry = carry < town.Housing(Data::BuildingID::armycamp) ? carry : 0;
    state.armyCarryNext = CarryLimit(hero.realm, town.HallLevel() + 1);
}

}  // namespace Orvessa::Keepwright::Server
