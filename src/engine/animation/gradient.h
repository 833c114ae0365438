// A colour gradient from 0 to 1: over a particle's life, along a trail, through a day.
//
//   Colors: accent                                   # one colour
//   Colors: [accent, bad, bad 0%]                    # evenly spread
//   Colors: { 0: "#ffffff", 0.2: accent, 1: bad 0% } # at these positions
#pragma once

#include "engine/core/reflection/codec.h"

class Gradient
{
public:
    struct Key
    {
        float Position = 0;
        Color Value;
    };

    Gradient(const Color& color = {}) : m_Keys{{0, color}} {}
    explicit Gradient(std::vector<Key> keys); // At least one, in ascending order.

    // Linear between the keys, constant outside them.
    Color At(float position) const;

    const std::vector<Key>& Keys() const { return m_Keys; }

private:
    std::vector<Key> m_Keys;
};

template <> struct Codec<Gradient>
{
    static void Read(Gradient& value, const DataNode& node, const ReadContext* context);
    static DataNode Write(const Gradient& value);
};
