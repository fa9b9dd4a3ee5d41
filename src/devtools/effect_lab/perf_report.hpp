// Measures what effects cost on this device, and writes "PERF_RAW.json".
#pragma once

#include "data/record.hpp"
#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// One scene.
struct PerfRow {
    std::string scene;
    int frames = 0;
    float avgMs = 0;
    float p95Ms = 0;
    float maxMs = 0;
    float fps = 0;
    int peakParticles = 0;
    int peakActiveModules = 0;
    int pooledObjects = 0;
    int gcCollections = 0;           ///< always 0: nothing is collected here
    std::int64_t monoDeltaKB = 0;    ///< how much the heap has grown
    std::int64_t allocKBPerSec = 0;  ///< the same for each second
    int statuses = 0;
    int troops = 0;
};
RECORD(PerfRow, scene, frames, avgMs, p95Ms, maxMs, fps, peakParticles, peakActiveModules,
       pooledObjects, gcCollections, monoDeltaKB, allocKBPerSec, statuses, troops);

struct PerfDoc {
    std::string gpu;
    std::string cpu;
    std::string engine;
    std::string res;
    std::vector<PerfRow> rows;
};
RECORD(PerfDoc, gpu, cpu, engine, res, rows);

/// Plays the scenes in real time. False when the report cannot be written.
StepsOf<bool> PerfAll(Lab& lab);

}  // namespace Orvessa::Keepwright
