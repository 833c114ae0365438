// Executions by which the guide character speaks.
#include "guide/machine/guide_function.h"
#include "guide/machine/text_id.h"
#include "guide/window/guide_window.h"

namespace Guides {

namespace {

// Holds the data of one speech and leaves the showing to UIGuideWindow. The fields are filled
// through Describe before OnStart reads them.
class GuideExecutionChatOperation : public GuideExecution
{
public:
    static void Describe(auto& type)
    {
        using This = GuideExecutionChatOperation;
        type.Field("NameStringID", &This::m_NameStringID);
        type.Field("ContentStringID", &This::m_ContentStringID);
        type.Field("AvatarImage", &This::m_AvatarImage);
        // The key is spelled differently from the member. It is the name by which the field is
        // registered, so correcting it here alone would part it from data that uses this spelling.
        type.Field("BagroundImage", &This::m_BackgroundImage);
        type.Field("BackGroundGameObject", &This::m_BackgroundObject);
        type.Field("AudioClip", &This::m_AudioClip);
        type.Field("AudioClipTyping", &This::m_AudioClipTyping);
        type.Field("AudioClipFinish", &This::m_AudioClipFinish);
        type.Field("TypewriterSpeed", &This::m_TypewriterSpeed);
        type.Field("HideMask", &This::m_HideMask);
        type.Field("FinishHideChat", &This::m_FinishHideChat);
    }

    Routine OnStart() const override
    {
        // The values are matched by position. The three sounds share one type, as do the two texts
        // and the two pictures, so swapping two of them still compiles. The routine is the
        // window's own, so the execution lasts until that one ends.
        return UIGuideWindow::Instance->ChatUntilClicked({m_NameStringID, m_ContentStringID, m_TypewriterSpeed,
                                                          m_AvatarImage, m_BackgroundImage, m_BackgroundObject,
                                                          m_AudioClip, m_AudioClipTyping, m_AudioClipFinish},
                                                         m_HideMask, m_FinishHideChat);
    }

private:
    TextID m_NameStringID, m_ContentStringID;
    Asset<Picture> m_AvatarImage, m_BackgroundImage;
    Asset<Template> m_BackgroundObject;
    Asset<Sound> m_AudioClip, m_AudioClipTyping, m_AudioClipFinish;
    int m_TypewriterSpeed = 40;
    bool m_HideMask = false, m_FinishHideChat = true;
};
GUIDE_CLASS(GuideExecutionChatOperation);

} // namespace

} // namespace Guides
