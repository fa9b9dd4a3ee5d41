// What the session's news does to the town.
#pragma once

namespace Orvessa::Keepwright {

class UI_Main;

/// Keeps the display and the grid in step with the session, for as long as `home` lives.
void FollowSession(UI_Main& home);

/// Answers the session's questions about the grid.
void InstallTownAnswers();

}  // namespace Orvessa::Keepwright
