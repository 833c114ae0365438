#include "app/start/loading_screen.h"

#include "app/module_manager.h"
#include "app/start/loading_tip.h"
#include "engine/animation/tween.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "kit/chance.h"
#include "kit/saved_keys.h"

using KESTOVA::Coroutines::CoroutineManager;
using KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED;

REGISTER_COMPONENT(UILoading, "Loading");

constexpr float FadeTime = 0.3f;

void UILoading::OnCreate()
{
    m_AcceptPolicies->OnClick.Add(*this, [this] {
        StoredSettings::SetText(SAVEKEY_POLICIES_ACCEPTED, "True");
        StoredSettings::Save();
        ShowPoliciesAcceptancePage(false);
    });
}

void UILoading::Show(bool show) { CoroutineManager::Start(m_Fade, show ? CoFadeIn() : CoFadeOut()); }

Routine UILoading::CoFadeIn()
{
    Object().Active(true);
    m_Group->Hits(true);
    ShowPoliciesAcceptancePage(false);
    if (!m_Picture->Object().Active())
        ChangePicture();
    co_await Tween(m_Group).To("Group.Alpha", 1, FadeTime).Unscaled();
}

Routine UILoading::CoFadeOut()
{
    m_Group->Hits(false);
    co_await Tween(m_Group).To("Group.Alpha", 0, FadeTime).Unscaled(); // What it covered may pause.
    SetActive(m_Copyright, false);
    SetActive(m_Version, false);
    SetActive(m_PlayerID, false);
    SetActive(m_Picture, false);
    SetSprite(m_Picture, nullptr);
    Object().Active(false);
}

void UILoading::ChangePicture()
{
    if (m_Pictures.empty())
        return;
    SetSprite(m_Picture, LoadAsset<Picture>(m_Pictures[Chance::Below(static_cast<int>(m_Pictures.size()))]));
    SetActive(m_Picture, true);
    if (UIGameTip* tip = Object().Get<UIGameTip>())
        tip->Refresh();
}

void UILoading::InitContent()
{
    const std::string& suffix = WLModuleManager::Settings().VersionSuffix;
    SetText(m_Version, "Ver: " + Device::ApplicationVersion() + (suffix.empty() ? "" : " (" + suffix + ")"));
    SetActive(m_Version, true);
}

void UILoading::DisplayCopyright(bool display) { SetActive(m_Copyright, display); }

void UILoading::SetPlayerID(std::string_view text)
{
    SetText(m_PlayerID, text);
    SetActive(m_PlayerID, true);
}

void UILoading::ShowPoliciesAcceptancePage(bool show)
{
    SetActive(m_Policies, show);
    SetActive(m_Warning, !show);
}

bool UILoading::PoliciesAccepted() const { return StoredSettings::Text(SAVEKEY_POLICIES_ACCEPTED) == "True"; }
