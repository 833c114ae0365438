// The window or offscreen surface that the program draws on, with OpenGL ES 3 behind it.
#pragma once
