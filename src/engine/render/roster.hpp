// Lets the renderer walk every component of a kind, each frame, without allocating.
#pragma once

#include <vector>

namespace Orvessa {

/// `class Light : public Component, public Roster<Light>` keeps a list of all lights.
template <class T>
class Roster {
public:
    /// Visits the active ones in creation order. The visitor must not start another walk.
    template <class Visit>
    static void ForEachActive(Visit&& visit) {
        std::vector<Roster*>& members = Members();
        std::size_t kept = 0;
        for (std::size_t i = 0; i < members.size(); ++i) {
            Roster* member = members[i];
            if (!member) {
                continue;
            }
            if (kept != i) {
                members[i] = nullptr;
                members[kept] = member;
                member->place_ = kept;
            }
            ++kept;
            if (T& component = static_cast<T&>(*member); component.IsActive()) {
                visit(component);
            }
        }
        members.resize(kept);
    }

    Roster& operator=(const Roster&) = delete;

protected:
    Roster() : place_(Members().size()) { Members().push_back(this); }
    Roster(const Roster&) : Roster() {}
    /// Leaves a gap, which the next walk closes.
    ~Roster() { Members()[place_] = nullptr; }

private:
    /// Never destroyed, since a scene may outlive it at exit.
    static std::vector<Roster*>& Members() {
        static auto& members = *new std::vector<Roster*>;
        return members;
    }

    std::size_t place_;
};

}  // namespace Orvessa
