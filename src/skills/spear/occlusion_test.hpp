#pragma once

namespace Orvessa::Keepwright::SpearSect {

/// For developers, every few seconds: lights a mark behind the building nearest to the hero, which
/// must hide it, and one before that, which must show.
void OccTest();

}  // namespace Orvessa::Keepwright::SpearSect
