// Records for screens that show what the player owns.
#pragma once

void SignInSamplePlayer(); // With the tables of the mounted content.
