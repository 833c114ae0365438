#include "progression/news/news_window.h"

#include "app/badges/badge_counts.h"
#include "app/tools/placement.h"
#include "app/web/web_view_window.h"
#include "base/format.h"
#include "datacenters/game_config.h"
#include "datacenters/published_news.h"
#include "engine/core/assets/templates.h"
#include "engine/core/clock.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"

using CoreObjects::ENewsType;
using KESTOVA::AssetBundles::AssetBundleLoader;

REGISTER_COMPONENT(UINews, "NewsWindow");
FILL_LINK(LobbyLinks::ShowNews, [] { ::ShowNews(); });

namespace {

constexpr std::string_view NEWS_BUNDLE = "news/bundle", NEWS_ART_BUNDLE = "news/art";

std::vector<PublishedNews> NewsToShow(ENewsType type, std::size_t maximum)
{
    std::vector<PublishedNews> news = NewestNews(type, WLLocalization::LocaleOfTexts(), Time::UtcSeconds());
    news.resize(std::min(news.size(), maximum));
    return news;
}

void RemoveLayouts(SceneObject& root)
{
    while (root.ChildCount() > 0)
        KSGameTools::DetachAndDestroy(&root.Child(0));
}

// Null when the package lacks the layout.
SceneObject* AddLayout(const PublishedNews& news, SceneObject& root)
{
    const auto layout = AssetBundleLoader::LoadAsset<Template>(NEWS_BUNDLE, news.Layout);
    SceneObject* const object = layout ? &Instantiate(*layout, &root) : nullptr;
    if (object && !news.Row->zh_tw().empty())
        object->Name(news.Row->zh_tw());
    return object;
}

class UINewsButton final : public Component
{
public:
    static void Describe(auto& type) { type.Method("Open", &UINewsButton::Open); }

    void Open()
    {
        ShowNews();
        WLNotification::Cancel(WLNotification::News);
    }
};
REGISTER_COMPONENT(UINewsButton, "NewsButton");

} // namespace

void ShowNews(std::string drag2Title)
{
    const std::string address = KSGameConfigDataCenter::GConfig().NewsURL();
    UILobby::Instance->DoWork(
        address.empty()
            ? ShowWindow<UINews>("NEWS_WINDOW", std::move(drag2Title))
            : ShowWindow<WebViewWindow>("WEBNEWS_WINDOW", Format(address, WLLocalization::LocaleOfTexts())));
}

void UINews::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    m_Strip->onPageChanged.Add(*this, [this](int page) { m_Toggles.at(static_cast<std::size_t>(page))->On(true); });
}

Routine UINews::Show(std::string drag2Title)
{
    UIAnimatedWindow::Show();
    OnGUIReturn2SubFrame();
    FillHeadlines();
    FillTitles();
    co_await NextFrame(); // For the layout.
    if (const SceneObject* const title = drag2Title.empty() ? nullptr : m_NewsTitleRoot->Find(drag2Title))
        m_SubFrame->AnimateVerticalTo(*RectTransform::Of(*title), 0.15f);
}

void UINews::FillHeadlines()
{
    RemoveLayouts(*m_HeadlineRoot);
    for (const PublishedNews& news : NewsToShow(ENewsType::Headline, m_Toggles.size()))
        AddLayout(news, *m_HeadlineRoot);
    const std::size_t count = m_HeadlineRoot->ChildCount();
    for (std::size_t i = 0; i < m_Toggles.size(); ++i)
        m_Toggles[i]->Object().Active(i < count);
    m_Strip->Object().Active(count > 0);
    m_Strip->PlacePages();
    m_Strip->Show(0);
}

void UINews::FillTitles()
{
    RemoveLayouts(*m_NewsTitleRoot);
    m_TitlesWithPage.clear();
    const auto maximum = static_cast<std::size_t>(std::max(KSGameConfigDataCenter::GConfig().NewsMax(), 0));
    for (const PublishedNews& news : NewsToShow(ENewsType::Title, maximum)) {
        SceneObject* const object = AddLayout(news, *m_NewsTitleRoot);
        UINewsTitle* const title = object ? object->Get<UINewsTitle>() : nullptr;
        if (!title)
            continue;
        title->Assign(news.Start);
        if (!title->LinkPrefab.empty())
            m_TitlesWithPage.emplace_back(title);
    }
}

void UINews::ShowContent(const UINewsTitle& title)
{
    const auto place = std::ranges::find(m_TitlesWithPage, &title, &Ref<UINewsTitle>::Get);
    if (place == m_TitlesWithPage.end())
        return;
    const auto page = AssetBundleLoader::LoadAsset<Template>(NEWS_BUNDLE, title.LinkPrefab);
    if (!page)
        return;
    m_ShownPage = place - m_TitlesWithPage.begin();
    RemoveLayouts(*m_ContentRoot);
    Instantiate(*page, m_ContentRoot.Get()).Name(title.LinkPrefab);
    ShowBigImage(title);
    SetActive(m_PreviousObj, m_ShownPage > 0);
    SetActive(m_NextObj, m_ShownPage + 1 < std::ssize(m_TitlesWithPage));
    m_SubFrame->Object().Active(false);
    m_ContentFrame->Active(true);
    m_ContentRoot->GetInParents<ScrollView>()->Position({0, 1});
}

void UINews::ShowBigImage(const UINewsTitle& title)
{
    const std::string_view bundle = title.BigImageBundle.empty() ? NEWS_ART_BUNDLE : title.BigImageBundle;
    // It is a picture or a template; a page may also have neither.
    const auto load = [&]<class T>(Asset<T>) {
        const std::string path = Format("{0}/{1}/{2}{3}", T::Folder, bundle, title.BigImageAsset, T::Ending);
        const bool exists = AssetBundleLoader::LoadAssetBundle(bundle) && Content::Read(path);
        return exists ? ::LoadAsset<T>(std::string(bundle) + "/" + title.BigImageAsset) : nullptr;
    };
    const auto picture = load(Asset<Picture>());
    const auto scene = load(Asset<Template>());
    RemoveLayouts(m_BigImage->Object());
    SetSprite(m_BigImage, picture);
    m_BigImage->Enabled(picture != nullptr); // The last page's picture must not stay.
    if (scene)
        Instantiate(*scene, &m_BigImage->Object());
}

void UINews::TurnPage(int step)
{
    if (const std::ptrdiff_t page = m_ShownPage + step; page >= 0 && page < std::ssize(m_TitlesWithPage))
        ShowContent(*m_TitlesWithPage[static_cast<std::size_t>(page)]);
}

void UINews::OnGUIReturn2SubFrame()
{
    m_ContentFrame->Active(false);
    m_SubFrame->Object().Active(true);
}
