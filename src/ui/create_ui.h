// The start of the UI, before the first screen.
#pragma once

void CreateUI(); // The window stack and, in front of it, the message box.

// Takes both away, with every window that was made, so that the next ones come from new content.
void DestroyUI();
