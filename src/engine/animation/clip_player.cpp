/*
 * Samples a bound clip into its fields and fires its events, either as the main pose or as a layer
 * over other values. Play() and PlayOver() each create a new Run, which holds all the playback
 * state, and Advance() moves it on and calls Show(). Setters and events can call back into the
 * player, so the methods hold their own reference to the run and compare it with m_Run to notice a
 * replacement. A layer has to alternate Lift() and AdvanceOver().
 */
#include "engine/animation/clip_player.h"

#include "base/log.h"

#include <set>

struct ClipPlayer::Run
{
    Run(Asset<Clip> clip, SceneObject& root, const ClipMask& mask);

    // A looping clip of length 0 counts as not looping; the wrap in Advance() would never finish
    // on it.
    bool Loops() const { return Bound.Source->Loops() && Bound.Source->Length() > 0; }

    // Must stay above LastStep, whose constructor argument reads Bound.Fields.
    BoundClip Bound;
    std::vector<int> LastStep; // The current key of each discrete track.
    float Time = 0;
    std::size_t NextEvent = 0;
    bool Ended = false;

    std::vector<Field::Numbers> FadeFrom;
    float Fade = 0; // Cross-fade; 0 once it is over.
    float Faded = 0;

    std::vector<Field::Numbers> Below; // What a layer is blended over; empty while it is lifted.
    float Weight = 1;
};

namespace {

// A clip is bound anew on every play, which would otherwise repeat the same fault each time.
void ReportOnce(const std::string& fault)
{
    static std::set<std::string> logged;
    if (logged.insert(fault).second)
        Log::Error(fault);
}

} // namespace

ClipPlayer::Run::Run(Asset<Clip> clip, SceneObject& root, const ClipMask& mask)
    : Bound(std::move(clip), root, mask), LastStep(Bound.Fields.size(), -1)
{
    for (const std::string& fault : Bound.Faults)
        ReportOnce(fault);
}

void ClipPlayer::Play(Asset<Clip> clip, SceneObject& root, float fade, float from, const ClipMask& mask)
{
    // Also true after Stop(), so a clip played then starts without a fade.
    const bool first = !m_Run;
    const auto run = std::make_shared<Run>(std::move(clip), root, mask);
    const Clip& source = *run->Bound.Source;
    run->Time = from * source.Length();
    // Starting halfway into a clip of 2 seconds skips an event at 0.4. One at exactly 1 is still
    // due on the next Advance().
    while (run->NextEvent < source.Events().size() && source.Events()[run->NextEvent].Time < run->Time)
        ++run->NextEvent;
    if (!first && fade > 0) {
        run->Fade = fade;
        // Has to happen before Show() overwrites the old pose.
        for (std::size_t i = 0; i < run->Bound.Fields.size(); ++i)
            run->FadeFrom.push_back(run->Bound.Fields[i].GetNear(source.Tracks()[i].At(run->Time)));
    }
    m_Run = run;
    Show(run);
}

void ClipPlayer::Advance(float seconds)
{
    const std::shared_ptr<Run> run = m_Run;
    if (Ended())
        return;
    const Clip& clip = *run->Bound.Source;
    std::vector<const BoundCall*> due;
    run->Time += seconds;
    while (true) {
        // Events are collected up to the new time before it wraps. In a clip of 1 second, going
        // from 0.9 to 1.2 takes those up to the end, then wraps to 0.2 and takes those from 0 to
        // 0.2. A long step goes round several times.
        for (; run->NextEvent < clip.Events().size() && clip.Events()[run->NextEvent].Time <= run->Time;
             ++run->NextEvent)
            due.push_back(&run->Bound.Calls[run->NextEvent]);
        if (!run->Loops() || run->Time < clip.Length())
            break;
        run->Time -= clip.Length();
        run->NextEvent = 0;
    }
    run->Faded += seconds;
    if (run->Faded >= run->Fade)
        run->Fade = 0;
    // A clip shorter than its fade holds its last frame until the fade is over, and only then has
    // ended.
    run->Ended = !run->Loops() && run->Time >= clip.Length() && run->Fade == 0;
    run->Time = std::min(run->Time, clip.Length());
    Show(run);

    // The calls run after the pose is set. The local reference keeps the bound calls alive even if
    // one of them stops the player.
    for (const BoundCall* call : due) {
        if (m_Run != run)
            return;
        call->Run({});
    }
}

void ClipPlayer::PlayOver(Asset<Clip> clip, SceneObject& root, const ClipMask& mask)
{
    m_Run = std::make_shared<Run>(std::move(clip), root, mask);
}

void ClipPlayer::AdvanceOver(float seconds, float weight)
{
    const std::shared_ptr<Run> run = m_Run;
    if (!run)
        return;
    run->Weight = weight;
    // The values under the layer are read anew each time, so Lift() must come first. Otherwise the
    // last blend would become the base: at weight 0.5, a linear blend from 0 to 10 would show 5,
    // then 7.5.
    run->Below.clear();
    for (const AnimatedField& field : run->Bound.Fields)
        run->Below.push_back(field.Get());
    // Advance() returns early for an ended clip, but the last frame must still be blended while
    // the layer fades out.
    Ended() ? Show(run) : Advance(seconds);
}

void ClipPlayer::Lift()
{
    const std::shared_ptr<Run> run = m_Run;
    if (!run)
        return;
    // Emptying the list makes a second Lift() do nothing. Discrete fields are left as they are.
    const std::vector<Field::Numbers> below = std::exchange(run->Below, {});
    for (std::size_t i = 0; i < below.size(); ++i)
        if (run->Bound.Source->Tracks()[i].Steps.empty())
            run->Bound.Fields[i].Set(below[i]);
}

// Setting a field may deactivate the owner, and so stop this run midway.
void ClipPlayer::Show(const std::shared_ptr<Run>& run)
{
    for (std::size_t i = 0; i < run->Bound.Fields.size() && m_Run == run; ++i) {
        const Clip::Track& track = run->Bound.Source->Tracks()[i];
        const AnimatedField& field = run->Bound.Fields[i];
        if (track.Steps.empty()) {
            const Field::Numbers numbers = track.At(run->Time);
            // A filled Below marks layer mode. The blend starts from the field's present value;
            // the stored one is for Lift().
            if (!run->Below.empty())
                field.Set(field.Blend(field.GetNear(numbers), numbers, run->Weight));
            else
                field.Set(run->Fade > 0 ? field.Blend(run->FadeFrom[i], numbers, run->Faded / run->Fade) : numbers);
            continue;
        }
        int step = 0;
        while (step + 1 < static_cast<int>(track.Steps.size()) && track.Steps[step + 1].Time <= run->Time)
            ++step;
        // Set only when the step changes. The initial -1 differs from any index, so the first
        // Show() always sets it.
        if (std::exchange(run->LastStep[i], step) != step)
            field.Set(track.Steps[step].Set);
    }
}

Asset<Clip> ClipPlayer::Playing() const { return m_Run ? m_Run->Bound.Source : nullptr; }

float ClipPlayer::Time() const { return m_Run ? m_Run->Time : 0; }

bool ClipPlayer::Ended() const { return !m_Run || m_Run->Ended; }
