/*
 * Turns the callback of Show into a routine that waits on a flag until the screen has closed.
 */
#include "services/IServiceScreens.h"

using namespace engine;

namespace zarn {

Routine IServiceScreens::CoShow(std::any screen)
{
    struct Waiting : Object {
        bool isOver = false;
    };
    // The routine's frame keeps this alive; the callback is bound to it and holds only a plain
    // pointer.
    const auto waiting = std::make_shared<Waiting>();
    const Waiting* waited = waiting.get();
    Show(std::move(screen), {*waiting, [waiting = waiting.get()] { waiting->isOver = true; }});
    co_await Until([waited] { return waited->isOver; });
}

}
