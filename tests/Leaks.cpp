// Hides from the leak detector what system libraries keep until the program ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libpango\nleak:libgallium\n"; }

// With this interception on, the leak detector looks for thread-local variables of libraries at wrong addresses and
// sometimes crashes.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
