// A player's crystals as a row that fills one by one.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class WLBattleCrystal final : public Component
{
public:
    enum class State
    {
        Empty,
        Progressive,
        Full,
        Use // about to be spent
    };

    static void Describe(auto& type) { type.Field("Fill", &WLBattleCrystal::m_Fill); }

    State state() const { return m_State; }
    void Show(float ratio, bool isMarked);

private:
    Ref<Image> m_Fill;
    State m_State = State::Empty;
};

class WLBattleCrystalSet final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Row", &WLBattleCrystalSet::m_Row);
        type.Field("Crystal", &WLBattleCrystalSet::m_CrystalPrefab);
        type.Field("Label", &WLBattleCrystalSet::m_Label);
        type.Field("LabelFormat", &WLBattleCrystalSet::m_LabelFormat);
        type.Field("FullEffect", &WLBattleCrystalSet::m_FullEffect);
        type.Field("FullSound", &WLBattleCrystalSet::m_FullSound);
    }

    // `cost` crystals are marked as about to be spent, once there are that many.
    void Refresh(float value, int limit, int cost, bool isFull);

    void OnDisable() override;

private:
    Ref<SceneObject> m_Row;
    Asset<Template> m_CrystalPrefab;
    Ref<Label> m_Label;
    std::string m_LabelFormat = "{0}"; // whole crystals, limit
    Ref<SceneObject> m_FullEffect;
    Asset<Sound> m_FullSound; // loops

    std::vector<Ref<WLBattleCrystal>> m_Crystals;
    Ref<AudioSource> m_FullSoundSE;
};
