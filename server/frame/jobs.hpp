// Work that time brings about, not a request: a war that starts, a battle that runs out.
#pragma once

#include <functional>
#include <vector>

namespace Orvessa::Keepwright::Server {

struct Realm;

class Jobs {
public:
    /// Runs `work`, in a transaction of its own, whenever `seconds` of the clock have passed.
    /// Turns that were missed are not made up for: a job looks at the time and does what is due.
    void Every(double seconds, std::function<void(Realm&)> work);

    void RunDue(Realm& realm);

private:
    struct Job {
        double gap = 0.0;
        double dueAt = 0.0;
        std::function<void(Realm&)> work;
    };

    std::vector<Job> jobs_;
};

}  // namespace Orvessa::Keepwright::Server
