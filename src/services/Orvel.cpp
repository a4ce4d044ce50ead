#include "services/Orvel.h"

namespace zarn {

engine::Routine Orvel::UpdateAccessToken(bool) { co_return; }

}
