// The rows of the table News that a player can read.
#pragma once

#include "coreobjects/records/calendar.h"

struct PublishedNews
{
    const CoreObjects::News* Row;
    std::string Layout; // In the player's language.
    std::int64_t Start;
};

// The news that have started and exist in that language, the newest first.
std::vector<PublishedNews> NewestNews(CoreObjects::ENewsType type, const std::string& locale, std::int64_t now);
