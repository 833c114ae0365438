// The application: what lives as long as the program does.
#pragma once

namespace Program {

// Creates the application's root, which starts the game in the first frame.
void Main();

} // namespace Program
