// Graphics drivers keep memory until the program ends, which the sanitizer's leak check would count as ours.
#ifdef __SANITIZE_ADDRESS__

// They stay loaded, so that the leak check can attribute their memory.
extern "C" int dlclose(void*) { return 0; }

// D-Bus, which SDL asks for, loses some while it looks for a session that isn't there. GLib, which FluidSynth uses,
// keeps its threads' memory.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:_dri.so\nleak:libEGL\nleak:libGLdispatch\nleak:libdbus-1\nleak:libglib-2.0\n";
}

#endif
