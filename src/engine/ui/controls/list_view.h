// A virtualized list or grid: only the items in view have a cell, and cells that scroll out are reused. It needs a
// ScrollView on the same object, sizes its content, and is horizontal if that scrolls only horizontally.
//
//   - name: Cards
//     Mask: {}
//     ScrollView: { Content: Cards/Items }
//     ListView: { Cells: [Items/Card], Spacing: [12, 12] }
//     children:
//       - name: Items
//         children: [{ name: Card, template: cards/cell, active: false }]
//
//   m_List->Fill<CardCell>(std::move(cards), [](CardCell& cell, const Card& card) { cell.Assign(card); });
//
// A cell that stretches across the list has a line to itself; others share lines, as many as fit. A cell with
// FitToContent is measured each time it is bound. Cells are named after their item: "Card 0", "Card 1".
#pragma once

#include "engine/ui/controls/scroll_view.h"

#include <functional>
#include <map>
#include <vector>

class ListView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Cells", &ListView::m_Prototypes);
        type.Field("Columns", &ListView::m_Columns);
        type.Field("Spacing", &ListView::m_Spacing);
        type.Field("Padding", &ListView::m_Padding);
    }

    // Binds an item to a recycled cell, which may have shown any other item of its kind before.
    using Bind = std::function<void(SceneObject& cell, int index)>;
    // Which of Cells an item uses.
    using KindOf = std::function<int(int index)>;

    // Replaces the items and keeps the scroll position. May be called while the list is inactive.
    void Fill(int count, Bind bind, KindOf kindOf = nullptr);
    // The same for cells of one class. The list keeps the items.
    template <class Cell, class Item, class Show> void Fill(std::vector<Item> items, Show show)
    {
        const int count = static_cast<int>(items.size());
        Fill(count,
             [items = std::move(items), show](SceneObject& cell, int index) { show(*cell.Get<Cell>(), items[index]); });
    }
    void Clear() { Fill(0, nullptr); }

    // For a caller whose items have changed in place. What is in view stays where it is, and keeps its cell.
    void Insert(int index, int count = 1);
    void Remove(int index, int count = 1);
    void Refresh(); // Binds the cells in view again.

    void Resize(int index, float length); // For an item that grows or shrinks in view.

    // Jumps to an item. Its place in the view: 0 at the start, 0.5 in the middle, 1 at the end.
    void ScrollTo(int index, float place = 0);
    // The scroll view's position for that, to scroll there smoothly. Items that were never in view count by their
    // prototype's length.
    float PositionOf(int index, float place = 0);

    int Count() const { return static_cast<int>(m_Items.size()); }
    SceneObject* CellOf(int index) const; // Null while the item is out of view.

    void OnCreate() override;
    void OnLateUpdate() override { Update(); }

private:
    struct Item
    {
        int Kind = 0;
        float Length = 0; // Along the list; the prototype's until it is measured.
    };
    struct Line
    {
        int First = 0, Count = 0;
        int Columns = 1;
        float Start = 0, Length = 0;
    };
    struct Cell
    {
        Ref<RectTransform> Transform;
        int Kind = 0;
    };
    // A point of the view that an item keeps while the lines change.
    struct Anchor
    {
        int Index = 0;
        float Place = 0, Offset = 0;
    };

    ScrollView& Scroller() const { return *Object().Get<ScrollView>(); }
    int Axis() const { return Scroller().MovesAlong(1) ? 1 : 0; }
    RectTransform& Prototype(int kind) const { return RectTransform::Ensure(*m_Prototypes.at(kind)); }
    bool Stretches(int kind) const;
    Item MakeItem(int index) const;
    void Splice(int index, int removed, int added);

    void Update();
    void RebuildLines();
    const Line& LineOf(int index) const;
    std::vector<Line>::const_iterator FirstLineInView() const;
    float Scrolled() const;
    Anchor CurrentAnchor() const;
    void Restore(const Anchor& anchor);

    bool BindVisibleCells();
    Cell TakeCell(int kind);
    void NameCell(const Cell& cell, int index) const;
    void Release(const Cell& cell);
    void ReleaseCells(int keepFrom = 0, int keepTo = 0);
    void Place(RectTransform& cell, int index, const Line& line) const;

    std::vector<Ref<SceneObject>> m_Prototypes; // Inactive children of the content.
    int m_Columns = 0;                          // Cells in a shared line. 0: as many as fit.
    Vec2 m_Spacing{0, 0};
    Vec4 m_Padding{0, 0, 0, 0}; // Left, top, right, bottom.

    Bind m_Bind;
    KindOf m_KindOf;
    std::vector<Item> m_Items;
    std::vector<Line> m_Lines;
    bool m_LinesDirty = true;
    Vec2 m_ViewSize{0, 0};          // The view size that the lines were built for.
    std::optional<Anchor> m_Anchor; // To restore at the next update.
    std::map<int, Cell> m_Visible;  // By item.
    std::vector<Cell> m_Spare;
};
