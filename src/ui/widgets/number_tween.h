// A number that counts from one value to another.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/tween.h"
#include "engine/ui/text/label.h"

// Counts whenever its object becomes active, in real time.
class UINumberTween final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Label", &UINumberTween::m_Text);
        type.Field("Duration", &UINumberTween::m_Duration);
        type.Field("Curve", &UINumberTween::m_Curve);
        type.Field("From", &UINumberTween::m_From);
        type.Field("To", &UINumberTween::m_To);
        type.Field("Format", &UINumberTween::m_StrFormat);
        type.Method("Play", &UINumberTween::Play);
    }

    static constexpr std::string_view STR_INT_FORMAT = "{0:F0}";
    static constexpr std::string_view STR_FLOAT_FORMAT = "{0:#####.#}";

    // Sets the range for the next Play(); until then the start value is shown. The callback gets every number shown.
    // They return null if there is no counter on or below the object.
    using Callback = std::function<void(float)>;
    static UINumberTween* Begin(SceneObject& object, float from, float to, std::string_view format = STR_INT_FORMAT);
    static UINumberTween* Begin1(UINumberTween* tween, float from, float to, std::string_view format,
                                 Callback callback);

    void Play();

    void OnEnable() override { Play(); }
    void OnDisable() override { m_Count.Stop(); }

private:
    void Show(float number, bool last = false);

    Ref<Label> m_Text; // Defaults to the label on the same object.
    float m_Duration = 1;
    Curve m_Curve;
    float m_From = 0, m_To = 0;
    std::string m_StrFormat{STR_INT_FORMAT};
    Callback m_Callback;
    Tweening m_Count;
};
