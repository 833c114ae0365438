// An announcement that a guide shows: "GUIDE_NOTICE_WINDOW". Its content is a template of its own, such as a picture
// with a text, or a web page. The player may ask not to see it again today.
#pragma once

#include "app/web/web_view.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/pointer.h"
#include "guide/machine/date_range.h"
#include "ui/windows/animated_window.h"

namespace Guides {

class UIGuideNoticeWindow;

// On the root of a content template.
class UIGuideNoticeContent : public Component
{
public:
    static void Describe(auto& type) { type.Field("CloseButton", &UIGuideNoticeContent::m_CloseButton); }

    virtual void OnShowComplete(UIGuideNoticeWindow&) {}
    const Ref<Button>& CloseButton() const { return m_CloseButton; }

private:
    Ref<Button> m_CloseButton;
};

// A web page whose address stands in a field of GameConfig, with {0} for the language.
class UIGuideNoticeWebContent final : public UIGuideNoticeContent
{
public:
    static void Describe(auto& type)
    {
        UIGuideNoticeContent::Describe(type);
        type.Field("UrlKey", &UIGuideNoticeWebContent::m_UrlKey);
        type.Field("View", &UIGuideNoticeWebContent::m_View);
    }
    std::string ParseURL() const;
    void OnShowComplete(UIGuideNoticeWindow& window) override;

private:
    std::string m_UrlKey;
    Ref<WebView> m_View;
};

class UIGuideNoticeWindow final : public UIAnimatedWindow, public OnPointerDown
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("ContentFrame", &UIGuideNoticeWindow::m_ContentFrame);
        type.Field("NotShownToday", &UIGuideNoticeWindow::m_NotShownTodayObject);
        type.Field("NotShownTodayToggle", &UIGuideNoticeWindow::m_NotShownTodayToggle);
    }

    void Show(Asset<Template> content, bool enableNotShownToday);

    void OnEnterBackground() override;
    void PointerDown(PointerEvent&) override; // Closes a window without a close button.

protected:
    Routine OnFade(bool isOpen) override;

private:
    void Assign();

    Ref<SceneObject> m_ContentFrame, m_NotShownTodayObject;
    Ref<Toggle> m_NotShownTodayToggle;
    Ref<UIGuideNoticeContent> m_Content;
    // Of the task that shows it; empty if that has no flag.
    std::string m_NoticeID;
    DateTimeRange m_DateRange;
};

} // namespace Guides
