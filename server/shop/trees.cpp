/*
 * Moves decoration trees between a player's town and the `stored_trees` table. Chopping removes
 * the building and adds a row; planting does the reverse. The `planted` mark set on the way back
 * separates replanted trees from wild ones, and only wild ones pay.
 */
#include "server/ledger/purse.hpp"
#include "server/shop/shop.hpp"
#include "server/town/layout.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

using Data::BuildingID;

TreeResult ChopTree(Realm& realm, AccountId player, std::int64_t building) {
    std::optional<TownBuilding> chopped;
    EditTown(realm, player, [&](Town& town) {
        const TownBuilding* tree = town.Find(building);
        if (tree != nullptr && tree->kind == BuildingID::obstacle && !tree->work) {
            // Copied before the removal, because level and origin are still needed once the
            // building is gone.
            chopped = *tree;
            town.Remove(building);
        }
    });
    if (!chopped) {
        return {Refused("Không chặt được cây này.")};
    }
    realm.db.Run("INSERT INTO stored_trees (account, variant) VALUES (?, ?)", player,
                 chopped->level);
    // Without this exit a player could plant and chop the same tree again and again for 5 gems
    // each time.
    if (chopped->planted) {
        return {Done("Cây nằm trong CÀI ĐẶT › Cây cảnh.")};
    }
    const Money reward{Currency::knb, kGemsOfAWildTree};
    Give(realm, player, reward, Cause::tree);
    return {Done(fmt::format("Được {}. Cây nằm trong CÀI ĐẶT › Cây cảnh.", Written(reward))),
            kGemsOfAWildTree};
}

TreeResult PlantTree(Realm& realm, AccountId player, std::int64_t stored, Cell cell) {
    // The account is part of the condition, so an id from another player's store finds nothing.
    const auto row = realm.db.FirstRow(
        "SELECT variant FROM stored_trees WHERE id = ? AND account = ?", stored, player);
    if (!row) {
        return {Refused("Không có cây này trong kho.")};
    }
    bool isPlanted = false;
    EditTown(realm, player, [&](Town& town) {
        const int side = WholeAt(KindOf(realm, BuildingID::obstacle).side, 1);
        isPlanted = Fits(town, Layout::Home, cell, side);
        if (isPlanted) {
            town.Add(BuildingID::obstacle, row->Int("variant"), cell).planted = true;
        }
    });
    if (!isPlanted) {
        return {Refused("Ở đây đã có công trình hoặc cây.")};
    }
    // Only a tree that found its place leaves the store; after a refusal the row is still there.
    realm.db.Run("DELETE FROM stored_trees WHERE id = ?", stored);
    return {Done("Đã trồng cây.")};
}

std::vector<ZarnLandscapeItem> StoredTrees(Realm& realm, AccountId player) {
    std::vector<ZarnLandscapeItem> trees;
    for (const Row& row :
         realm.db.Rows("SELECT * FROM stored_trees WHERE account = ? ORDER BY id", player)) {
        trees.push_back({.id = row.Long("id"), .itemKey = "TREE", .variant = row.Int("variant")});
    }
    return trees;
}

// AUTOINCREMENT never reuses an id, so an old id held by a client cannot come to mean a different
// tree, and ordering by id is the order of chopping.
void AddTreeSchema(Realm& realm) {
    realm.schema.Add("trees", {R"(CREATE TABLE stored_trees (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        variant INTEGER NOT NULL  -- the level of its building
    );
    CREATE INDEX stored_trees_by_account ON stored_trees (account);)"});
}

}  // namespace Orvessa::Keepwright::Server
