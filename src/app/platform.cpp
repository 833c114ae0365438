#include "app/platform.h"

#include "base/log.h"
#include "base/strings.h"

#include <SDL_events.h>
#include <SDL_misc.h>

#include <ifaddrs.h>
#include <memory>
#include <net/if.h>

namespace {

void QuitBySDL()
{
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
}

void OpenPageBySDL(const std::string& url)
{
    if (!Platform::IsWebAddress(url) && !url.starts_with("mailto:") && !url.starts_with("line://msg/"))
        Log::Warning("Only web pages and messages are opened, not " + url);
    else if (SDL_OpenURL(url.c_str()) != 0)
        Log::Error("The page can't be opened: " + url);
}

bool HasInterface(std::string_view url)
{
    const bool isOwnMachine = url.find("//127.") != url.npos || url.find("//localhost") != url.npos;
    ifaddrs* found = nullptr;
    if (isOwnMachine || getifaddrs(&found) != 0)
        return true;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> interfaces(found, freeifaddrs);
    for (const ifaddrs* one = interfaces.get(); one; one = one->ifa_next)
        if (one->ifa_addr && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK))
            return true;
    return false;
}

} // namespace

namespace Platform {

bool IsWebAddress(std::string_view url)
{
    const std::string lower = Strings::ToLower(url);
    return lower.starts_with("http://") || lower.starts_with("https://");
}

std::function<void()> Quit = QuitBySDL;
std::function<void(const std::string& url)> OpenPage = OpenPageBySDL;
std::function<bool(std::string_view url)> HasNetwork = HasInterface;

} // namespace Platform
