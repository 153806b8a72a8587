// What system libraries keep until the end of the program, out of the leak detector's sight.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libpango\n"; }

// With it the detector looks for the threads' variables of libraries at wrong addresses, and now and then dies there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
