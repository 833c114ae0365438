// The player's standing against other players: the best so far, the current one, and how the deck has defended itself.
#pragma once

#include "engine/ui/image.h"
#include "ui/windows/animated_window.h"

void ShowPVPRecord(); // Fetches the player's records first: others change them by their challenges.

class UIPVPRecordWindow final : public UIAnimatedWindow
{
public:
    struct Standing
    {
        static void Describe(auto& type)
        {
            type.Field("Emblem", &Standing::Emblem);
            type.Field("Arena", &Standing::Arena);
            type.Field("Score", &Standing::Score);
            type.Field("Wins", &Standing::Wins);
            type.Field("Defense", &Standing::Defense);
        }
        void Assign(int trophies, int wins, int defenses) const;

        Ref<Image> Emblem;
        Ref<Label> Arena, Score, Wins, Defense;
    };

    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Best", &UIPVPRecordWindow::m_Best);
        type.Field("Current", &UIPVPRecordWindow::m_Current);
    }

    void Show();

private:
    Standing m_Best, m_Current;
};
