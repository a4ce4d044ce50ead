/*
 * Explicitly instantiates engine::Record for the old score collection, using RecordCode.h.
 */
#include "foundation/LegacyScores.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::Legacy::LegacyScoreCollection>;
