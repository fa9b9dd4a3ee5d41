#pragma once

namespace Orvessa {

/// Names one node, component or asset. Ids grow from 1 and are never reused.
using InstanceId = int;

inline InstanceId NextInstanceId() {
    static InstanceId last = 0;
    return ++last;
}

}  // namespace Orvessa
