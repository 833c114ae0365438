// The start of the UI, before the first screen.
#pragma once

void CreateUI(); // The window stack and, in front of it, the message box.
