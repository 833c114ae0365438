// Picture stories: pages of pictures or small templates. "SPRITE_BROWSE_CLICK_WINDOW" turns them by taps or by itself,
// in "SPRITE_BROWSE_SLIDE_WINDOW" the player swipes. After the last page a button closes them.
#pragma once

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "ui/paged_rect.h"
#include "ui/windows/animated_window.h"

namespace Guides {

// One page shows the picture, the other kind its own objects.
struct BrowsePage
{
    Asset<Picture> Sprite;
    Asset<Template> Object;
};

class UISpriteBrowseWindow : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Pages", &UISpriteBrowseWindow::m_ClonedItemRoot);
        type.Field("Page", &UISpriteBrowseWindow::m_ItemGoRes);
        type.Field("Done", &UISpriteBrowseWindow::m_Done);
    }

    void ShowSprites(const std::vector<BrowsePage>& pages);
    void SetAudioChangePage(Asset<Sound> clip) { m_AudioChangePage = std::move(clip); }
    bool IsBrowseDone() const { return m_BrowseDone; }

    void Close() override;

protected:
    virtual void Start() = 0; // The pages are there.
    void PlayPageSound() const;

    int LastPage() const { return static_cast<int>(m_ClonedItemRoot->ChildCount()) - 1; }
    void ShowButton(bool show) { SetActive(m_Done, show); }

    Ref<SceneObject> m_ClonedItemRoot;
    Ref<SceneObject> m_Done; // The button.

private:
    Asset<Template> m_ItemGoRes;
    Asset<Sound> m_AudioChangePage;
    bool m_BrowseDone = false;
};

class UISpriteBrowseClickWindow final : public UISpriteBrowseWindow, public OnClick
{
public:
    static void Describe(auto& type)
    {
        UISpriteBrowseWindow::Describe(type);
        type.Field("DoneText", &UISpriteBrowseClickWindow::m_ButtonText);
    }

    // With a period the pages turn by themselves, in real time.
    void SetPace(float autoNextPagePeriod, bool clickProhibition, bool autoFinish);

    void Close() override;
    void OnAssignForeground() override;
    void OnUpdate() override;
    void Click(PointerEvent&) override;

private:
    void Start() override { RefreshPage(0); }
    void GoToNextPage();
    void RefreshPage(int page);

    Ref<Label> m_ButtonText;
    int m_CurrentPageIndex = 0;
    float m_AutoNextPagePeriod = 0;
    bool m_ClickProhibition = false, m_AutoFinish = false;
    bool m_PlayCampaignOnClose = false;
    double m_LastRealTime = 0; // Of the last page's turn.
};

class UISpriteBrowseSlideWindow final : public UISpriteBrowseWindow
{
public:
    static void Describe(auto& type)
    {
        UISpriteBrowseWindow::Describe(type);
        type.Field("Strip", &UISpriteBrowseSlideWindow::m_Strip);
        type.Field("Spots", &UISpriteBrowseSlideWindow::m_ClonedSpotRoot);
        type.Field("Spot", &UISpriteBrowseSlideWindow::m_SpotGoRes);
    }

    void OnCreate() override;

private:
    void Start() override;
    void ShowPage(int page);

    Ref<PagedRect> m_Strip;
    Ref<SceneObject> m_ClonedSpotRoot;
    Asset<Template> m_SpotGoRes; // A dot for each page.
};

} // namespace Guides
