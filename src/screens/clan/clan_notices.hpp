// What the player is told of a clan's deed, above all when the server does not do it at once.
#pragma once

#include "screens/parts/wording.hpp"

namespace Orvessa::Keepwright::ClanNotices {

/// The response code of a deed that was done.
inline constexpr int kDone = 1;

inline constexpr Wording kOneClanADay{"You can only join a clan every 24 hours.",
                                      "شما فقط یک بار در هر 24 ساعت میتوانید عضو قبیله شوید."};

void Created(int silver);
void Joined();

// Each takes any other code.
void NotCreated(int code);
void NotEdited(int code);
void NotJoined(int code);
void NotLeft(int code);

void NameTooShort();

}  // namespace Orvessa::Keepwright::ClanNotices
