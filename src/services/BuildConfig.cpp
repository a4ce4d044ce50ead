#include "services/BuildConfig.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::BuildConfig>;
