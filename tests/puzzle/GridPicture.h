#pragma once
#include "puzzle/turn/HeadlessGridView.h"
#include "puzzle/turn/Playfield.h"
#include <string>
#include <string_view>

