// The application: what lives as long as the program does.
#pragma once

namespace Program {

// Makes the application's root, which takes everything from there in the first frame.
void Main();

} // namespace Program
