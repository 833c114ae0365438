// Avatar outfit requests.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/outfits.h"

namespace WLClient {

// The cached result of GetAllOutfits().
const SOutfitList& AllOutfitList();

NetAsyncOperation PutOnOutfit(CoreID outfitCID, std::int64_t suitEntityID);
NetAsyncOperationOf<NetGetAllOutfitsAck> GetAllOutfits(CoreObjects::EOutfitType type);
NetAsyncOperation ChangeBodyInfo(CoreObjects::EGender gender, CoreObjects::EBodyType bodyType,
                                 CoreObjects::EColor skinColor);
NetAsyncOperation ExchangeCurrentSuit(std::int64_t newSuitEntityID);

void Receive(NetGetAllOutfitsAck&& answer);

} // namespace WLClient
