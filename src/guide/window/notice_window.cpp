/*
 * Shows an announcement built from a content template and, if the player ticks the toggle, puts
 * off the guide task that opened it. Show notes that task's key and dates before the window opens.
 * The content is told of the window only when the opening fade has ended, which is when a web page
 * starts to load. The choice is stored as the window goes to the background.
 */
#include "guide/window/notice_window.h"

#include "base/format.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "guide/machine/guide_machine.h"
#include "kit/localization.h"

namespace Guides {

REGISTER_COMPONENT(UIGuideNoticeContent, "GuideNotice");
REGISTER_COMPONENT(UIGuideNoticeWebContent, "GuideNoticePage");
REGISTER_COMPONENT(UIGuideNoticeWindow, "GuideNoticeWindow");

std::string UIGuideNoticeWebContent::ParseURL() const
{
    return Format(KSGameConfigDataCenter::GConfig().getAttribute(m_UrlKey).ToString(), WLLocalization::LocaleOfTexts());
}

void UIGuideNoticeWebContent::OnShowComplete(UIGuideNoticeWindow& window)
{
    // Registered before the load, so that no message of the page comes too early. The handler
    // checks its reference because a message may arrive when the window is gone.
    WLWebViewMessageHandler::Register(*m_View, [shown = Ref(window)] {
        if (shown)
            shown->Close();
    });
    m_View->Load(ParseURL());
}

void UIGuideNoticeWindow::Show(Asset<Template> content, bool enableNotShownToday)
{
    if (m_Content)
        Destroy(&m_Content->Object());
    // Must run while the showing task's scheduler is still the current one; otherwise the ID stays
    // empty and the toggle stores nothing.
    Assign();
    SetActive(m_NotShownTodayObject, enableNotShownToday);
    // An earlier notice's tick must not carry over to this one.
    m_NotShownTodayToggle->On(false);
    m_Content = content ? Instantiate(*content, m_ContentFrame.Get()).Get<UIGuideNoticeContent>() : nullptr;
    if (m_Content && m_Content->CloseButton())
        m_Content->CloseButton()->OnClick.Add(*this, [this] { Close(); });
    UIGenericWindow::Show();
}

void UIGuideNoticeWindow::Assign()
{
    m_NoticeID.clear();
    const GuideScheduler* const current =
        UIGuideMachine::Instance ? UIGuideMachine::Instance->currentScheduler() : nullptr;
    const auto* const task = current ? dynamic_cast<const GuideTaskSchedule*>(&current->Owner) : nullptr;
    const auto* const schedule = dynamic_cast<const GuideSchedulerDate*>(current);
    if (!task)
        return;
    m_NoticeID = task->PrefsKey();
    m_DateRange = schedule ? schedule->dateRange : DateTimeRange(); // Without a schedule, it is due from tomorrow on.
}

Routine UIGuideNoticeWindow::OnFade(bool isOpen)
{
    co_await UIAnimatedWindow::OnFade(isOpen);
    if (isOpen && m_Content)
        m_Content->OnShowComplete(*this);
}

void UIGuideNoticeWindow::OnEnterBackground()
{
    // The toggle counts only if this notice offered it, and without an ID there is no task to put
    // off.
    if (isShown() && m_NotShownTodayObject->Active() && m_NotShownTodayToggle->On() && !m_NoticeID.empty())
        GuideTaskSchedule::OverwriteOpen(m_NoticeID, m_DateRange.PreventToday(Time::UtcSeconds()));
    UIAnimatedWindow::OnEnterBackground();
}

void UIGuideNoticeWindow::PointerDown(PointerEvent&)
{
    if (!m_CloseButton)
        Close();
}

} // namespace Guides
