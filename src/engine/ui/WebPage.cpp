/*
 * Checks the scheme, logs the address and hands it to SDL, unless there is no video driver or only
 * the offscreen one.
 */
#include "engine/ui/WebPage.h"
#include "engine/core/Log.h"
#include <SDL_misc.h>
#include <SDL_video.h>
#include <string_view>

namespace engine {

void OpenWebPage(const std::string& address)
{
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        return LogError("this is no web address: " + address);
    LogInfo("Opening " + address);
    const char* screen = SDL_GetCurrentVideoDriver();
    if (!screen || std::string_view(screen) == "offscreen")
        return;
    // SDL_OpenURL returns 0 on success, so any other value is a failure.
    if (SDL_OpenURL(address.c_str()))
        LogError("the browser cannot show " + address + ": " + SDL_GetError());
}

}
