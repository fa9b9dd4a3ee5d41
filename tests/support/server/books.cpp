/*
 * Keeps two pictures of who has what, to be compared by a test. `Found` reads the heroes, towns
 * and holds afresh, while `Expected` carries an earlier picture forward by the journal rows added
 * since. Both use the same places and labels.
 */
#include "tests/support/server/books.hpp"

#include <fmt/format.h>

namespace Orvessa::Testing {

using namespace Keepwright::Server;

Books::Books(Realm& realm) : realm_(&realm), expected_(Found()) {
    // This run only brings `lastRow_` to the end of the journal. Its sums count the old rows a
    // second time, so the next line replaces them.
    Expected();  // what was booked before is already there
    expected_ = Found();
}

const Books::Contents& Books::Expected() {
    for (const Row& row :
         realm_->db.Rows("SELECT * FROM journal WHERE id > ? ORDER BY id", lastRow_)) {
        // A row without a currency moves an item.
        const std::string label = row.IsNull("currency")
                                      ? LabelOf(row.Text("item_key"), row.Long("item"))
                                      : row.Text("currency");
        // A row is booked at both ends: an amount of 5 takes 5 from the source and adds 5 to the
        // target.
        Move(row.Long("source"), label, -row.Long("amount"));
        Move(row.Long("target"), label, row.Long("amount"));
        lastRow_ = row.Long("id");
    }
    return expected_;
}

Books::Contents Books::Found() {
    Contents found;
    const auto add = [&](const Row& row, const std::string& label) {
        // `Move` erases what comes to zero, so a zero here would make equal pictures differ.
        if (const std::int64_t amount = row.Long("amount"); amount != 0) {
            found[row.Long("place")][label] += amount;
        }
    };
    // Hold 7 is counted under place -7, which keeps it apart from account 7.
    for (const Row& row : realm_->db.Rows(R"(
             SELECT account AS place, record ->> '$.silver' AS amount, 'bac' AS label FROM heroes
             UNION ALL SELECT account, record ->> '$.stock.gems', 'knb' FROM towns
             UNION ALL SELECT -id, amount, currency FROM holds WHERE item IS NULL)")) {
        add(row, row.Text("label"));
    }
    for (const Row& row : realm_->db.Rows(R"(
             WITH lying AS (
                 SELECT account AS place, value AS item
                 FROM heroes, json_each(json_extract(record, '$.items'))
                 UNION ALL SELECT account, value
                 FROM heroes, json_each(json_extract(record, '$.waiting'))
                 UNION ALL SELECT -id, item FROM holds WHERE item IS NOT NULL)
             SELECT place, item ->> '$.id' AS id, item ->> '$.key' AS item_key,
                 item ->> '$.stack' AS amount FROM lying)")) {
        add(row, LabelOf(row.Text("item_key"), row.Long("id")));
    }
    return found;
}

std::string Books::LabelOf(const std::string& key, std::int64_t item) {
    // Things that stack are summed under their key. Others are told apart by id: key K with item
    // 12 becomes "K 12".
    return ItemKindOf(*realm_, key).Stacks() ? key : fmt::format("{} {}", key, item);
}

void Books::Move(Place place, const std::string& label, std::int64_t amount) {
    if (place == kOutside || label == "vang") {
        return;
    }
    auto& contents = expected_[place];
    contents[label] += amount;
    // Having 5 and losing 5 leaves no label, and a place without labels goes too, as in `Found`.
    std::erase_if(contents, [](const auto& entry) { return entry.second == 0; });
    if (contents.empty()) {
        expected_.erase(place);
    }
}

}  // namespace Orvessa::Testing
