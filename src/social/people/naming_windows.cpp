#include "social/people/naming_windows.h"

#include "app/analytics/attribution.h"
#include "base/plain_text.h"
#include "base/strings.h"
#include "datacenters/data_center.h"
#include "engine/ui/pointers.h"
#include "kit/chance.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "map/town/town_page.h"
#include "net/client/goods/cards.h"
#include "social/people/profile_window.h"

REGISTER_COMPONENT(UINamingWindow, "NamingWindow");
REGISTER_COMPONENT(UIModifyNameWindow, "RenameWindow");

namespace {

// Resending is safe: the server accepts the name that the player already has.
Routine Do_SetPlayerName(std::string text, bool isGuide)
{
    const auto answer = co_await RequestAnswer(WLClient::ChangePlayerName, text);
    const Ref<UINamingWindow> naming = isGuide ? UIWindowManager::FindWindow<UINamingWindow>("NAMING_WINDOW") : nullptr;
    const Ref<UIModifyNameWindow> rename = UIWindowManager::FindWindow<UIModifyNameWindow>("ModifyName_WINDOW");
    if (answer.isError()) {
        const int code = static_cast<int>(answer.error());
        if (naming)
            naming->SetWarningMsg(code);
        else if (rename)
            rename->SetWarningMsg(code);
        co_return;
    }
    if (auto* const profile = UIWindowManager::FindWindow<UIUserInfoWindow>("USER_WINDOW"))
        profile->ResetName();
    if (naming)
        naming->NamingDone();
    if (rename && rename->isShown())
        rename->Close();
}

Routine Do_ShowRenameWindow()
{
    co_await ShowWindow<UIModifyNameWindow>("ModifyName_WINDOW");
    KSAppsFlyer::TryLogPromptToPlayFirstGame();
}

} // namespace

void ShowNamingWindow() { UILobby::Instance->PostWork(ShowWindow<UINamingWindow>("NAMING_WINDOW")); }
void ShowRenameWindow() { UILobby::Instance->DoWork(Do_ShowRenameWindow()); }

void SetPlayerName(std::string text, bool isGuide)
{
    UILobby::Instance->DoWork(Do_SetPlayerName(std::move(text), isGuide));
}

void UINameWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    WLClient::NAME_LengthLimit() = m_Length->CharacterLimit();
    SetActive(m_WarningMsg, false);
    // The server would drop white space without a word.
    m_NameInputField->onValidateInput = [](std::u32string_view, std::size_t, char32_t typed) {
        return Strings::WithoutWhiteSpace(Strings::FromCodePoints({&typed, 1})).empty() ? U'\0' : typed;
    };
    m_NameInputField->onEndEdit.Add(*this, [this](const std::string&) { GoOnTyping(); });
}

// The back key or a tap beside the field ends the typing. If the window stays, the player would type into nothing, and
// Enter would take the name that was proposed.
void UINameWindow::GoOnTyping()
{
    const bool wasCanceled = m_NameInputField->wasCanceled();
    if (wasCanceled)
        Close(); // But for the first name.
    if (!isShown())
        return;
    const std::size_t anchor = m_NameInputField->selectionAnchorPosition();
    const std::size_t caret = m_NameInputField->caretPosition();
    m_NameInputField->ActivateInputField();
    if (wasCanceled)
        m_NameInputField->SelectAll();
    else
        m_NameInputField->Select(anchor, caret);
}

void UINameWindow::SetWarningMsg(int resultCode)
{
    constexpr int NotInRuleText = 1000966, TakenText = 1000965, FailedText = 1090004;
    std::string warning;
    if (resultCode == static_cast<int>(WLClient::ErrorCode::ERROR_AVATARNAME_NOTINRULE)) {
        warning = WLLocalization::Get(NotInRuleText);
    } else if (resultCode == static_cast<int>(WLClient::ErrorCode::ERROR_AVATARNAME_REPEAT)) {
        warning = Format(WLLocalization::Get(TakenText), WLClient::RecommendNewName());
        m_NameInputField->text(WLClient::RecommendNewName());
        World::Current().Get<Pointers>().ReplacePressed(); // A double-click doesn't accept it.
    } else {
        warning = WLLocalization::Get(FailedText);
    }
    SetText(m_WarningMsg, warning);
    SetActive(m_WarningMsg, true); // After the edit, which has hidden it.
    // A new edit: the back key would bring back the refused name.
    m_NameInputField->DeactivateInputField();
    m_NameInputField->ActivateInputField();
    m_NameInputField->MoveTextEnd(false);
}

void UINameWindow::Edit(const std::string& name)
{
    m_NameInputField->text(name);
    OnEdited();
    m_NameInputField->ActivateInputField();
    m_NameInputField->SelectAll();
}

void UINamingWindow::Show()
{
    UINameWindow::Show();
    const std::string name = DataCenter::Account().PlayerName();
    Edit(name.empty() ? "Player" : name);
}

void UINamingWindow::NamingDone()
{
    if (!GuideFlags::IsClosed(KSGlobalDefine::SAVEKEY_FIRST_CHANGE_NAME)) {
        GuideFlags::Close(KSGlobalDefine::SAVEKEY_FIRST_CHANGE_NAME);
        UILobby::Instance->GotoPage(*UITownPage::Instance);
    }
    SetActive(m_WarningMsg, false);
    UINameWindow::Close();
}

void UINamingWindow::Confirm()
{
    if (!m_NameInputField->text().empty())
        SetPlayerName(m_NameInputField->text(), true);
}

void UINamingWindow::OnEdited()
{
    UINameWindow::OnEdited();
    const auto limit = static_cast<std::size_t>(WLClient::NAME_LengthLimit());
    const std::u32string name = Strings::ToCodePoints(m_NameInputField->text()).substr(0, limit);
    SetText(m_AgentName, PlainText(Strings::WithoutWhiteSpace(Strings::FromCodePoints(name))));
}

void UINamingWindow::OnRandomName()
{
    constexpr int NamesText = 1600060001;
    const std::string text = WLLocalization::Get(NamesText);
    const std::vector<std::string_view> names = Strings::Split(text, ' ');
    Edit(Format("{0}{1}", names[Chance::Below(static_cast<int>(names.size()))], 10 + Chance::Below(990)));
}

void UIModifyNameWindow::Show()
{
    UINameWindow::Show();
    Edit("");
}

void UIModifyNameWindow::Confirm()
{
    if (!m_NameInputField->text().empty())
        SetPlayerName(m_NameInputField->text(), false);
}
