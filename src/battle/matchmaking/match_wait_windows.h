// The windows that are shown while the server looks for a match. They send nothing: closing one ends the wait. A match
// that is certain begins all the same, so the player can't close its window any more.
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "kit/audio/audio_manager.h"
#include "ui/windows/animated_window.h"

class MatchWaitWindow : public UIAnimatedWindow
{
public:
    virtual void ShowWait(bool isInvited) = 0;
    virtual Routine ShowSuccess() = 0;
};

// For matches of two: GEN_MATCH_WINDOW.
class UIGeneralMatchWindow final : public MatchWaitWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Pictures", &UIGeneralMatchWindow::m_Images);
        type.Field("Message", &UIGeneralMatchWindow::m_MessageText);
    }

    void ShowWait(bool isInvited) override;
    Routine ShowSuccess() override;

    void SetImage(int picture, int stringID);
    void ShowMatch();
    void DisableClose() { SetActive(m_CloseButton, false); }

private:
    std::vector<Ref<SceneObject>> m_Images;
    Ref<Label> m_MessageText;
};

// One of the four seats.
class UIMatchCoin final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Lit", &UIMatchCoin::m_Lit); }

    void Display(bool display) { SetActive(m_Lit, display); }

private:
    Ref<SceneObject> m_Lit; // Plays its clip when it is shown.
};

// For matches of four: MATCH_WINDOW.
class UIMatchWindow final : public MatchWaitWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Coins", &UIMatchWindow::m_Coins);
        type.Field("CoinSound", &UIMatchWindow::m_CoinSound);
        type.Field("Estimate", &UIMatchWindow::m_EstimatedObject);
        type.Field("EstimateFill", &UIMatchWindow::m_EstimatedFill);
        type.Field("EstimateText", &UIMatchWindow::m_EstimatedText);
    }

    void ShowWait(bool isInvited) override;
    Routine ShowSuccess() override;

    void ShowMatch(float estimatedSeconds);
    void DisplayCoin(int numCoin);
    int DisplayedCoins() const { return m_DisplayedCoins; }
    void DisableClose();

private:
    Routine PerformEstimate(float seconds);

    std::vector<Ref<UIMatchCoin>> m_Coins;
    Asset<Sound> m_CoinSound;
    Ref<SceneObject> m_EstimatedObject;
    Ref<RectTransform> m_EstimatedFill; // Fills its track from the left.
    Ref<Label> m_EstimatedText;
    int m_DisplayedCoins = 0;
    KSObjectCoroutine m_Estimate{*this};
};
