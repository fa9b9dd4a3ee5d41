#pragma once

#include <cstdint>
#include <functional>

namespace Orvessa {

/// Sees a message before the program does. `wParam` and `lParam` depend on the kind of hook.
using HookProcedure = std::intptr_t (*)(int code, std::uintptr_t wParam, std::intptr_t lParam);

/// How a Windows program looks at the messages of its own threads. The calls are there on Windows
/// alone, and a test sets them.
struct MessageHooks {
    /// Gives the hook's handle, or 0. Module 0 is the program itself.
    std::function<std::uintptr_t(int type, HookProcedure procedure, std::uintptr_t module,
                                 std::uint32_t thread)>
        SetWindowsHookEx;
    /// Hands the message on to the hook that was set before this one.
    std::function<std::intptr_t(std::uintptr_t hook, int code, std::uintptr_t wParam,
                                std::intptr_t lParam)>
        CallNextHookEx;
    std::function<std::uint32_t()> GetCurrentThreadId;
};

inline MessageHooks& SystemMessageHooks() {
    static MessageHooks hooks;
    return hooks;
}

}  // namespace Orvessa
