#include "screens/chat/chat_block.hpp"

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "screens/chat/ui_chat_item.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright::ZarnChatBlock {
namespace {

std::int64_t OwnAccount() {
    return Player::instanse ? Player::instanse->data.id : 0;
}

bool IsAnotherPlayer(std::int64_t accountID) {
    return accountID > 0 && accountID != OwnAccount();
}

std::string PreferenceKey() {
    return fmt::format("zarn_chat_block_{}", OwnAccount());
}

std::vector<std::string> StoredIds() {
    return Strings::Words(Preferences::GetString(PreferenceKey()), ",");
}

}  // namespace

bool IsBlocked(std::int64_t accountID) {
    return IsAnotherPlayer(accountID) &&
           std::ranges::any_of(
               StoredIds(), [=](const std::string& id) { return Parse::Int64(id) == accountID; });
}

void Block(std::int64_t accountID) {
    if (!IsAnotherPlayer(accountID) || IsBlocked(accountID)) {
        return;
    }
    std::vector<std::string> ids = StoredIds();
    ids.push_back(std::to_string(accountID));
    Preferences::SetString(PreferenceKey(), Strings::Join(ids, ","));
    Preferences::Save();
    for (const Handle<UI_ChatItem>& line : FindAll<UI_ChatItem>(Inactive::Include)) {
        if (line->SenderId() == accountID) {
            line->GetNode()->SetActive(false);
        }
    }
}

}  // namespace Orvessa::Keepwright::ZarnChatBlock
