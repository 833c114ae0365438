/*
 * Keeps the screen's state in variables shared by the whole program; the setters only store, and
 * nothing is redrawn or announced.
 */
#include "engine/graphics/screen.h"

namespace {
Vec2 s_Size{900, 1600};
Rect s_SafeArea;
bool s_AntiAliasing = true, s_CanMultisample = false;
} // namespace

namespace Screen {

Vec2 Size() { return s_Size; }
void Size(Vec2 pixels) { s_Size = pixels; }

// Worked out at each call, so an unset area follows later size changes.
Rect SafeArea() { return s_SafeArea == Rect{} ? Rect{{0, 0}, s_Size} : s_SafeArea; }
void SafeArea(Rect area) { s_SafeArea = area; }

bool AntiAliasing() { return s_AntiAliasing; }
void AntiAliasing(bool on) { s_AntiAliasing = on; }

bool CanMultisample() { return s_CanMultisample; }
void CanMultisample(bool can) { s_CanMultisample = can; }

} // namespace Screen
