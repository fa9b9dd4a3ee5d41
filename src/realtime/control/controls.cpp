#include "realtime/control/controls.hpp"

#include <algorithm>

#include "combat/view/skill_button.hpp"
#include "engine/input/input.hpp"
#include "engine/input/text_entry.hpp"
#include "engine/platform/screen.hpp"
#include "realtime/mp_lab.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kStickRadius = 0.11f;  // of the screen's height
constexpr float kStickDeadZone = 0.12f;

constexpr std::pair<Key, int> kSkillKeys[] = {
    {Key::K, 0}, {Key::Digit1, 0}, {Key::Digit2, 1}, {Key::Digit3, 2}, {Key::Digit4, 3}};

bool AnyHeld(Key a, Key b) {
    return Input::Held(a) || Input::Held(b);
}

bool AnyPressed(Key a, Key b) {
    return Input::Pressed(a) || Input::Pressed(b);
}

Vec2 ShortenedToOne(Vec2 stick) {
    const float length = glm::length(stick);
    return length > 1.0f ? stick / length : stick;
}

}  // namespace

std::vector<MpPointer> MpPointer::OfFrame() {
    std::vector<MpPointer> pointers;
    for (const Touch& touch : Input::Touches()) {
        pointers.push_back({.id = touch.id, .phase = touch.phase, .position = touch.position});
    }
    const bool pressed = Input::Pressed(MouseButton::Left);
    const bool released = Input::Released(MouseButton::Left);
    if (pointers.empty() && (pressed || released || Input::Held(MouseButton::Left))) {
        pointers.push_back({.phase = pressed    ? TouchPhase::Began
                                     : released ? TouchPhase::Ended
                                                : TouchPhase::Moved,
                            .position = Input::MousePosition()});
    }
    return pointers;
}

void MpControls::LoadMySkills(bool forBot) {
    mySkills = {};
    myDefs = {};
    int found = 0;
    const auto& state = ZARN_SliceClient::state;
    if (state && state->loadout) {
        for (const std::string& id : state->loadout->active) {
            const ZarnSkillDef* def = id.empty() ? nullptr : Combat::FindDef(id);
            if (def != nullptr && found < ZarnMpCore::kSlots) {
                mySkills[found] = id;
                myDefs[found++] = def;
            }
        }
    }
    myN = forBot ? ZarnMpCore::kSlots : found;
}

void MpControls::ReadInput(ZARN_MpLab& lab) {
    if (ZARN_MpLab::Bot) {
        lab.AnyLayer([this](MpLayer& layer) { return layer.BotThink(*this); });
        return;
    }
    joy = {};
    atkHeld = false;
    if (!TextEntry::IsActive()) {  // or typing would walk and cast
        ReadKeys();
    }
    ReadPointers(lab);
    atkHeld = atkHeld || atkFinger >= 0;
    joy = ShortenedToOne(joy);
    lab.EachLayer([this](MpLayer& layer) { layer.Steer(*this); });
}

void MpControls::ReadKeys() {
    joy.x = static_cast<float>(AnyHeld(Key::D, Key::Right) - AnyHeld(Key::A, Key::Left));
    joy.y = static_cast<float>(AnyHeld(Key::W, Key::Up) - AnyHeld(Key::S, Key::Down));
    atkHeld = AnyHeld(Key::Space, Key::J);
    atkLatch = atkLatch || AnyPressed(Key::Space, Key::J);
    dashLatch = dashLatch || AnyPressed(Key::LeftShift, Key::L);
    for (const auto& [key, slot] : kSkillKeys) {
        skL[slot] = skL[slot] || Input::Pressed(key);
    }
}

void MpControls::ReadPointers(ZARN_MpLab& lab) {
    const std::vector<MpPointer> pointers = MpPointer::OfFrame();
    for (const MpPointer& pointer : pointers) {
        if (pointer.phase == TouchPhase::Began) {
            Press(lab, pointer);
        }
        if (pointer.id == joyFinger) {
            const float radius = kStickRadius * static_cast<float>(Screen::Height());
            joy = ShortenedToOne((pointer.position - joyOrigin) / radius);
            joy = glm::length(joy) < kStickDeadZone ? Vec2(0.0f) : joy;
        }
    }
    const auto isHeld = [&](int id) {
        return std::ranges::any_of(pointers, [id](const MpPointer& pointer) {
            return pointer.id == id && !pointer.IsOver();
        });
    };
    joyFinger = isHeld(joyFinger) ? joyFinger : -1;
    atkFinger = isHeld(atkFinger) ? atkFinger : -1;
}

void MpControls::Press(ZARN_MpLab& lab, const MpPointer& pointer) {
    MpButton button;
    lab.AnyLayer([&](MpLayer& layer) {
        button = layer.PressButtonAt(pointer.position);
        return button.kind != MpButton::None;
    });
    switch (button.kind) {
        case MpButton::Leave:
            ZARN_MpLab::Exit();
            return;
        case MpButton::Attack:
            atkFinger = pointer.id;
            atkLatch = true;
            return;
        case MpButton::Dash:
            dashLatch = true;
            return;
        case MpButton::Skill:
            skL.at(button.slot) = true;
            return;
        case MpButton::Other:
            return;
        case MpButton::None:
            break;
    }
    const bool isTaken = lab.AnyLayer([&](MpLayer& layer) { return layer.TakesPress(pointer); });
    const bool isLeftHalf = pointer.position.x < static_cast<float>(Screen::Width()) / 2;
    if (!isTaken && isLeftHalf && joyFinger < 0) {
        joyFinger = pointer.id;
        joyOrigin = pointer.position;
    }
}

}  // namespace Orvessa::Keepwright
