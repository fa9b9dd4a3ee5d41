#include "home/doors/door.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {

bool Door::InRect(Vec2 point) const {
    return std::abs(Dot(point - center, tan)) <= halfW &&
           std::abs(Dot(point - center, nIn)) <= halfD;
}

void Door::Move(float seconds, float now) {
    constexpr float kClosingPace = 0.8f;
    constexpr float kAlmost = 0.01f;  // degrees
    const float speed = Swing() / std::max(def->F("open", 0.9f), 0.1f);
    const bool isWanted = !queue.empty() || !inside.empty();
    if (st == DS::OPENING) {
        ang = MoveTowards(ang, Swing(), speed * seconds);
        if (ang >= Swing() - kAlmost) {
            st = DS::OPEN;
            lastUse = now;
        }
    } else if (st == DS::OPEN && !isWanted && now - lastUse > def->F("hold", 1.4f)) {
        st = DS::CLOSING;
    } else if (st == DS::CLOSING && isWanted) {
        st = DS::OPENING;
        ++counts.reopens;
    } else if (st == DS::CLOSING) {
        ang = MoveTowards(ang, 0, kClosingPace * speed * seconds);
        if (ang <= kAlmost) {
            st = DS::CLOSED;
            ang = 0;
        }
    }
}

bool Door::Push(float& waited, float patience, float seconds) {
    if (st != DS::CLOSED && st != DS::CLOSING) {
        return false;
    }
    waited += seconds;
    if (waited < patience) {
        return false;
    }
    counts.opens += st == DS::CLOSED;
    st = DS::OPENING;
    return true;
}

float Door::HandWeight(float waited, float lettingGo) const {
    constexpr float kTakingHold = 0.3f;
    if (st == DS::OPENING) {
        return 1 - Clamp01(OpenShare() / lettingGo);
    }
    return st == DS::OPEN ? 0 : SmoothStep(0, 1, waited / kTakingHold);
}

int Door::PlaceOf(int walker) const {
    const auto found = std::ranges::find(queue, walker);
    return found == queue.end() ? -1 : static_cast<int>(found - queue.begin());
}

int Door::Join(int walker) {
    if (PlaceOf(walker) < 0) {
        queue.push_back(walker);
        counts.maxQueue = std::max(counts.maxQueue, Count(queue));
    }
    return PlaceOf(walker);
}

void Door::StepIn(int walker, float now) {
    std::erase(queue, walker);
    inside.insert(walker);
    lastEnter = now;
}

void Door::StepOut(int walker, float now) {
    inside.erase(walker);
    ++counts.passes;
    lastUse = now;
}

void Door::Forget(int walker) {
    std::erase(queue, walker);
    inside.erase(walker);
}

}  // namespace Orvessa::Keepwright
