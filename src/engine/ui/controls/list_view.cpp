#include "engine/ui/controls/list_view.h"

#include "engine/ui/layout/layout.h"

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(ListView, "ListView");

namespace {

constexpr int MaxMeasurePasses = 8; // Measured cells may be shorter than expected and bring more into view.

// Lists run right or down, while the canvas's y points up.
float ListDirection(int axis) { return axis == 0 ? 1.0f : -1.0f; }

} // namespace

void ListView::OnCreate()
{
    for (const Ref<SceneObject>& prototype : m_Prototypes)
        SetActive(prototype, false);
    Scroller().Content().AnchorPreset(Axis() == 1 ? "stretch top" : "stretch left");
}

// Items

ListView::Item ListView::MakeItem(int index) const
{
    const int kind = m_KindOf ? m_KindOf(index) : 0;
    return {kind, Prototype(kind).SizeDelta()[Axis()]};
}

void ListView::Fill(int count, Bind bind, KindOf kindOf)
{
    m_Bind = std::move(bind);
    m_KindOf = std::move(kindOf);
    std::vector<Item> items;
    for (int index = 0; index < count; ++index) {
        const Item item = MakeItem(index);
        // The old measure is the best guess, and keeps a list that is refilled from jumping.
        items.push_back(index < Count() && m_Items[index].Kind == item.Kind ? m_Items[index] : item);
    }
    m_Items = std::move(items);
    m_LinesDirty = true;
    Refresh();
}

void ListView::Insert(int index, int count) { Splice(std::clamp(index, 0, Count()), 0, count); }

void ListView::Remove(int index, int count)
{
    if (index >= 0 && index < Count())
        Splice(index, std::min(count, Count() - index), 0);
}

void ListView::Splice(int index, int removed, int added)
{
    if (!m_Anchor && !m_LinesDirty && Count() > 0)
        m_Anchor = CurrentAnchor();
    if (m_Anchor && Count() > 0 && m_Anchor->Index >= index) // An empty list has nothing to keep in view.
        m_Anchor->Index = std::max(index, m_Anchor->Index - removed) + added;
    m_Items.erase(m_Items.begin() + index, m_Items.begin() + index + removed);
    for (int i = index; i < index + added; ++i)
        m_Items.insert(m_Items.begin() + i, MakeItem(i));

    std::map<int, Cell> visible;
    for (const auto& [at, cell] : std::exchange(m_Visible, {})) {
        if (at >= index && at < index + removed) {
            Release(cell);
            continue;
        }
        const int moved = at < index ? at : at + added - removed;
        NameCell(cell, moved);
        visible[moved] = cell;
    }
    m_Visible = std::move(visible);
    m_LinesDirty = true;
    Update();
}

void ListView::Resize(int index, float length)
{
    m_Items.at(index).Length = length;
    m_LinesDirty = true;
}

void ListView::Refresh()
{
    ReleaseCells();
    Update();
}

void ListView::ScrollTo(int index, float place)
{
    m_Anchor = Anchor{index, place, 0};
    Scroller().Stop();
    Update();
}

float ListView::PositionOf(int index, float place)
{
    Update();
    if (m_Lines.empty())
        return 0;
    const int axis = Axis();
    const float hidden = Scroller().Content().SizeDelta()[axis] - m_ViewSize[axis];
    const Line& line = LineOf(std::clamp(index, 0, Count() - 1));
    const float start = line.Start - place * (m_ViewSize[axis] - line.Length);
    const float scrolled = hidden > 0 ? std::clamp(start / hidden, 0.0f, 1.0f) : 0;
    return axis == 1 ? 1 - scrolled : scrolled; // Position() begins at the lower left end.
}

SceneObject* ListView::CellOf(int index) const
{
    const auto cell = m_Visible.find(index);
    return cell == m_Visible.end() ? nullptr : &cell->second.Transform->Object();
}

// Lines

