#include "net/client/record_watch.h"

#include <utility>

static std::uint64_t s_RecordsRevision = 0;

bool RecordWatch::Changed() { return std::exchange(m_Seen, s_RecordsRevision) != s_RecordsRevision; }

void RecordWatch::NoteChange() { ++s_RecordsRevision; }
