// A row that leads to another part of its scroll view: a tap scrolls there.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text/label.h"

class UICardInfoDetail final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UICardInfoDetail::m_Icon);
        type.Field("Text", &UICardInfoDetail::m_Text);
        type.Field("Background", &UICardInfoDetail::m_Background);
        type.Field("LinkBackground", &UICardInfoDetail::m_LinkBackground);
        type.Field("Button", &UICardInfoDetail::m_LinkButton);
        type.Method("Follow", &UICardInfoDetail::OnClick_LinkButton);
    }

    void Show(std::string_view icon, std::string_view text);
    void linkedTransform(RectTransform* part); // Null: it leads nowhere.

private:
    void OnClick_LinkButton();

    Ref<Image> m_Icon, m_Background;
    Ref<Label> m_Text;
    Asset<Picture> m_LinkBackground;
    Ref<SceneObject> m_LinkButton;
    Ref<RectTransform> m_LinkedTransform;
};
