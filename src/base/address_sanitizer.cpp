// The address sanitizer's settings, for every program that is built with it.
#ifdef __SANITIZE_ADDRESS__

extern "C" const char* __asan_default_options()
{
    // A small quarantine lets it reuse memory, which saves a fifth of the time in page faults.
    return "quarantine_size_mb=32:allocator_release_to_os_interval_ms=-1"
           // Longer call stacks for each allocation take a fifteenth of the time. If a report's are too short, run the
           // test again with ASAN_OPTIONS=malloc_context_size=30.
           ":malloc_context_size=12"
           // Before GCC 14 it takes some addresses of thread-local memory for those of an older C library. Then it
           // crashes when it looks for leaks: always or never, as the memory happens to lie.
           ":intercept_tls_get_addr=0"
           // What it then suppresses, the C library's own thread-local memory, is no news for the terminal.
           ":print_suppressions=0";
}

#endif
