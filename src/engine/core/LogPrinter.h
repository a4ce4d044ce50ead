#pragma once
#include "engine/core/Log.h"

namespace engine {

// Writes a line to the standard error stream, as the log does by itself while nobody else hears it.
void PrintLogLine(const LogLine& line);

}