void ListView::Update()
{
    if (!Running())
        return;
    Scroller().Content().RebuildNow();
    const Vec2 view = Scroller().View().Size();
    if (view.x <= 0 || view.y <= 0)
        return;
    if (std::exchange(m_ViewSize, view) != view) {
        m_LinesDirty = true;
        ReleaseCells(); // Texts wrap differently now.
    }
    for (int pass = 0; pass < MaxMeasurePasses; ++pass) {
        if (std::exchange(m_LinesDirty, false))
            RebuildLines();
        if (Count() == 0)
            break;
        if (m_Anchor)
            Restore(*m_Anchor);
        else
            m_Anchor = CurrentAnchor();
        m_LinesDirty = BindVisibleCells();
        if (!m_LinesDirty)
            break;
    }
    m_Anchor.reset();
}

bool ListView::Stretches(int kind) const
{
    const int across = 1 - Axis();
    return Prototype(kind).AnchorMin()[across] != Prototype(kind).AnchorMax()[across];
}

void ListView::RebuildLines()
{
    const int axis = Axis(), across = 1 - axis;
    const float room = m_ViewSize[across] - m_Padding[across] - m_Padding[across + 2] + m_Spacing[across];
    std::vector<int> columns; // By kind.
    for (int kind = 0; kind < std::ssize(m_Prototypes); ++kind) {
        const float pitch = std::max(1.0f, Prototype(kind).SizeDelta()[across] + m_Spacing[across]);
        const int shared = m_Columns > 0 ? m_Columns : std::max(1, static_cast<int>(room / pitch));
        columns.push_back(Stretches(kind) ? 1 : shared);
    }

    m_Lines.clear();
    float end = m_Padding[axis];
    for (int index = 0; index < Count(); ++index) {
        const Item& item = m_Items[index];
        if (index == 0 || m_Items[index - 1].Kind != item.Kind || m_Lines.back().Count == m_Lines.back().Columns)
            m_Lines.push_back({index, 0, columns[item.Kind], index == 0 ? end : end + m_Spacing[axis], 0});
        Line& line = m_Lines.back();
        ++line.Count;
        line.Length = std::max(line.Length, item.Length);
        end = line.Start + line.Length;
    }

    RectTransform& content = Scroller().Content();
    Vec2 size = content.SizeDelta();
    size[axis] = end + m_Padding[axis + 2];
    content.SizeDelta(size);
    for (const auto& [index, cell] : m_Visible)
        Place(*cell.Transform, index, LineOf(index));
    const float maximum = std::max(0.0f, size[axis] - m_ViewSize[axis]);
    if (!m_Anchor && Scrolled() > maximum) // The list has shrunk past the scroll position.
        m_Anchor = Anchor{Count() - 1, 1, -m_Padding[axis + 2]};
}

const ListView::Line& ListView::LineOf(int index) const
{
    return *std::prev(std::ranges::upper_bound(m_Lines, index, {}, &Line::First));
}

float ListView::Scrolled() const { return -ListDirection(Axis()) * Scroller().Content().AnchoredPosition()[Axis()]; }

std::vector<ListView::Line>::const_iterator ListView::FirstLineInView() const
{
    const auto endOf = [](const Line& line) { return line.Start + line.Length; };
    return std::ranges::upper_bound(m_Lines.begin(), std::prev(m_Lines.end()), Scrolled(), {}, endOf);
}

// Anchors to a line that is already on screen, if there is one: lines that scroll in above it may yet change their
// length.
ListView::Anchor ListView::CurrentAnchor() const
{
    auto line = FirstLineInView();
    if (const auto shown = m_Visible.lower_bound(line->First); shown != m_Visible.end())
        if (const Line& known = LineOf(shown->first); known.Start < Scrolled() + m_ViewSize[Axis()])
            return {known.First, 0, known.Start - Scrolled()};
    return {line->First, 0, line->Start - Scrolled()};
}

