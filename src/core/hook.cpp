/*
 * Keeps the addresses of declared hooks in one set, so declaring a hook twice lists it once, and
 * each must outlive the calls to `Empty`.
 */
#include "core/hook.hpp"

#include <set>

namespace Orvessa::Hooks {
namespace {

std::set<const HookBase*> declared;

}  // namespace

void Declare(std::initializer_list<const HookBase*> hooks) {
    declared.insert(hooks);
}

std::vector<std::string_view> Empty() {
    std::vector<std::string_view> names;
    for (const HookBase* hook : declared) {
        if (!hook->IsFilled()) {
            names.push_back(hook->Name());
        }
    }
    std::ranges::sort(names);
    return names;
}

}  // namespace Orvessa::Hooks
