// A component of the lobby. Every few seconds it recounts the badges whose dirty flags are set; once it asks whether
// the news have changed.
#pragma once

#include "engine/core/component.h"

class BadgeCheck final : public Component
{
public:
    // Whether the card page marks any card as new. A link that the cards fill (kit/link.h).
    static inline bool (*HasNewCard)() = [] { return false; };

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { StopTasks(); }

private:
    Routine CoRun();
    void InternalRepeat();
    static Routine DoMail();
    static Routine DoNews();
    static RoutineOf<std::string> DoFetchNewsEtag(std::string address); // Empty on failure.
};
