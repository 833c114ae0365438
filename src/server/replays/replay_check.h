// Whether a finished match can still be watched. Clients replay it with the tables and the code of today, so its turns
// must lead to the recorded end.
#pragma once

namespace CoreObjects {
class GameRecord;
}
class GameServer;

bool EndsAsRecorded(GameServer& server, const CoreObjects::GameRecord& record);
