// Records for screens that show what the player owns.
#pragma once

#include <string>
#include <vector>

void SignInSamplePlayer(); // Uses the tables of the mounted content.
std::vector<std::string> SampleGuildChat();
