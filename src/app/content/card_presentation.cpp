/*
 * Looks up a card's texts and stats on each call: the name through its Card record, the
 * description through its own ID, and the stats from its own list or else from the record.
 */
#include "app/content/card_presentation.h"

#include "coreobjects/records/cards.h"
#include "kit/localization.h"

std::string WLCard::name() const
{
    const CoreObjects::Card* record = CoreObjects::Card::Resolve(ID);
    return record ? WLLocalization::Get(record->Name().First().ID) : "";
}

std::string WLCard::description() const { return WLLocalization::Get(DescriptionID); }

std::vector<CardStat> WLCard::infoList() const
{
    const CoreObjects::Card* record = CoreObjects::Card::Resolve(ID);
    if (ownInfoList.empty() && record)
        return StandardStats(*record);
    // Each Info is copied as its CardStat base. With neither a list nor a record the result is
    // empty.
    return {ownInfoList.begin(), ownInfoList.end()};
}
