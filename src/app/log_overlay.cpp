#include "app/log_overlay.h"

#include "base/format.h"

REGISTER_COMPONENT(KSAssetBundleLogGUI, "LogOverlay");

void KSAssetBundleLogGUI::OnEnable()
{
    m_Listening.emplace([this](Log::Level level, std::string_view message) { Add(level, message); });
}

void KSAssetBundleLogGUI::Add(Log::Level level, std::string_view message)
{
    static constexpr const char* names[] = {"Log", "Warning", "Error"};
    const std::lock_guard lock(m_Mutex);
    const std::string entry =
        Format("{0}[{1}] : {2}", m_Count == 0 ? "" : "\n ", names[static_cast<int>(level)], message);
    if (m_Count == MAX_LOG) {
        m_Log.clear();
        m_Count = 0;
    }
    ++m_Count;
    m_Log += entry;
}

void KSAssetBundleLogGUI::OnUpdate()
{
    std::string log;
    {
        const std::lock_guard lock(m_Mutex);
        log = m_Log;
    }
    SetText(m_Text, log); // Anything that this logs is shown in the next frame.
}
