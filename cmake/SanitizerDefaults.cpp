// Linked into every sanitized program, so that LeakSanitizer can tell our leaks from those of the system's drivers.

extern "C" {

const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

const char* __lsan_default_options() {
    return "print_suppressions=0";
}

const char* __lsan_default_suppressions() {
    return "leak:libdbus-1.so\n";
}

const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}

// An unloaded driver takes its static pointers with it, and all that they held would count as leaked.
int dlclose(void*) {
    return 0;
}
}
