/*
 * Turns the current state into two short log texts, one for the sect and hero and one for the
 * skills' auto flags; the first needs a state to be there, and both do so afresh at each call.
 */
#include "autopilot/scenarios/second_sect/sect_texts.hpp"

#include "autopilot/driver/autopilot.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {

std::string SectLine() {
    const auto state = Autopilot::S();
    return fmt::format("phai {} {} | hinh {} | he {}", state->sectId, state->sectName,
                       state->heroVisual, state->heroElementName);
}

std::string AutoList() {
    std::vector<std::string> words;
    // Without a loadout no words are added and the result is an empty string.
    if (const auto state = Autopilot::S(); state->loadout) {
        for (const bool isAuto : state->loadout->activeAuto) {
            words.emplace_back(Format::Bool(isAuto));
        }
    }
    return Strings::Join(words, ",");
}

}  // namespace Orvessa::Keepwright
