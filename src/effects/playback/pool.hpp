// Hands out effect modules by key, and takes them back.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

/// It has no cap: a key has as many modules as ever played at once. They outlive scenes.
class ZARN_VfxPool {
public:
    /// Built and inactive. Empty when the key is unknown or belongs to another class.
    template <class Module>
    static Handle<Module> Get(std::string_view key) {
        const Handle<ZARN_VfxModule> taken = Take(key);
        const Handle<Module> typed = taken.As<Module>();
        if (taken && !typed) {
            Put(taken);
        }
        return typed;
    }
    static void Put(Handle<ZARN_VfxModule> module);

    /// Sees that a module of every common key is waiting.
    static void Warm();
    static void ReleaseAll();

    /// Modules ever made.
    static int Objects();
    static int ActiveCount();
    static int Particles();

    static inline int created = 0;
    static inline int reused = 0;

private:
    static Handle<ZARN_VfxModule> Take(std::string_view key);
    static Handle<ZARN_VfxModule> Create(std::string_view key);
};

}  // namespace Orvessa::Keepwright
