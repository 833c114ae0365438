// UI start-up, before the first screen.
#pragma once

void CreateUI(); // The window stack and, in front of it, the message box.

// Destroys both, with all cached windows, so that the next ones load from new content.
void DestroyUI();
