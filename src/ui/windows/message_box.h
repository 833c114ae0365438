// The one message box of the game: questions and notes with up to two buttons, a toast hint, and the progress of a
// download.
//
//   if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1)
//       co_return;
//
// A message ends when another replaces it or code hides it. That isn't an answer (NONE): nothing may be spent or
// changed for it.
//
// A question also ends with the task that has asked it, such as that of a window that closes or of a module that is
// unloaded: nobody would handle the answer.
//
// Each has a button, except for a WaitNotice, which ends with the task that waits.
#pragma once

#include "engine/animation/curve.h"
#include "engine/audio/sound.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "kit/iks_singleton.h"
#include "ui/windows/sliding_frame.h"

class UIMessage final : public IKSSingleton<UIMessage>
{
public:
    struct Choice
    {
        static void Describe(auto& type)
        {
            type.Field("Button", &Choice::Button);
            type.Field("Caption", &Choice::Caption);
        }
        Ref<::Button> Button;
        Ref<Label> Caption;
    };

    static void Describe(auto& type)
    {
        type.Field("Dialog", &UIMessage::m_Dialog);
        type.Field("Content", &UIMessage::m_Content);
        type.Field("Picture", &UIMessage::m_DialogImage);
        type.Field("Buttons", &UIMessage::m_Buttons);
        type.Field("ButtonRow", &UIMessage::m_ButtonRow);
        type.Field("Hint", &UIMessage::m_HintGroup);
        type.Field("HintText", &UIMessage::m_HintText);
        type.Field("HintCurve", &UIMessage::m_HintCurve);
        type.Field("RefusalSound", &UIMessage::m_RefusalSound);
        type.Field("Progress", &UIMessage::m_ProgressiveObject);
        type.Field("ProgressFill", &UIMessage::m_ProgressiveFill);
        type.Field("ProgressText", &UIMessage::m_ProgressiveInfoText);
        type.Field("WifiAdvice", &UIMessage::m_Recommand_WifiText);
    }

    // The dialog

    enum ButtonClicked
    {
        NONE,
        BUTTON_1,
        BUTTON_2
    };

    // Replaces the current message, with a button for each caption that isn't empty, or else one that confirms.
    void Show(std::string_view content, std::string_view buttonContent = {});
    void Show2(std::string_view content, std::string_view buttonContent, std::string_view buttonContent2);
    void Hide();
    // The back key: a note has been read, and a question gets no answer. False for what has no button yet, since it has
    // to be waited for.
    bool Dismiss();
    bool isShown() const { return m_isShown; }
    const std::string& Content() const { return m_Content->Text(); } // The last message's text.

    // For `co_await`: completes when the message has ended; the first is a WaitNotice for that time. With waitOthers
    // they first wait for the current message to end.
    Routine Show(std::string_view content, float seconds, bool waitOthers);
    RoutineOf<ButtonClicked> WaitClick(std::string_view content, std::string_view buttonContent, bool waitOthers);
    RoutineOf<ButtonClicked> WaitClick(std::string_view content, std::string_view buttonContent, float showButtonDelay,
                                       bool waitOthers);
    RoutineOf<ButtonClicked> WaitClick2(std::string_view content, std::string_view buttonContent,
                                        std::string_view buttonContent2, bool waitOthers);
    RoutineOf<ButtonClicked> WaitClick2(std::string_view content, std::string_view buttonContent,
                                        std::string_view buttonContent2, Asset<Texture> picture, bool waitOthers);
    RoutineOf<ButtonClicked> WaitClick2(std::string_view content, std::string_view buttonContent,
                                        std::string_view buttonContent2, float showButtonDelay, bool waitOthers);

    // The hint

    enum HintKind
    {
        Refusal, // It comes with a sound.
        News
    };
    // A new one replaces the last.
    void PopHint(std::string_view hintContent, float durationSecs, HintKind kind = Refusal);
    void HideHint();

    // The download

    void displayProgressive(bool display) { SetActive(m_ProgressiveObject, display); }
    void fillAmount(float value);
    void fillAmountAndShowPullSize(float value, std::int64_t pullSize);
    void SetVis_Recommand_WIFI(bool visible);

private:
    friend class WaitNotice;
    void Init() override;
    struct Message
    {
        std::string Content;
        std::array<std::string, 2> Buttons = {};
        Asset<Texture> Picture = nullptr;
        float ButtonDelay = 0;
        bool IsNotice = false; // Without a button.
    };
    struct Question;
    int Present(const Message& message); // Returns the message's id.
    void ShowButtons(const Message& message);
    void Hide(int message); // Does nothing if another message has replaced it.
    void Clicked(ButtonClicked button);
    void ShowHint(float life);
    // They hold no raw pointer: the box may be destroyed during a wait.
    static RoutineOf<ButtonClicked> CoAsk(Ref<UIMessage> box, Message message, bool waitOthers);
    static Routine CoShow(Ref<UIMessage> box, std::string content, float seconds, bool waitOthers);
    static Routine CoWaitForOthers(Ref<UIMessage> box);
    Routine CoShowButtons(Message message, int id);
    Routine CoShowNotice(std::weak_ptr<int> notice, std::string content, float delay);

    Ref<UIWindowFixed> m_Dialog;
    Ref<Label> m_Content;
    Ref<Image> m_DialogImage;
    std::vector<Choice> m_Buttons; // Two.
    Ref<SceneObject> m_ButtonRow;  // Takes no room while it is empty.
    int m_Message = 0;             // The current message's id.
    bool m_isShown = false;
    struct
    {
        int Message = 0;
        ButtonClicked Button = NONE;
    } m_Answer; // The last one.

    Ref<Group> m_HintGroup;
    Ref<Label> m_HintText;
    Curve m_HintCurve; // Its slide-in amount over its normalized lifetime.
    Tweening m_HintLife;
    Asset<Sound> m_RefusalSound;

    Ref<SceneObject> m_ProgressiveObject;
    Ref<RectTransform> m_ProgressiveFill; // Fills its track from the left.
    Ref<Label> m_ProgressiveInfoText;
    Ref<Label> m_Recommand_WifiText;
};

// A message without a button, such as "Please wait". It is hidden with this object, so make it a local variable of the
// task that waits: however that ends, the player isn't locked out.
class WaitNotice
{
public:
    // After a delay, it is only shown if no other message was shown or hidden meanwhile.
    explicit WaitNotice(std::string_view content, float delaySeconds = 0);
    ~WaitNotice();
    WaitNotice(const WaitNotice&) = delete;

private:
    std::shared_ptr<int> m_Message; // Its id; 0 until it is shown.
};
