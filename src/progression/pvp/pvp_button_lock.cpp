// The lock that covers the PVP page's button in the page bar until enough campaign stages are cleared.
#include "app/tools/unlocks.h"
#include "engine/ui/controls/button.h"
#include "net/client/record_watch.h"
#include "progression/campaign/lock_windows.h"

class PVPButtonLock final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Lock", &PVPButtonLock::m_PvpLockedIcon);
        type.Method("Explain", &PVPButtonLock::Explain);
    }

    void OnLateUpdate() override
    {
        if (m_Records.Changed())
            SetActive(m_PvpLockedIcon, !KSGameTools::IsUnlockPvp());
    }

private:
    void Explain() { ShowPvpLocked(); }

    Ref<SceneObject> m_PvpLockedIcon;
    RecordWatch m_Records;
};

REGISTER_COMPONENT(PVPButtonLock, "PVPButtonLock");
