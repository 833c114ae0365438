// The application: what lives as long as the program does.
#pragma once

namespace Program {

// Makes the application's root, which takes everything from there in the first frame.
void Main();

// The player has had enough: the frame loop asks for it after each frame.
void Quit();
bool HasQuit();

} // namespace Program
