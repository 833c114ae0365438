#include "engine/render/gl.h"

static unsigned s_Context = 0;

unsigned Gl::Context() { return s_Context; }
void Gl::Context(unsigned number) { s_Context = number; }
