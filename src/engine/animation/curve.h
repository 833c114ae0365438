// An animation curve: keyframes joined by cubic interpolation or an easing.
//
//   Zoom: OutBack                                  # from 0 to 1 within a second
//   Pitch: { 0: 20, 1.5: 45, 3 OutBounce: 60 }     # the time, the easing into the key, and the value
//   Sway: { 0: -1, 2: 1, wrap: PingPong }
//   Fall: { 0 slope 0: 10, 1 slope -20 0: 0 }      # explicit tangents: one, or before and after the key
#pragma once

#include "engine/animation/ease.h"

struct CurveKey
{
    float Time = 0;
    float Value = 0;
    Ease By = Ease::Smooth; // The easing from the previous key.

    // In and out tangents. When left out they are automatic and never overshoot.
    struct Slope
    {
        float In = 0, Out = 0;
    };
    std::optional<Slope> Slopes = std::nullopt;

    // Parses everything but the value from a map key like "1.5 OutBack". Keys must be in time order.
    static CurveKey Parse(const DataNode& value, const std::vector<CurveKey>& before);
};

class Curve
{
public:
    enum class Wrap
    {
        Once, // Clamped outside its keys.
        Loop,
        PingPong
    };

    Curve(Ease ease = Ease::Linear);                                    // From 0 to 1 within a second.
    explicit Curve(std::vector<CurveKey> keys, Wrap wrap = Wrap::Once); // The keys must be sorted by time.

    float At(float time) const;

    const std::vector<CurveKey>& Keys() const { return m_Keys; }
    Wrap GetWrap() const { return m_Wrap; }

private:
    float Flow(std::size_t in, std::size_t out) const;

    std::vector<CurveKey> m_Keys;
    std::vector<CurveKey::Slope> m_Slopes; // One for each key.
    Wrap m_Wrap = Wrap::Once;
};

inline EnumNames Names(Curve::Wrap) { return {"Once", "Loop", "PingPong"}; }

template <> struct Codec<Curve>
{
    static void Read(Curve& value, const DataNode& node, const ReadContext*);
    static DataNode Write(const Curve& value);
};
