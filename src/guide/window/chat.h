// The guide character's speech: name, portrait, and a text that types itself.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

namespace Guides {

// Shows a text character by character, in real time. The rest is there but invisible, so that no word jumps to another
// line.
class TypewriterEffect
{
public:
    void Init(Ref<Label> text, std::string content, int charactersPerSecond); // 0: the whole text at once.
    void StartWriter();
    void Update();
    bool ShowFinish(); // Shows the rest at once; false if there is none.
    bool IsWriterFinish() const { return m_IsFinished; }
    const std::string& Content() const { return m_Content; } // All of it.

private:
    Ref<Label> m_Text;
    std::string m_Content;
    std::size_t m_Length = 0; // Without tags.
    int m_CharsPerSecond = 1;
    double m_Start = 0;
    bool m_IsFinished = true;
};

// The text with all but its first characters made invisible. Tags don't count.
std::string HideAfter(std::string_view text, std::size_t characters);

class UIGuideChat final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("NameText", &UIGuideChat::m_NameText);
        type.Field("ContentText", &UIGuideChat::m_ContentText);
        type.Field("Avatar", &UIGuideChat::m_AvatarImage);
        type.Field("Background", &UIGuideChat::m_Background);
        type.Field("BackgroundRoot", &UIGuideChat::m_BackgroundRoot);
        type.Field("FinishMark", &UIGuideChat::m_FinishMark);
    }

    // What is said next. What a line leaves out stays as it is, but for the background and the closing sound.
    struct Line
    {
        int NameStringID = 0; // 0: the guide's own.
        int ContentStringID = 0;
        int TypewriterSpeed = 1;
        Asset<Picture> AvatarImage;
        Asset<Picture> BackgroundImage; // Fills the screen behind everything.
        Asset<Template> BackgroundObject;
        Asset<Sound> Opening, Typing, Closing;
    };
    void Assign(const Line& line);

    void Show();
    void Hide();
    void EndLine(); // Plays the line's closing sound and removes its background object. The box stays.
    bool ShowFinish() { return m_Typewriter.ShowFinish(); }
    bool IsShowFinish() const { return m_Typewriter.IsWriterFinish(); }
    const std::string& Content() const { return m_Typewriter.Content(); }

    void OnUpdate() override;

private:
    static constexpr int DefaultName = 1600022000;

    Ref<Label> m_NameText, m_ContentText;
    Ref<Image> m_AvatarImage, m_Background;
    Ref<SceneObject> m_BackgroundRoot, m_BackgroundObject;
    Ref<SceneObject> m_FinishMark;
    Asset<Sound> m_Opening, m_Typing, m_Closing;
    Ref<AudioSource> m_TypingSource; // While it is heard.
    TypewriterEffect m_Typewriter;
};

} // namespace Guides
