#include "kit/guide_flags.h"

#include "engine/services/stored_settings.h"

#include <algorithm>

namespace GuideFlags {

constexpr std::string_view Prefix = "GuideSystem:";
constexpr std::string_view Closed = "close";

// Until the game has its tutorial, these steps count as closed unless something else is stored. Remove this list
// together with the server's FinishTutorial().
constexpr std::string_view TutorialSteps[] = {
    "BranchUnlocked",
    "CampaignUnlocked",
    "CardEvolution",
    "FirstBuyWeapon",
    "FirstChangeAvatar",
    "FirstChangeName",
    "FirstPveVictory",
    "FirstPveVictoryChest",
    "PveSummery",
    "PvpLocked",
    "RequestCameraPermission",
    "ScannerTutorialFinish",
    "ScannerTutorialPurchase",
};

std::string SettingOf(std::string_view step)
{
    return std::string(step.starts_with(Prefix) ? "" : Prefix) + std::string(step);
}

bool IsClosed(std::string_view step)
{
    const std::string setting = SettingOf(step);
    const std::string stored = StoredSettings::Text(setting);
    return stored.empty() ? std::ranges::count(TutorialSteps, setting.substr(Prefix.size())) > 0 : stored == Closed;
}

void Close(std::string_view step)
{
    StoredSettings::SetText(SettingOf(step), Closed);
    StoredSettings::Save();
}

} // namespace GuideFlags
