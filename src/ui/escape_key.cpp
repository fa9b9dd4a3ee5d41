#include "ui/escape_key.hpp"

#include "engine/frame.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/input_field.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
namespace {

bool isFree = false;

/// The input method has a use for the key, or the field that is typed into.
bool IsForTyping() {
    const Handle<InputField> field = InputField::Focused();
    return !Input::Composition().empty() || (field && field->endsOnEscape);
}

void Route() {
    isFree = false;
    if (Input::Pressed(Key::Escape) && !IsForTyping()) {
        const Handle<Stage::Page> page = Stage::Page::Top();
        isFree = !page;
        if (page && page->TakesPresses()) {
            page->Close();
        }
    }
}

}  // namespace

void EscapeKey::Install() {
    Frame::inputRead.Connect(Route);
}

bool EscapeKey::IsFree() {
    return isFree;
}

}  // namespace Orvessa::Keepwright
