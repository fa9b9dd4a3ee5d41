#pragma once

namespace Orvessa::Keepwright {

/// Has the toast line, the theme and the skin made once the first scene stands.
void InstallUi();

}  // namespace Orvessa::Keepwright
