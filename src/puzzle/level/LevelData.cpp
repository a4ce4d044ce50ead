/*
 * Instantiates the record code for stored levels and their pieces.
 */
#include "puzzle/level/LevelData.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::LevelData>;
template struct engine::Record<zarn::LevelSegmentData>;
