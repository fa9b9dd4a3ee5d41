// The accounts, as the other topics see them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "data/initialization_data.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

struct Account {
    AccountId id = 0;   ///< never used again after a deletion
    std::string name;   ///< plain text; most records carry it through `Data::EncodeString`
    std::string login;  ///< empty until the account is linked
    std::string email;
    bool emailVerified = false;
    bool banned = false;

    bool IsLinked() const { return !login.empty(); }
};

/// The answer to a sign-in, while the topics fill it.
struct Initialization {
    Data::InitializationData data;
    int unreadReports = 0;
};

/// Found at `realm.State<AccountEvents>()`. Each is raised inside the transaction of its cause.
struct AccountEvents {
    Listeners<Realm&, AccountId> created;
    /// The account is still there. Rows with `REFERENCES accounts ON DELETE CASCADE` need no help.
    Listeners<Realm&, AccountId> deleting;
    Listeners<Realm&, AccountId, Initialization&> signingIn;
    /// The answer is on its way. What is pushed to the player now comes after it.
    Listeners<Realm&, AccountId> signedIn;
};

std::optional<Account> FindAccount(Realm& realm, AccountId id);
/// Throws for an account that does not exist.
std::string NameOf(Realm& realm, AccountId id);
std::optional<Account> FindAccountByLogin(Realm& realm, std::string_view login);
std::optional<Account> FindAccountByVerifiedEmail(Realm& realm, std::string_view email);
/// Whom a player means who typed this into a field for names, which takes 16 letters of 20: those
/// of that name, or the only account whose name goes on after the field was full.
std::vector<AccountId> FindAccountsByTypedName(Realm& realm, std::string_view typed);

/// Whatever the case of its letters.
bool IsNameTaken(Realm& realm, std::string_view name, AccountId apartFrom = 0);
/// The name itself, or with a number behind it when it is taken.
std::string FreeName(Realm& realm, const std::string& name);
/// Only a verified address counts.
bool IsEmailTaken(Realm& realm, std::string_view email, AccountId apartFrom);
bool HasDeviceAnAccount(Realm& realm, std::string_view device);

/// An account that is not linked. The name is not checked. Nobody can sign in to it before it has a
/// session, so one without a device serves as a computer opponent.
AccountId CreateAccount(Realm& realm, std::string_view name, std::string_view device = "");
void DeleteAccount(Realm& realm, AccountId id);

void SetName(Realm& realm, AccountId id, std::string_view name);
void SetBanned(Realm& realm, AccountId id, bool banned);
void SetEmail(Realm& realm, AccountId id, std::string_view email, bool verified);

}  // namespace Orvessa::Keepwright::Server
