/*
 * Keeps the blocked senders of each account as comma-separated ids in one preference string.
 * `Block` appends to that string, saves it and hides the sender's lines, while `IsBlocked`
 * searches the ids that `BlockedIds` has parsed from it.
 */
#include "screens/chat/chat_block.hpp"

#include "core/lookup.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "screens/chat/ui_chat_item.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright::ZarnChatBlock {
namespace {

std::int64_t OwnAccount() {
    // Without a player the id is 0, and the preference key then ends in 0.
    return Player::instanse ? Player::instanse->data.id : 0;
}

bool IsAnotherPlayer(std::int64_t accountID) {
    return accountID > 0 && accountID != OwnAccount();
}

std::string PreferenceKey() {
    return fmt::format("zarn_chat_block_{}", OwnAccount());
}

/// Parsed once for each change.
const std::vector<std::int64_t>& BlockedIds() {
    static std::string parsed;
    static std::vector<std::int64_t> ids;
    const std::string stored = Preferences::GetString(PreferenceKey());
    // `exchange` stores the new text and returns the old, so this compares the two. Another
    // account's key is noticed by its different text.
    if (std::exchange(parsed, stored) != stored) {
        ids.clear();
        for (const std::string& word : Strings::Words(stored, ",")) {
            // An unreadable word becomes 0, which `IsAnotherPlayer` never lets through to the
            // search.
            ids.push_back(Parse::Int64(word).value_or(0));
        }
    }
    return ids;
}

}  // namespace

bool IsBlocked(std::int64_t accountID) {
    return IsAnotherPlayer(accountID) && Includes(BlockedIds(), accountID);
}

void Block(std::int64_t accountID) {
    if (!IsAnotherPlayer(accountID) || IsBlocked(accountID)) {
        return;
    }
    const std::string others = Preferences::GetString(PreferenceKey());
    // "12" and then 34 gives "12,34"; the first id gets no comma.
    Preferences::SetString(PreferenceKey(),
                           fmt::format("{}{}{}", others, others.empty() ? "" : ",", accountID));
    Preferences::Save();
    for (const Handle<UI_ChatItem>& line : FindAll<UI_ChatItem>(Inactive::Include)) {
        if (line->SenderId() == accountID) {
            line->GetNode()->SetActive(false);
        }
    }
}

}  // namespace Orvessa::Keepwright::ZarnChatBlock
