/*
 * Instantiates the engine's record code for this config.
 */
#include "presentation/effects/GameFxConfig.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::GameFxConfig>;
