#pragma once

namespace Orvessa::Keepwright::Skills {

/// How often effects have played since the start, for the test tools.
struct SkillCounts {
    int SeqCasts = 0;
    int SigCasts = 0;   ///< whole skills, each of one effect or more
    int Frames = 0;     ///< in which something was drawn
    int PeakVerts = 0;  ///< the most vertices of quads in one frame

    int LightPools = 0;

    // The dragons.
    int CbCasts = 0;
    int CbContacts = 0;
    int CbDragonShown = 0;

    // The water palm.
    int Casts = 0;
    int Contacts = 0;

    // The sects.
    int Cl2Casts = 0;
    int ClkCasts = 0;
    int ClStormCasts = 0;
    int ClwCasts = 0;
    int R6Casts = 0;
    int CbcCasts = 0;
    int DmTrapCasts = 0;
    int DmNd1Casts = 0;
    int DmNd2Casts = 0;
    int NdToadCasts = 0;
    int MgCasts = 0;
    int MgDragonCasts = 0;
    int DtvdCasts = 0;
    int VdSwordCasts = 0;
    int NdCasts = 0;  ///< the finger beam's
    int NdHits = 0;
    int LbStarts = 0;  ///< steps on the waves
    int LbDodges = 0;
    int LbGhosts = 0;
    int TyFairyCasts = 0;
    int Ty2Casts = 0;
    int TvnmCasts = 0;
    int Nm99Casts = 0;
    int NmWaveRings = 0;
    int NmWaveE = 0;  ///< of those, the ones that curl over
    int NmWaveFoam = 0;
    int TnCasts = 0;
    int TnHits = 0;
    int TbCasts = 0;
    int TbHits = 0;
    int TnLavaCasts = 0;
    int TnkCasts = 0;
    int KimChungCasts = 0;     ///< golden bells
    int KimChungReflects = 0;  ///< their rings
    int TlcCasts = 0;
    int Tlc2Casts = 0;
    int TlPhucMaCasts = 0;
    int TlWowCasts = 0;
    int TvStarts = 0;
    int TvContacts = 0;
    int Tvc3dCasts = 0;
    int TvHoiPhongCasts = 0;
};

}  // namespace Orvessa::Keepwright::Skills
