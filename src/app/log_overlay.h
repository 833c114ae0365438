// Shows the latest messages of the log, for testers whose device has no console: see templates/widgets/log.yaml.
#pragma once

#include "base/log.h"
#include "engine/ui/text/label.h"

#include <mutex>
#include <optional>

class KSAssetBundleLogGUI final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Text", &KSAssetBundleLogGUI::m_Text); }

    void OnEnable() override;
    void OnDisable() override { m_Listening.reset(); }
    void OnUpdate() override;

private:
    static constexpr int MAX_LOG = 50; // The overlay is cleared after this many.

    void Add(Log::Level level, std::string_view message);

    Ref<Label> m_Text;
    std::mutex m_Mutex; // Any thread may log.
    std::string m_Log;
    int m_Count = 0;
    std::optional<Log::Listening> m_Listening;
};
