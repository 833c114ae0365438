/*
 * Fills a window with one child per page and lets the player go through them, by taps and a timer
 * or by swipes. ShowSprites rebuilds the pages, opens the window and then calls Start, where each
 * kind shows its first page. The children of the page root are the only record of how many pages
 * there are. Closing marks the browsing as done.
 */
#include "guide/window/sprite_browse.h"

#include "engine/core/clock.h"
#include "kit/audio/audio_manager.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/tools/scene_tools.h"
#include "progression/campaign/campaign_windows.h"

namespace Guides {

REGISTER_COMPONENT(UISpriteBrowseClickWindow, "StoryByTaps");
REGISTER_COMPONENT(UISpriteBrowseSlideWindow, "StoryBySwipes");

void UISpriteBrowseWindow::ShowSprites(const std::vector<BrowsePage>& pages)
{
    // Old pages are detached before they are destroyed: the loop ends by the child count, and
    // LastPage must not count them with the new ones.
    while (m_ClonedItemRoot->ChildCount() > 0) {
        SceneObject& old = m_ClonedItemRoot->Child(0);
        old.Parent(nullptr);
        old.Active(false);
        Destroy(&old);
    }
    for (const BrowsePage& page : pages) {
        SceneObject& item = Instantiate(*m_ItemGoRes, m_ClonedItemRoot.Get());
        // Taken before the page's own objects are added, so that it is the image of the page
        // template, which must have one.
        Image& image = *item.GetInChildren<Image>(true).front();
        image.Sprite(page.Sprite);
        image.Object().Active(page.Sprite != nullptr);
        if (page.Object)
            Instantiate(*page.Object, &item);
        // Comes after the page's own objects are added, so that their graphics let taps through
        // too.
        for (Graphic* const graphic : item.GetInChildren<Graphic>(true))
            graphic->Hits(false); // Taps and swipes are the window's.
    }
    m_BrowseDone = false;
    ShowButton(false);
    UIGenericWindow::Show();
    Start();
}

void UISpriteBrowseWindow::PlayPageSound() const { AudioManager::PlaySound(m_AudioChangePage); }

void UISpriteBrowseWindow::Close()
{
    UIAnimatedWindow::Close();
    m_BrowseDone = true;
}

// By taps

void UISpriteBrowseClickWindow::SetPace(float autoNextPagePeriod, bool clickProhibition, bool autoFinish)
{
    m_AutoNextPagePeriod = autoNextPagePeriod;
    m_ClickProhibition = clickProhibition;
    m_AutoFinish = autoFinish;
}

void UISpriteBrowseClickWindow::RefreshPage(int page)
{
    m_CurrentPageIndex = page;
    for (int i = 0; i <= LastPage(); ++i)
        m_ClonedItemRoot->Child(static_cast<std::size_t>(i)).Active(i == page);
    m_LastRealTime = Time::Real();
}

void UISpriteBrowseClickWindow::GoToNextPage()
{
    // On the last page no RefreshPage follows, so the clock restarts here; otherwise OnUpdate
    // would call this in every frame once the period is over.
    m_LastRealTime = Time::Real();
    if (m_CurrentPageIndex < LastPage()) {
        PlayPageSound();
        RefreshPage(m_CurrentPageIndex + 1);
    } else if (m_AutoFinish) {
        Close();
    } else {
        ShowButton(true);
    }
}

void UISpriteBrowseClickWindow::OnUpdate()
{
    // A period of 0 turns the timer off. Prohibiting clicks doesn't affect it, so such pages can
    // still turn by themselves.
    if (isShown() && m_AutoNextPagePeriod > 0 && Time::Real() - m_LastRealTime > m_AutoNextPagePeriod)
        GoToNextPage();
}

void UISpriteBrowseClickWindow::Click(PointerEvent&)
{
    if (!m_ClickProhibition)
        GoToNextPage();
}

// The summary of the first campaign battle leads on into the campaign.
void UISpriteBrowseClickWindow::OnAssignForeground()
{
    UIAnimatedWindow::OnAssignForeground();
    // Decided when the window comes to the foreground, so that the button's text and what Close
    // does agree.
    m_PlayCampaignOnClose = GuideFlags::IsClosed(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY) &&
                            !GuideFlags::IsClosed(KSGlobalDefine::SAVEKEY_PVE_SUMMERY);
    SetText(m_ButtonText, WLLocalization::Get(m_PlayCampaignOnClose ? 1701006 : 1700400));
}

void UISpriteBrowseClickWindow::Close()
{
    UISpriteBrowseWindow::Close();
    // Cleared as it is read, so that a second Close doesn't open the campaign again.
    if (std::exchange(m_PlayCampaignOnClose, false))
        ShowCampaignUI();
}

// By swipes

void UISpriteBrowseSlideWindow::OnCreate()
{
    UISpriteBrowseWindow::OnCreate();
    // The sound is played here and not in ShowPage, so that Start can mark the first page without
    // it.
    m_Strip->onPageChanged.Add(*this, [this](int page) {
        PlayPageSound();
        ShowPage(page);
    });
}

void UISpriteBrowseSlideWindow::Start()
{
    KSCoreTools::DestroyChildren(*m_ClonedSpotRoot);
    for (int i = 0; i <= LastPage(); ++i)
        Instantiate(*m_SpotGoRes, m_ClonedSpotRoot.Get());
    m_Strip->PlacePages();
    if (LastPage() >= 0 && !m_Strip->IsInPage(0))
        m_Strip->Show(0);
    // Called directly because a strip that is already at page 0 isn't told to move.
    ShowPage(0);
}

void UISpriteBrowseSlideWindow::ShowPage(int page)
{
    const auto spots = KSCoreTools::GetChildren(*m_ClonedSpotRoot, false);
    // The new spots are the last ones: with 3 old and 4 new there are 7 children, and the first
    // new one is at 7 - 4 = 3.
    const std::size_t first = spots.size() - static_cast<std::size_t>(LastPage() + 1); // The old ones are still there.
    for (int i = 0; i <= LastPage(); ++i)
        if (Image* const spot = spots[first + static_cast<std::size_t>(i)]->Get<Image>())
            spot->Tint(i == page ? Color{} : Color{0.5f, 0.5f, 0.5f, 1});
    // Swiping back hides the button again. A single page shows it at once, as 0 is also the last
    // page; without pages LastPage is -1 and it stays hidden.
    ShowButton(page == LastPage());
}

} // namespace Guides
