#include "skills/install.hpp"

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

void InstallSkills() {
    using namespace HeroSkills;
    Hooks::Declare(
        {&drawCast, &showEvent, &takeHit, &showSeal, &throwDart, &startAura, &ringGoldenBell});
}

}  // namespace Orvessa::Keepwright
