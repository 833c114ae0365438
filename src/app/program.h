// The application: the objects that live for the whole process.
#pragma once

namespace Program {

// Creates the application's root, which starts the game in the first frame.
void Main();

} // namespace Program
