// Called by LeakSanitizer. Ignores leaks in system libraries: the software drivers don't free the depth
// buffer when a window with antialiasing is closed, and SDL's connection to D-Bus leaks if there is a display
// but no session bus.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libdbus";
}
