// The news: NEWS_WINDOW with the rows of the table News, unless GameConfig's NewsURL names a web page. Each row names a
// template of the package "news/bundle": a headline for the strip on top, or a title for the list below it.
#pragma once

#include "coreobjects/records/calendar.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/image.h"
#include "progression/news/news_layouts.h"
#include "ui/paged_rect.h"
#include "ui/scroll_rect_animator.h"
#include "ui/windows/animated_window.h"

// Runs in the lobby's slot. The built-in window scrolls to the title of that name.
void ShowNews(std::string drag2Title = {});

class UINews final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("List", &UINews::m_SubFrame);
        type.Field("Strip", &UINews::m_Strip);
        type.Field("Headlines", &UINews::m_HeadlineRoot);
        type.Field("Markers", &UINews::m_Toggles);
        type.Field("Titles", &UINews::m_NewsTitleRoot);
        type.Field("Article", &UINews::m_ContentFrame);
        type.Field("Page", &UINews::m_ContentRoot);
        type.Field("BigImage", &UINews::m_BigImage);
        type.Field("PreviousButton", &UINews::m_PreviousObj);
        type.Field("NextButton", &UINews::m_NextObj);
        type.Method("Previous", &UINews::OnGUIPrevious);
        type.Method("Next", &UINews::OnGUINext);
        type.Method("ShowList", &UINews::OnGUIReturn2SubFrame);
    }

    Routine Show(std::string drag2Title);
    void ShowContent(const UINewsTitle& title); // Nothing happens if it has no page, or that can't be loaded.

    void OnGUIPrevious() { TurnPage(-1); }
    void OnGUINext() { TurnPage(1); }
    void OnGUIReturn2SubFrame();

    void OnCreate() override;

private:
    void FillHeadlines();
    void FillTitles();
    void ShowBigImage(const UINewsTitle& title);
    void TurnPage(int step);

    Ref<ScrollRectAnimator> m_SubFrame;
    Ref<PagedRect> m_Strip;
    std::vector<Ref<Toggle>> m_Toggles; // Their number limits the headlines.
    Ref<SceneObject> m_HeadlineRoot, m_NewsTitleRoot, m_ContentFrame, m_ContentRoot, m_PreviousObj, m_NextObj;
    Ref<Image> m_BigImage;
    std::vector<Ref<UINewsTitle>> m_TitlesWithPage;
    std::ptrdiff_t m_ShownPage = 0; // Among those.
};
