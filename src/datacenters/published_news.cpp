/*
 * Filters the table by type, language and start, then sorts what is left by start.
 */
#include "datacenters/published_news.h"

#include "base/dates.h"
#include "datacenters/data_center.h"

#include <algorithm>

std::vector<PublishedNews> NewestNews(CoreObjects::ENewsType type, const std::string& locale, std::int64_t now)
{
    std::vector<PublishedNews> news;
    for (const auto* const row : SheetRows<CoreObjects::News>()) {
        // The locale doubles as the name of the column that holds the layout.
        const std::string layout = row->getAttribute(locale).ToString();
        const auto start = Dates::ParseUtc(row->StartDate());
        if (row->Type() == type && !layout.empty() && start && *start <= now)
            news.push_back({row, layout, *start});
    }
    // The sort is stable, so news with the same start keep the order of the table.
    std::ranges::stable_sort(news, std::greater(), &PublishedNews::Start);
    return news;
}
