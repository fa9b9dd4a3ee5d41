/*
 * Builds the records through which the client sees clans, from the database, the memberships and
 * the wars. ClanRecord is the centre: HandleOpen uses it for a single clan and HandleList for each
 * clan on a page, and it fills in the members through MemberRecord. DescribeMembership adds the
 * clan's side to a player's record when the town topic describes him.
 */
#include "server/clan/records.hpp"

#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "net/wire/clan.hpp"
#include "server/clan/wars.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The client takes 0 for a war.
constexpr std::int64_t kInNoWar = -1;

// The account must be in a clan and have a town, because the row is used without a test.
Data::ClanMember MemberRecord(Realm& realm, AccountId account) {
    const Row row = *realm.db.FirstRow(R"(
        SELECT name, level, xp, trophies, hall_level, clan, rank
        FROM clan_members JOIN towns USING (account) JOIN accounts ON id = account
        WHERE account = ?)",
                                       account);
    const std::optional<WarPost> post = WarPostOf(realm, account);
    return {.id = account,
            .name = Data::EncodeString(row.Text("name")),
            .level = row.Int("level"),
            .xp = row.Int("xp"),
            .rank = row.Int("rank"),
            .trophies = row.Int("trophies"),
            .townHallLevel = row.Int("hall_level"),
            .online = realm.peers.IsOnline(account),
            .clanID = row.Long("clan"),
            .clanRank = row.Int("rank"),
            .warID = post ? post->war : kInNoWar,
            .warPos = post ? post->position : 0};
}

void HandleOpen(Request& request) {
    ClanId id = ReadLayout<OpenClanRequest>(request.packet).clan;
    // Id 0 asks for the player's own clan. If he has none, the id stays 0 and the lookup decides
    // whether anything is found.
    if (id == 0) {
        id = MembershipOf(request.realm, request.account).value_or(Membership()).clan;
    }
    OpenClanAnswer answer{.clan = ClanRecord(request.realm, id)};
    answer.found = answer.clan.has_value();
    if (answer.found) {
        // Starts as a copy of all members and then drops those without a war post, so the full
        // list in the clan stays whole.
        answer.warMembers = answer.clan->members;
        std::erase_if(*answer.warMembers,
                      [](const Data::ClanMember& member) { return member.warID == kInNoWar; });
    }
    request.Answer(answer);
}

void HandleList(Request& request) {
    Realm& realm = request.realm;
    const int clans = realm.db.FirstRow("SELECT count(*) AS n FROM clans")->Int("n");
    // At 10 clans a page, 10 clans give 1 + 9 / 10 = 1 page and 11 give 2. No clans at all still
    // make one empty page.
    Data::ClansList list{.pagesCount = 1 + std::max(0, clans - 1) / Data::clansPerPage};
    // A page out of range is moved to the nearest one, so the offset below cannot be negative.
    list.page = std::clamp(request.packet.ReadInt(), 1, list.pagesCount);
    // The order must match the one that numbers the places in ClanRecord, or the list and the
    // shown ranks would disagree.
    for (const Row& row :
         realm.db.Rows("SELECT id FROM clans ORDER BY trophies DESC, id LIMIT ? OFFSET ?",
                       Data::clansPerPage, (list.page - 1) * Data::clansPerPage)) {
        list.clans.push_back(ClanRecord(realm, row.Long("id")).value());
    }
    request.Answer(list);
}

// A player without a clan gets the defaults, clan 0 and the rank of member; the time of the next
// join is filled in either way.
void DescribeMembership(Realm& realm, Data::Player& player) {
    const Membership membership = MembershipOf(realm, player.id).value_or(Membership());
    player.clanID = membership.clan;
    player.clanRank = static_cast<int>(membership.rank);
    player.clanTimer = NextJoinTime(realm, player.id);
    player.warID = WarPostOf(realm, player.id).value_or(WarPost()).war;
}

}  // namespace

std::optional<Data::Clan> ClanRecord(Realm& realm, ClanId clan) {
    // The places are numbered over all clans in the inner query, and only then is one picked. With
    // the condition inside, every clan would come out first. Equal trophies are ordered by id.
    const std::optional<Row> row = realm.db.FirstRow(R"(
        SELECT * FROM (SELECT *, row_number() OVER (ORDER BY trophies DESC, id) AS place FROM clans)
        WHERE id = ?)",
                                                     clan);
    if (!row) {
        return std::nullopt;
    }
    Data::Clan record{.id = clan,
                      .name = Data::EncodeString(row->Text("name")),
                      .joinType = static_cast<Data::ClanJoinType>(row->Int("join_type")),
                      .level = row->Int("level"),
                      .xp = row->Int("xp"),
                      .rank = row->Int("place"),
                      .trophies = row->Int("trophies"),
                      .minTrophies = row->Int("min_trophies"),
                      .minTownhallLevel = row->Int("min_hall_level"),
                      .pattern = row->Int("pattern"),
                      .background = row->Int("background"),
                      .patternColor = row->Text("pattern_color"),
                      .backgroundColor = row->Text("background_color"),
                      .war = WarOf(realm, clan)};
    // Keeps the order of MembersOf, highest ranks first.
    for (const AccountId member : MembersOf(realm, clan)) {
        record.members.push_back(MemberRecord(realm, member));
    }
    return record;
}

void InstallClanRecords(Realm& realm) {
    realm.router.On(RequestsID::OPENCLAN, HandleOpen);
    realm.router.On(RequestsID::GETCLANS, HandleList);
    realm.State<TownEvents>().describing.Add(DescribeMembership);
}

}  // namespace Orvessa::Keepwright::Server
