// A dirty flag for whatever shows the player's records:
//
//   void OnLateUpdate() override
//   {
//       if (m_Records.Changed())
//           Refresh();
//   }
#pragma once

#include <cstdint>

class RecordWatch
{
public:
    // Whether the server has sent records since the last call.
    bool Changed();

    static void NoteChange(); // Sets every watch's flag.

private:
    std::uint64_t m_Seen = 0;
};
