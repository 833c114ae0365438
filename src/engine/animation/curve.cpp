/*
 * Parses, evaluates and writes keyframed curves. The codec passes each map key to
 * CurveKey::Parse(), which enforces rising times, and the constructor then works out a tangent for
 * every key through Flow(). At() wraps the time, finds the segment around it, and uses either the
 * easing or a cubic built from those tangents. The divisions by a segment's duration rely on the
 * times being strictly rising.
 */
#include "engine/animation/curve.h"

#include "base/strings.h"

CurveKey CurveKey::Parse(const DataNode& value, const std::vector<CurveKey>& before)
{
    const std::string& text = value.Key();
    const DataError malformed(value, "'" + text + "' is no key: 1.5, 1.5 OutBack or 1.5 slope 2 expected");
    const auto number = [&](std::string_view word) {
        const auto parsed = Numbers::ParseReal(word);
        if (!parsed)
            throw malformed;
        return static_cast<float>(*parsed);
    };
    const std::vector<std::string_view> words = Strings::Split(text, ' ');
    CurveKey key;
    key.Time = number(words[0]);
    // Equal times are refused too, since they would make a segment of zero length.
    if (!before.empty() && key.Time <= before.back().Time)
        throw DataError(value, "'" + text + "' stands after a later key");
    if (words.size() == 2) {
        const EnumNames eases = Names(Ease{});
        const auto ease = std::find(eases.begin(), eases.end(), words[1]);
        if (ease == eases.end())
            throw malformed;
        // The position in the list of names is the enum's value, so both must keep the same order.
        key.By = static_cast<Ease>(ease - eases.begin());
    } else if (words.size() > 2) {
        if (words[1] != "slope" || words.size() > 4)
            throw malformed;
        // With three words, words[2] is also the last one: "1.5 slope 2" sets both tangents to 2,
        // while "1 slope -20 0" sets -20 before the key and 0 after it.
        key.Slopes = {number(words[2]), number(words.back())};
    }
    return key;
}

Curve::Curve(Ease ease) : Curve({{0, 0}, {1, 1, ease}}) {}

Curve::Curve(std::vector<CurveKey> keys, Wrap wrap) : m_Keys(std::move(keys)), m_Wrap(wrap)
{
    if (m_Keys.empty())
        throw std::logic_error("a curve needs a key");
    const std::size_t last = m_Keys.size() - 1;
    // In a loop that ends on its first value, the first and last key are the same moment and get
    // the same tangent, so the motion passes the seam without a kink.
    const bool closed = m_Wrap == Wrap::Loop && last > 0 && m_Keys.front().Value == m_Keys.back().Value;
    for (std::size_t i = 0; i <= last; ++i) {
        const bool between = closed || (i > 0 && i < last);
        // At the seam the incoming segment is the last one and the outgoing one the first. With
        // four keys, both key 0 and key 3 use Flow(2, 0). The ends of an open curve are flat.
        const float flow = between ? Flow(i > 0 ? i - 1 : last - 1, i < last ? i : 0) : 0;
        m_Slopes.push_back(m_Keys[i].Slopes.value_or(CurveKey::Slope{flow, flow}));
    }
}

// The tangent at the key between two segments, each named by its first key. Monotone cubic interpolation: flat at
// extremes, otherwise the weighted harmonic mean of both slopes, which prevents overshoot.
float Curve::Flow(std::size_t in, std::size_t out) const
{
    const auto flows = [](Ease ease) { return ease == Ease::Smooth || ease == Ease::Linear; };
    const CurveKey &a = m_Keys[in], &b = m_Keys[in + 1], &c = m_Keys[out], &d = m_Keys[out + 1];
    const float spanIn = b.Time - a.Time, spanOut = d.Time - c.Time;
    const float slopeIn = (b.Value - a.Value) / spanIn, slopeOut = (d.Value - c.Value) / spanOut;
    // An easing other than Smooth or Linear on either side also makes the tangent flat. Slopes of
    // 0 stop here, before they could be divided by.
    if (slopeIn * slopeOut <= 0 || !flows(b.By) || !flows(d.By))
        return 0;
    // With spans of 1 and slopes of 1 and 3, both weights are 3 and the result is 6 / (3 + 1) =
    // 1.5, below the plain average of 2.
    const float weightIn = spanIn + 2 * spanOut, weightOut = 2 * spanIn + spanOut;
    return (weightIn + weightOut) / (weightIn / slopeIn + weightOut / slopeOut);
}

float Curve::At(float time) const
{
    const float start = m_Keys.front().Time, length = m_Keys.back().Time - start;
    // With keys from 1 to 3, time 4.5 is 1.75 rounds: Loop continues at 2.5, PingPong on its way
    // back at 1.5. A single key has no length to divide by.
    if (m_Wrap != Wrap::Once && length > 0)
        time = start + FractionOf((time - start) / length, m_Wrap == Wrap::PingPong) * length;
    const auto next = std::upper_bound(m_Keys.begin(), m_Keys.end(), time,
                                       [](float wanted, const CurveKey& key) { return wanted < key.Time; });
    // Outside the keys the nearest value holds. A time exactly on the last key finds no later one
    // and ends here too.
    if (next == m_Keys.begin() || next == m_Keys.end())
        return next == m_Keys.begin() ? next->Value : m_Keys.back().Value;

    const CurveKey& from = *(next - 1);
    const float span = next->Time - from.Time, t = (time - from.Time) / span, rise = next->Value - from.Value;
    // Such a segment ignores the tangents, even explicit ones.
    if (next->By != Ease::Smooth)
        return from.Value + rise * Eased(next->By, t);
    const std::size_t index = next - m_Keys.begin();
    // Tangents are per second, while t runs from 0 to 1 over the segment, hence the factor. The
    // cubic below starts at from.Value and reaches next->Value at t = 1; with both tangents 0 it
    // is the smoothstep.
    const float out = m_Slopes[index - 1].Out * span, in = m_Slopes[index].In * span;
    return from.Value + t * (out + t * (3 * rise - 2 * out - in + t * (out + in - 2 * rise)));
}

void Codec<Curve>::Read(Curve& value, const DataNode& node, const ReadContext*)
{
    if (node.IsScalar()) {
        Ease ease = Ease::Linear;
        ReadValue(ease, node);
        value = Curve(ease);
        return;
    }
    std::vector<CurveKey> keys;
    Curve::Wrap wrap = Curve::Wrap::Once;
    for (const DataNode& item : node.Items()) {
        // May stand anywhere among the keys, as it is no time and must not reach Parse().
        if (item.Key() == "wrap") {
            ReadValue(wrap, item);
            continue;
        }
        keys.push_back(CurveKey::Parse(item, keys));
        ReadValue(keys.back().Value, item);
    }
    if (keys.empty())
        throw DataError(node, "a curve was expected: an easing, or times with their values");
    value = Curve(std::move(keys), wrap);
}

DataNode Codec<Curve>::Write(const Curve& value)
{
    DataNode map = DataNode::MakeMap();
    for (const CurveKey& key : value.Keys()) {
        std::string text = Numbers::ToText(key.Time);
        // A key's text has room for slopes or an easing, not both, so slopes win. Smooth is left
        // out because Parse() assumes it.
        if (key.Slopes)
            text += " slope " + Numbers::ToText(key.Slopes->In) + " " + Numbers::ToText(key.Slopes->Out);
        else if (key.By != Ease::Smooth)
            text += " " + WriteValue(key.By).Scalar();
        map.Add(std::move(text), WriteValue(key.Value));
    }
    map.Add("wrap", WriteValue(value.GetWrap()));
    return map;
}
