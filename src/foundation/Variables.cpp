/*
 * Instantiates engine::Record for Variables, whose described members are its two maps.
 */
#include "foundation/Variables.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::Variables>;
