// The game.
#include "app/notifications/local_notifications.h"
#include "base/folder_lock.h"
#include "base/log_file.h"
#include "engine/services/desktop_notification.h"
#include "programs/starwatch/play.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments)
try {
    const Options options = Options::Parse(count, arguments);
    if (options.Help) {
        std::fputs(Options::Usage().c_str(), stdout);
        return 0;
    }
    if (!options.Verbose)
        Log::ToStandardError(Log::Level::Error);
    const FolderLock lock(options.Data, "Another game");
    const LogFile logFile(options.Data / "starwatch.log");
    if (options.Headless)
        setenv("SDL_AUDIODRIVER", "dummy", 0);
    else
        LocalNotifications::Desktop = {ShowDesktopNotification, WithdrawDesktopNotification};
    options.Until.empty() ? Play(options) : PlayUntilStop(options);
    return 0;
} catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Options::Usage().c_str());
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
