#pragma once

#include <functional>

/// Sounds that wait for their moment, in game time. A scene change drops them.
namespace Orvessa::Keepwright::SoundDelay {

void After(float seconds, std::function<void()> play);
void DropAll();

}  // namespace Orvessa::Keepwright::SoundDelay
