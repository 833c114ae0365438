// The screen that covers every change of module: a picture, a tip, and the page on which the player accepts the
// policies.
#pragma once

#include "engine/core/component.h"

#include <string_view>

class UILoading final : public Component
{
public:
    static void Describe(auto&) {}

    // Fades in or out. Each time that it comes anew it has another picture and tip.
    void Show(bool show);
    bool Show() const;

    void InitContent(); // The line with the program's version.
    void DisplayCopyright(bool display);
    void SetPlayerID(std::string_view text);
    void ClearTip();

    void ShowPoliciesAcceptancePage(bool show);
    bool PoliciesAccepted() const;
};
