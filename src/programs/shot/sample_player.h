// Records for screens that show what the player owns.
#pragma once

void SignInSamplePlayer(); // Uses the tables of the mounted content.
