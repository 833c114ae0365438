// A list that the server hands out in pages: the next page is fetched once the player scrolls near the end.
//
//   PagedList<WLClient::KSMailContent::MailContent> m_Mails{*this};
//   m_Mails.Start(*m_List, {.Load = LoadMails, .Key = MailID, .Show = ShowMail}); // Each time the window opens.
//   m_Mails.Update();                                                            // In each frame.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "kit/coroutines.h"

#include <functional>
#include <optional>

template <class Item> class PagedList
{
public:
    static constexpr int SECTION_COUNT = 30;       // Items in a page.
    using Page = std::optional<std::vector<Item>>; // Nullopt: refused.

    struct Source
    {
        RoutineOf<Page> (*Load)(int offset, int count);
        std::int64_t (*Key)(const Item& item); // An item that the list has already is skipped.
        void (*Show)(SceneObject& cell, const Item& item);
        std::function<void()> OnLoaded = [] {}; // After each page, and after a refusal.
    };

    explicit PagedList(Component& owner) : m_Request(owner) {}

    // Begins again with the first page.
    void Start(ListView& list, Source source)
    {
        m_Source = std::move(source);
        m_List = &list;
        m_Items.clear();
        m_Offset = 0;
        m_List->Fill(0, [this](SceneObject& cell, int index) { m_Source.Show(cell, m_Items[index]); });
        m_List->ScrollTo(0);
        KESTOVA::Coroutines::CoroutineManager::Start(m_Request, LoadNext());
    }
    void Stop() { m_Request.Reset(); }

    void Update()
    {
        if (m_List && m_List->Running() && m_Offset != EndReached && !m_Request && IsNearEnd())
            KESTOVA::Coroutines::CoroutineManager::Start(m_Request, LoadNext());
    }

    const std::vector<Item>& Items() const { return m_Items; }

    void Remove(std::int64_t key)
    {
        const auto found = std::ranges::find(m_Items, key, m_Source.Key);
        if (found == m_Items.end())
            return;
        const auto index = static_cast<int>(found - m_Items.begin());
        m_Items.erase(found);
        m_List->Remove(index);
        if (m_Offset > 0)
            --m_Offset; // The server's list is shorter, too.
    }

    // Calls `visit(cell, item)` for the rows in view.
    template <class Cell, class Visit> void ForEachVisible(Visit visit) const
    {
        for (std::size_t i = 0; i < m_Items.size(); ++i)
            if (SceneObject* const cell = m_List->CellOf(static_cast<int>(i)))
                visit(*cell->Get<Cell>(), m_Items[i]);
    }

private:
    // Also when removals have left so few rows that there is nothing to scroll.
    bool IsNearEnd() const
    {
        constexpr float NearEnd = 0.1f;
        const auto& scroller = *m_List->Object().Get<ScrollView>();
        return scroller.Position().y < NearEnd || scroller.VisibleFraction().y >= 1;
    }

    Routine LoadNext()
    {
        // An item that is being removed may have moved up the next one already.
        const int overlap = std::min(m_Offset, 1);
        Page page = co_await m_Source.Load(m_Offset - overlap, SECTION_COUNT);
        const int received = page ? static_cast<int>(page->size()) : 0;
        m_Offset = received < SECTION_COUNT ? EndReached : m_Offset - overlap + received;
        if (page)
            Append(std::move(*page));
        m_Source.OnLoaded();
    }

    void Append(std::vector<Item> page)
    {
        const std::size_t before = m_Items.size();
        for (Item& item : page)
            if (std::ranges::find(m_Items, m_Source.Key(item), m_Source.Key) == m_Items.end())
                m_Items.push_back(std::move(item));
        m_List->Insert(static_cast<int>(before), static_cast<int>(m_Items.size() - before));
    }

    static constexpr int EndReached = -1;

    Source m_Source{};
    Ref<ListView> m_List;
    std::vector<Item> m_Items;
    int m_Offset = EndReached;
    KSObjectCoroutine m_Request;
};
