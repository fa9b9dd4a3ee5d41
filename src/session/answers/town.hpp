// The answers about the town, the army, the store and the settings. A screen claims one by
// connecting to it; the logs, toasts and rushed syncs that go with it have been done by then.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/signal.hpp"
#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright::Answers {

/// `BUILD`: whether the building was accepted.
inline Signal<bool> buildAnswered;
/// `TRAIN`: whether the troop was accepted.
inline Signal<bool> trainAnswered;
/// `UPGRADE` or `INSTANTBUILD` did not go through.
inline Signal<> levelChangeRefused;
/// `COLLECT`: the mine's database id, and the amount that left it.
inline Signal<std::int64_t, int> collected;
/// `RESEARCH`: the status, and for status 1 the research, which the session's list already holds.
inline Signal<int, const std::optional<Data::Research>&> researchResponse;

/// `BUYSHIELD`, `BUYRESOURCE`: whether it was bought, and the pack.
inline Signal<bool, int> shieldPurchased;
inline Signal<bool, int> resourcePurchased;
/// `BUYGEM`, only when it succeeded.
inline Signal<> gemPurchased;

/// `EMAILCODE`: the response, and the seconds until the code expires.
inline Signal<int, int> emailSendResponse;
/// `EMAILCONFIRM`: the response, and a new sign-in token.
inline Signal<int, const std::string&> emailConfirmResponse;

}  // namespace Orvessa::Keepwright::Answers
