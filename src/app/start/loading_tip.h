// A loading tip, with an optional picture, chosen by the player's progress.
#pragma once

#include "coreobjects/records/small_tables.h"
#include "engine/ui/text/label.h"

namespace CoreObjects {
inline EnumNames Names(ETipType) { return {"None", "General", "TwoVsTwo"}; }
} // namespace CoreObjects

class UIGameTip final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Type", &UIGameTip::m_Type);
        type.Field("Text", &UIGameTip::m_Text);
        type.Field("Frame", &UIGameTip::m_Frame);
        type.Field("Picture", &UIGameTip::m_PictureRoot);
    }

    void Refresh(); // Shows another one.

private:
    std::vector<const CoreObjects::GameTip*> Candidates() const;
    void ShowPicture(const std::string& prefab);

    CoreObjects::ETipType m_Type = CoreObjects::ETipType::None;
    Ref<Label> m_Text;
    Ref<SceneObject> m_Frame;       // Around the text; hidden while there is none.
    Ref<SceneObject> m_PictureRoot; // The parent of the tips' images.
    Ref<SceneObject> m_Picture;     // The current tip's image.
};
