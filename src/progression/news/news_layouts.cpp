#include "progression/news/news_layouts.h"

#include "app/platform.h"
#include "app/tools/duration_text.h"
#include "app/tools/number_text.h"
#include "base/dates.h"
#include "base/format.h"
#include "engine/core/clock.h"
#include "engine/ui/text/text_links.h"
#include "kit/localization.h"
#include "progression/news/news_window.h"

REGISTER_COMPONENT(UIHeadline, "Headline");
REGISTER_COMPONENT(UINewsTitle, "NewsTitle");
REGISTER_COMPONENT(UINewsContent, "NewsContent");

void UIHeadline::OnGUIClick()
{
    if (Platform::IsWebAddress(m_LinkURL))
        Platform::OpenPage(m_LinkURL);
}

void UINewsTitle::Assign(std::int64_t startDate)
{
    constexpr int AgoText = 1091008;
    SetActive(m_ObjURL, Platform::IsWebAddress(m_LinkURL));
    SetActive(m_ObjPrefab, !LinkPrefab.empty());
    const std::int64_t age = Time::UtcSeconds() - startDate;
    SetText(m_Age, age < 60 * Dates::SecondsPerDay
                       ? Format(WLLocalization::Get(AgoText), KSGameTools::TimeSpan2String(age, true))
                       : KSGameTools::DateText(startDate));
}

void UINewsTitle::OnGUIClick()
{
    if (Platform::IsWebAddress(m_LinkURL))
        Platform::OpenPage(m_LinkURL);
    else if (UINews* const window = Object().GetInParents<UINews>())
        window->ShowContent(*this);
}

void UINewsContent::OnCreate()
{
    for (TextLinks* const links : Object().GetInChildren<TextLinks>(true))
        links->OnLink.Add(*this, [](const std::string& url) {
            if (!url.empty())
                Platform::OpenPage(url);
        });
}
