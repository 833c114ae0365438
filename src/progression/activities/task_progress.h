// The bar of a mission or an achievement, with "3/5" on it: template progression/tasks/progress.
#pragma once

#include "engine/ui/rect_transform.h"
#include "engine/ui/text/label.h"

class UITaskProgress final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Fill", &UITaskProgress::m_Fill);
        type.Field("Text", &UITaskProgress::m_Text);
    }

    void Show(int value, int target);

private:
    Ref<RectTransform> m_Fill;
    Ref<Label> m_Text;
};

// "+20 experience"; hides the label when there is none.
void ShowExpReward(const Ref<Label>& label, int experience);
