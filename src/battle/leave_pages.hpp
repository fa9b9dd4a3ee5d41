#pragma once

namespace Orvessa::Keepwright {

/// For a fight that begins: leaves another town's view and the editor of the war layout, and closes
/// every page that a match may close. Whoever calls it then shows the home screen, or hides it.
void LeavePages();

}  // namespace Orvessa::Keepwright
