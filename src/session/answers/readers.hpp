// The session's own side of the answers: who reads them off the wire.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright::Answers {

/// Each adds its answers to the `AnswerRouter`. They may come only while there is a `Player`.
void RouteTownAnswers();
void RouteBattleAnswers();
void RouteClanAnswers();
/// The answers of the hero extension.
void RouteHeroAnswers();

/// Sets the rules under which the next battle will be simulated. The context is for the log.
void AdoptBattleRules(std::string_view elementProfile, std::string_view context,
                      bool moveLock = true);

}  // namespace Orvessa::Keepwright::Answers
