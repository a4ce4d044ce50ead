/*
 * Registers handlers by address and refuses one already listed, which would otherwise get every
 * event twice.
 */
#include "puzzle/playfield/GameEventsHandlers.h"
#include <algorithm>
#include <stdexcept>

namespace zarn {

void GameEventsHandlers::AddHandler(IGameEvents& handler)
{
    if (std::ranges::find(m_handlers, &handler) != m_handlers.end())
        throw std::invalid_argument("Handler already in the list GameEventsHandlers.");
    m_handlers.push_back(&handler);
}

}
