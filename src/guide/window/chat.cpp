#include "guide/window/chat.h"

#include "base/strings.h"
#include "datacenters/data_center.h"
#include "engine/core/world.h"
#include "engine/ui/text/text_layout.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"

#include <cmath>

namespace Guides {

REGISTER_COMPONENT(UIGuideChat, "GuideChat");

static char32_t FirstOf(std::string_view text)
{
    return Strings::ToCodePoints(Strings::CutAtCharacter(text, 4)).front();
}

std::string HideAfter(std::string_view text, std::size_t characters)
{
    std::string shown;
    bool isHidden = false;
    while (!text.empty()) {
        if (!isHidden && characters == 0) {
            shown += "<color=#00000000>";
            isHidden = true;
        }
        const std::size_t close = text.front() == '<' ? text.find('>') : text.npos;
        const std::string_view tag = text.substr(0, close == text.npos ? 0 : close + 1);
        const std::size_t shownByTag = ReadMarkup(tag).Characters.size(); // All of it, unless it is one.
        if (!tag.empty() && shownByTag <= 1) {
            const bool isPicture = shownByTag == 1;
            if (!isHidden || !(isPicture || tag.find("color") != tag.npos))
                shown += tag;
            if (isPicture && !isHidden)
                --characters;
            text.remove_prefix(tag.size());
            continue;
        }
        std::size_t length = 1; // Of the character, with its combining marks.
        while (length < text.size() && ((text[length] & 0xc0) == 0x80 || IsMark(FirstOf(text.substr(length)))))
            ++length;
        shown += text.substr(0, length);
        text.remove_prefix(length);
        if (!isHidden)
            --characters;
    }
    return shown;
}

void TypewriterEffect::Init(Ref<Label> text, std::string content, int charactersPerSecond)
{
    m_Text = text;
    m_CharsPerSecond = charactersPerSecond;
    m_Length = ReadMarkup(content).Characters.size();
    m_Content = std::move(content);
    m_Text->Text(HideAfter(m_Content, 0));
    m_IsFinished = false;
}

void TypewriterEffect::StartWriter() { m_Start = Time::Real(); }

void TypewriterEffect::Update()
{
    if (m_IsFinished)
        return;
    const double typed = std::ceil((Time::Real() - m_Start) * m_CharsPerSecond);
    if (m_CharsPerSecond <= 0 || typed >= static_cast<double>(m_Length))
        ShowFinish();
    else
        m_Text->Text(HideAfter(m_Content, static_cast<std::size_t>(typed)));
}

bool TypewriterEffect::ShowFinish()
{
    if (std::exchange(m_IsFinished, true))
        return false;
    m_Text->Text(m_Content);
    return true;
}

void UIGuideChat::Assign(const Line& line)
{
    SetText(m_NameText, WLLocalization::Get(line.NameStringID > 0 ? line.NameStringID : DefaultName));
    m_Typewriter.Init(m_ContentText,
                      WLLocalization::GetFormatedString(line.ContentStringID, DataCenter::Account().PlayerName()),
                      line.TypewriterSpeed);
    if (line.AvatarImage)
        SetSprite(m_AvatarImage, line.AvatarImage);
    SetSprite(m_Background, line.BackgroundImage);
    SetActive(m_Background, line.BackgroundImage != nullptr);
    if (SceneObject* const old = m_BackgroundObject.Get())
        Destroy(old);
    if (line.BackgroundObject)
        m_BackgroundObject = Instantiate(*line.BackgroundObject, m_BackgroundRoot.Get());
    if (line.Opening)
        m_Opening = line.Opening;
    m_Closing = line.Closing;
    m_Typing = line.Typing;
}

void UIGuideChat::Show()
{
    AudioManager::PlaySound(m_Opening);
    SetActive(m_FinishMark, false);
    Object().Active(true);
    m_Typewriter.StartWriter();
}

void UIGuideChat::Hide()
{
    if (!Object().Active())
        return;
    m_Typewriter.ShowFinish();
    EndLine();
    SetActive(m_Background, false);
    Object().Active(false);
}

void UIGuideChat::EndLine()
{
    AudioManager::PlaySound(std::exchange(m_Closing, nullptr));
    if (SceneObject* const background = m_BackgroundObject.Get())
        Destroy(background);
}

void UIGuideChat::OnUpdate()
{
    m_Typewriter.Update();
    SetActive(m_FinishMark, IsShowFinish());
    if (!IsShowFinish() && !(m_TypingSource && m_TypingSource->IsPlaying()))
        m_TypingSource = AudioManager::PlaySound(m_Typing);
}

} // namespace Guides