void ListView::Restore(const Anchor& anchor)
{
    const int axis = Axis();
    const Line& line = LineOf(std::clamp(anchor.Index, 0, Count() - 1));
    const float wanted = line.Start - anchor.Place * (m_ViewSize[axis] - line.Length) - anchor.Offset;
    const float maximum = std::max(0.0f, Scroller().Content().SizeDelta()[axis] - m_ViewSize[axis]);
    const bool atStart = anchor.Index <= 0 && anchor.Offset == 0; // Shows the padding, too.
    Vec2 shift(0);
    shift[axis] = ListDirection(axis) * (Scrolled() - (atStart ? 0 : std::clamp(wanted, 0.0f, maximum)));
    Scroller().Shift(shift);
}

// Cells

// True when a cell's measured length differs from the expected one.
bool ListView::BindVisibleCells()
{
    const int axis = Axis();
    const auto first = FirstLineInView();
    const auto last =
        std::ranges::lower_bound(std::next(first), m_Lines.cend(), Scrolled() + m_ViewSize[axis], {}, &Line::Start);
    const int begin = first->First, end = last == m_Lines.cend() ? Count() : last->First;
    ReleaseCells(begin, end);

    bool resized = false;
    for (int index = begin; index < end; ++index) {
        if (m_Visible.contains(index))
            continue;
        Item& item = m_Items[index];
        const Cell taken = m_Visible[index] = TakeCell(item.Kind);
        NameCell(taken, index);
        RectTransform& cell = *taken.Transform;
        Place(cell, index, LineOf(index));
        cell.Object().Active(true);
        m_Bind(cell.Object(), index);
        if (cell.Object().Get<FitToContent>()) {
            cell.RebuildNow();
            resized |= std::abs(std::exchange(item.Length, cell.Size()[axis]) - cell.Size()[axis]) > 0.01f;
        }
    }
    return resized;
}

ListView::Cell ListView::TakeCell(int kind)
{
    if (const auto spare = std::ranges::find(m_Spare, kind, &Cell::Kind); spare != m_Spare.end()) {
        const Cell cell = *spare;
        m_Spare.erase(spare);
        return cell;
    }
    return {RectTransform::Ensure(Instantiate(*m_Prototypes[kind], &Scroller().Content().Object())), kind};
}

void ListView::NameCell(const Cell& cell, int index) const
{
    cell.Transform->Object().Name(m_Prototypes[cell.Kind]->Name() + " " + std::to_string(index));
}

void ListView::Release(const Cell& cell)
{
    SetActive(cell.Transform, false);
    m_Spare.push_back(cell);
}

void ListView::ReleaseCells(int keepFrom, int keepTo)
{
    std::erase_if(m_Visible, [&](const auto& entry) {
        if (entry.first >= keepFrom && entry.first < keepTo)
            return false;
        Release(entry.second);
        return true;
    });
}

void ListView::Place(RectTransform& cell, int index, const Line& line) const
{
    const int axis = Axis(), across = 1 - axis;
    const float room = m_ViewSize[across] - m_Padding[across] - m_Padding[across + 2];
    Vec2 size = cell.SizeDelta();
    if (Stretches(m_Items[index].Kind))
        size[across] = room;
    const float pitch = size[across] + m_Spacing[across];
    const float unused = room - (pitch * static_cast<float>(line.Columns) - m_Spacing[across]);

    Vec2 corner; // The offset from the content's top left corner, y down.
    corner[axis] = line.Start;
    corner[across] = m_Padding[across] + unused / 2 + pitch * static_cast<float>(index - line.First);
    Vec2 pivot = cell.Pivot();
    if (cell.Object().Get<FitToContent>()) // It grows from its start.
        cell.Pivot(pivot = {0, 1});
    cell.AnchorMin({0, 1});
    cell.AnchorMax({0, 1});
    cell.SizeDelta(size);
    cell.AnchoredPosition({corner.x + size.x * pivot.x, -corner.y - size.y * (1 - pivot.y)});
}
